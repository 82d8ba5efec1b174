using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Gives the keyboard to the pop-up whose turn it is, and takes it back.</summary>
internal sealed class KeyboardScope(EventSystem events)
{
    private PopUp? _owner;

    public void Follow()
    {
        if (!PopUp.haveChanged)
        {
            return;
        }
        var next = PopUp.FindOwnerOfKeys();
        if (next is null && _owner is null || next != null && next == _owner)
        {
            return;
        }
        var selected = events.currentSelectedGameObject;
        var wasInside = _owner != null && selected != null && selected.transform.IsChildOf(_owner.transform);
        if (wasInside && events.currentInputModule is DesktopInputModule { isUsingKeys: true })
        {
            _owner!.Remember(selected!);
        }
        _owner = next;
        events.navigationRoot = next?.transform;
        // Whoever closes may have said already where the keyboard goes on.
        if (next is null ? wasInside : selected == null || !selected.transform.IsChildOf(next.transform))
        {
            events.SetSelectedGameObject(next?.FirstOrLastChoice());
        }
    }
}
