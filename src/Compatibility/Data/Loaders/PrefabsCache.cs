using Client.Core;

namespace Client.Data;

/// <summary>Caches templates by names that the callers choose.</summary>
public sealed class PrefabsCache : Singleton<PrefabsCache>
{
    private readonly Dictionary<string, GameObject> _templates = [];

    public static void PrintCacheStatus()
    {
        Debug.Log($"PrefabsCache: {ins._templates.Count} in Cache");
        foreach (var name in ins._templates.Keys)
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
        _templates[name] = obj;
    }

    /// <summary>Null if no template was added under the name, or it has been destroyed.</summary>
    public GameObject? GetPrefabs(string name) => _templates.GetValueOrDefault(name).Alive();

    /// <summary>Destroys all cached templates.</summary>
    public void Clear()
    {
        foreach (var template in _templates.Values)
        {
            Object.DestroyImmediate(template);
        }
        _templates.Clear();
        Debug.LogWarning("clear prefabs cache done");
    }
}
