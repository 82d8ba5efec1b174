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

    /// <summary>The mark, shown while it is on.</summary>
    public Graphic? graphic
    {
        get => _graphic;
        set
        {
            _graphic = value;
            ShowMark(true);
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
            Join();
            ShowMark(true);
        }
    }

    public bool isOn
    {
        get => _isOn;
        set => Set(value, true);
    }

    public virtual void Rebuild(CanvasUpdate executing)
    {
        if (executing == CanvasUpdate.PreRender)
        {
            ShowMark(true);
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
            Switch();
        }
    }

    public virtual void OnSubmit(BaseEventData? eventData) => Switch();

    internal void Set(bool on, bool tell)
    {
        if (_isOn == on)
        {
            return;
        }
        _isOn = on;
        if (_group != null && IsActive())
        {
            if (on)
            {
                _group.NotifyToggleOn(this);
            }
            else if (!_group.AnyTogglesOn() && !_group.allowSwitchOff)
            {
                _isOn = true;
                return;
            }
        }
        ShowMark(toggleTransition == ToggleTransition.None);
        if (tell)
        {
            onValueChanged?.Invoke(_isOn);
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Join();
        ShowMark(true);
    }

    protected override void OnDisable()
    {
        if (_group != null)
        {
            _group.UnregisterToggle(this);
        }
        base.OnDisable();
    }

    private void Join()
    {
        if (_group != null && IsActive())
        {
            _group.RegisterToggle(this);
            if (_isOn)
            {
                _group.NotifyToggleOn(this);
            }
        }
    }

    private void Switch()
    {
        if (IsActive() && IsInteractable())
        {
            TellUse();
            isOn = !_isOn;
        }
    }

    private void ShowMark(bool instant)
    {
        if (_graphic != null)
        {
            _graphic.CrossFadeAlpha(_isOn ? 1 : 0, instant ? 0 : FadeTime, true);
        }
    }

    Transform? ICanvasElement.transform => transform;
}
