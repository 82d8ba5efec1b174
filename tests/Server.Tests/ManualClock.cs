/*
 * Gives tests a time source whose timestamps move only through Advance, while periodic callbacks
 * run only through FireTimers. The two are independent: advancing fires nothing, and firing moves
 * no time, so a test usually advances first and then fires. Callbacks run synchronously on the
 * thread that calls FireTimers.
 */
using System.Collections.Concurrent;

namespace Server.Tests;

/// <summary>A clock that the test advances; <see cref="GetUtcNow"/> also follows the real time.</summary>
public sealed class ManualClock : TimeProvider
{
    private readonly ConcurrentDictionary<Timer, byte> _timers = [];
    private long _now = 1;

    /// <summary>
    /// One timestamp unit equals one TimeSpan tick, so elapsed times match exactly what Advance
    /// added.
    /// </summary>
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Volatile.Read(ref _now);

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + TimeSpan.FromTicks(GetTimestamp());

    public void Advance(TimeSpan time) => Interlocked.Add(ref _now, time.Ticks);

    /// <summary>Only periodic timers fire, and only by <see cref="FireTimers"/>.</summary>
    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(this, () => callback(state));
        if (period != Timeout.InfiniteTimeSpan)
        {
            _timers.TryAdd(timer, default);
        }
        return timer;
    }

    public void FireTimers()
    {
        // Keys is a snapshot, so callbacks may create or dispose timers meanwhile; new ones wait
        // for the next call.
        foreach (var timer in _timers.Keys)
        {
            timer.Fire();
        }
    }

    private sealed class Timer(ManualClock clock, Action callback) : ITimer
    {
        private volatile bool _isStopped;

        public void Fire()
        {
            if (!_isStopped)
            {
                callback();
            }
        }

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            // Only an infinite due time pauses the timer, which stays registered; any other value
            // resumes it.
            _isStopped = dueTime == Timeout.InfiniteTimeSpan;
            return true;
        }

        public void Dispose() => clock._timers.TryRemove(this, out _);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
