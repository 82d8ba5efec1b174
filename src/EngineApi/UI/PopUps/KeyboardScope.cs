using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Gives the keyboard to the pop-up whose turn it is, and takes it back.</summary>
internal sealed class KeyboardScope(EventSystem events)
{
    private const float FirstMoment = 0.8f;

    /// <summary>Whoever goes on hammering keys faster than that hasn't looked yet. Slow machines see one go down in every second picture.</summary>
    private const float Pause = 0.6f;

    private PopUp? _owner;
    private GameObject? _outside;
    private double _listensFrom;

    /// <summary>What has opened by itself takes no keys yet: those that come now were meant for something else.</summary>
    public bool isDeaf => Now < _listensFrom;

    /// <summary>A slow machine, too, has to show several pictures before one answers.</summary>
    private static double Now => Engine.current.clock.seenTime;

    public void Follow()
    {
        if (isDeaf && Input.anyKeyDown)
        {
            _listensFrom = Math.Max(_listensFrom, Now + Pause);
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
        _listensFrom = next?.TakeSurprise() == true ? Now + FirstMoment : 0;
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
