using Client.Sdk;

namespace Client.Bridge;

// Adverts.
public static partial class LuaCodeBridgeExtras
{
    public static bool InitADConfig(string config) => ADMgr.InitConfig(config);

    /// <summary>Activates the adverts that <see cref="InitADConfig"/> has configured.</summary>
    public static void InitSDK() => ADMgr.InitSDK();

    /// <summary>Loads missing adverts for a placement; -1 for all placements.</summary>
    public static void VideoADLoad(int pos = -1) => ADMgr.ADLoad(pos);

    public static bool VideoADHasCachedByType(int adStyle) => ADMgr.HasCached(adStyle);

    public static void VideoADShow(int pos = 1) => ADMgr.ADShow(pos);

    public static void VideoADShowFullScreen(int pos, int adStyle) => ADMgr.ADShowFullScreen(pos, adStyle);

    /// <summary>Whether any advert network is configured, and adverts are activated.</summary>
    public static bool IsConfigAD() => ADMgr.IsConfigAD();

    /// <summary>Sets whether missing adverts are loaded regularly, and the seconds between two attempts.</summary>
    public static void IntelligentLoad(bool value, int interval) => (ADMgr.IntelligentLoad, ADMgr.IntelligentInterval) = (value, interval);

    public static void VideoADShowBanner(int pos) => ADBannerMgr.ins?.ADShowBanner(pos);

    public static void VideoADHideBanner() => ADBannerMgr.ins?.ADHideBanner();

    public static void VideoADBannerPreload() => ADBannerMgr.ins?.ADPreloadBanner();

    /// <summary>Only asks the platform: scripts get no answer.</summary>
    public static void VideoADBannerHasCached() => ADBannerMgr.ins?.ADBannerHasCached();
}
