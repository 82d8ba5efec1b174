namespace Client.Core;

/// <summary>Calls back once after a delay on the physics clock.</summary>
public sealed class DelayAction : ScriptBehaviour
{
    private const float ImmediateThreshold = 0.001f;

    /// <summary>In seconds.</summary>
    public float delayTime = 0.2f;

    private double _startTime;
    private Action<DelayAction>? _delayEvent;

    /// <summary>Starts the wait; with a negligible delay the callback is called at once.</summary>
    public void SetDelayEvent(Action<DelayAction>? callback)
    {
        if (delayTime > ImmediateThreshold)
        {
            _delayEvent = callback;
            _startTime = Time.fixedTime;
            return;
        }
        _delayEvent = null;
        callback?.Invoke(this);
    }

    protected override void FixedUpdate()
    {
        if (_delayEvent == null || Time.fixedTime <= _startTime + delayTime)
        {
            return;
        }
        var callback = _delayEvent;
        _delayEvent = null;
        callback(this);
    }

    protected override void OnDestroy() => _delayEvent = null;
}
