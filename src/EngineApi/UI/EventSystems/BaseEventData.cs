namespace EngineApi.EventSystems;

/// <summary>Something that happened to the selected object; the base of all event data.</summary>
public class BaseEventData(EventSystem? eventSystem)
{
    /// <summary>True once somebody has dealt with it.</summary>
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
