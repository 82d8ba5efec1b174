using System.Diagnostics;

namespace Wire;

/// <summary>Delays messages as a bad connection would, and loses some of those that needn't stay in order. Only for testing.</summary>
public sealed class LatencySimulator(NetworkConditions conditions, bool isOrdered) : IDisposable
{
    private static readonly TimeSpan s_resendDelay = TimeSpan.FromMilliseconds(200);

    private readonly PriorityQueue<Action, (TimeSpan Due, long Number)> _queue = new();
    private readonly long _start = Stopwatch.GetTimestamp();
    private readonly Random _random = new();
    private TimeSpan _lastDue;
    private long _count;
    private Timer? _timer;

    public void Add(Action deliver)
    {
        lock (_queue)
        {
            var isLost = _random.NextDouble() < conditions.Loss;
            if (isLost && !isOrdered)
            {
                return;
            }
            var due = Stopwatch.GetElapsedTime(_start) + conditions.Delay + conditions.Jitter * _random.NextDouble() + (isLost ? s_resendDelay : default);
            // A stream keeps its order: a message behind a late one is late, too.
            _lastDue = isOrdered && due < _lastDue ? _lastDue : due;
            _queue.Enqueue(deliver, (isOrdered ? _lastDue : due, _count++));
            _timer ??= new Timer(_ => Deliver(), null, 1, 1);
        }
    }

    public void Dispose() => _timer?.Dispose();

    private void Deliver()
    {
        lock (_queue)
        {
            while (_queue.TryPeek(out var deliver, out var when) && when.Due <= Stopwatch.GetElapsedTime(_start))
            {
                _queue.Dequeue();
                deliver();
            }
        }
    }
}
