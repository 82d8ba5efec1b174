namespace Client.Data;

/// <summary>One entry of a <see cref="SerializableDictionary{K, V, P}"/>.</summary>
[Serializable]
public class SerializableKVP<K, V>
{
    public K? m_Key;
    public V? m_Value;

    public K? Key => m_Key;

    public V? Value => m_Value;
}

/// <summary>A dictionary that content files hold as a list of keys with their values. If a key occurs twice, its first entry counts.</summary>
[Serializable]
public class SerializableDictionary<K, V, P> where K : notnull where P : SerializableKVP<K, V>
{
    public List<P>? m_KVList;

    private Dictionary<K, V?>? _byKey;

    public Dictionary<K, V?>? KVDic => _byKey ??= Build();

    public V? this[K key] => KVDic is { } map ? map.GetValueOrDefault(key) : default;

    private Dictionary<K, V?>? Build()
    {
        if (m_KVList is null)
        {
            return null;
        }
        var map = new Dictionary<K, V?>();
        foreach (var pair in m_KVList)
        {
            if (pair is not null && pair.m_Key is K key)
            {
                map.TryAdd(key, pair.m_Value);
            }
        }
        return map;
    }
}
