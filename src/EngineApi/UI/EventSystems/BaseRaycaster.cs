namespace EngineApi.EventSystems;

/// <summary>Finds what lies under a pointer.</summary>
public abstract class BaseRaycaster : UIBehaviour
{
    /// <summary>The camera through which it looks; null when places are pixels.</summary>
    public abstract Camera? eventCamera { get; }

    /// <summary>Adds the hits to the list.</summary>
    public abstract void Raycast(PointerEventData eventData, List<RaycastResult> resultAppendList);

    protected override void OnEnable() => EventSystem.raycasters.Add(this);

    protected override void OnDisable() => EventSystem.raycasters.Remove(this);
}
