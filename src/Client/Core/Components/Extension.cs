namespace Client.Core;

/// <summary>Helpers for the components of scene objects and for vectors.</summary>
public static class Extension
{
    /// <summary>The component, added when missing.</summary>
    public static T FetchComponent<T>(this GameObject obj) where T : Component
    {
        var found = obj.GetComponent<T>();
        return found != null ? found : obj.AddComponent<T>();
    }

    public static T FetchComponent<T>(this Component obj) where T : Component => obj.gameObject.FetchComponent<T>();

    /// <summary>Detaches the object from its parent, and keeps it when scenes change.</summary>
    public static void KeepAcrossScenes(this Component obj)
    {
        obj.transform.SetParent(null);
        Object.DontDestroyOnLoad(obj.gameObject);
    }

    /// <summary>A new component in place of the one on the object.</summary>
    public static T ReplaceComponent<T>(this GameObject obj) where T : Component
    {
        obj.DestroyComponent<T>();
        return obj.AddComponent<T>();
    }

    public static T ReplaceComponent<T>(this Component obj) where T : Component => obj.gameObject.ReplaceComponent<T>();

    /// <summary>The component on the object, else on its nearest ancestor, else on a descendant.</summary>
    public static T? GetComponentFully<T>(this GameObject obj) where T : Component
    {
        var found = obj.GetComponent<T>();
        if (found == null)
        {
            found = obj.GetComponentInParent<T>();
        }
        if (found == null)
        {
            found = obj.GetComponentInChildren<T>();
        }
        return found;
    }

    public static T? GetComponentFully<T>(this Component obj) where T : Component => obj.gameObject.GetComponentFully<T>();

    /// <summary>All on the object, then on it and its ancestors, then on it and its descendants: the object's own components come three times.</summary>
    public static List<T> GetComponentsFully<T>(this GameObject obj, bool includeInactive = false) where T : Component =>
    [
        .. obj.GetComponents<T>(),
        .. obj.GetComponentsInParent<T>(includeInactive),
        .. obj.GetComponentsInChildren<T>(includeInactive),
    ];

    public static List<T> GetComponentsFully<T>(this Component obj, bool includeInactive = false) where T : Component =>
        obj.gameObject.GetComponentsFully<T>(includeInactive);

    public static void DestroyComponent<T>(this GameObject obj) where T : Component =>
        Object.Destroy(obj.GetComponent<T>());

    public static void DestroyComponent<T>(this Component obj) where T : Component => obj.gameObject.DestroyComponent<T>();

    public static void DestroyComponentFully<T>(this GameObject obj) where T : Component =>
        Object.Destroy(obj.GetComponentFully<T>());

    public static void DestroyComponentFully<T>(this Component obj) where T : Component =>
        obj.gameObject.DestroyComponentFully<T>();

    public static Vector3 Multiply(this Vector3 a, Vector3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);

    /// <summary>Whether all three coordinates are finite numbers.</summary>
    public static bool IsVaild(this Vector3 vec) =>
        float.IsFinite(vec.x) && float.IsFinite(vec.y) && float.IsFinite(vec.z);
}
