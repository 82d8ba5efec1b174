namespace Client.Sdk;

/// <summary>
/// Calls the platform library for the rest of the game, and receives its responses. Functions that a library doesn't have do nothing. This object outlives
/// scenes.
/// </summary>
public sealed class TarskSDK : ScriptBehaviour
{
    public void SetListener(string functionName) => Call("nativeRegister", name, functionName);

    /// <summary>Initializes the platform library.</summary>
    public void InitRoSDK(string gameId, string gameName, bool isLandScape)
    {
        SetListener(nameof(TarskSDKListener));
        Call("nativeInit", gameId, gameName, isLandScape);
    }

    public void EnableDebugRo() => Call("nativeDebugMode");

    public void Login(bool isAutologin, string extra) => Call("nativeLogin", isAutologin, extra);

    public void LoginExtend(int type, Dictionary<string, string>? parameters = null) => Call("nativeLoginExtend", type, SdkParameters.Join(parameters));

    /// <summary>Another way to log in, which depends on the platform library.</summary>
    public void FunLogin(Dictionary<string, string>? parameters) => Call("nativeFunLogin", SdkParameters.Join(parameters));

    public void ScanCodeLogin() => Call("nativeScanCodeLogin");

    public bool HasOfflineLogin() => CallBool("nativeHasOffelineLogin");

    public void OfflineLogin() => Call("nativeOfflineLogin");

    public bool IsLogined() => CallBool("nativeIsLogined");

    public bool HasSwitchUser() => CallBool("nativeHasSwitchUser");

    public void SwitchUser() => Call("nativeSwitchUser");

    public bool HasUserCenter() => CallBool("nativeHasUserCenter");

    public void UserCenter() => Call("nativeUserCenter");

    public bool HasRealNameAuth() => CallBool("nativeHasRealNameAuth");

    public void RealNameAuth() => Call("nativeRealNameAuth");

    public void SendMobileCode(string mobile, Dictionary<string, string>? parameters) => Call("nativeSendMobileCode", mobile, SdkParameters.Join(parameters));

    public string? GetUserInfo() => Call("nativeGetUserInfo") as string;

    public string? GetTarskAccountList() => Call("nativeGetTarskAccountList") as string;

    public int GetPlatformId() => Call("nativeGetPlatformId") as int? ?? 0;

    public void SetZoneId(string id) => Call("nativeSetZoneId", id);

    /// <summary>The game never calls it, and its own platform library ignores it.</summary>
    public void SetActivity() => Call("nativeSetActivity");

    public void SetLocalLanguage(string language) => Call("nativeSetLocalLanguage", language);

    public void ShowToolBar() => Call("nativeShowToolbar");

    public void HideToolBar() => Call("nativeHideToolbar");

    public bool HasQuitDialog() => CallBool("nativeHasQuitDialog");

    /// <summary>The game quits when the platform library responds.</summary>
    public void QuitGameBtn() => Call("nativeQuitGameBtn");

    /// <summary>Reports an event to the platform library.</summary>
    public void OnRoEvent(string gameId, string eventType, string eventData, int policyType, bool isCollectBaseData) =>
        Call("nativeOnEvent", gameId, eventType, eventData, policyType, isCollectBaseData);

    /// <summary>Reports that the player has logged in; the next two functions report a new role and a new level.</summary>
    public void LoginOkKolvex(string roleId, string roleName, string roleLevel, string zoneId, string zoneName, Dictionary<string, string> parameters) =>
        Call("nativeLoginOkKolvex", roleId, roleName, roleLevel, zoneId, zoneName, SdkParameters.Join(parameters));

    public void CreateRoleKolvex(string roleId, string roleName, string roleLevel, string zoneId, string zoneName, Dictionary<string, string> parameters) =>
        Call("nativeCreateRoleKolvex", roleId, roleName, roleLevel, zoneId, zoneName, SdkParameters.Join(parameters));

    public void RoleLevelUpKolvex(string roleId, string roleName, string roleLevel, string zoneId, string zoneName, Dictionary<string, string> parameters) =>
        Call("nativeRoleLevelUpKolvex", roleId, roleName, roleLevel, zoneId, zoneName, SdkParameters.Join(parameters));

    /// <summary>Calls one of the platform library's functions by its name; returns whether it succeeded.</summary>
    public bool CallFunction(string functionName, IEnumerable<KeyValuePair<string, string>>? parameters = null) =>
        CallBool("nativeCallFunction", functionName, SdkParameters.Join(parameters));

    public void Share(int platform, string shareParams, int type) => Call("nativeShare", platform, shareParams, type);

    public void ShareWithUI(string shareParams, int type) => Call("nativeShareWithUI", shareParams, type);

    public void OpenBaseWeb(string url) => Call("nativeOpenBaseWeb", url);

    public void BindLocalNotification(Dictionary<string, string>? parameters) => Call("nativeBindLocalNotification", SdkParameters.Join(parameters));

    public void PushBindAccount(string? openId)
    {
        if (string.IsNullOrEmpty(openId))
        {
            Debug.Log("openId is null ");
            return;
        }
        Call("nativePushBindAccount", openId);
    }

    /// <summary>Receives the library's responses.</summary>
    public void TarskSDKListener(string message)
    {
        if (SdkResponse.Parse(message) is { } response)
        {
            TarskSDKEngine.RaiseEvent(response);
        }
        else
        {
            Debug.LogError("The platform library sent an invalid response.");
        }
    }

    private static object? Call(string entryPoint, params object?[] args) => IPlatformLibrary.Live.Call(entryPoint, args);

    private static bool CallBool(string entryPoint, params object?[] args) => Call(entryPoint, args) is true;
}
