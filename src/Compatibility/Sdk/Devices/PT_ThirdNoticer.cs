using System.Text.Json;
using Client.Core;

namespace Client.Sdk;

/// <summary>Passes messages of the device, <c>{"callbackName": ..., "what": ...}</c>, to the callbacks registered for them.</summary>
public sealed class PT_ThirdNoticer : SceneSingleton<PT_ThirdNoticer>
{
    private static readonly Dictionary<string, List<Action<string>>> s_callbacks = [];

    public static void RegisterMessageCallback(string? callbackName, Action<string>? cb)
    {
        if (callbackName is null || cb is null)
        {
            return;
        }
        if (!s_callbacks.TryGetValue(callbackName, out var list))
        {
            s_callbacks[callbackName] = list = [];
        }
        list.Add(cb);
    }

    public static void UnRegisterMessageCallback(string callbackName, Action<string> cb) => s_callbacks.GetValueOrDefault(callbackName)?.Remove(cb);

    public static void RemoveAllMessageCallback() => s_callbacks.Clear();

    /// <summary>Receives messages from the device. Phones would find this object by its name.</summary>
    public void ThirdListener(string content)
    {
        if (ParseMessage(content) is not { ValueKind: JsonValueKind.Object } message)
        {
            Debug.LogError("ThirdListener parse error, content : " + content);
            return;
        }
        if (!message.TryGetProperty("what", out var what) || what.ValueKind == JsonValueKind.Null)
        {
            Debug.LogError("ThirdListener Can't found what.");
            return;
        }
        if (message.TryGetProperty("callbackName", out var name) && name.ValueKind == JsonValueKind.String
            && s_callbacks.TryGetValue(name.GetString()!, out var list))
        {
            foreach (var callback in list.ToArray())
            {
                SafeInvoker.Call(callback, ToPlainText(what));
            }
        }
    }

    protected override void Awake()
    {
        base.Awake();
        name = nameof(PT_ThirdNoticer);
        RegisterOnce("android_request_permission_result", AndroidRequestPermissionResult);
        RegisterOnce("android_permission_request_calllback", AndroidRequestPermissionCallback);
    }

    private static void RegisterOnce(string name, Action<string> cb)
    {
        UnRegisterMessageCallback(name, cb);
        RegisterMessageCallback(name, cb);
    }

    private static void AndroidRequestPermissionResult(string result) => IScriptHost.Live?.CallGlobalFunction("SDK_PERMISSION_RESULT", result);

    private static void AndroidRequestPermissionCallback(string info) => IScriptHost.Live?.CallGlobalFunction("SDK_PERMISSION_CALLBACK", info);

    private static JsonElement? ParseMessage(string content)
    {
        try
        {
            return JsonSerializer.Deserialize<JsonElement>(content);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Scripts expect an object's strings without quotes; only the names have them.</summary>
    private static string ToPlainText(JsonElement value) => value.ValueKind == JsonValueKind.Object
        ? "{" + string.Join(',', value.EnumerateObject().Select(static member => $"\"{member.Name}\":{member.Value}")) + "}"
        : value.ToString();
}
