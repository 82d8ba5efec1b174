/*
 * Forwards calls by entry point name to the library that IPlatformLibrary.Live holds at that
 * moment. The extension methods ignore their TarskSDK receiver, which only gives callers the
 * method syntax, and no state is kept here. Commands discard what Call returns, while yes-or-no
 * queries go through CallBool. Dictionaries are passed on as the single value that
 * SdkParameters.Join makes of them.
 */
namespace Client.Sdk;

/// <summary>Functions of the platform library that the game itself doesn't call.</summary>
public static class TarskSDKExtensions
{
    /// <summary>Another way to log in, which depends on the platform library.</summary>
    public static void FunLogin(this TarskSDK _, Dictionary<string, string>? parameters) => Call("nativeFunLogin", SdkParameters.Join(parameters));

    public static void ScanCodeLogin(this TarskSDK _) => Call("nativeScanCodeLogin");

    /// <summary>
    /// The string is passed on as it stands, so its spelling is independent of the method's name
    /// and has to match the library's.
    /// </summary>
    public static bool HasOfflineLogin(this TarskSDK _) => CallBool("nativeHasOffelineLogin");

    public static void OfflineLogin(this TarskSDK _) => Call("nativeOfflineLogin");

    public static bool IsLogined(this TarskSDK _) => CallBool("nativeIsLogined");

    public static bool HasSwitchUser(this TarskSDK _) => CallBool("nativeHasSwitchUser");

    public static void SwitchUser(this TarskSDK _) => Call("nativeSwitchUser");

    public static bool HasUserCenter(this TarskSDK _) => CallBool("nativeHasUserCenter");

    public static void UserCenter(this TarskSDK _) => Call("nativeUserCenter");

    public static bool HasRealNameAuth(this TarskSDK _) => CallBool("nativeHasRealNameAuth");

    public static void RealNameAuth(this TarskSDK _) => Call("nativeRealNameAuth");

    public static void SendMobileCode(this TarskSDK _, string mobile, Dictionary<string, string>? parameters) =>
        Call("nativeSendMobileCode", mobile, SdkParameters.Join(parameters));

    /// <summary>
    /// Null when the library returns nothing or something other than a string.
    /// </summary>
    public static string? GetUserInfo(this TarskSDK _) => Call("nativeGetUserInfo") as string;

    public static void SetZoneId(this TarskSDK _, string id) => Call("nativeSetZoneId", id);

    /// <summary>The game's own platform library ignores it.</summary>
    public static void SetActivity(this TarskSDK _) => Call("nativeSetActivity");

    public static void SetLocalLanguage(this TarskSDK _, string language) => Call("nativeSetLocalLanguage", language);

    public static void ShowToolBar(this TarskSDK _) => Call("nativeShowToolbar");

    public static void HideToolBar(this TarskSDK _) => Call("nativeHideToolbar");

    public static bool HasQuitDialog(this TarskSDK _) => CallBool("nativeHasQuitDialog");

    /// <summary>The game quits when the platform library responds.</summary>
    public static void QuitGameBtn(this TarskSDK _) => Call("nativeQuitGameBtn");

    public static void ShareWithUI(this TarskSDK _, string shareParams, int type) => Call("nativeShareWithUI", shareParams, type);

    public static void OpenBaseWeb(this TarskSDK _, string url) => Call("nativeOpenBaseWeb", url);

    public static void BindLocalNotification(this TarskSDK _, Dictionary<string, string>? parameters) =>
        Call("nativeBindLocalNotification", SdkParameters.Join(parameters));

    public static void PushBindAccount(this TarskSDK _, string? openId)
    {
        // Null and empty ids are both logged and dropped, so the library isn't called without an
        // account.
        if (string.IsNullOrEmpty(openId))
        {
            Debug.Log("openId is null ");
            return;
        }
        Call("nativePushBindAccount", openId);
    }

    /// <summary>
    /// Live is read on each call, so a replaced library is used from the next call on. Without
    /// arguments, args is an empty array, not null.
    /// </summary>
    private static object? Call(string entryPoint, params object?[] args) => IPlatformLibrary.Live.Call(entryPoint, args);

    /// <summary>
    /// Only a boxed true counts: null, false, the number 1 or the text "true" all give false, and
    /// no cast can throw.
    /// </summary>
    private static bool CallBool(string entryPoint) => Call(entryPoint) is true;
}
