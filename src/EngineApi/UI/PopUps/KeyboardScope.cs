using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Gives the keyboard to the pop-up whose turn it is, and takes it back.</summary>
internal sealed class KeyboardScope(EventSystem events)
{
    private PopUp? _owner;
    private GameObject? _outside;

    public Attention attention { get; } = new();

    public void Follow()
    {
        attention.Follow(isPlaying: _owner is null);
        if (!PopUp.haveChanged)
        {
            return;
        }
        var next = PopUp.FindOwnerOfKeys();
        if (!ReferenceEquals(next, _owner))
        {
            GiveTo(next);
        }
    }

    private void GiveTo(PopUp? next)
    {
        var selected = events.currentSelectedGameObject;
        var wasInside = _owner != null && selected != null && selected.transform.IsChildOf(_owner.transform);
        var isUsingKeys = events.currentInputModule is DesktopInputModule { isUsingKeys: true };
        if (wasInside && (isUsingKeys || InputField.focused is not null))
        {
            _owner!.Remember(selected!);
        }
        else if (_owner is null)
        {
            _outside = isUsingKeys ? selected : null;
        }
        _owner = next;
        attention.Turn(next?.TakeArrival() ?? Arrival.Known);
        events.navigationRoot = next?.transform;
        // Whoever closes may have said already where the keyboard goes on.
        if (selected == null || (next is null ? wasInside : !selected.transform.IsChildOf(next.transform)))
        {
            if (wasInside)
            {
                InputField.focused?.Interrupt();
            }
            var opener = isUsingKeys && _outside is { activeInHierarchy: true } ? _outside : null;
            events.SetSelectedGameObject(next is null ? opener : next.FirstOrLastChoice());
            // Whoever was interrupted while they typed goes on behind their words.
            InputField.focused?.MoveTextEnd(false);
        }
    }
}
