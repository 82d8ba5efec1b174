using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Gives the keyboard to the pop-up whose turn it is, and takes it back.</summary>
internal sealed class KeyboardScope(EventSystem events)
{
    private const float FirstMoment = 0.8f;

    /// <summary>Whoever goes on hammering keys faster than that hasn't looked yet.</summary>
    private const float Pause = 0.4f;

    /// <summary>A picture that stays for longer shows no more: on a slow machine, too, one sees several before one answers.</summary>
    private const float LongestPicture = 0.2f;

    private PopUp? _owner;
    private GameObject? _outside;
    private float _deafFor;

    /// <summary>What has opened by itself takes no keys yet: those that come now were meant for something else.</summary>
    public bool isDeaf => _deafFor > 0;

    public void Follow()
    {
        if (isDeaf)
        {
            _deafFor = Math.Max(_deafFor - Math.Min(Time.unscaledDeltaTime, LongestPicture), Input.anyKeyDown ? Pause : 0);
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
        if (wasInside && isUsingKeys)
        {
            _owner!.Remember(selected!);
        }
        else if (_owner is null)
        {
            _outside = isUsingKeys ? selected : null;
        }
        _owner = next;
        _deafFor = next?.TakeSurprise() == true ? FirstMoment : 0;
        events.navigationRoot = next?.transform;
        // Whoever closes may have said already where the keyboard goes on.
        if (selected == null || (next is null ? wasInside : !selected.transform.IsChildOf(next.transform)))
        {
            var opener = isUsingKeys && _outside is { activeInHierarchy: true } ? _outside : null;
            events.SetSelectedGameObject(next is null ? opener : next.FirstOrLastChoice());
        }
    }
}
