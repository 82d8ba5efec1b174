using Client.Script;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>
/// Gives the keyboard to the topmost panel that has something to press, and to the control there that it had reached last. Toasts, and battle
/// displays whose buttons have no <see cref="Selectable.navigation"/>, don't take it.
/// </summary>
internal sealed class PanelFocus
{
    private readonly Dictionary<UILuaPanel, GameObject> _lastSelected = [];
    private readonly List<Selectable> _controls = [];
    private UILuaPanel? _owner;

    /// <summary>The owner has been hidden or destroyed without a word.</summary>
    public bool IsLost => _owner is not null && (_owner == null || !_owner.isActiveAndEnabled);

    public void Follow(List<UILuaPanel> open)
    {
        if (EventSystem.current is not { } events)
        {
            return;
        }
        var next = open.Find(TakesKeys);
        if (next is null && _owner is null || next != null && next == _owner)
        {
            return;
        }
        if (_owner != null && events.currentInputModule is DesktopInputModule { isUsingKeys: true } && events.currentSelectedGameObject is { } selected && selected.transform.IsChildOf(_owner.transform))
        {
            _lastSelected[_owner] = selected;
        }
        _owner = next;
        events.navigationRoot = next?.transform;
        events.SetSelectedGameObject(next is null ? null : FirstOf(next));
        foreach (var gone in _lastSelected.Keys.Where(static panel => panel == null).ToArray())
        {
            _lastSelected.Remove(gone);
        }
    }

    private bool TakesKeys(UILuaPanel panel)
    {
        if (panel == null || !panel.isActiveAndEnabled)
        {
            return false;
        }
        panel.GetComponentsInChildren(false, _controls);
        return _controls.Exists(static control => control.navigation.mode != Navigation.Mode.None);
    }

    private GameObject? FirstOf(UILuaPanel panel) =>
        _lastSelected.TryGetValue(panel, out var last) && last != null && last.activeInHierarchy ? last : panel.GetComponentInChildren<FirstChoice>()?.gameObject;
}

/// <summary>On the control of a panel that has the keyboard when the panel opens: Return presses it at once.</summary>
public sealed class FirstChoice : ScriptBehaviour;
