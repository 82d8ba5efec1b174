namespace Client.Core;

/// <summary>Functions for components that the game itself doesn't need.</summary>
public static class ComponentExtensions
{
    /// <summary>A new component in place of the one on the object.</summary>
    public static T ReplaceComponent<T>(this GameObject obj) where T : Component
    {
        obj.DestroyComponent<T>();
        return obj.AddComponent<T>();
    }

    public static T ReplaceComponent<T>(this Component obj) where T : Component => obj.gameObject.ReplaceComponent<T>();

    /// <summary>All on the object, then on it and its ancestors, then on it and its descendants: the object's own components come three times.</summary>
    public static List<T> GetComponentsFully<T>(this GameObject obj, bool includeInactive = false) where T : Component =>
    [
        .. obj.GetComponents<T>(),
        .. obj.GetComponentsInParent<T>(includeInactive),
        .. obj.GetComponentsInChildren<T>(includeInactive),
    ];

    public static List<T> GetComponentsFully<T>(this Component obj, bool includeInactive = false) where T : Component =>
        obj.gameObject.GetComponentsFully<T>(includeInactive);

    public static void DestroyComponentFully<T>(this GameObject obj) where T : Component => Object.Destroy(obj.GetComponentFully<T>());

    public static void DestroyComponentFully<T>(this Component obj) where T : Component => obj.gameObject.DestroyComponentFully<T>();
}
