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

    public static void DestroyComponent<T>(this GameObject obj) where T : Component =>
        Object.Destroy(obj.GetComponent<T>());

    public static void DestroyComponent<T>(this Component obj) where T : Component => obj.gameObject.DestroyComponent<T>();

    /// <summary>Whether all three coordinates are finite numbers.</summary>
    public static bool IsVaild(this Vector3 vec) =>
        float.IsFinite(vec.x) && float.IsFinite(vec.y) && float.IsFinite(vec.z);
}
