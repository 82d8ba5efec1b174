namespace Client.Core;

/// <summary>A small record of objects by key, most of them of one type. Objects have no flat text: only texts travel.</summary>
public sealed class HashTable<T>
{
    private readonly Dictionary<string, object?> kv = [];

    public int Count => kv.Count;

    /// <summary>The object as it is, or null.</summary>
    public object? this[string key]
    {
        get => kv.GetValueOrDefault(key);
        set => Set(key, value);
    }

    public static HashTable<T> Create() => new();

    public static HashTable<T>? CreateWithJson(string? json) => null;

    public void Set(string key, object? value) => kv[key] = value;

    /// <summary>Nothing for a missing key; an object of another type is an error.</summary>
    public T? Get(string key) => this[key] is { } value ? (T)value : default;

    public Dictionary<string, object?> GetHashtable() => kv;

    public string ToJson() => "";
}
