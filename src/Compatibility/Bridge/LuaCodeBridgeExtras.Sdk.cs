using System.Globalization;
using System.Text.Json;
using Client.Community;
using Client.Data;
using Client.Sdk;

namespace Client.Bridge;

// The account, the device, and the services around the game.
public static partial class LuaCodeBridgeExtras
{
    private static SDKButtJoint PlatformLibrary => SDKButtJoint.Instance;

    /// <summary>Tells the voice and push services which player is logged in.</summary>
    public static void BindUUID(string uuid) => WUGSDKMgr.BindUUID(uuid);

    /// <summary>Reports a login to the platform.</summary>
    public static void LoginOKKolvex(string roleId, string roleName, string roleLv, long loginOk_time) =>
        PlatformLibrary.LoginOkKolvex(roleId, roleName, roleLv, loginOk_time);

    /// <summary>Reports a new account to the platform.</summary>
    public static void CreateRoleKolvex(string roleId, string roleName, string roleLv, long loginOk_time) =>
        PlatformLibrary.CreateRoleKolvex(roleId, roleName, roleLv, loginOk_time);

    /// <summary>Reports the player's new level to the platform. The statistics only get the first level-up of a session.</summary>
    public static void RoleLevelUpKolvex(string roleId, string roleName, int roleLv, long lvUpTimeTicks)
    {
        var level = roleLv.ToString(CultureInfo.InvariantCulture);
        PlatformLibrary.RoleLevelUpKolvex(roleId, roleName, level, lvUpTimeTicks);
        if (roleLv > 1)
        {
            var before = (roleLv - 1).ToString(CultureInfo.InvariantCulture);
            LuaCodeBridge.OnRoEvent("2001", JsonSerializer.Serialize(new { beforelevel = before, afterlevel = level }), 0, true);
        }
    }

    public static bool HasQuitDialog() => PlatformLibrary.HasQuitDialog();

    /// <summary>The platform may show a confirmation first.</summary>
    public static void QuitGame() => PlatformLibrary.QuitGame();

    public static void AppalicationQuitGame() => Application.Quit();

    public static int GetPlatformID() => PlatformLibrary.ChannelId;

    public static string GetClientId() => DevConfig.__IS_TOUTIAO_PLATFORM ? PlatformLibrary.Did : GTPushBinding.getClientId();

    /// <summary>After a change of account: clears the old one's skin parts, not its list of skins. Each type of event can be reported once more.</summary>
    public static void ON_SWITCH_LOGIN_OK(string old_uuid, string new_uuid)
    {
        StaticDataExtras.OnSwitchLoginOK(old_uuid, new_uuid);
        PlatformLibrary.ClearCached();
    }

    /// <summary>Does nothing, and is kept for scripts that call it; the platform gets these values from <see cref="SDKButtJoint.Init"/>.</summary>
    public static void SetGameInfo(string gameId, string gameName, string zoneId, string zoneName)
    {
    }

    /// <summary>Does nothing, and is kept for scripts that call it.</summary>
    public static void OnUserLogin(int platform, string openId, string roleId, int worldId)
    {
    }

    public static bool IsInstallQQ() => true;

    public static bool IsInstallWX() => true;

    public static bool RequestStoreReview() => false;

    public static bool IsTouTiaoPlatform() => DevConfig.__IS_TOUTIAO_PLATFORM;

    public static bool IsTouTiaoPlatformForMap() => DevConfig.__IS_TOUTIAO_PLATFORM;

    public static bool IsOfficialAPP() => DevConfigExtras.__IS_OFFICIAL_APP;

    /// <summary>Asks the platform to bind the account.</summary>
    public static void SDKTryBindedAccountTouTiao()
    {
        if (DevConfig.__IS_TOUTIAO_PLATFORM)
        {
            TarskSDKEngine.Instance.CallFunction("bindVokType", new Dictionary<string, string> { ["type"] = "12" });
        }
    }

    public static void CallNimbraLogout() => IPluginService.Live?.NimbraLogout();

    public static void CallNimbraSetCallBack(string str) => IPluginService.Live?.NimbraSetCallBack(str);

    public static bool HasGetPermission(int permission) => WPermissionUtils.HasGetPermission((WPermissionUtils.ePermission)permission);

    public static bool RequestPermissionSequence(int[]? permissions) => WPermissionUtils.RequestPermissionSequence(permissions);

    public static void RequesNotification() => WPermissionUtils.RequesNotification();

    /// <summary>Called when the player has granted the permissions that the game needs: starts the push notifications.</summary>
    public static void BasePermissionOK() => GTPushBinding.Start();

    /// <summary>Starts the analytics that one of the stores requires.</summary>
    public static void TTSD_Init()
    {
        TTApplog.Instance.Init();
        TTApplog.Instance.setRegister();
    }

    public static void TTSD_SetUserUniqueID(string uuid) => TTApplog.Instance.setUserUniqueID(uuid);

    public static void InstallApk(string fullPath) => NativeApi.InstallApk(fullPath);

    public static string GetDeciveID() => NativeApi.getIMEI();

    /// <summary>Opens a page; without an address, the game's own.</summary>
    public static void OpenURL(string url) => Application.OpenURL(GetPageUrl(url));

    public static void OpenForceUpdateURL(bool quit, string url)
    {
        OpenURL(url);
        if (quit)
        {
            Application.Quit();
        }
    }

    public static void OpenEmbeddedURL(string url) => TarskSDKEngine.Instance.OpenBaseWeb(GetPageUrl(url));

    private static string GetPageUrl(string url) => string.IsNullOrEmpty(url) ? DevConfigExtras.download_url[0] : url;
}
