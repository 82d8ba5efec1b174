using EngineApi.EventSystems;

namespace Client.Community;

/// <summary>
/// Stands in for the event system in plug-ins. The real one belongs to the game: plug-ins can't switch it off, nor take the focus while their panels
/// are closed. Settings are stored without effect. Plug-ins can also add this component to their own objects.
/// </summary>
[RequireComponent(typeof(DesktopInputModule))]
public sealed class PluginEventSystem : UIBehaviour
{
    private static readonly List<PluginEventSystem> s_enabled = [];

    /// <summary>Null while the game has no event system. Setting an enabled one puts it first.</summary>
    public static PluginEventSystem? current
    {
        get
        {
            if (EventSystem.current == null)
            {
                return null;
            }
            if (s_enabled.Count == 0)
            {
                var holder = new GameObject(nameof(EventSystem));
                DontDestroyOnLoad(holder);
                return holder.AddComponent<PluginEventSystem>();
            }
            return s_enabled[0];
        }
        set
        {
            if (value is not null && s_enabled.Remove(value))
            {
                s_enabled.Insert(0, value);
            }
        }
    }

    public bool sendNavigationEvents { get; set; } = true;

    public int pixelDragThreshold { get; set; } = 10;

    public GameObject? firstSelectedGameObject { get; set; }

    /// <summary>Never used for input.</summary>
    public BaseInputModule? currentInputModule => GetComponent<BaseInputModule>();

    /// <summary>May be an object of the game, which the sandbox turns into nil for the plug-in.</summary>
    public GameObject? currentSelectedGameObject => EventSystem.current?.currentSelectedGameObject;

    public bool isFocused => Application.isFocused;

    public bool alreadySelecting => EventSystem.current?.alreadySelecting ?? false;

    /// <summary>Does nothing: modules are looked up when they are needed.</summary>
    public void UpdateModules()
    {
    }

    /// <summary>Only returns objects of the plug-in, the topmost first.</summary>
    public void RaycastAll(PointerEventData eventData, List<RaycastResult> raycastResults)
    {
        EventSystem.current?.RaycastAll(eventData, raycastResults);
        raycastResults.RemoveAll(static hit => hit.gameObject == null || LuaManager.scriptHost?.HasCreated(hit.gameObject) != true);
    }

    public bool IsPointerOverGameObject(int pointerId = -1) => EventSystem.current?.IsPointerOverGameObject(pointerId) ?? false;

    /// <summary>Null clears the selection, unless the player is using a control of the game.</summary>
    public void SetSelectedGameObject(GameObject? selected, BaseEventData? pointer = null)
    {
        if (EventSystem.current is { } system
            && (selected != null || system.currentSelectedGameObject is { } held && LuaManager.scriptHost?.HasCreated(held) == true))
        {
            system.SetSelectedGameObject(selected, pointer);
        }
    }

    protected override void OnEnable() => s_enabled.Add(this);

    protected override void OnDisable() => s_enabled.Remove(this);
}
