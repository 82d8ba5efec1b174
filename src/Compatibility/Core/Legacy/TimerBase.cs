namespace Client.Core.Legacy;

/// <summary>A timer that its queue ticks. With a negative number of repeats it never ends.</summary>
public abstract class TimerBase : RoObject
{
    public VoidFuncVoid? cb;

    public int repeat_times = 1;

    protected int repeat_times_current;

    public abstract void Tick();

    protected void Fire()
    {
        cb?.Invoke();
        repeat_times_current++;
        if (repeat_times >= 0 && repeat_times_current >= repeat_times)
        {
            SetInValid();
        }
    }
}

/// <summary>Fires after a delay in seconds of game time.</summary>
public sealed class Timer : TimerBase
{
    public float delay;

    private float _current;

    public override void Tick()
    {
        if (_current < delay)
        {
            _current += Time.deltaTime;
            return;
        }
        Fire();
        _current = 0;
    }
}

/// <summary>Fires after a delay in ticks, not milliseconds.</summary>
public sealed class TimerMS : TimerBase
{
    public int delay;

    private readonly Counter _counter = Counter.Create(0);

    public override bool Init()
    {
        _counter.SetMax(delay);
        return true;
    }

    public override void Tick()
    {
        if (_counter.Tick())
        {
            return;
        }
        _counter.Reset();
        Fire();
    }
}
