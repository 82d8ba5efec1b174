using Client.Core;
using EngineApi.EventSystems;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>A button that ignores clicks in quick succession, and reports long presses to the script. It measures real time.</summary>
public sealed class LazyButton : Button
{
    /// <summary>The time of the last click that wasn't ignored.</summary>
    private double _lastPressTime;
    private bool _pressed;
    /// <summary>When the current press began.</summary>
    private double _pressedTime;
    /// <summary>A long press was reported, but not its end.</summary>
    private bool _handleLongPress;
    private LuaFunction? _longPressDelegate;
    private LuaFunction? _longPressReleaseDelegate;

    /// <summary>Raised by clicks that come too soon.</summary>
    public ButtonClickedEvent onFastClick { get; set; } = new();

    public float m_FastIntervalTime { get; set; } = 1.1f;

    public string m_FastTips { get; set; } = "操作过快，请稍后再试";

    /// <summary>Whether a click that comes too soon shows <see cref="m_FastTips"/>.</summary>
    public bool IsEnableTips { get; set; } = true;

    public float m_LongPressDuration { get; set; } = 0.9f;

    public void SetFastIntervalTime(float seconds) => m_FastIntervalTime = seconds;

    public void SetTips(string text) => m_FastTips = text;

    public void SetLongPress(LuaFunction? function) => _longPressDelegate = function;

    public void SetLongPressRelease(LuaFunction? function) => _longPressReleaseDelegate = function;

    public void SetLongPressDuration(float seconds) => m_LongPressDuration = seconds;

    public override void OnPointerClick(PointerEventData? eventData)
    {
        if (eventData is null or { button: PointerEventData.InputButton.Left } && TryAcceptClick())
        {
            base.OnPointerClick(eventData);
        }
    }

    public override void OnSubmit(BaseEventData? eventData)
    {
        if (TryAcceptClick())
        {
            base.OnSubmit(eventData);
        }
    }

    public override void OnPointerDown(PointerEventData? eventData)
    {
        base.OnPointerDown(eventData);
        if (eventData is null or { button: PointerEventData.InputButton.Left })
        {
            (_pressed, _pressedTime) = (true, Time.realtimeSinceStartup);
        }
    }

    public override void OnPointerUp(PointerEventData? eventData)
    {
        base.OnPointerUp(eventData);
        Release();
    }

    public override void OnPointerExit(PointerEventData? eventData)
    {
        base.OnPointerExit(eventData);
        Release();
    }

    protected override void Update()
    {
        if (_pressed && Time.realtimeSinceStartup - _pressedTime >= m_LongPressDuration)
        {
            (_handleLongPress, _pressed) = (true, false);
            _longPressDelegate?.TryCall();
        }
    }

    /// <summary>A button that disappears while it is pressed gets no event for the release.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        Release();
    }

    protected override void OnDestroy()
    {
        _longPressDelegate?.Dispose();
        _longPressReleaseDelegate?.Dispose();
    }

    private bool TryAcceptClick()
    {
        if (!IsInteractable())
        {
            return false;
        }
        var now = Time.realtimeSinceStartup;
        if (now - _lastPressTime > m_FastIntervalTime)
        {
            _lastPressTime = now;
            return true;
        }
        onFastClick.Invoke();
        if (IsEnableTips)
        {
            UIPopMsg.Show(m_FastTips);
        }
        return false;
    }

    private void Release()
    {
        _pressed = false;
        if (_handleLongPress)
        {
            _handleLongPress = false;
            _longPressReleaseDelegate?.TryCall();
        }
    }
}
