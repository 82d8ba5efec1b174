using Client.Sdk;

namespace Client.Bridge;

// Adverts.
public sealed partial class LuaCodeBridge
{
    /// <summary>Loads missing adverts for a placement; -1 for all placements.</summary>
    [CompatibilityOnly] public static void VideoADLoad(int pos = -1) => ADMgr.ADLoad(pos);

    [CompatibilityOnly] public static bool VideoADHasCachedByType(int adStyle) => ADMgr.HasCached(adStyle);

    [CompatibilityOnly] public static void VideoADShow(int pos = 1) => ADMgr.ADShow(pos);

    [CompatibilityOnly] public static void VideoADShowFullScreen(int pos, int adStyle) => ADMgr.ADShowFullScreen(pos, adStyle);

    /// <summary>Whether any advert network is configured, and adverts are activated.</summary>
    [CompatibilityOnly] public static bool IsConfigAD() => ADMgr.IsConfigAD();

    /// <summary>Sets whether missing adverts are loaded regularly, and the seconds between two attempts.</summary>
    [CompatibilityOnly] public static void IntelligentLoad(bool value, int interval) => (ADMgr.IntelligentLoad, ADMgr.IntelligentInterval) = (value, interval);

    [CompatibilityOnly] public static void VideoADShowBanner(int pos) => ADBannerMgr.ins?.ADShowBanner(pos);

    [CompatibilityOnly] public static void VideoADHideBanner() => ADBannerMgr.ins?.ADHideBanner();

    [CompatibilityOnly] public static void VideoADBannerPreload() => ADBannerMgr.ins?.ADPreloadBanner();

    /// <summary>Only asks the platform: scripts get no answer.</summary>
    [CompatibilityOnly] public static void VideoADBannerHasCached() => ADBannerMgr.ins?.ADBannerHasCached();
}
