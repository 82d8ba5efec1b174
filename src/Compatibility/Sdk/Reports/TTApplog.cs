using Client.Data;

namespace Client.Sdk;

/// <summary>The analytics that one of the stores requires in its own builds.</summary>
public sealed class TTApplog
{
    private const string Bridge = "com.tarsk.pelmo.ttapplog.TTApplogBridge";
    private const string RegisteredKey = "ttapplog_register";

    private bool _hasTried;
    private bool _isReady;

    public static TTApplog Instance { get; } = new();

    public void Init()
    {
        if (DevConfig.__IS_TOUTIAO_PLATFORM && !_hasTried)
        {
            _hasTried = true;
            _isReady = TryCall("init", " pelmoandroidwg", "wug_official", 164262);
        }
    }

    /// <summary>Reports the registration once for each installation, or never if the service isn't available at that moment.</summary>
    public void setRegister()
    {
        if (Preferences.HasKey(RegisteredKey))
        {
            return;
        }
        Preferences.SetInt(RegisteredKey, 1);
        Preferences.Save();
        if (_isReady)
        {
            TryCall("setRegister", "weixin", true);
        }
    }

    public void setUserUniqueID(string id)
    {
        if (_isReady)
        {
            TryCall("setUserUniqueID", id);
        }
    }

    private static bool TryCall(string method, params object?[] args)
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
