using Client.Data;

namespace Base;

/// <summary>Pools short-lived scene objects. A reused copy is inactive when it is handed out. On devices with the least memory nothing is pooled.</summary>
public static class GameObjectPool
{
    /// <summary>The maximum number of idle copies per template.</summary>
    public const int MAX_QUEUE_SIZE = 128;

    /// <summary>The idle copies by their id, for each template's id.</summary>
    private static readonly Dictionary<int, Dictionary<int, GameObject>> _cache = [];

    /// <summary>Not a singleton: the template's id for the id of each copy, in use or idle.</summary>
    private static readonly Dictionary<int, int> _instance = [];

    /// <summary>The ids that leave the pool in the current call; a field, so that nothing is allocated.</summary>
    private static readonly List<int> _rm = [];

    private static bool IsEnabled => DevConfig.MemoryUseageType != MemoryUseageType.Tie;

    public static GameObject? Alloc(GameObject? template)
    {
        if (template == null)
        {
            return null;
        }

        var copy = IsEnabled ? TakeIdle(template) : null;
        if (copy == null)
        {
            copy = Object.Instantiate(template);
            if (IsEnabled)
            {
                _instance[copy.GetInstanceID()] = template.GetInstanceID();
            }
        }
        copy.GetComponent<GameObjectRecycleableRoot>()?.OnAlloc();
        return copy;
    }

    /// <summary>Pools or destroys the copy, and clears the caller's reference. Does neither for a copy in the pool, unless the pool is full.</summary>
    public static void Recycle(ref GameObject? copy)
    {
        if (copy == null)
        {
            return;
        }

        var id = copy.GetInstanceID();
        if (IsEnabled && _instance.TryGetValue(id, out var templateId)
            && _cache.TryGetValue(templateId, out var idle) && idle.Count < MAX_QUEUE_SIZE)
        {
            if (!idle.TryAdd(id, copy))
            {
                return;
            }
            copy.GetComponent<GameObjectRecycleableRoot>()?.OnRecycle();
            copy.SetActive(false);
        }
        else
        {
            _instance.Remove(id);
            Object.Destroy(copy);
        }
        copy = null;
    }

    /// <summary>Removes destroyed copies (gc1 in the log) and templates without idle copies (gc2), and returns the number of idle copies.</summary>
    public static int PrintStatus()
    {
        Debug.Log("GameObjectPoolCache:  start");
        var idleCount = 0;
        var removedCopies = 0;
        var removedTemplates = 0;
        foreach (var (templateId, idle) in _cache)
        {
            GameObject? last = null;
            foreach (var (id, copy) in idle)
            {
                if (copy != null)
                {
                    last = copy;
                    continue;
                }
                idle.Remove(id);
                _instance.Remove(id);
                removedCopies++;
            }
            idleCount += idle.Count;
            if (last != null)
            {
                Debug.Log("GameObjectPoolCache:id=" + templateId + " num=" + idle.Count + " name=" + last.name);
                continue;
            }
            _cache.Remove(templateId);
            removedTemplates++;
        }
        Debug.Log("GameObjectPoolCache:  end  alive=" + idleCount + " gc1=" + removedCopies + " gc2=" + removedTemplates);
        return idleCount;
    }

    /// <summary>The number of idle copies that still exist.</summary>
    public static int GetAliveCounts() => _cache.Values.Sum(idle => idle.Values.Count(copy => copy != null));

    public static void DestroyAllCached()
    {
        foreach (var idle in _cache.Values)
        {
            foreach (var copy in idle.Values)
            {
                Object.Destroy(copy);
            }
        }
        _cache.Clear();
    }

    private static GameObject? TakeIdle(GameObject template)
    {
        if (!_cache.TryGetValue(template.GetInstanceID(), out var idle))
        {
            _cache.Add(template.GetInstanceID(), idle = []);
        }

        GameObject? taken = null;
        foreach (var (id, copy) in idle)
        {
            // A scene change may have destroyed idle copies.
            _rm.Add(id);
            if (copy != null)
            {
                taken = copy;
                break;
            }
        }
        foreach (var id in _rm)
        {
            idle.Remove(id);
        }
        _rm.Clear();
        return taken;
    }
}
