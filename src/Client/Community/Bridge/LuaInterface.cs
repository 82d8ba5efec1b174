using System.Globalization;
using EngineApi.Lua;

namespace Client.Community;

using Record = Dictionary<string, object?>;

/// <summary>
/// Named calls between game and plug-in, in both directions, with JSON as argument and result. Values that are neither texts, numbers nor records are replaced
/// by tags; each tag can be resolved to its value once.
/// </summary>
public sealed class LuaInterface
{
    private const string Tag = "nimbraengineobject:";

    /// <summary>How many newer tags there may be until an unresolved one is dropped.</summary>
    private const int MaxCachedObjects = 4096;

    private static readonly Dictionary<string, Delegate> s_callbacks = [];
    private static readonly Dictionary<int, object?> s_objects = [];
    private static int s_lastObjectId;

    /// <summary>The plug-in's function that receives all the game's calls. The plug-in sets the function's name when it starts.</summary>
    public static LuaCallback? luaCallback { get; set; } = new();

    public static string? CSharpCallLuaWithJson(string? name, string? json)
    {
        try
        {
            return luaCallback?.Call(name, json == "" ? null : json)?.ToString();
        }
        catch (Exception e)
        {
            // "C# failed to call Lua."
            Loger.LogError($"[NIMBRA]C#调用Lua失败 {e}");
            return null;
        }
    }

    public static Record? CSharpCallLuaWithDic(string? name, Record? argument) => JsonToDic(CSharpCallLuaWithJson(name, DicToJson(argument)));

    // A script's function matches all of these overloads, and the first is used.

    [LuaOverloadOrder(1)]
    public static void SetCSharpCallback(string name, Action<string?>? callback) => Set(name, callback);

    [LuaOverloadOrder(2)]
    public static void SetCSharpCallback(string name, Func<string?, string?>? callback) => Set(name, callback);

    [LuaOverloadOrder(3)]
    public static void SetCSharpCallback(string name, Func<string?>? callback) => Set(name, callback);

    [LuaOverloadOrder(4)]
    public static void SetCSharpCallback(string name, Func<Record?>? callback) => Set(name, callback);

    [LuaOverloadOrder(5)]
    public static void SetCSharpCallback(string name, Action? callback) => Set(name, callback);

    [LuaOverloadOrder(6)]
    public static void SetCSharpCallback(string name, Action<Record?>? callback) => Set(name, callback);

    [LuaOverloadOrder(7)]
    public static void SetCSharpCallback(string name, Func<Record?, Record?>? callback) => Set(name, callback);

    public static void ClearAllCallback() => s_callbacks.Clear();

    /// <summary>Called by the plug-in. Null if the game has no such function, or if it fails or returns nothing.</summary>
    public static string? LuaCallCSharp(string? name, string? json)
    {
        try
        {
            switch (s_callbacks.GetValueOrDefault(name ?? ""))
            {
                case Action<string?> action:
                    action(json);
                    return null;
                case Func<string?, string?> function:
                    return function(json);
                case Func<string?> function:
                    return function();
                case Func<Record?> function:
                    return DicToJson(function());
                case Action action:
                    action();
                    return null;
                case Action<Record?> action:
                    action(JsonToDic(json));
                    return null;
                case Func<Record?, Record?> function:
                    return DicToJson(function(JsonToDic(json)));
                default:
                    return null;
            }
        }
        catch (Exception e)
        {
            // "Lua failed to call C#."
            Loger.LogError($"[NIMBRA]Lua调用C#失败 {name} {e}");
            return null;
        }
    }

    public static int AddCacheObject(object? value)
    {
        s_objects.Remove(s_lastObjectId - MaxCachedObjects);
        s_objects[++s_lastObjectId] = value;
        return s_lastObjectId;
    }

    public static object? GetCacheObject(int id) => s_objects.Remove(id, out var value) ? value : null;

    public static void ClearAllCacheObject()
    {
        s_objects.Clear();
        s_lastObjectId = 0;
    }

    internal static string? DicToJson(Record? record) => record is null ? null : PluginJson.Write(ReplaceObjectsByTags(record));

    internal static Record? JsonToDic(string? json)
    {
        if (PluginJson.Parse(json) is not Record record)
        {
            return null;
        }
        return json!.Contains(Tag) ? ResolveTags(record) : record;
    }

    private static void Set(string name, Delegate? callback)
    {
        s_callbacks.Remove(name);
        if (callback is not null)
        {
            s_callbacks[name] = callback;
        }
    }

    private static Record ReplaceObjectsByTags(Record record) => record.ToDictionary(static field => field.Key, static object? (field) => field.Value switch
    {
        Record inner => ReplaceObjectsByTags(inner),
        string or byte or sbyte or short or ushort or int or uint or long or ulong or float or double or decimal => field.Value,
        _ => Tag + AddCacheObject(field.Value).ToString(CultureInfo.InvariantCulture),
    });

    private static Record ResolveTags(Record record) => record.ToDictionary(static field => field.Key, static object? (field) => field.Value switch
    {
        Record inner => ResolveTags(inner),
        string text when text.StartsWith(Tag, StringComparison.Ordinal) =>
            GetCacheObject(int.TryParse(text.AsSpan(Tag.Length), CultureInfo.InvariantCulture, out var id) ? id : 0),
        _ => field.Value,
    });
}
