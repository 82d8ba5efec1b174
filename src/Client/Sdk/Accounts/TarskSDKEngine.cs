/*
 * Owns the single TarskSDK object and hands the library's responses to the rest of the game as
 * static events. TarskSDK.TarskSDKListener parses the text and passes the result to RaiseEvent,
 * which chooses the event by kind and ignores kinds that have no case. Handlers stay subscribed
 * across scenes until they are removed, as ADMgr.Clear does with its own.
 */
namespace Client.Sdk;

/// <summary>Raises an event for each kind of response of the platform library (<see cref="DesktopPlatform"/>).</summary>
public static class TarskSDKEngine
{
    private static TarskSDK? s_instance;

    public static event Action<int>? OnInitComplete;
    public static event Action<int, string>? OnLoginComplete;
    public static event Action<int>? OnLogoutComplete;
    public static event Action<int>? OnQuitGameButtonComplete;
    public static event Action<int, string>? OnOfflineLoginComplete;
    public static event Action<int, string>? OnMobileCodeComplete;
    public static event Action<int, string>? OnCallFunctionComplete;
    public static event Action<int, string>? OnShareComplete;
    public static event Action<int, string>? OnPushComplete;

    /// <summary>Created on first use.</summary>
    public static TarskSDK Instance
    {
        get
        {
            if (s_instance == null)
            {
                // TarskSDK.SetListener gives the library the component's name, which comes from
                // this object, so responses are addressed to this name.
                var holder = new GameObject("__TarskSDK(Singleton)");
                Object.DontDestroyOnLoad(holder);
                s_instance = holder.AddComponent<TarskSDK>();
            }
            return s_instance;
        }
    }

    /// <summary>
    /// Public, so code outside can report an initialization without a response from the library; a
    /// real one comes through RaiseEvent, which drops its message.
    /// </summary>
    public static void InitResult(int retCode) => SafeInvoker.CallAll(OnInitComplete, retCode);

    internal static void RaiseEvent(SdkResponse response)
    {
        var (kind, code, msg) = response;
        switch (kind)
        {
            // Five kinds share one event, and handlers get only the code and message, so they
            // can't tell a QR code login from an account binding.
            case SdkResponse.Login or SdkResponse.QrCodeLogin or SdkResponse.AccountBind or SdkResponse.RealnameAuth or SdkResponse.ThirdPartyLogin:
                SafeInvoker.CallAll(OnLoginComplete, code, msg);
                break;
            // These two events pass on the kind of the response, not its code; scripts expect that for a logout.
            case SdkResponse.Quit:
                // A quit with code 0 therefore arrives as 4, and a logout as 7.
                SafeInvoker.CallAll(OnQuitGameButtonComplete, kind);
                break;
            case SdkResponse.Logout:
                SafeInvoker.CallAll(OnLogoutComplete, kind);
                break;
            case SdkResponse.Init:
                InitResult(code);
                break;
            case SdkResponse.OfflineLogin:
                SafeInvoker.CallAll(OnOfflineLoginComplete, code, msg);
                break;
            case SdkResponse.MobileCode:
                SafeInvoker.CallAll(OnMobileCodeComplete, code, msg);
                break;
            case SdkResponse.CallFunction:
                // Answers about adverts come this way too: ADMgr.InitSDK subscribes to this event.
                SafeInvoker.CallAll(OnCallFunctionComplete, code, msg);
                break;
            case SdkResponse.Share:
                SafeInvoker.CallAll(OnShareComplete, code, msg);
                break;
            case SdkResponse.Push:
                SafeInvoker.CallAll(OnPushComplete, code, msg);
                break;
        }
    }
}
