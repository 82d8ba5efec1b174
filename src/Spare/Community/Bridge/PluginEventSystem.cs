using EngineApi.EventSystems;

namespace Client.Community;

/// <summary>What plug-ins may ask of the one event system, which is the game's: nobody here can switch it off or take the game's text field.</summary>
public sealed class PluginEventSystem
{
    private static readonly PluginEventSystem s_ins = new();

    private PluginEventSystem()
    {
    }

    /// <summary>Null while there is none.</summary>
    public static PluginEventSystem? current => EventSystem.current == null ? null : s_ins;

    public bool sendNavigationEvents => EventSystem.current?.sendNavigationEvents ?? false;

    public int pixelDragThreshold => EventSystem.current?.pixelDragThreshold ?? 0;

    /// <summary>Null also for what belongs to the game.</summary>
    public GameObject? currentSelectedGameObject => EventSystem.current?.currentSelectedGameObject;

    public bool isFocused => Application.isFocused;

    public bool alreadySelecting => EventSystem.current?.alreadySelecting ?? false;

    public bool IsPointerOverGameObject(int pointerId = -1) => EventSystem.current?.IsPointerOverGameObject(pointerId) ?? false;

    /// <summary>Null selects nothing, unless the player is busy with something of the game's.</summary>
    public void SetSelectedGameObject(GameObject? selected)
    {
        if (EventSystem.current is { } system
            && (selected != null || system.currentSelectedGameObject is { } held && LuaManager.scriptHost?.HasMade(held) == true))
        {
            system.SetSelectedGameObject(selected);
        }
    }
}
