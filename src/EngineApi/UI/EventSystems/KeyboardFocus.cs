using EngineApi.UI;

namespace EngineApi.EventSystems;

/// <summary>
/// Decides which control has the keyboard focus. The topmost pop-up with controls takes the focus; when the pop-up closes, the focus returns to where it was.
/// Within a pop-up, arrow keys lead to the nearest control, and Tab to the next in reading order.
/// </summary>
internal sealed class KeyboardFocus(EventSystem events)
{
    private PopUp? _owner;

    /// <summary>The control that had the focus when a pop-up took it from the rest of the screen; null if the player used the mouse.</summary>
    private GameObject? _previousSelection;

    public PopUpInputDelay inputDelay { get; } = new();

    /// <summary>The pop-up that has the keyboard focus: keys don't lead out of it.</summary>
    public PopUp? owner => _owner.Alive();

    /// <summary>The control that had the focus in this pop-up before, or else its <see cref="InitialFocus"/>.</summary>
    private GameObject? PreferredControl => IfUsable(owner?.lastSelected) ?? IfUsable(owner?.defaultControl);

    /// <summary>Called once a frame.</summary>
    public void Update()
    {
        inputDelay.Update(isPlaying: _owner is null);
        if (!PopUp.hasChanged)
        {
            return;
        }
        var next = PopUp.FindKeyboardOwner();
        if (!ReferenceEquals(next, _owner))
        {
            MoveFocusTo(next);
        }
    }

    /// <summary>The control from which an arrow key moves on. If it isn't selected yet, the key press only selects it.</summary>
    public GameObject? FindNavigationStart()
    {
        if (events.currentSelectedGameObject is not { activeInHierarchy: true } selected)
        {
            return IfUsable(events.firstSelectedGameObject) ?? PreferredControl ?? FindFirst(Selectable.active.Where(IsReachableByArrows))?.gameObject;
        }
        return selected.GetComponent<Selectable>()?.liesOverGame == true ? null : FindReplacementIfHidden(selected) ?? selected;
    }

    /// <summary>The nearest control in that direction.</summary>
    public Selectable? FindNearest(Selectable from, Vector3 direction)
    {
        var rating = new FocusCandidateRating((RectTransform)from.transform, direction.normalized);
        float GetRating(Selectable other) => rating.GetRating((RectTransform)other.transform);
        return Selectable.active.Where(other => !ReferenceEquals(other, from) && IsReachableByArrows(other) && GetRating(other) > 0).MaxBy(GetRating);
    }

    /// <summary>The next control in reading order; after the last comes the first.</summary>
    public GameObject? FindNext(GameObject? from)
    {
        var all = Selectable.active.Where(IsReachableByTab).ToArray();
        var next = from?.GetComponent<Selectable>() is { } last ? FindFirst(all.Where(control => IsBefore(last, control))) : null;
        return (next ?? FindFirst(all))?.gameObject;
    }

    /// <summary>The button that Return presses if no control is selected; null if there is a text field, where Return may only end the typing.</summary>
    public GameObject? FindDefaultButton()
    {
        var defaultButton = IfUsable(owner?.defaultControl);
        return defaultButton?.GetComponent<Button>() is not null && owner!.GetComponentInChildren<InputField>() is null ? defaultButton : null;
    }

    /// <summary>If the selected row of a list was scrolled out of view, the nearest visible one; otherwise null.</summary>
    public GameObject? FindReplacementIfHidden(GameObject selected)
    {
        if (selected.GetComponent<Selectable>() is not { } control
            || control.GetComponentInParent<ScrollRect>() is not { content: { } rows } list || list.IsVisible((RectTransform)control.transform))
        {
            return null;
        }
        return Selectable.active.Where(other => IsReachableByArrows(other) && other.transform.IsChildOf(rows) && list.IsVisible((RectTransform)other.transform))
            .MinBy(other => (GetCenter(other) - GetCenter(control)).sqrMagnitude)?.gameObject;
    }

