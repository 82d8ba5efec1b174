using Client.Core;

namespace Client.Data;

/// <summary>Caches templates by names that the callers choose.</summary>
public sealed class PrefabsCache : Singleton<PrefabsCache>
{
    private readonly Dictionary<string, GameObject> _hash = [];

    public static void PrintCacheStatus()
    {
        Debug.Log($"PrefabsCache: {ins._hash.Count} in Cache");
        foreach (var name in ins._hash.Keys)
        {
            Debug.Log("PrefabsCache: " + name);
        }
    }

    public void AddPrefabs(string name, GameObject? obj)
    {
        if (obj == null)
        {
            Debug.LogError("Can not be null");
            return;
        }
        _hash[name] = obj;
    }

    /// <summary>Null if no template was added under the name, or it has been destroyed.</summary>
    public GameObject? GetPrefabs(string name) => _hash.GetValueOrDefault(name).Alive();

    /// <summary>Destroys all cached templates.</summary>
    public void Clear()
    {
        foreach (var template in _hash.Values)
        {
            Object.DestroyImmediate(template);
        }
        _hash.Clear();
        Debug.LogWarning("clear prefabs cache done");
    }
}
