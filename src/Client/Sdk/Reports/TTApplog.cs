/*
 * Sends analytics calls to a device bridge, in builds where the platform flag is set. Init has to
 * come first: setRegister and setUserUniqueID reach the bridge only if it succeeded. All calls go
 * through Try, which turns an exception into a logged warning and false.
 */
using Client.Data;

namespace Client.Sdk;

/// <summary>The analytics that one of the stores requires in its own builds.</summary>
public sealed class TTApplog
{
    private const string Bridge = "com.tarsk.pelmo.ttapplog.TTApplogBridge";
    private const string HasRegistered = "ttapplog_register";

    private bool _hasTried;
    private bool _isReady;

    public static TTApplog Instance { get; } = new();

    public void Init()
    {
        if (DevConfig.__IS_TOUTIAO_PLATFORM && !_hasTried)
        {
            // Set before the attempt, so a failed start isn't repeated while the program runs.
            _hasTried = true;
            _isReady = Try("init", " pelmoandroidwg", "wug_official", 164262);
        }
    }

    /// <summary>Once for each installation, and only when the service is there at that moment.</summary>
    public void setRegister()
    {
        if (Preferences.HasKey(HasRegistered))
        {
            return;
        }
        // Saved before the readiness check, so a call while the service isn't ready uses up the
        // one chance too.
        Preferences.SetInt(HasRegistered, 1);
        Preferences.Save();
        if (_isReady)
        {
            Try("setRegister", "weixin", true);
        }
    }

    public void setUserUniqueID(string id)
    {
        if (_isReady)
        {
            Try("setUserUniqueID", id);
        }
    }

    private static bool Try(string method, params object?[] args)
    {
        try
        {
            IDeviceBridge.Live.Call(Bridge, method, args);
            return true;
        }
        catch (Exception e)
        {
            Debug.LogWarning(e.Message);
            return false;
        }
    }
}
