namespace Client.Core;

/// <summary>Calls back once after a delay on the physics clock.</summary>
public sealed class DelayAction : ScriptBehaviour
{
    private const float AtOnce = 0.001f;

    /// <summary>In seconds.</summary>
    public float delayTime = 0.2f;

    private float markTime;
    private Action<DelayAction>? delayEvent;

    /// <summary>Starts the wait; without a delay to speak of the callback comes at once.</summary>
    public void SetDelayEvent(Action<DelayAction>? callback)
    {
        if (delayTime > AtOnce)
        {
            delayEvent = callback;
            markTime = Time.fixedTime;
            return;
        }
        delayEvent = null;
        callback?.Invoke(this);
    }

    protected override void FixedUpdate()
    {
        if (delayEvent == null || Time.fixedTime <= markTime + delayTime)
        {
            return;
        }
        var callback = delayEvent;
        delayEvent = null;
        callback(this);
    }

    protected override void OnDestroy() => delayEvent = null;
}
