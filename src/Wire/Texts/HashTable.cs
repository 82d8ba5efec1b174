using System.Globalization;

namespace Wire;

/// <summary>A small record of texts by key, read as numbers on request.</summary>
public sealed class HashTable
{
    private readonly Dictionary<string, string> _kv = [];

    public int Count => _kv.Count;

    public string this[string key]
    {
        get => Get(key);
        set => Set(key, value);
    }

    public static HashTable Create() => new();

    public static HashTable CreateWithJson(string? json) => Json.Decode(json);

    /// <summary>The value, or the empty text.</summary>
    public string Get(string key) => _kv.GetValueOrDefault(key, "");

    public void Set(string key, string value) => _kv[key] = value;

    // A value that is missing, or isn't a number of the requested type, reads as 0.

    public int GetInt(string key) =>
        int.TryParse(Get(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public long GetLong(string key) =>
        long.TryParse(Get(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public ulong GetUlong(string key) =>
        ulong.TryParse(Get(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public float GetFloat(string key) =>
        float.TryParse(Get(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
        && float.IsFinite(value) ? value : 0;

    public Dictionary<string, string> GetHashtable() => _kv;

    public string ToJson() => Json.Encode(this);
}
