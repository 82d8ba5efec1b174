namespace EngineApi;

/// <summary>An operation that is completed later; a coroutine can yield it.</summary>
public class AsyncOperation
{
    private Action<AsyncOperation>? _completed;

    public bool isDone { get; private set; }

    public virtual float progress => isDone ? 1 : 0;

    /// <summary>While false, a requested scene isn't loaded, nor are those that were requested after it.</summary>
    public bool allowSceneActivation { get; set; } = true;

    /// <summary>Raised on the main thread; at once for a listener that is added after completion.</summary>
    public event Action<AsyncOperation> completed
    {
        add
        {
            if (isDone)
            {
                value(this);
            }
            else
            {
                _completed += value;
            }
        }
        remove => _completed -= value;
    }

    public static AsyncOperation Done()
    {
        var operation = new AsyncOperation();
        operation.Finish();
        return operation;
    }

    protected internal void Finish()
    {
        if (!isDone)
        {
            isDone = true;
            SafeInvoker.CallAll(_completed, this);
            _completed = null;
        }
    }
}
