using Client.Core;
using EngineApi.EventSystems;

namespace Client.Ui;

/// <summary>Reports presses, clicks and long presses; a long press is reported repeatedly until it ends.</summary>
public sealed class LongPressEvent : EventTrigger
{
    public delegate void UIDelegate(GameObject go);

    private PressTimer _press;

    public UIDelegate? onPointerDown { get; set; }

    public UIDelegate? onPointerUp { get; set; }

    public UIDelegate? onPointerClick { get; set; }

    public UIDelegate? onLongPress { get; set; }

    public UIDelegate? onLongPressContinue { get; set; }

    /// <summary>Seconds until a press becomes a long press.</summary>
    public float durationTimeThreshold { get; set; } = 0.5f;

    /// <summary>Seconds between two calls of <see cref="onLongPressContinue"/>.</summary>
    public float triggerTimeThreshold { get; set; } = 0.1f;

    public static LongPressEvent GetListener(GameObject obj) => obj.FetchComponent<LongPressEvent>();

    public override void OnPointerDown(PointerEventData eventData)
    {
        onPointerDown?.Invoke(gameObject);
        _press.Press();
    }

    public override void OnPointerUp(PointerEventData eventData)
    {
        onPointerUp?.Invoke(gameObject);
        _press.Release();
    }

    public override void OnPointerClick(PointerEventData eventData)
    {
        if (!_press.IsLongPress)
        {
            onPointerClick?.Invoke(gameObject);
        }
    }

    /// <summary>Removes the callbacks for long presses.</summary>
    public void clear()
    {
        onLongPress = onLongPressContinue = null;
        _press = default;
    }

    protected override void Update()
    {
        if (_press.UpdateLongPress(durationTimeThreshold))
        {
            onLongPress?.Invoke(gameObject);
        }
        else if (_press.IsRepeatDue(triggerTimeThreshold))
        {
            onLongPressContinue?.Invoke(gameObject);
        }
    }

    /// <summary>If the object is hidden during a press, there is no event for its release.</summary>
    protected override void OnDisable() => _press.Release();

    protected override void OnDestroy() => clear();
}
