using System.Collections;

namespace ViviZoz.Framework;

/// <summary>
/// Work that takes several frames, or runs on the service center's own thread. At the end it calls its handler, which returns the <see cref="Result"/> for the
/// next task, or a task that replaces the next one.
/// </summary>
public abstract class AsyncTask : C0
{
    private AsyncTask? _next;

    /// <summary>Null for the first task, and once the previous one has ended.</summary>
    private AsyncTask? _previous;
    private bool _isExecuting;

    /// <summary>The result of the previous task's handler.</summary>
    public object? Result { get; set; }

    /// <summary>Whether the task can run on the background thread.</summary>
    public bool CanRunOnThread { get; init; }

    /// <summary>Called at every step, on the task's thread.</summary>
    public Action<AsyncTask>? Progress { get; init; }

    /// <summary>Called on the main thread.</summary>
    public Func<AsyncTask, object?>? Handler { get; set; }

    public virtual bool IsDone => true;

    /// <summary>Adds a task to run after this one, and returns it, so that calls can be chained.</summary>
    public AsyncTask Then(AsyncTask next)
    {
        (_next, next._previous) = (next, this);
        return next;
    }

    /// <summary>Starts the first task of the chain, unless this task or one before it is already running.</summary>
    public void Start(ServiceCenter center)
    {
        var first = this;
        for (var task = this; task is not null; task = task._previous)
        {
            if (task._isExecuting)
            {
                return;
            }
            first = task;
        }
        first._isExecuting = true;
        center._RunAsyncTask(first);
    }

    internal IEnumerator GetExecuter(ServiceCenter center)
    {
        Progress?.Invoke(this);
        while (!IsDone)
        {
            yield return null;
            Progress?.Invoke(this);
        }
        center._RunOnGameThread(() => Complete(center));
    }

    private void Complete(ServiceCenter center)
    {
        _isExecuting = false;
        var result = Handler?.Invoke(this);
        if (_next is not { } next)
        {
            return;
        }
        next._previous = null;
        if (result is AsyncTask replacement)
        {
            // It also gets the handler of the task that it replaces.
            (replacement._next, replacement.Handler) = (next._next, next.Handler);
            next = replacement;
        }
        else
        {
            next.Result = result;
        }
        next.Start(center);
    }
}
