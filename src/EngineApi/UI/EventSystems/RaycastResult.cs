namespace EngineApi.EventSystems;

/// <summary>Something under a pointer.</summary>
public struct RaycastResult
{
    public GameObject? gameObject;
    public BaseRaycaster? module;
    public Vector2 screenPosition;

    /// <summary>From the camera; 0 on an overlay.</summary>
    public float distance;

    /// <summary>Its place in the list before sorting.</summary>
    public float index;

    public int depth;
    public int sortingLayer;
    public int sortingOrder;

    public readonly bool isValid => module != null && gameObject != null;
}
