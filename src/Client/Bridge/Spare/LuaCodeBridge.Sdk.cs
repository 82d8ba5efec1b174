/*
 * Gives scripts access to the account, the app's platform, permissions, push messages, statistics
 * and web pages. Nearly all of it is handed straight to the class that does the work, such as
 * `Joint` for the account and `NativeApi` for the device. Flags in `DevConfig` tell which platform
 * the app is for, and decide here where the client id comes from and whether an account can be
 * bound. Some methods only return a fixed answer or do nothing.
 */
using System.Globalization;
using System.Text.Json;
using Client.Community;
using Client.Data;
using Client.Sdk;

namespace Client.Bridge;

// The account, the device, and the services around the game.
public sealed partial class LuaCodeBridge
{
    [Spare]
    public static void LoginOKKolvex(string roleId, string roleName, string roleLv, long loginOk_time) =>
        Joint.LoginOkKolvex(roleId, roleName, roleLv, loginOk_time);

    [Spare]
    public static void CreateRoleKolvex(string roleId, string roleName, string roleLv, long loginOk_time) =>
        Joint.CreateRoleKolvex(roleId, roleName, roleLv, loginOk_time);

    /// <summary>
    /// Reports the new level to `Joint` and, above level 1, also as an event with the level before
    /// it. That one is calculated as one less, not looked up: for `roleLv` 12 the event holds
    /// beforelevel "11" and afterlevel "12", both as strings. Level 1 has no level before it, so it
    /// sends no event.
    /// </summary>
    [Spare]
    public static void RoleLevelUpKolvex(string roleId, string roleName, int roleLv, long lvUpTimeTicks)
    {
        var level = roleLv.ToString(CultureInfo.InvariantCulture);
        Joint.RoleLevelUpKolvex(roleId, roleName, level, lvUpTimeTicks);
        if (roleLv > 1)
        {
            var before = (roleLv - 1).ToString(CultureInfo.InvariantCulture);
            OnRoEvent("2001", JsonSerializer.Serialize(new { beforelevel = before, afterlevel = level }), 0, true);
        }
    }

    [Spare] public static bool HasQuitDialog() => Joint.HasQuitDialog();

    /// <summary>The platform may ask the player first.</summary>
    [Spare] public static void QuitGame() => Joint.QuitGame();

    /// <summary>
    /// Ends the program through the engine directly. Unlike `QuitGame`, it doesn't go through
    /// `Joint`, so the platform can't ask the player first.
    /// </summary>
    [Spare] public static void AppalicationQuitGame() => Application.Quit();

    [Spare] public static int GetPlatformID() => Joint.ChannelId;

    /// <summary>
    /// The id comes from a different service depending on the platform flag, so ids from the two
    /// kinds of build aren't comparable.
    /// </summary>
    [Spare] public static string GetClientId() => DevConfig.__IS_TOUTIAO_PLATFORM ? Joint.Did : GTPushBinding.getClientId();

    [Spare]
    public static void ON_SWITCH_LOGIN_OK(string old_uuid, string new_uuid)
    {
        StaticData.OnSwitchLoginOK(old_uuid, new_uuid);
        Joint.ClearCached();
    }

    /// <summary>Does nothing, and is kept for scripts that call it; the account gets these values from <see cref="SDKButtJoint.Init"/>.</summary>
    [Spare]
    public static void SetGameInfo(string gameId, string gameName, string zoneId, string zoneName)
    {
    }

    /// <summary>Does nothing, and is kept for scripts that call it.</summary>
    [Spare]
    public static void OnUserLogin(int platform, string openId, string roleId, int worldId)
    {
    }

    /// <summary>
    /// A fixed answer, as for the next two methods: the device isn't asked, and no review is
    /// requested.
    /// </summary>
    [Spare] public static bool IsInstallQQ() => true;

    [Spare] public static bool IsInstallWX() => true;

    [Spare] public static bool RequestStoreReview() => false;

    [Spare] public static bool IsTouTiaoPlatform() => DevConfig.__IS_TOUTIAO_PLATFORM;

    [Spare] public static bool IsTouTiaoPlatformForMap() => DevConfig.__IS_TOUTIAO_PLATFORM;

    [Spare] public static bool IsOfficialAPP() => DevConfig.__IS_OFFICIAL_APP;

    /// <summary>
    /// Does nothing unless the Toutiao flag is set, so scripts may call it on any platform.
    /// </summary>
    [Spare]
    public static void SDKTryBindedAccountTouTiao()
    {
        if (DevConfig.__IS_TOUTIAO_PLATFORM)
        {
            TarskSDKEngine.Instance.CallFunction("bindVokType", new Dictionary<string, string> { ["type"] = "12" });
        }
    }

    [Spare] public static void CallNimbraLogout() => ICommunity.Live?.NimbraLogout();

    [Spare] public static void CallNimbraSetCallBack(string str) => ICommunity.Live?.NimbraSetCallBack(str);

    /// <summary>
    /// The number is cast without a check, so scripts must use the values of `ePermission`.
    /// </summary>
    [Spare] public static bool HasGetPermission(int permission) => WPermissionUtils.HasGetPermission((WPermissionUtils.ePermission)permission);

    [Spare] public static bool RequestPermissionSequence(int[]? permissions) => WPermissionUtils.RequestPermissionSequence(permissions);

    [Spare] public static void RequesNotification() => WPermissionUtils.RequesNotification();

    /// <summary>Called when the player has granted the permissions that the game needs.</summary>
    [Spare] public static void BasePermissionOK() => GTPushBinding.Start();

    /// <summary>
    /// Initialises the log before registering; keep this order.
    /// </summary>
    [Spare]
    public static void TTSD_Init()
    {
        TTApplog.Instance.Init();
        TTApplog.Instance.setRegister();
    }

    [Spare] public static void TTSD_SetUserUniqueID(string uuid) => TTApplog.Instance.setUserUniqueID(uuid);

    [Spare] public static void InstallApk(string fullPath) => NativeApi.InstallApk(fullPath);

    [Spare] public static string GetDeciveID() => NativeApi.getIMEI();

    /// <summary>Without an address, the game's own page.</summary>
    [Spare] public static void OpenURL(string url) => Application.OpenURL(Page(url));

    /// <summary>
    /// Opens the page before quitting, since the program may not get to it afterwards. A null or
    /// empty address works here too, because `OpenURL` replaces it.
    /// </summary>
    [Spare]
    public static void OpenForceUpdateURL(bool quit, string url)
    {
        OpenURL(url);
        if (quit)
        {
            Application.Quit();
        }
    }

    [Spare] public static void OpenEmbeddedURL(string url) => TarskSDKEngine.Instance.OpenBaseWeb(Page(url));

    /// <summary>
    /// Replaces a null or empty address with the first entry of `download_url`, which therefore
    /// must have at least one. Other addresses are passed on unchanged and unchecked.
    /// </summary>
    private static string Page(string url) => string.IsNullOrEmpty(url) ? DevConfig.download_url[0] : url;
}
