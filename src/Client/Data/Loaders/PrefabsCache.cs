using Client.Core;

namespace Client.Data;

/// <summary>Templates that somebody keeps at hand by a name of his own.</summary>
public sealed class PrefabsCache : Singleton<PrefabsCache>
{
    private readonly Dictionary<string, GameObject> hash = [];

    public static void PrintCacheStatus()
    {
        Debug.Log($"PrefabsCache: {ins.hash.Count} in Cache");
        foreach (var name in ins.hash.Keys)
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
        hash[name] = obj;
    }

    /// <summary>Null for a name that nobody has added, and for what was destroyed since.</summary>
    public GameObject? GetPrefabs(string file) => hash.GetValueOrDefault(file) is { } found && found != null ? found : null;

    /// <summary>Destroys all of them.</summary>
    public void Clear()
    {
        foreach (var template in hash.Values)
        {
            Object.DestroyImmediate(template);
        }
        hash.Clear();
        Debug.LogWarning("clear prefabs cache done");
    }
}
