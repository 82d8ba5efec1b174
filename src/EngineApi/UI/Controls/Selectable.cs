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

    private Transition _transition = Transition.ColorTint;
    private ColorBlock _colors = ColorBlock.defaultColorBlock;
    private SpriteState _spriteState;
    private Graphic? _targetGraphic;
    private bool _showsNothing;
    private bool _interactable = true;
    private bool _groupsAllow = true;
    private bool _isPointerInside;
    private bool _isPointerDown;
    private bool _hasFrame;

    /// <summary>The player presses it. Whoever listens hears it before it does anything: that may be its end.</summary>
    public event Action? used;

    /// <summary>All active controls that the caller can see.</summary>
    public static List<Selectable> allSelectables => active.FindAll(static control => scriptsAtWork.stranger?.Sees(control.gameObject) != false);

    public Navigation navigation { get; set; } = Navigation.defaultNavigation;

    /// <summary>How the states are shown.</summary>
    public Transition transition
    {
        get => _transition;
        set
        {
            HideState();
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

    /// <summary>What shows the states; the graphic on its own object unless set. Null leaves that one alone.</summary>
    public Graphic? targetGraphic
    {
        get => _showsNothing ? null : _targetGraphic == null ? GetComponent<Graphic>() : _targetGraphic;
        set
        {
            HideState();
            // Copies are told null too, where there is none yet.
            _showsNothing = value is null && GetComponent<Graphic>() is not null;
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

    /// <summary>All active ones, whoever asks.</summary>
    internal static List<Selectable> active { get; } = [];

    /// <summary>Only Tab leads there, and only Return presses it: all other keys are the game's.</summary>
    internal bool isOverGame => navigation.mode == Navigation.Mode.None;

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
    public Selectable? FindSelectable(Vector3 dir) => EventSystem.current?.keyboard.FindNearest(this, dir);

    public virtual Selectable? FindSelectableOnLeft() => Find(Navigation.Mode.Horizontal, navigation.selectOnLeft, Vector3.left);

    public virtual Selectable? FindSelectableOnRight() => Find(Navigation.Mode.Horizontal, navigation.selectOnRight, Vector3.right);

    public virtual Selectable? FindSelectableOnUp() => Find(Navigation.Mode.Vertical, navigation.selectOnUp, Vector3.up);

    public virtual Selectable? FindSelectableOnDown() => Find(Navigation.Mode.Vertical, navigation.selectOnDown, Vector3.down);

    public virtual void OnMove(AxisEventData? eventData)
    {
        if (eventData is not null && Next(eventData.moveDir) is { isActiveAndEnabled: true } next)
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
        if (IsInteractable() && !isOverGame)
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

    /// <summary>It looks as before: that it is selected is shown by a frame, and only while keys are used.</summary>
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

    /// <summary>The keyboard has come to it, or has left it, also for the mouse.</summary>
    internal void ShowFrame(bool hasFrame)
    {
        _hasFrame = hasFrame;
        ShowState(false);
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
        active.Add(this);
        OnCanvasGroupChanged();
        ShowState(true);
    }

    protected override void OnDisable()
    {
        active.Remove(this);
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

    private protected Selectable? Next(MoveDirection direction) => direction switch
    {
        MoveDirection.Left => FindSelectableOnLeft(),
        MoveDirection.Right => FindSelectableOnRight(),
        MoveDirection.Up => FindSelectableOnUp(),
        MoveDirection.Down => FindSelectableOnDown(),
        _ => null,
    };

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

    /// <summary>What will show it no longer looks as before.</summary>
    private void HideState()
    {
        if (isActiveAndEnabled)
        {
            InstantClearState();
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
        if ((navigation.mode & Navigation.Mode.Explicit) != 0 && chosen != null)
        {
            return chosen;
        }
        return (navigation.mode & axis) != 0 ? FindSelectable(transform.rotation * direction) : null;
    }
}
