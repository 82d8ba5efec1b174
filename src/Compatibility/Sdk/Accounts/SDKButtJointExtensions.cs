using Client.Data;

namespace Client.Sdk;

/// <summary>Functions of <see cref="SDKButtJoint"/> that only other people's scripts call.</summary>
public static class SDKButtJointExtensions
{
    private static TarskSDK Sdk => TarskSDKEngine.Instance;

    public static void InitTTSDKData(this SDKButtJoint _) => Sdk.CallFunction("toutiaoDataInit");

    /// <summary>Whether the player's real name was verified, according to the last login.</summary>
    public static bool HadRealNameAuth(this SDKButtJoint library) => library.m_loginRet is { HasRealNameAuth: true };

    /// <summary>Whether the platform can verify real names.</summary>
    public static bool HasRealNameAuth(this SDKButtJoint _) => Sdk.HasRealNameAuth();

    public static void RealNameAuth(this SDKButtJoint _) => Sdk.RealNameAuth();

    public static bool IsLogined(this SDKButtJoint _) => Sdk.IsLogined();

    public static bool HasUserCenter(this SDKButtJoint _) => Sdk.HasUserCenter();

    public static void UserCenter(this SDKButtJoint library)
    {
        if (Sdk.IsLogined())
        {
            Sdk.UserCenter();
        }
        else
        {
            library.Login(true, "");
        }
    }

    public static bool HasSwitchUser(this SDKButtJoint _) => Sdk.HasSwitchUser();

    public static void SwitchUser(this SDKButtJoint _) => Sdk.SwitchUser();

    public static void SwitchAccountTouTiao(this SDKButtJoint _)
    {
        if (DevConfig.__IS_TOUTIAO_PLATFORM)
        {
            Sdk.LoginExtend(type: 12);
        }
    }

    public static bool HasQuitDialog(this SDKButtJoint _) => Sdk.HasQuitDialog();

    public static void QuitGame(this SDKButtJoint _) => Sdk.QuitGameBtn();

    /// <summary>Asks the platform whether the player has accepted its terms. Platform 1, the desktop, has none.</summary>
    public static void GetPrivacy(this SDKButtJoint _)
    {
        if (Sdk.GetPlatformId() != 1)
        {
            Sdk.CallFunction("getPrivacy");
        }
    }

    /// <summary>Does nothing: the library requests its permissions itself.</summary>
    public static void GetRoSDKPermission(this SDKButtJoint _)
    {
    }

    public static bool IsAllowPCLogin(this SDKButtJoint _) => true;

    public static void ShareWithUI(this SDKButtJoint _, string shareParams, int type) => Sdk.ShareWithUI(shareParams, type);

    public static bool CallFunction(this SDKButtJoint _, string functionName) => Sdk.CallFunction(functionName);
}
