namespace EngineApi.EventSystems;

/// <summary>An object under a pointer.</summary>
public struct RaycastResult
{
    public GameObject? gameObject;
    public BaseRaycaster? module;
    public Vector2 screenPosition;

    /// <summary>Always 0: hits are sorted by their canvases, see <see cref="RaycastOrder"/>.</summary>
    public float distance;

    /// <summary>The index in the list before sorting.</summary>
    public float index;

    public int depth;
    public int sortingLayer;
    public int sortingOrder;

    public readonly bool isValid => module != null && gameObject != null;
}
