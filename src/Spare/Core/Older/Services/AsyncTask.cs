using System.Collections;

namespace ViviZoz.Framework;

/// <summary>
/// Work that goes on until it is done, in frames or on the center's own thread. Its handler then hears of it, and what that gives back is the
/// result for the next task, or a task that comes before it.
/// </summary>
public abstract class AsyncTask : C0
{
    private AsyncTask? _child;
    private AsyncTask? _parent;
    private bool _isExecuting;

    /// <summary>What the task before has given.</summary>
    public object? Result { get; set; }

    /// <summary>Nothing in it needs the main thread.</summary>
    public bool CanRunOnThread { get; init; }

    /// <summary>Called at every step, where the task runs.</summary>
    public Action<AsyncTask>? Progress { get; init; }

    /// <summary>Called on the main thread.</summary>
    public Func<AsyncTask, object?>? Handler { get; set; }

    public virtual bool IsDone => true;

    /// <summary>Comes after this one; gives the next one back, so that a chain can be written down.</summary>
    public AsyncTask Then(AsyncTask next)
    {
        (_child, next._parent) = (next, this);
        return next;
    }

    /// <summary>Begins with the first task of the chain, unless the chain is running already.</summary>
    public void Start(ServiceCenter center)
    {
        var first = this;
        for (var task = this; task is not null; task = task._parent)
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
        if (_child is not { } next)
        {
            return;
        }
        next._parent = null;
        if (result is AsyncTask instead)
        {
            // It takes the place of the next one.
            (instead._child, instead.Handler) = (next._child, next.Handler);
            next = instead;
        }
        else
        {
            next.Result = result;
        }
        next.Start(center);
    }
}
