namespace Client.Core;

/// <summary>Calls back after a delay, in scaled or unscaled game time. It does nothing by itself: its owner calls <see cref="Update"/> once a frame.</summary>
public sealed class Timers : Singleton<Timers>
{
    /// <summary>The maximum number of calls with short delays in one frame. The others wait for the next frame, since callbacks may keep adding more.</summary>
    private const int MaxImmediateCallsPerFrame = 100_000;

    private readonly Dictionary<long, DeadlineInfo> _scaled = [];
    private readonly Dictionary<long, DeadlineInfo> _unscaled = [];
    private readonly Queue<VoidFuncVoid?> _immediate = [];
    private readonly List<long> _due = [];
    private long _lastId;

    private sealed class DeadlineInfo
    {
        public required VoidFuncVoid? cb;
        public required double deadline;
        public required float delay;
        public required int repeatCount;
    }

    public string Name { get; set; } = "Default";

    /// <summary>Whether callbacks with a short delay are called at the end of the next <see cref="Update"/>, without a timer.</summary>
    public bool EnableFastAsyncCall { get; set; } = true;

    /// <summary>The longest delay in seconds that counts as short.</summary>
    public float ASYNC_CALL_TIME_LIMIT { get; set; } = 0.02f;

    /// <summary>
    /// Calls back in scaled time, <paramref name="repeatCount"/> times but at least once, each time after the delay. <see cref="CancleTimer"/> takes the
    /// returned id. A callback with a short delay is called only once and can't be canceled: its id is 0.
    /// </summary>
    public long SetTimeout(float delay, VoidFuncVoid? cb, int repeatCount = 1) =>
        Schedule(_scaled, Time.time, delay, cb, repeatCount);

    /// <summary>The same in unscaled time, which also runs while the game is paused.</summary>
    public long SetTimeoutSteady(float delay, VoidFuncVoid? cb, int repeatCount = 1) =>
        Schedule(_unscaled, Time.unscaledTime, delay, cb, repeatCount);

    public void CancleTimer(long id)
    {
        if (!_scaled.Remove(id))
        {
            _unscaled.Remove(id);
        }
    }

    /// <summary>Calls what is due: timers in scaled time, then those in unscaled time, then callbacks with a short delay.</summary>
    public void Update()
    {
        CallDue(_scaled, Time.time);
        CallDue(_unscaled, Time.unscaledTime);
        if (EnableFastAsyncCall)
        {
            CallImmediate();
        }
    }

    /// <summary>Removes all timers and waiting callbacks. Later ids continue the numbering.</summary>
    public void Destroy()
    {
        _scaled.Clear();
        _unscaled.Clear();
        _immediate.Clear();
    }

    private long Schedule(
        Dictionary<long, DeadlineInfo> timers, double now, float delay, VoidFuncVoid? cb, int repeatCount)
    {
        if (float.IsNaN(delay))
        {
            Debug.LogError("Timers: a delay must be a number.");
            return 0;
        }
        if (EnableFastAsyncCall && delay <= ASYNC_CALL_TIME_LIMIT)
        {
            _immediate.Enqueue(cb);
            return 0;
        }
        timers.Add(++_lastId, new DeadlineInfo { cb = cb, deadline = now + delay, delay = delay, repeatCount = repeatCount });
        return _lastId;
    }

    private void CallDue(Dictionary<long, DeadlineInfo> timers, double now)
    {
        foreach (var (id, timer) in timers)
        {
            if (now > timer.deadline)
            {
                _due.Add(id);
            }
        }

        // Callbacks may add and cancel timers.
        foreach (var id in _due)
        {
            if (!timers.TryGetValue(id, out var timer))
            {
                continue;
            }
            if (!Call(timer.cb) || timer.repeatCount <= 1)
            {
                timers.Remove(id);
                continue;
            }
            timer.repeatCount--;
            timer.deadline = now + timer.delay;
        }
        _due.Clear();
    }

    private void CallImmediate()
    {
        for (var i = 0; i < MaxImmediateCallsPerFrame && _immediate.TryDequeue(out var cb); i++)
        {
            Call(cb);
        }
    }

    /// <summary>Returns false for a callback that is missing or throws: it isn't repeated, and the others still run.</summary>
    private static bool Call(VoidFuncVoid? cb)
    {
        try
        {
            cb?.Invoke();
            return cb != null;
        }
        catch (Exception e)
        {
            Debug.LogException(e);
            return false;
        }
    }
}
