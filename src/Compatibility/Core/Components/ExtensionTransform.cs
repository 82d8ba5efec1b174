namespace Client.Core;

/// <summary>Helpers for the children of a transform.</summary>
public static class ExtensionTransform
{
    public static bool DestroyFirstChild(this Transform? obj) => obj.DestroyChild(0);

    /// <summary>False when there is no such child.</summary>
    public static bool DestroyChild(this Transform? obj, int index)
    {
        var child = obj.TryGetChild(index);
        if (child == null)
        {
            return false;
        }
        Object.Destroy(child.gameObject);
        return true;
    }

    public static Transform? TryGetChild(this Transform? obj, int index) =>
        obj != null && index >= 0 && index < obj.childCount ? obj.GetChild(index) : null;
}
