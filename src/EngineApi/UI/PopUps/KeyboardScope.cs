using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Gives the keyboard to the pop-up whose turn it is, and takes it back.</summary>
internal sealed class KeyboardScope(EventSystem events)
{
    private const float FirstMoment = 0.8f;

    /// <summary>Whoever goes on hammering keys faster than that hasn't looked yet.</summary>
    private const float Pause = 0.4f;

    private PopUp? _owner;
    private double _listensFrom;

    /// <summary>What has opened by itself takes no keys yet: those that come now were meant for something else.</summary>
    public bool isDeaf => Time.unscaledTime < _listensFrom;

    public void Follow()
    {
        if (isDeaf && Input.anyKeyDown)
        {
            _listensFrom = Math.Max(_listensFrom, Time.unscaledTime + Pause);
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
        if (wasInside && events.currentInputModule is DesktopInputModule { isUsingKeys: true })
        {
            _owner!.Remember(selected!);
        }
        _owner = next;
        _listensFrom = next?.TakeSurprise() == true ? Time.unscaledTime + FirstMoment : 0;
        events.navigationRoot = next?.transform;
        // Whoever closes may have said already where the keyboard goes on.
        if (next is null ? wasInside : selected == null || !selected.transform.IsChildOf(next.transform))
        {
            events.SetSelectedGameObject(next?.FirstOrLastChoice());
        }
    }
}
