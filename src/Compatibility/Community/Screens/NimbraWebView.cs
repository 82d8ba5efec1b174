using System.Text;

namespace Client.Community;

/// <summary>Called with the response of a page.</summary>
public delegate void NimbraCompletionHandlerDelegate(string? result);

/// <summary>Calls functions in a web view for plug-ins. On a desktop there is none: calls are logged and get no response.</summary>
public sealed class NimbraWebView : ScriptBehaviour
{
    private const string Holder = "__NimbraWeb(Singleton)";

    private static NimbraWebView? s_instance;

    /// <summary>Receives each response as raw text.</summary>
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

    /// <summary>Receives a page's response, and also passes it to the plug-in as the command "command_webViewCallback".</summary>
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
        Loger.Log($"No web view available for {function} ({arguments?.Length ?? 0} characters of arguments).", LogType.Log);
}
