using Client.Net;

namespace Client.Sdk;

/// <summary>The game's own platform library, in which every player is a guest. Servers identify players by <see cref="GuestKeys"/>.</summary>
public sealed class DesktopPlatform : IPlatformLibrary
{
    private (string Object, string Method) _listener;
    private bool _isLoggedIn;

    public DesktopPlatform() => WindowRecorder.AddTo(this);

    /// <summary>Platform functions by name. Each receives its parameters and returns whether it succeeded.</summary>
    public Dictionary<string, Func<IReadOnlyDictionary<string, string>, bool>> Functions { get; } = [];

    public object? Call(string entryPoint, params object?[] args)
    {
        switch (entryPoint)
        {
            case "nativeRegister":
                _listener = ((string)args[0]!, (string)args[1]!);
                return null;
            case "nativeInit":
                SendResponse(SdkResponse.Init, 0);
                return null;
            case "nativeLogin" or "nativeLoginExtend" or "nativeFunLogin":
                _isLoggedIn = true;
                SendResponse(SdkResponse.Login, 0, """{"account":"guest","channel":1}""");
                return null;
            case "nativeQuitGameBtn":
                SendResponse(SdkResponse.Quit, 0);
                return null;
            case "nativeShare" or "nativeShareWithUI":
                // Sharing isn't supported.
                SendResponse(SdkResponse.Share, -4, """{"type":0,"msg":""}""");
                return null;
            case "nativeOpenBaseWeb":
                Application.OpenURL((string?)args[0]);
                return null;
            case "nativeCallFunction":
                return Functions.TryGetValue((string)args[0]!, out var function) && function(SdkParameters.Parse((string)args[1]!));
            case "nativeIsLogined":
                return _isLoggedIn;
            case "nativeGetPlatformId":
                return 1;
            default:
                return null;
        }
    }

    /// <summary>Responds after the current call has returned, since callers expect an asynchronous response.</summary>
    public void SendResponse(int kind, int code, string msg = "")
    {
        var (name, method) = _listener;
        MainThread.ins?.Post(() => GameObject.Find(name)?.SendMessage(method, $"what={kind}&code={code}&msg={msg}"));
    }
}
