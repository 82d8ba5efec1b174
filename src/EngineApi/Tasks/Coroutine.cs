using System.Collections;

namespace EngineApi;

/// <summary>A running coroutine. Another coroutine can yield it to wait for its end.</summary>
public sealed class Coroutine : YieldInstruction
{
    private readonly Stack<IEnumerator> _calls = new();
    private object? _waitingFor;
    private double _deadline;
    private bool _isRunning;

    internal Coroutine(ScriptBehaviour owner, IEnumerator routine, string? methodName)
    {
        this.owner = owner;
        this.routine = routine;
        this.methodName = methodName;
        _calls.Push(routine);
    }

    public bool isDone { get; private set; }

    internal ScriptBehaviour owner { get; }

    internal IEnumerator routine { get; }

    internal string? methodName { get; }

    public void Stop()
    {
        isDone = true;
        // A coroutine that stops itself, say by deactivating its object, still runs to its next wait, and needs its variables until then.
        if (!_isRunning)
        {
            Close();
        }
    }

    internal override bool IsOver(double deadline) => isDone;

    internal bool IsWaitingFor(TaskPhase now) => now == (_waitingFor is YieldInstruction wait ? wait.phase : TaskPhase.Frame);

    internal void ResumeIfReady()
    {
        if (!isDone)
        {
            Advance(isWaiting: true);
        }
    }

    /// <summary>Runs up to the next wait. A coroutine that is waiting only continues if that wait is over.</summary>
    internal void Advance(bool isWaiting = false)
    {
        _isRunning = true;
        try
        {
            // The condition of the wait may be code of the game, which can fail as well.
            if (!isWaiting || IsWaitOver())
            {
                RunToWait();
            }
        }
        catch (Exception e)
        {
            Debug.LogException(e, owner);
            isDone = true;
        }
        _isRunning = false;
        if (isDone)
        {
            Close();
        }
    }

    private void RunToWait()
    {
        while (!isDone)
        {
            if (!_calls.Peek().MoveNext())
            {
                _calls.Pop();
                isDone |= _calls.Count == 0;
                continue;
            }
            _waitingFor = _calls.Peek().Current;
            if (_waitingFor is IEnumerator nested)
            {
                _calls.Push(nested);
                continue;
            }
            _deadline = (_waitingFor as YieldInstruction)?.Deadline() ?? 0;
            return;
        }
    }

    private void Close()
    {
        while (_calls.TryPop(out var call))
        {
            (call as IDisposable)?.Dispose();
        }
    }

    private bool IsWaitOver() => _waitingFor switch
    {
        YieldInstruction wait => wait.IsOver(_deadline),
        AsyncOperation operation => operation.isDone,
        _ => true,
    };
}
