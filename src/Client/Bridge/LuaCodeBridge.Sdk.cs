using System.Text.Encodings.Web;
using System.Text.Json;
using Client.Community;
using Client.Core;
using Client.Data;
using Client.Sdk;

namespace Client.Bridge;

// The account, the device, and the services around the game.
public sealed partial class LuaCodeBridge
{
    private static readonly JsonSerializerOptions s_unescapedJson = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private static SDKButtJoint PlatformLibrary => SDKButtJoint.Instance;

    /// <summary>Reports an event to the statistics, unless one of its type was reported before.</summary>
    public static void OnRoEvent(string eventType, string eventData, int policyType, bool isCollectBaseData) =>
        PlatformLibrary.OnRoEvent(eventType, eventData, policyType, isCollectBaseData);

    /// <summary>Reports a start of the game to the statistics.</summary>
    public static void Launch(bool isFirst) => OnRoEvent(isFirst ? "1002" : "1001", "{}", 0, true);

    public static void Share(int platform, string title, string text, string targetUrl, string imgUrl, int type)
    {
        var image = string.IsNullOrEmpty(imgUrl) ? DevConfig.ShareImageUrl : imgUrl;
        PlatformLibrary.Share(platform, JsonSerializer.Serialize(new { text, image, title, targetUrl }, s_unescapedJson), type);
    }

    /// <summary>The player's folder if it can't be written, in which case nothing of this run is kept; otherwise empty.</summary>
    public static string UnwritableFolder() => PlayerFolder.UnwritableFolder;

    public static void Quit() => Application.Quit();

    public static bool VideoADHasCached() => IRewardAdverts.Live?.HasCached == true;

    public static void ShowRewardAd() => IRewardAdverts.Live?.Show();

    public static void CallNimbraAdFinish(string str) => IPluginService.Live?.NimbraAdFinish(str);

    public static void CallNimbraOpenPanel(string str) => IPluginService.Live?.NimbraShowPanel(str);

    public static void CallNimbraShowIcon() => IPluginService.Live?.NimbraShowIcon();

    public static void CallNimbraShowRedPoint() => IPluginService.Live?.NimbraShowRedPoint();

    public static void SetLogEnabel(bool value)
    {
        SDKLoger.IsEnabled = value;
        if (value)
        {
            DebugHelper.instance.Init();
        }
    }
}
