/*
 * Implements an on/off control whose mark follows its value and which can belong to a group of
 * exclusive toggles. Clicks and submits go through ToggleValue to isOn and Set, which stores the
 * value, lets the group switch the others off or refuse the change, updates the mark and then
 * raises onValueChanged. The group accepts only registered toggles, so a toggle registers while it
 * is active and leaves when it is disabled.
 */
using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>A switch that is on or off.</summary>
public class Toggle : Selectable, IPointerClickHandler, ISubmitHandler, ICanvasElement
{
    private const float FadeTime = 0.1f;

    public enum ToggleTransition
    {
        None = 0,
        Fade = 1,
    }

    [Serializable]
    public class ToggleEvent : EngineEvent<bool>;

    private Graphic? _graphic;
    private ToggleGroup? _group;
    private bool _isOn;

    /// <summary>How the mark appears and disappears.</summary>
    public ToggleTransition toggleTransition { get; set; } = ToggleTransition.Fade;

    /// <summary>The mark, shown while the toggle is on.</summary>
    public Graphic? graphic
    {
        get => _graphic;
        set
        {
            _graphic = value;
            UpdateCheckmark(true);
        }
    }

    public ToggleEvent? onValueChanged { get; set; } = new();

    /// <summary>At most one toggle of a group is on.</summary>
    public ToggleGroup? group
    {
        get => _group == null ? null : _group;
        set
        {
            if (_group != null)
            {
                _group.UnregisterToggle(this);
            }
            _group = value;
            // Does nothing while the toggle is inactive; OnEnable joins the group later.
            JoinGroup();
            UpdateCheckmark(true);
        }
    }

    public bool isOn
    {
        get => _isOn;
        set => Set(value, true);
    }

    public virtual void Rebuild(CanvasUpdate stage)
    {
        if (stage == CanvasUpdate.PreRender)
        {
            UpdateCheckmark(true);
        }
    }

    public virtual void LayoutComplete()
    {
    }

    public virtual void GraphicUpdateComplete()
    {
    }

    public virtual void OnPointerClick(PointerEventData? eventData)
    {
        if (eventData is null or { button: PointerEventData.InputButton.Left })
        {
            ToggleValue();
        }
    }

    public virtual void OnSubmit(BaseEventData? eventData) => ToggleValue();

    /// <summary>
    /// With notify false, only this toggle's own event is left out: toggles that the group switches
    /// off as a result still raise theirs.
    /// </summary>
    internal void Set(bool on, bool notify)
    {
        if (_isOn == on)
        {
            return;
        }
        // Stored before the group is told: if B is switched on while A is on, A's own Set(false)
        // finds B on through AnyTogglesOn and so isn't undone. A's event comes before B's.
        _isOn = on;
        if (_group != null && IsActive())
        {
            if (on)
            {
                _group.NotifyToggleOn(this);
            }
            else if (!_group.AnyTogglesOn() && !_group.allowSwitchOff)
            {
                // A group without allowSwitchOff keeps its last toggle on, so the change is undone
                // with neither a fade nor an event.
                _isOn = true;
                return;
            }
        }
        UpdateCheckmark(toggleTransition == ToggleTransition.None);
        if (notify)
        {
            onValueChanged?.Invoke(_isOn);
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        JoinGroup();
        UpdateCheckmark(true);
    }

    protected override void OnDisable()
    {
        if (_group != null)
        {
            _group.UnregisterToggle(this);
        }
        base.OnDisable();
    }

    private void JoinGroup()
    {
        if (_group != null && IsActive())
        {
            // Registration comes first because NotifyToggleOn throws for a toggle that isn't in
            // the group.
            _group.RegisterToggle(this);
            if (_isOn)
            {
                _group.NotifyToggleOn(this);
            }
        }
    }

    private void ToggleValue()
    {
        if (IsActive() && IsInteractable())
        {
            RaisePressed();
            isOn = !_isOn;
        }
    }

    private void UpdateCheckmark(bool instant)
    {
        if (_graphic != null)
        {
            _graphic.CrossFadeAlpha(_isOn ? 1 : 0, instant ? 0 : FadeTime, true);
        }
    }

    Transform? ICanvasElement.transform => transform;
}
