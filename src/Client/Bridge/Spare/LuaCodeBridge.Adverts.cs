/*
 * Passes the scripts' requests for adverts to ADMgr's static members, and those for banners to the
 * ADBannerMgr instance, without which showing, hiding and preloading a banner do nothing.
 */
using Client.Sdk;

namespace Client.Bridge;

// Adverts.
public sealed partial class LuaCodeBridge
{
    /// <summary>-1 loads the adverts of all places.</summary>
    [Spare] public static void VideoADLoad(int pos = -1) => ADMgr.ADLoad(pos);

    [Spare] public static bool VideoADHasCachedByType(int adType) => ADMgr.HasCached(adType);

    [Spare] public static void VideoADShow(int pos = 1) => ADMgr.ADShow(pos);

    [Spare] public static void VideoADShowFullScreen(int pos, int adStyle) => ADMgr.ADShowFullScreen(pos, adStyle);

    [Spare] public static bool IsConfigAD() => ADMgr.IsConfigAD();

    /// <summary>
    /// Sets the switch first, then the interval. Both are always replaced, so a script that only
    /// wants to turn the loading off must pass an interval, too.
    /// </summary>
    [Spare] public static void IntelligentLoad(bool value, int interval) => (ADMgr.IntelligentLoad, ADMgr.IntelligentInterval) = (value, interval);

    [Spare] public static void VideoADShowBanner(int pos) => ADBannerMgr.ins?.ADShowBanner(pos);

    [Spare] public static void VideoADHideBanner() => ADBannerMgr.ins?.ADHideBanner();

    [Spare] public static void VideoADBannerPreload() => ADBannerMgr.ins?.ADPreloadBanner();

    [Spare] public static void VideoADBannerHasCached() => ADBannerMgr.ins?.ADBannerHasCached();
}
