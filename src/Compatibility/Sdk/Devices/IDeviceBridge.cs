using Client.Net;

namespace Client.Sdk;

/// <summary>Calls services of the device. Missing services throw a <see cref="NotSupportedException"/>.</summary>
public interface IDeviceBridge
{
    static IDeviceBridge Live { get; set; } = new DesktopDevice();

    /// <param name="owner">The class that has the method; "activity" for methods of the program itself.</param>
    object? Call(string owner, string method, params object?[] args);
}

/// <summary>The services of phones that a computer can also offer.</summary>
public sealed class DesktopDevice : IDeviceBridge
{
    public object? Call(string owner, string method, params object?[] args)
    {
        switch (method)
        {
            case "quitGame":
                Application.Quit();
                return null;
            // Desktop programs need no permissions.
            case "hasGetPermission":
                return true;
            case "requestGetPermission":
                SendResponse($$"""{"callbackName":"android_permission_request_calllback","what":{"requestCode":{{args[1]}},"ret":0} }""");
                return true;
            // Only phones list new files in an index, and remind players of permissions.
            case "scanFile" or "setNoRemind":
                return null;
            default:
                throw new NotSupportedException($"{owner}.{method} isn't supported on this machine.");
        }
    }

    /// <summary>Responds only after the call has returned, since callers expect an asynchronous response.</summary>
    private static void SendResponse(string message) => MainThread.ins?.Post(() => PT_ThirdNoticer.ins?.ThirdListener(message));
}

/// <summary>Calls whose errors are only logged.</summary>
internal static class DeviceCalls
{
    public static T TryCall<T>(string errorText, T fallback, string owner, string method, params object?[] args)
    {
        try
        {
            return IDeviceBridge.Live.Call(owner, method, args) is T result ? result : fallback;
        }
        catch (Exception e)
        {
            Debug.LogError(errorText + e.Message);
            return fallback;
        }
    }

    public static void TryInvoke(string errorText, string owner, string method, params object?[] args) =>
        TryCall<object?>(errorText, null, owner, method, args);
}
