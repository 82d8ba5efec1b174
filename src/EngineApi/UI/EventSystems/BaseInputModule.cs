namespace EngineApi.EventSystems;

/// <summary>Turns the input of some device into events. It belongs on the event system's object.</summary>
public abstract class BaseInputModule : UIBehaviour
{
    protected EventSystem eventSystem => GetComponent<EventSystem>()!;

    /// <summary>Once a frame, before most of the game's own Update calls.</summary>
    public abstract void Process();

    public virtual bool IsPointerOverGameObject(int pointerId) => false;

    protected override void OnEnable() => GetComponent<EventSystem>()?.UpdateModules();

    protected override void OnDisable() => GetComponent<EventSystem>()?.UpdateModules();
}
