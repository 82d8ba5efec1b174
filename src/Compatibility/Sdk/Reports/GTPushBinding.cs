using Client.Data;

namespace Client.Sdk;

/// <summary>Push notifications, on devices with a service for them.</summary>
public static class GTPushBinding
{
    private const string Bridge = "com.tarsk.pelmo.getui.WGTPushBridge";

    private static readonly bool s_isAvailable = IsAvailable();

    public static void initPush(string receiver) => TryCall<object?>("initPush", null, receiver);

    public static void setPushMode(bool on) => TryCall<object?>("setPushMode", null, on);

    public static string getVersion() => TryCall("getVersion", "");

    public static string getClientId() => TryCall("getClientId", "");

    public static bool isPushTurnOn() => TryCall("isPushTurnOn", false);

    public static void turnOnPush() => TryCall<object?>("turnOnPush", null);

    public static void turnOffPush() => TryCall<object?>("turnOffPush", null);

    public static void resume() => turnOnPush();

    public static bool setTag(string tags) => TryCall("setTag", -1, tags) == 0;

    public static bool bindAlias(string alias) => TryCall("bindAlias", false, alias);

    public static bool unBindAlias(string alias) => TryCall("unBindAlias", false, alias);

    /// <summary>Starts the service and turns notifications on, once the player has granted the permissions that the game needs.</summary>
    internal static void Start()
    {
        // The service would send its messages to an object of this name, but the game needs none of them.
        initPush("GetuiPushDemo");
        if (!isPushTurnOn())
        {
            setPushMode(true);
        }
    }

    private static bool IsAvailable()
    {
        try
        {
            return !DevConfig.__IS_TOUTIAO_PLATFORM && IDeviceBridge.Live.Call(Bridge, "getInstance") is not null;
        }
        catch (NotSupportedException)
        {
            return false;
        }
    }

    private static T TryCall<T>(string method, T fallback, params object?[] args) =>
        s_isAvailable ? DeviceCalls.TryCall($"[GTPushBinding] {method}() error : ", fallback, Bridge, method, args) : fallback;
}
