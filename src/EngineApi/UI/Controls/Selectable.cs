using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>The base of all controls: it shows whether it is hovered, pressed or disabled, and can be reached by keyboard.</summary>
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

    private Transition _transition = Transition.ColorTint;
    private ColorBlock _colors = ColorBlock.defaultColorBlock;
    private SpriteState _spriteState;
    private Graphic? _targetGraphic;
    private bool _hasNoTargetGraphic;
    private bool _interactable = true;
    private bool _isAllowedByGroups = true;
    private bool _isPointerInside;
    private bool _isPointerDown;
    private bool _hasFocusFrame;

    /// <summary>Raised when the player presses a button or toggle, before its other listeners are called: these may destroy it.</summary>
    public event Action? pressed;

    /// <summary>All active controls that the calling script may see.</summary>
    public static List<Selectable> allSelectables => active.FindAll(static control => scriptContext.sandbox?.CanSee(control.gameObject) != false);

    public Navigation navigation { get; set; } = Navigation.defaultNavigation;

    /// <summary>How the states are shown.</summary>
    public Transition transition
    {
        get => _transition;
        set
        {
            ResetState();
            _transition = value;
            ApplyState(true);
        }
    }

    public ColorBlock colors
    {
        get => _colors;
        set
        {
            _colors = value;
            ApplyState(true);
        }
    }

    public SpriteState spriteState
    {
        get => _spriteState;
        set
        {
            _spriteState = value;
            ApplyState(true);
        }
    }

    public AnimationTriggers? animationTriggers { get; set; } = new();

    /// <summary>The graphic that shows the states: the one on its own object unless set. After null was set, none shows them.</summary>
    public Graphic? targetGraphic
    {
        get => _hasNoTargetGraphic ? null : _targetGraphic.Alive() ?? GetComponent<Graphic>();
        set
        {
            ResetState();
            // Cloning a control without any graphic sets null as well: one that is added later still shows the states.
            _hasNoTargetGraphic = value is null && GetComponent<Graphic>() is not null;
            _targetGraphic = value;
            ApplyState(true);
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
                DeselectIfDisabled();
                ApplyState(false);
            }
        }
    }

    [NotCloned]
    public Image? image
    {
        get => targetGraphic as Image;
        set => targetGraphic = value;
    }

    public Animator? animator => GetComponent<Animator>();

    /// <summary>All active controls.</summary>
    internal static List<Selectable> active { get; } = [];

    /// <summary>Whether it lies over a running game: only Tab selects it, and only Return presses it. All other keys are the game's.</summary>
    internal bool liesOverGame => navigation.mode == Navigation.Mode.None;

    protected SelectionState currentSelectionState =>
        !IsInteractable() ? SelectionState.Disabled
        : _isPointerDown ? SelectionState.Pressed
        : _isPointerInside || _hasFocusFrame || IsActivelyUsed ? SelectionState.Highlighted
        : SelectionState.Normal;

    /// <summary>Keeps it highlighted, wherever the pointer is.</summary>
    private protected virtual bool IsActivelyUsed => false;

    /// <summary>Whether the player can use it: neither the control nor a group that applies to it is disabled.</summary>
    public virtual bool IsInteractable() => _interactable && _isAllowedByGroups;

    /// <summary>The nearest control in that direction, in world space.</summary>
    public Selectable? FindSelectable(Vector3 dir) => EventSystem.current?.keyboardFocus.FindNearest(this, dir);

    public virtual Selectable? FindSelectableOnLeft() => FindOnAxis(Navigation.Mode.Horizontal, navigation.selectOnLeft, Vector3.left);

    public virtual Selectable? FindSelectableOnRight() => FindOnAxis(Navigation.Mode.Horizontal, navigation.selectOnRight, Vector3.right);

    public virtual Selectable? FindSelectableOnUp() => FindOnAxis(Navigation.Mode.Vertical, navigation.selectOnUp, Vector3.up);

    public virtual Selectable? FindSelectableOnDown() => FindOnAxis(Navigation.Mode.Vertical, navigation.selectOnDown, Vector3.down);

    public virtual void OnMove(AxisEventData? eventData)
    {
        if (eventData is not null && FindNext(eventData.moveDir) is { isActiveAndEnabled: true } next)
        {
            eventData.selectedObject = next.gameObject;
        }
    }

    public virtual void OnPointerDown(PointerEventData? eventData)
    {
        if (eventData is { button: not PointerEventData.InputButton.Left })
        {
            return;
        }
        if (IsInteractable() && !liesOverGame)
        {
            EventSystem.current?.SetSelectedGameObject(gameObject, eventData);
        }
        _isPointerDown = true;
        ApplyState(false);
    }

    public virtual void OnPointerUp(PointerEventData? eventData)
    {
        if (eventData is not { button: not PointerEventData.InputButton.Left })
        {
            _isPointerDown = false;
            ApplyState(false);
        }
    }

    public virtual void OnPointerEnter(PointerEventData? eventData)
    {
        _isPointerInside = true;
        ApplyState(false);
    }

    public virtual void OnPointerExit(PointerEventData? eventData)
    {
        _isPointerInside = false;
        ApplyState(false);
    }

    /// <summary>Does nothing here: the event system adds the focus frame, and only while the keyboard is used.</summary>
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

    /// <summary>Called when the focus frame appears around the control or disappears, for example because the player uses the mouse.</summary>
    internal void OnFocusFrameChanged(bool hasFrame)
    {
        _hasFocusFrame = hasFrame;
        ApplyState(false);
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
        if (_isAllowedByGroups != allowed)
        {
            _isAllowedByGroups = allowed;
            DeselectIfDisabled();
            ApplyState(false);
        }
    }

    protected override void OnEnable()
    {
        active.Add(this);
        OnCanvasGroupChanged();
        ApplyState(true);
    }

    protected override void OnDisable()
    {
        active.Remove(this);
        (_isPointerInside, _isPointerDown) = (false, false);
        InstantClearState();
        // A scrolling list may reuse this control for another entry, which the player hasn't selected.
        if (EventSystem.current?.currentSelectedGameObject == gameObject && GetComponentInParent<ScrollRect>() is { isActiveAndEnabled: true })
        {
            Deselect();
        }
    }

    protected internal override void OnTransformParentChanged() => OnCanvasGroupChanged();

    protected void RaisePressed() => SafeInvoker.CallAll(pressed);

    private protected Selectable? FindNext(MoveDirection direction) => direction switch
    {
        MoveDirection.Left => FindSelectableOnLeft(),
        MoveDirection.Right => FindSelectableOnRight(),
        MoveDirection.Up => FindSelectableOnUp(),
        MoveDirection.Down => FindSelectableOnDown(),
        _ => null,
    };

    /// <summary>Resets the tint or the sprite that states have set.</summary>
    protected virtual void InstantClearState()
    {
        if (targetGraphic is not { } graphic || graphic == null)
        {
            return;
        }
        if (_transition == Transition.ColorTint)
        {
            graphic.CrossFadeColor(Color.white, 0, ignoreTimeScale: true, useAlpha: true);
        }
        else if (_transition == Transition.SpriteSwap && graphic is Image stateImage)
        {
            stateImage.overrideSprite = null;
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
                graphic.CrossFadeColor(tint * _colors.colorMultiplier, instant ? 0 : _colors.fadeDuration, ignoreTimeScale: true, useAlpha: true);
                break;
            case Transition.Animation when animator is { } stateAnimator && animationTriggers is { } triggers:
                stateAnimator.SetTrigger(state switch
                {
                    SelectionState.Highlighted => triggers.highlightedTrigger,
                    SelectionState.Pressed => triggers.pressedTrigger,
                    SelectionState.Disabled => triggers.disabledTrigger,
                    _ => triggers.normalTrigger,
                });
                break;
            case Transition.SpriteSwap when graphic is Image stateImage:
                stateImage.overrideSprite = state switch
                {
                    SelectionState.Highlighted => _spriteState.highlightedSprite,
                    SelectionState.Pressed => _spriteState.pressedSprite,
                    SelectionState.Disabled => _spriteState.disabledSprite,
                    _ => null,
                };
                break;
        }
    }

    protected void ApplyState(bool instant)
    {
        if (isActiveAndEnabled)
        {
            DoStateTransition(currentSelectionState, instant);
        }
    }

    /// <summary>Resets the looks of the graphic; called before the graphic or the transition changes.</summary>
    private void ResetState()
    {
        if (isActiveAndEnabled)
        {
            InstantClearState();
        }
    }

    private void DeselectIfDisabled()
    {
        if (!IsInteractable())
        {
            Deselect();
        }
    }

    private void Deselect()
    {
        if (EventSystem.current is { alreadySelecting: false } system && system.currentSelectedGameObject == gameObject)
        {
            system.SetSelectedGameObject(null);
        }
    }

    private Selectable? FindOnAxis(Navigation.Mode axis, Selectable? explicitTarget, Vector3 direction)
    {
        if ((navigation.mode & Navigation.Mode.Explicit) != 0 && explicitTarget != null)
        {
            return explicitTarget;
        }
        return (navigation.mode & axis) != 0 ? FindSelectable(transform.rotation * direction) : null;
    }
}
