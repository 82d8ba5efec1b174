namespace EngineApi;

/// <summary>Searches all loaded scenes, parents before children.</summary>
internal static class SceneSearch
{
    public static IEnumerable<Object> OfType(Type type, bool includeInactive)
    {
        foreach (var obj in GetAllObjects(includeInactive))
        {
            if (type == typeof(GameObject) || type == typeof(Object))
            {
                yield return obj;
            }
            if (type == typeof(GameObject))
            {
                continue;
            }
            for (var i = 0; i < obj.components.Count; i++)
            {
                if (type.IsInstanceOfType(obj.components[i]))
                {
                    yield return obj.components[i];
                }
            }
        }
    }

    /// <summary>Like <see cref="OfType"/>, but without objects that the calling scripts may not see.</summary>
    public static IEnumerable<Object> ForScripts(Type type, bool includeInactive) =>
        OfType(type, includeInactive).Where(static found => IsVisibleToCaller(found as GameObject ?? ((Component)found).gameObject));

    public static IEnumerable<GameObject> ByTag(string tag) => GetAllObjects(false).Where(obj => obj.tag == tag && IsVisibleToCaller(obj));

    /// <summary>Finds an active object by its name, or by a path: "/Root/Child", or "Parent/Child" at any depth.</summary>
    public static GameObject? ByName(string? name)
    {
        var parts = (name ?? "").Split('/', 2, StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 0)
        {
            return null;
        }
        foreach (var obj in GetAllObjects(false))
        {
            if (obj.name != parts[0] || name![0] == '/' && obj.transform.parent is not null)
            {
                continue;
            }
            var found = parts.Length == 1 ? obj : obj.transform.Find(parts[1])?.gameObject;
            if (found is not null && found.activeInHierarchy && IsVisibleToCaller(found))
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>The game's own code doesn't find objects of plug-ins by name or tag, since plug-ins could use the game's names and tags.</summary>
    private static bool IsVisibleToCaller(GameObject obj) => Object.scriptContext.sandbox?.CanSee(obj) ?? !ScriptSandbox.IsCreatedByPlugin(obj);

    private static IEnumerable<GameObject> GetAllObjects(bool includeInactive)
    {
        var pending = new Stack<Transform>();
        foreach (var scene in Engine.current.scenes.all.ToArray())
        {
            for (var i = scene.roots.Count - 1; i >= 0; i--)
            {
                pending.Push(scene.roots[i]);
            }
            while (pending.TryPop(out var next))
            {
                var obj = next.gameObject;
                if (obj == null || !includeInactive && !obj.activeInHierarchy)
                {
                    continue;
                }
                for (var i = next.childCount - 1; i >= 0; i--)
                {
                    pending.Push(next.GetChild(i));
                }
                yield return obj;
            }
        }
    }
}
