using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Gives the keyboard to the pop-up whose turn it is, and takes it back.</summary>
internal sealed class KeyboardScope(EventSystem events)
{
    private const float Pause = 0.8f;
    private const float Longest = 3;

    private PopUp? _owner;
    private GameObject? _outside;
    private double _listensFrom;
    private double _listensAtLast;

    /// <summary>
    /// What has opened by itself takes no keys yet: those that come now were meant for something else. It listens as soon as they pause (Return, which no
    /// fight uses, isn't one of them), after three seconds at the latest, and at once to whoever has clicked into a text.
    /// </summary>
    public bool isDeaf => Now < _listensFrom && InputField.focused is null;

    /// <summary>A slow machine, too, has to show several pictures before one answers.</summary>
    private static double Now => Engine.current.clock.seenTime;

    public void Follow()
    {
        if (isDeaf && Input.anyKeyDown && !DesktopInputModule.isReturnDown)
        {
            _listensFrom = Math.Min(Now + Pause, _listensAtLast);
        }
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
        // Whoever types may look at the keys until they have said all.
        var longest = InputField.focused is null ? Longest : double.PositiveInfinity;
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
        (_listensFrom, _listensAtLast) = next?.TakeSurprise() == true ? (Now + Pause, Now + longest) : (0, 0);
        events.navigationRoot = next?.transform;
        // Whoever closes may have said already where the keyboard goes on.
        if (selected == null || (next is null ? wasInside : !selected.transform.IsChildOf(next.transform)))
        {
            var opener = isUsingKeys && _outside is { activeInHierarchy: true } ? _outside : null;
            events.SetSelectedGameObject(next is null ? opener : next.FirstOrLastChoice());
            // Whoever was interrupted while they typed goes on behind their words.
            InputField.focused?.MoveTextEnd(false);
        }
    }
}