    /// <summary>Stores where the focus was in the old pop-up, and restores or chooses it in the new one.</summary>
    private void MoveFocusTo(PopUp? next)
    {
        var selected = events.currentSelectedGameObject;
        var wasInPopUp = selected is not null && owner is { } before && selected.transform.IsChildOf(before.transform);
        if (_owner is null)
        {
            _previousSelection = EventSystem.isUsingKeys ? selected : null;
        }
        else if (wasInPopUp && (EventSystem.isUsingKeys || InputField.focused is not null))
        {
            _owner.lastSelected = selected;
        }
        _owner = next;
        inputDelay.OnFocusChanged(next?.GetPlayerExpectationAndMarkKnown() ?? PopUpExpectation.Known);
        // The code that opened or closed the pop-up may have selected a control already.
        if (selected is not null && (next is null ? !wasInPopUp : selected.transform.IsChildOf(next.transform)))
        {
            return;
        }
        if (wasInPopUp)
        {
            InputField.focused?.Interrupt();
        }
        var previousSelection = EventSystem.isUsingKeys ? IfUsable(_previousSelection) : null;
        events.SetSelectedGameObject(next is null ? previousSelection : PreferredControl);
        // A player who was interrupted while typing continues at the end of the text.
        InputField.focused?.MoveTextEnd(false);
    }

    private static GameObject? IfUsable(GameObject? control) =>
        control is { activeInHierarchy: true } && control.GetComponent<Selectable>()?.IsInteractable() != false ? control : null;

    private bool IsReachableByArrows(Selectable control) => IsReachable(control) && !control.liesOverGame;

    /// <summary>Also reaches controls over a running game, but none that other objects cover.</summary>
    private bool IsReachableByTab(Selectable control) => IsReachable(control) && !IsCovered(control);

    /// <summary>Excludes controls that are disabled, on no active canvas, or outside the pop-up.</summary>
    private bool IsReachable(Selectable control) =>
        control.IsInteractable()
        && (control.targetGraphic.Alive() is not { } graphic || graphic.depth >= 0)
        && (owner is not { } open || control.transform.IsChildOf(open.transform));

    /// <summary>Whether another object covers its middle. Being scrolled out of view doesn't count: selecting it scrolls it back.</summary>
    private bool IsCovered(Selectable control)
    {
        var screenCenter = RectTransformUtility.WorldToScreenPoint(control.GetComponentInParent<Canvas>()?.rootCanvas?.worldCamera, GetCenter(control));
        List<RaycastResult> hits = [];
        events.RaycastAll(new PointerEventData(events) { position = screenCenter }, hits);
        return hits.FindIndex(hit => hit.gameObject!.transform.IsChildOf(control.transform)) > 0;
    }

    private static Selectable? FindFirst(IEnumerable<Selectable> controls) =>
        controls.Aggregate((Selectable?)null, static (first, control) => first is null || IsBefore(control, first) ? control : first);

    /// <summary>Compares in reading order: by rows, then from left to right. A list comes as a whole.</summary>
    private static bool IsBefore(Selectable a, Selectable b)
    {
        var isSameList = ReferenceEquals(a.GetComponentInParent<ScrollRect>(), b.GetComponentInParent<ScrollRect>());
        var (from, to) = isSameList ? (GetCenter(a), GetCenter(b)) : (GetReadingPosition(a), GetReadingPosition(b));
        return MathF.Abs(from.y - to.y) > 1 ? from.y > to.y : from.x < to.x;
    }

    /// <summary>For comparisons with controls outside their list, all rows are at its top.</summary>
    private static Vector3 GetReadingPosition(Selectable control) =>
        control.GetComponentInParent<ScrollRect>()?.transform is RectTransform list ? list.TransformPoint(list.rect.max) : GetCenter(control);

    private static Vector3 GetCenter(Selectable control) => control.transform.TransformPoint(((RectTransform)control.transform).rect.center);
}
