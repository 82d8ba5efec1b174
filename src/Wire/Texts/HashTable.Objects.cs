namespace Wire;

/// <summary>
/// Objects by key, most of them of one type. Unlike the texts of a <see cref="HashTable"/>, they can't be converted to or from the format of
/// <see cref="Json"/>.
/// </summary>
public sealed class HashTable<T>
{
    private readonly Dictionary<string, object?> _kv = [];

    public int Count => _kv.Count;

    /// <summary>The object as it is, or null.</summary>
    public object? this[string key]
    {
        get => _kv.GetValueOrDefault(key);
        set => Set(key, value);
    }

    public static HashTable<T> Create() => new();

    public static HashTable<T>? CreateWithJson(string? json) => null;

    public void Set(string key, object? value) => _kv[key] = value;

    /// <summary>The default value for a missing key. Throws if the object has another type.</summary>
    public T? Get(string key) => this[key] is { } value ? (T)value : default;

    public Dictionary<string, object?> GetHashtable() => _kv;

    public string ToJson() => "";
}
