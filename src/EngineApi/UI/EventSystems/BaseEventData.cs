namespace EngineApi.EventSystems;

/// <summary>An event for the selected object, and the base of all event data.</summary>
public class BaseEventData(EventSystem? eventSystem)
{
    /// <summary>Whether the event has been handled.</summary>
    public bool used { get; private set; }

    public BaseInputModule? currentInputModule => eventSystem?.currentInputModule;

    public GameObject? selectedObject
    {
        get => eventSystem?.currentSelectedGameObject;
        set => eventSystem?.SetSelectedGameObject(value, this);
    }

    public void Use() => used = true;

    public void Reset() => used = false;
}
