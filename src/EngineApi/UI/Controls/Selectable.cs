using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>The base of all controls: it shows whether it is pointed at, pressed or switched off, and the keyboard can reach it.</summary>
[RequireComponent(typeof(RectTransform))]
public class Selectable : UIBehaviour, IMoveHandler, IPointerDownHandler, IPointerUpHandler,
    IPointerEnterHandler, IPointerExitHandler, ISelectHandler, IDeselectHandler
{
    public enum Transition
    {
        None = 0,
        ColorTint = 1,
        SpriteSwap = 2,
        Animation = 3,
    }

    protected enum SelectionState
    {
        Normal,
        Highlighted,
        Pressed,
        Disabled,
    }

    private static readonly List<Selectable> s_all = [];
    private static readonly List<RaycastResult> s_hits = [];

    private Navigation _navigation = Navigation.defaultNavigation;
    private Transition _transition = Transition.ColorTint;
    private ColorBlock _colors = ColorBlock.defaultColorBlock;
    private SpriteState _spriteState;
    private Graphic? _targetGraphic;
    private bool _interactable = true;
    private bool _groupsAllow = true;
    private bool _isPointerInside;
    private bool _isPointerDown;
    private bool _hasFrame;

    /// <summary>The player presses it. Whoever listens hears it before it does anything: that may be its end.</summary>
    public event Action? used;

    /// <summary>All active controls that the caller can see.</summary>
    public static List<Selectable> allSelectables => s_all.FindAll(static control => scriptsAtWork.stranger?.Sees(control.gameObject) != false);

    public Navigation navigation
    {
        get => _navigation;
        set => _navigation = value;
    }

    /// <summary>How the states are shown.</summary>
    public Transition transition
    {
        get => _transition;
        set
        {
            _transition = value;
            ShowState(true);
        }
    }

    public ColorBlock colors
    {
        get => _colors;
        set
        {
            _colors = value;
            ShowState(true);
        }
    }

    public SpriteState spriteState
    {
        get => _spriteState;
        set
        {
            _spriteState = value;
            ShowState(true);
        }
    }

    public AnimationTriggers? animationTriggers { get; set; } = new();

    /// <summary>What shows the states; the graphic on its own object unless set.</summary>
    public Graphic? targetGraphic
    {
        get => _targetGraphic == null ? GetComponent<Graphic>() : _targetGraphic;
        set
        {
            _targetGraphic = value;
            ShowState(true);
        }
    }

    public bool interactable
    {
        get => _interactable;
        set
        {
            if (_interactable != value)
            {
                _interactable = value;
                LeaveIfSwitchedOff();
                ShowState(false);
            }
        }
    }

    [NotCopied]
    public Image? image
    {
        get => targetGraphic as Image;
        set => targetGraphic = value;
    }

    public Animator? animator => GetComponent<Animator>();

    private Vector3 Middle => transform.TransformPoint(((RectTransform)transform).rect.center);

    protected SelectionState currentSelectionState =>
        !IsInteractable() ? SelectionState.Disabled
        : _isPointerDown ? SelectionState.Pressed
        : _isPointerInside || _hasFrame || IsInUse ? SelectionState.Highlighted
        : SelectionState.Normal;

    /// <summary>It stays highlighted, wherever the pointer goes.</summary>
    private protected virtual bool IsInUse => false;

    /// <summary>Neither it nor a group above it is switched off.</summary>
    public virtual bool IsInteractable() => _interactable && _groupsAllow;

    /// <summary>The nearest control that lies in that direction, in the world.</summary>
    public Selectable? FindSelectable(Vector3 dir)
    {
        var around = new Neighbourhood((RectTransform)transform, dir.normalized);
        float Rate(Selectable other) => around.Rate((RectTransform)other.transform);
        return s_all.Where(other => !ReferenceEquals(other, this) && other.CanBeReached() && !IsScrolledAwayBeside(other) && Rate(other) > 0).MaxBy(Rate);
    }

    public virtual Selectable? FindSelectableOnLeft() => Find(Navigation.Mode.Horizontal, _navigation.selectOnLeft, Vector3.left);

    public virtual Selectable? FindSelectableOnRight() => Find(Navigation.Mode.Horizontal, _navigation.selectOnRight, Vector3.right);

    public virtual Selectable? FindSelectableOnUp() => Find(Navigation.Mode.Vertical, _navigation.selectOnUp, Vector3.up);

    public virtual Selectable? FindSelectableOnDown() => Find(Navigation.Mode.Vertical, _navigation.selectOnDown, Vector3.down);

    public virtual void OnMove(AxisEventData? eventData)
    {
        var next = eventData?.moveDir switch
        {
            MoveDirection.Left => FindSelectableOnLeft(),
            MoveDirection.Right => FindSelectableOnRight(),
            MoveDirection.Up => FindSelectableOnUp(),
            MoveDirection.Down => FindSelectableOnDown(),
            _ => null,
        };
        if (next is { isActiveAndEnabled: true })
        {
            eventData!.selectedObject = next.gameObject;
        }
    }

    public virtual void OnPointerDown(PointerEventData? eventData)
    {
        if (eventData is { button: not PointerEventData.InputButton.Left })
        {
            return;
        }
        if (IsInteractable() && _navigation.mode != Navigation.Mode.None)
        {
            EventSystem.current?.SetSelectedGameObject(gameObject, eventData);
        }
        _isPointerDown = true;
        ShowState(false);
    }

    public virtual void OnPointerUp(PointerEventData? eventData)
    {
        if (eventData is not { button: not PointerEventData.InputButton.Left })
        {
            _isPointerDown = false;
            ShowState(false);
        }
    }

    public virtual void OnPointerEnter(PointerEventData? eventData)
    {
        _isPointerInside = true;
        ShowState(false);
    }

    public virtual void OnPointerExit(PointerEventData? eventData)
    {
        _isPointerInside = false;
        ShowState(false);
    }

    /// <summary>Only shown while the keyboard is used: whoever clicks goes on to something else.</summary>
    public virtual void OnSelect(BaseEventData? eventData)
    {
    }

    public virtual void OnDeselect(BaseEventData? eventData)
    {
    }

    public virtual void Select()
    {
        if (EventSystem.current is { alreadySelecting: false } system)
        {
            system.SetSelectedGameObject(gameObject);
        }
    }

    /// <summary>Where the keyboard begins: the highest control, the leftmost of a row.</summary>
    public static Selectable? FindFirst() => FindFirst(static candidate => candidate.CanBeReached());

    /// <summary>
    /// The next control, as one reads, and the first after the last. Tab also comes to those that the arrows leave alone, but to none that a click
    /// would miss.
    /// </summary>
    public static Selectable? FindNext(Selectable? from) =>
        (from == null ? null : FindFirst(next => next.IsWithinReach() && IsBefore(from, next) && !next.IsCovered()))
        ?? FindFirst(static next => next.IsWithinReach() && !next.IsCovered());

    /// <summary>The keyboard has come to it, or has left it, also for the mouse.</summary>
    internal void ShowFrame(bool hasFrame)
    {
        _hasFrame = hasFrame;
        ShowState(false);
    }

    /// <summary>Where it is scrolled away itself, the nearest of its list that isn't.</summary>
    internal Selectable? FindInSight()
    {
        if (GetComponentInParent<ScrollRect>() is not { content: { } rows } list || list.Shows((RectTransform)transform))
        {
            return null;
        }
        return s_all.Where(other => other.CanBeReached() && other.transform.IsChildOf(rows) && list.Shows((RectTransform)other.transform))
            .MinBy(other => (other.Middle - Middle).sqrMagnitude);
    }

    internal void OnCanvasGroupChanged()
    {
        var allowed = true;
        for (var at = transform; at is not null && allowed; at = at.parent)
        {
            if (at.gameObject.GetComponent<CanvasGroup>() is { isActiveAndEnabled: true } group)
            {
                allowed = group.interactable;
                if (group.ignoreParentGroups)
                {
                    break;
                }
            }
        }
        if (_groupsAllow != allowed)
        {
            _groupsAllow = allowed;
            LeaveIfSwitchedOff();
            ShowState(false);
        }
    }

    protected override void OnEnable()
    {
        s_all.Add(this);
        OnCanvasGroupChanged();
        ShowState(true);
    }

    protected override void OnDisable()
    {
        s_all.Remove(this);
        (_isPointerInside, _isPointerDown) = (false, false);
        InstantClearState();
        // The list will show something else with this row, which nobody has chosen.
        if (EventSystem.current?.currentSelectedGameObject == gameObject && GetComponentInParent<ScrollRect>() is { isActiveAndEnabled: true })
        {
            LoseSelection();
        }
    }

    protected internal override void OnTransformParentChanged() => OnCanvasGroupChanged();

    protected void TellUse() => Guard.CallAll(used);

    /// <summary>Takes back everything that states have changed.</summary>
    protected virtual void InstantClearState()
    {
        if (targetGraphic is not { } graphic || graphic == null)
        {
            return;
        }
        if (_transition == Transition.ColorTint)
        {
            graphic.CrossFadeColor(Color.white, 0, true, true);
        }
        else if (_transition == Transition.SpriteSwap && graphic is Image picture)
        {
            picture.overrideSprite = null;
        }
    }

    protected virtual void DoStateTransition(SelectionState state, bool instant)
    {
        var graphic = targetGraphic;
        switch (_transition)
        {
            case Transition.ColorTint when graphic != null:
                var tint = state switch
                {
                    SelectionState.Highlighted => _colors.highlightedColor,
                    SelectionState.Pressed => _colors.pressedColor,
                    SelectionState.Disabled => _colors.disabledColor,
                    _ => _colors.normalColor,
                };
                graphic.CrossFadeColor(tint * _colors.colorMultiplier, instant ? 0 : _colors.fadeDuration, true, true);
                break;
            case Transition.Animation when animator is { } player && animationTriggers is { } triggers:
                player.SetTrigger(state switch
                {
                    SelectionState.Highlighted => triggers.highlightedTrigger,
                    SelectionState.Pressed => triggers.pressedTrigger,
                    SelectionState.Disabled => triggers.disabledTrigger,
                    _ => triggers.normalTrigger,
                });
                break;
            case Transition.SpriteSwap when graphic is Image picture:
                picture.overrideSprite = state switch
                {
                    SelectionState.Highlighted => _spriteState.highlightedSprite,
                    SelectionState.Pressed => _spriteState.pressedSprite,
                    SelectionState.Disabled => _spriteState.disabledSprite,
                    _ => null,
                };
                break;
        }
    }

    protected void ShowState(bool instant)
    {
        if (isActiveAndEnabled)
        {
            DoStateTransition(currentSelectionState, instant);
        }
    }

    private void LeaveIfSwitchedOff()
    {
        if (!IsInteractable())
        {
            LoseSelection();
        }
    }

    private void LoseSelection()
    {
        if (EventSystem.current is { alreadySelecting: false } system && system.currentSelectedGameObject == gameObject)
        {
            system.SetSelectedGameObject(null);
        }
    }

    private Selectable? Find(Navigation.Mode axis, Selectable? chosen, Vector3 direction)
    {
        if ((_navigation.mode & Navigation.Mode.Explicit) != 0 && chosen != null)
        {
            return chosen;
        }
        return (_navigation.mode & axis) != 0 ? FindSelectable(transform.rotation * direction) : null;
    }

    private static Selectable? FindFirst(Predicate<Selectable> which)
    {
        Selectable? best = null;
        foreach (var candidate in s_all)
        {
            if (which(candidate) && (best is null || IsBefore(candidate, best)))
            {
                best = candidate;
            }
        }
        return best;
    }

    private bool CanBeReached() => _navigation.mode != Navigation.Mode.None && IsWithinReach();

    /// <summary>By the keyboard. Covered by a mask or faded out, a control can't be reached.</summary>
    private bool IsWithinReach() =>
        IsInteractable()
        && (targetGraphic is not { } graphic || graphic == null || graphic.depth >= 0)
        && (EventSystem.current?.navigationRoot is not { } root || root == null || transform.IsChildOf(root));

    /// <summary>Something else lies over its middle. What has only been scrolled away doesn't count: it comes back when it is reached.</summary>
    private bool IsCovered()
    {
        if (EventSystem.current is not { } events)
        {
            return false;
        }
        var middle = RectTransformUtility.WorldToScreenPoint(GetComponentInParent<Canvas>()?.rootCanvas?.worldCamera, Middle);
        events.RaycastAll(new PointerEventData(events) { position = middle }, s_hits);
        return s_hits.FindIndex(hit => hit.gameObject!.transform.IsChildOf(transform)) > 0;
    }

    /// <summary>Only within a list do the arrows come to what isn't seen yet.</summary>
    private bool IsScrolledAwayBeside(Selectable other) =>
        other.GetComponentInParent<ScrollRect>() is { } list && !transform.IsChildOf(list.transform) && !list.Shows((RectTransform)other.transform);

    /// <summary>As one reads; a list to its end, and then what stands beside it.</summary>
    private static bool IsBefore(Selectable a, Selectable b)
    {
        var (list, other) = (a.GetComponentInParent<ScrollRect>(), b.GetComponentInParent<ScrollRect>());
        var isSame = ReferenceEquals(list, other);
        var (from, to) = (isSame || list is null ? a.Middle : TopOf(list), isSame || other is null ? b.Middle : TopOf(other));
        return MathF.Abs(from.y - to.y) > 1 ? from.y > to.y : from.x < to.x;
    }

    private static Vector3 TopOf(ScrollRect list) => list.transform.TransformPoint(((RectTransform)list.transform).rect.max);
}
