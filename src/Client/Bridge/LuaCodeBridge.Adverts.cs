using Client.Sdk;

namespace Client.Bridge;

// Adverts.
public sealed partial class LuaCodeBridge
{
    public static bool InitADConfig(string config) => ADMgr.InitConfig(config);

    /// <summary>Activates the adverts that <see cref="InitADConfig"/> has configured.</summary>
    public static void InitSDK() => ADMgr.InitSDK();

    public static bool VideoADHasCached() => ADMgr.HasCached();

    public static void ShowRewardAd() => ADMgr.ADShow(1);
}
