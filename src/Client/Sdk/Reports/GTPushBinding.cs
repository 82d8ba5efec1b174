/*
 * Forwards push notification calls to a Java-style bridge class on the device. Whether that bridge
 * exists is found out once, when the class is initialized; without it, each call does nothing and
 * returns the fallback value passed to Ask. Start is the entry point that sets up the receiver and
 * then switches push on if needed.
 */
using Client.Data;

namespace Client.Sdk;

/// <summary>Push notifications, on devices with a service for them.</summary>
public static class GTPushBinding
{
    private const string Bridge = "com.tarsk.pelmo.getui.WGTPushBridge";

    private static readonly bool s_isThere = IsThere();

    public static void initPush(string receiver) => Ask<object?>("initPush", null, receiver);

    public static void setPushMode(bool on) => Ask<object?>("setPushMode", null, on);

    public static string getVersion() => Ask("getVersion", "");

    public static string getClientId() => Ask("getClientId", "");

    public static bool isPushTurnOn() => Ask("isPushTurnOn", false);

    public static void turnOnPush() => Ask<object?>("turnOnPush", null);

    public static void turnOffPush() => Ask<object?>("turnOffPush", null);

    public static void resume() => turnOnPush();

    /// <summary>
    /// The bridge answers with a number, and 0 means success; the fallback is -1 so that a missing
    /// service counts as failure.
    /// </summary>
    public static bool setTag(string tags) => Ask("setTag", -1, tags) == 0;

    public static bool bindAlias(string alias) => Ask("bindAlias", false, alias);

    public static bool unBindAlias(string alias) => Ask("unBindAlias", false, alias);

    /// <summary>Called once the player has allowed notifications: turns them on.</summary>
    internal static void Start()
    {
        initPush("GetuiPushDemo");
        // Without a service this is entered too, as the fallback is false, but setPushMode then
        // does nothing.
        if (!isPushTurnOn())
        {
            setPushMode(true);
        }
    }

    private static bool IsThere()
    {
        try
        {
            // The platform flag is tested first, so the bridge isn't even asked there.
            return !DevConfig.__IS_TOUTIAO_PLATFORM && IDeviceBridge.Live.Call(Bridge, "getInstance") is not null;
        }
        catch (NotSupportedException)
        {
            // Only this exception counts as absence; another would escape the static initializer
            // and make the class unusable.
            return false;
        }
    }

    private static T Ask<T>(string method, T otherwise, params object?[] args) =>
        s_isThere ? Device.Ask($"[GTPushBinding] {method}() error : ", otherwise, Bridge, method, args) : otherwise;
}
