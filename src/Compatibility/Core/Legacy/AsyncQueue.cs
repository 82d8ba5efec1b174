/*
 * Hands slow work to a single worker thread, so that callers don't wait for it. Enqueue adds a
 * job, Work takes the jobs in the order they came and blocks while there are none, and Run
 * executes each and delivers its result. The threads share only the queue and the cancellation
 * token.
 */
using System.Collections.Concurrent;

namespace Client.Core.Legacy;

/// <summary>Runs tasks one after another on a background thread, and passes on their results.</summary>
public sealed class AsyncQueue : Singleton<AsyncQueue>, IDisposable
{
    private readonly BlockingCollection<AsyncQueueInfo> _queue = [];
    private readonly CancellationTokenSource _end = new();

    public AsyncQueue()
    {
        new Thread(Work) { IsBackground = true, Name = nameof(AsyncQueue) }.Start();
        Debug.Log("[AsyncQueue]:AsyncQueue Thread Start");
    }

    private readonly record struct AsyncQueueInfo(Func<object?> Task, VoidFuncObject? Callback, bool InMainThread);

    public int Count => _queue.Count;

    /// <summary>On the main thread the result arrives through the <see cref="EventDispatcher"/>.</summary>
    public void Enqueue(Func<object?> task, VoidFuncObject? func_cb, bool InMainThread = true) =>
        _queue.Add(new AsyncQueueInfo(task, func_cb, InMainThread));

    /// <summary>Ends after the current task; the others are never run.</summary>
    public void Dispose()
    {
        if (!_end.IsCancellationRequested)
        {
            _end.Cancel();
            Debug.Log("[AsyncQueue]:AsyncQueue Thread End");
        }
    }

    private static void Run(AsyncQueueInfo job)
    {
        // Covers the task and a callback run on this thread; an exception that left Run would stop
        // the worker, if not the whole process.
        try
        {
            var result = job.Task();
            if (job.Callback is not { } callback)
            {
                return;
            }
            if (job.InMainThread)
            {
                EventDispatcher.ins.AddFuncToMainThread(() => callback(result));
            }
            else
            {
                callback(result);
            }
        }
        catch (Exception e)
        {
            Debug.LogException(e);
        }
    }

    private void Work()
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                // Cancelling the token also wakes a Take that is blocked on an empty queue, by an
                // OperationCanceledException, so an idle thread ends too.
                Run(_queue.Take(_end.Token));
            }
            catch (OperationCanceledException)
            {
                return;
            }
        }
    }
}
