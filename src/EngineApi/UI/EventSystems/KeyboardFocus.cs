using EngineApi.UI;

namespace EngineApi.EventSystems;

/// <summary>
/// Where the keyboard goes. The topmost pop-up with something to press has it; when that closes, it comes back to where it was. Within, arrows lead to the
/// nearest control, and Tab to the next, as one reads.
/// </summary>
internal sealed class KeyboardFocus(EventSystem events)
{
    private PopUp? _owner;

    /// <summary>What the keyboard was on when a pop-up took it from the rest of the screen; null for whoever used the mouse.</summary>
    private GameObject? _opener;

    public Attention attention { get; } = new();

    /// <summary>The pop-up that has the keyboard, which reaches nothing else then.</summary>
    public PopUp? owner => _owner.Alive();

    /// <summary>Where the keyboard has been in the pop-up, or what is marked there.</summary>
    private GameObject? Choice => Usable(owner?.lastChoice) ?? Usable(owner?.firstChoice);

    /// <summary>Once in a frame.</summary>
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

    /// <summary>From where an arrow steps on. If the keyboard isn't there yet, the press only brings it there.</summary>
    public GameObject? FindStart()
    {
        if (events.currentSelectedGameObject is not { activeInHierarchy: true } selected)
        {
            return Usable(events.firstSelectedGameObject) ?? Choice ?? First(Selectable.active.Where(ArrowsReach))?.gameObject;
        }
        return selected.GetComponent<Selectable>()?.isOverGame == true ? null : FindInSight(selected) ?? selected;
    }

    /// <summary>The nearest control in that direction.</summary>
    public Selectable? FindNearest(Selectable from, Vector3 direction)
    {
        var around = new Neighbourhood((RectTransform)from.transform, direction.normalized);
        float Rate(Selectable other) => around.Rate((RectTransform)other.transform);
        return Selectable.active.Where(other => !ReferenceEquals(other, from) && ArrowsReach(other) && Rate(other) > 0).MaxBy(Rate);
    }

    /// <summary>The next control, and the first after the last.</summary>
    public GameObject? FindNext(GameObject? from)
    {
        var all = Selectable.active.Where(TabReaches).ToArray();
        var next = from?.GetComponent<Selectable>() is { } last ? First(all.Where(control => IsBefore(last, control))) : null;
        return (next ?? First(all))?.gameObject;
    }

    /// <summary>What Return presses after a click beside all controls. Where one types, it may only mean the end of that.</summary>
    public GameObject? FindUsualButton()
    {
        var usual = Usable(owner?.firstChoice);
        return usual?.GetComponent<Button>() is not null && owner!.GetComponentInChildren<InputField>() is null ? usual : null;
    }

    /// <summary>After the wheel has turned a list, the nearest row that is seen now; null while the old one still is.</summary>
    public GameObject? FindInSight(GameObject selected)
    {
        if (selected.GetComponent<Selectable>() is not { } control
            || control.GetComponentInParent<ScrollRect>() is not { content: { } rows } list || list.Shows((RectTransform)control.transform))
        {
            return null;
        }
        return Selectable.active.Where(other => ArrowsReach(other) && other.transform.IsChildOf(rows) && list.Shows((RectTransform)other.transform))
            .MinBy(other => (MiddleOf(other) - MiddleOf(control)).sqrMagnitude)?.gameObject;
    }

    /// <summary>The old owner remembers where the keyboard was, the new one tells where it goes on.</summary>
    private void GiveTo(PopUp? next)
    {
        var selected = events.currentSelectedGameObject;
        var wasInside = selected is not null && owner is { } before && selected.transform.IsChildOf(before.transform);
        if (_owner is null)
        {
            _opener = EventSystem.isUsingKeys ? selected : null;
        }
        else if (wasInside && (EventSystem.isUsingKeys || InputField.focused is not null))
        {
            _owner.lastChoice = selected;
        }
        _owner = next;
        attention.Turn(next?.TakeArrival() ?? Arrival.Known);
        // Whoever closes may have said already where the keyboard goes on.
        if (selected is not null && (next is null ? !wasInside : selected.transform.IsChildOf(next.transform)))
        {
            return;
        }
        if (wasInside)
        {
            InputField.focused?.Interrupt();
        }
        var opener = EventSystem.isUsingKeys ? Usable(_opener) : null;
        events.SetSelectedGameObject(next is null ? opener : Choice);
        // Whoever was interrupted while they typed goes on behind their words.
        InputField.focused?.MoveTextEnd(false);
    }

    private static GameObject? Usable(GameObject? control) =>
        control is { activeInHierarchy: true } && control.GetComponent<Selectable>()?.IsInteractable() != false ? control : null;

    private bool ArrowsReach(Selectable control) => IsWithinReach(control) && !control.isOverGame;

    /// <summary>Also those over a game, but none that a click would miss.</summary>
    private bool TabReaches(Selectable control) => IsWithinReach(control) && !IsCovered(control);

    /// <summary>Faded out or covered by a mask, a control can't be reached.</summary>
    private bool IsWithinReach(Selectable control) =>
        control.IsInteractable()
        && (control.targetGraphic.Alive() is not { } graphic || graphic.depth >= 0)
        && (owner is not { } open || control.transform.IsChildOf(open.transform));

    /// <summary>Something else lies over its middle. What has only been scrolled away doesn't count: it comes back when it is reached.</summary>
    private bool IsCovered(Selectable control)
    {
        var middle = RectTransformUtility.WorldToScreenPoint(control.GetComponentInParent<Canvas>()?.rootCanvas?.worldCamera, MiddleOf(control));
        List<RaycastResult> hits = [];
        events.RaycastAll(new PointerEventData(events) { position = middle }, hits);
        return hits.FindIndex(hit => hit.gameObject!.transform.IsChildOf(control.transform)) > 0;
    }

    private static Selectable? First(IEnumerable<Selectable> controls) =>
        controls.Aggregate((Selectable?)null, static (first, control) => first is null || IsBefore(control, first) ? control : first);

    /// <summary>As one reads: the higher one, or the left one of a row. A list is read to its end.</summary>
    private static bool IsBefore(Selectable a, Selectable b)
    {
        var isSameList = ReferenceEquals(a.GetComponentInParent<ScrollRect>(), b.GetComponentInParent<ScrollRect>());
        var (from, to) = isSameList ? (MiddleOf(a), MiddleOf(b)) : (PlaceOf(a), PlaceOf(b));
        return MathF.Abs(from.y - to.y) > 1 ? from.y > to.y : from.x < to.x;
    }

    /// <summary>Among other controls all rows of a list stand at its top.</summary>
    private static Vector3 PlaceOf(Selectable control) =>
        control.GetComponentInParent<ScrollRect>()?.transform is RectTransform list ? list.TransformPoint(list.rect.max) : MiddleOf(control);

    private static Vector3 MiddleOf(Selectable control) => control.transform.TransformPoint(((RectTransform)control.transform).rect.center);
}
