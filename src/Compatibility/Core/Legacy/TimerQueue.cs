namespace Client.Core.Legacy;

/// <summary>The timers of the older framework, on game time and on logic steps.</summary>
public sealed class TimerQueue : Singleton<TimerQueue>
{
    private readonly List<TimerBase> _timers = [];
    private readonly List<TimerBase> _stepTimers = [];

    public void AddTimer(float time_delay, VoidFuncVoid? cb, int repeat_times) =>
        Add(_timers, new Timer { delay = time_delay, cb = cb, repeat_times = repeat_times });

    /// <summary>With a delay in logic steps: calls of <see cref="TickMS"/>, which the game itself never makes.</summary>
    public void AddTimerMSI(int fps_delay, VoidFuncVoid? cb, int repeat_times) =>
        Add(_stepTimers, new TimerMS { delay = fps_delay, cb = cb, repeat_times = repeat_times });

    /// <summary>With a delay in seconds, which is counted in logic steps.</summary>
    public void AddTimerMS(float time_delay, VoidFuncVoid? cb, int repeat_times) =>
        AddTimerMSI((int)(time_delay / Util.deltaTime), cb, repeat_times);

    public void Tick() => Tick(_timers);

    public void TickMS() => Tick(_stepTimers);

    public void Clear()
    {
        Clear(_timers);
        Clear(_stepTimers);
    }

    private static void Clear(List<TimerBase> timers)
    {
        timers.ForEach(static timer => timer.Dispose());
        timers.Clear();
    }

    private static void Add(List<TimerBase> timers, TimerBase timer)
    {
        if (timer.repeat_times != 0)
        {
            timer.Init();
            timers.Add(timer);
        }
    }

    private static void Tick(List<TimerBase> timers)
    {
        // Timers that are added meanwhile wait for the next tick.
        var count = timers.Count;
        for (var i = 0; i < count && i < timers.Count; i++)
        {
            timers[i].Tick();
        }
        foreach (var timer in timers.FindAll(static timer => !timer.IsValid()))
        {
            timers.Remove(timer);
            timer.Dispose();
        }
    }
}
