namespace EngineApi.EventSystems;

/// <summary>Finds the objects under a pointer.</summary>
public abstract class BaseRaycaster : UIBehaviour
{
    /// <summary>The camera for ray casts; null if positions are screen pixels.</summary>
    public abstract Camera? eventCamera { get; }

    /// <summary>Adds the hits to the list.</summary>
    public abstract void Raycast(PointerEventData eventData, List<RaycastResult> resultAppendList);

    protected override void OnEnable() => EventSystem.raycasters.Add(this);

    protected override void OnDisable() => EventSystem.raycasters.Remove(this);
}
