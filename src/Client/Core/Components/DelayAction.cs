namespace Client.Core;

/// <summary>Calls back once after a delay on the physics clock.</summary>
public sealed class DelayAction : ScriptBehaviour
{
    private const float AtOnce = 0.001f;

    /// <summary>In seconds.</summary>
    public float delayTime = 0.2f;

    private double _markTime;
    private Action<DelayAction>? _delayEvent;

    /// <summary>Starts the wait; with a negligible delay the callback is called at once.</summary>
    public void SetDelayEvent(Action<DelayAction>? callback)
    {
        if (delayTime > AtOnce)
        {
            _delayEvent = callback;
            _markTime = Time.fixedTime;
            return;
        }
        _delayEvent = null;
        callback?.Invoke(this);
    }

    protected override void FixedUpdate()
    {
        if (_delayEvent == null || Time.fixedTime <= _markTime + delayTime)
        {
            return;
        }
        var callback = _delayEvent;
        _delayEvent = null;
        callback(this);
    }

    protected override void OnDestroy() => _delayEvent = null;
}
