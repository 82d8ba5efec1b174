using System.Text;

namespace Client.Community;

/// <summary>Called when a page has answered.</summary>
public delegate void NimbraCompletionHandlerDelegate(string? result);

/// <summary>Calls functions in a web view for plug-ins. On a desktop there is none: calls are logged and get no answer.</summary>
public sealed class NimbraWebView : ScriptBehaviour
{
    private const string Holder = "__NimbraWeb(Singleton)";

    private static NimbraWebView? s_instance;

    /// <summary>Gets each answer as it came.</summary>
    public static NimbraCompletionHandlerDelegate? onNimbraCompletionHandlerDelegate { private get; set; }

    public static NimbraWebView Instance
    {
        get
        {
            if (s_instance == null)
            {
                var holder = new GameObject(Holder);
                DontDestroyOnLoad(holder);
                s_instance = holder.AddComponent<NimbraWebView>();
            }
            return s_instance;
        }
    }

    public void CallWebFunction(string function, Dictionary<string, string>? arguments) => Call(function, stringDictionaryToString(arguments));

    public void CallWebFunc(string function, string? json) =>
        Call(function, objectDictionaryToString(PluginJson.Parse(json) as Dictionary<string, object?>));

    public string? stringDictionaryToString(Dictionary<string, string>? pairs) => JoinPairs(pairs?.Select(static pair => (pair.Key, (string?)pair.Value)));

    public string? objectDictionaryToString(Dictionary<string, object?>? pairs) => JoinPairs(pairs?.Select(static pair => (pair.Key, pair.Value?.ToString())));

    /// <summary>Takes a page's answer, which the plug-in also gets as the command "command_webViewCallback".</summary>
    public void onNimbraCompletionHandler(string? result)
    {
        Nimbra.CallWithDic("command_webViewCallback", PluginJson.Parse(result) as Dictionary<string, object?>);
        onNimbraCompletionHandlerDelegate?.Invoke(result);
    }

    private static string? JoinPairs(IEnumerable<(string Key, string? Value)>? pairs) =>
        pairs is null ? null : string.Join('&', pairs.Select(static pair => $"{EscapeSeparators(pair.Key)}={EscapeSeparators(pair.Value)}"));

    /// <summary>Escapes the characters that separate pairs.</summary>
    private static string EscapeSeparators(string? text) => new StringBuilder(text).Replace("%", "%25").Replace("&", "%26").Replace("=", "%3D").ToString();

    private static void Call(string function, string? arguments) =>
        Loger.Log($"No web view available for {function} ({arguments?.Length ?? 0} characters).", LogType.Log);
}
