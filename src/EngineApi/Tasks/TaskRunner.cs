/*
 * Keeps the coroutines and delayed calls of all scripts and continues them when Run is called for
 * a phase of the frame. Start runs a coroutine to its first wait at once and lists it only if it
 * isn't done by then; Run resumes the listed ones that wait for the given phase, and in the Frame
 * phase makes the due calls first. Game code can start, stop, invoke or cancel in the middle of
 * these loops, so stopping only marks an entry, and each loop removes the marked ones when it is
 * through.
 */
using System.Collections;

namespace EngineApi;

/// <summary>Runs coroutines, and methods that are called by name after a delay.</summary>
internal sealed class TaskRunner
{
    /// <summary>The maximum number of delayed calls for each plug-in, since all may be due in every frame.</summary>
    private const int MaxSandboxCalls = 100;

    private readonly List<Coroutine> _tasks = [];
    /// <summary>Coroutines whose first part is running, which may already stop them.</summary>
    private readonly List<Coroutine> _starting = [];
    /// <summary>
    /// Cancelled calls stay here, marked as over, until the next RunCalls.
    /// </summary>
    private readonly List<TimedCall> _calls = [];

    private sealed class TimedCall(ScriptBehaviour owner, MethodName methodName, double due, float interval)
    {
        public ScriptBehaviour Owner { get; } = owner;
        public MethodName MethodName { get; } = methodName;
        /// <summary>
        /// In game time, as Time.time gives it.
        /// </summary>
        public double Due { get; set; } = due;
        /// <summary>
        /// Zero or less means that the call is made only once.
        /// </summary>
        public float Interval { get; } = interval;
        public bool IsOver { get; set; }
    }

    public Coroutine Start(ScriptBehaviour owner, IEnumerator routine, string? methodName)
    {
        ArgumentNullException.ThrowIfNull(routine);
        var task = new Coroutine(owner, routine, methodName);
        if (owner == null || !owner.gameObject.activeInHierarchy)
        {
            Debug.LogWarning($"A coroutine can't start on {owner?.GetType().Name}: its object isn't active.");
            // Disposes the routine and marks the task as done, so that a coroutine that yields it
            // doesn't wait for ever.
            task.Stop();
            return task;
        }
        _starting.Add(task);
        task.Advance();
        _starting.Remove(task);
        // Added after the coroutines that it has started itself, so that it continues in the frame in which they end.
        if (!task.isDone)
        {
            _tasks.Add(task);
        }
        return task;
    }

    public void Run(TaskPhase phase)
    {
        if (phase == TaskPhase.Frame)
        {
            RunCalls();
        }
        using var scriptTimeCharge = new ScriptTimeCharge();
        // Coroutines that start during this loop have run their first part already, and wait for the next time.
        var end = _tasks.Count;
        for (var i = 0; i < end; i++)
        {
            if (_tasks[i].IsWaitingFor(phase))
            {
                scriptTimeCharge.ChargeTo(ScriptSandbox.FindCreatingPlugin(_tasks[i].owner));
                // Does nothing for a coroutine that an earlier one in this loop has stopped.
                _tasks[i].ResumeIfReady();
            }
        }
        _tasks.RemoveAll(static task => task.isDone);
    }

    public void Stop(ScriptBehaviour owner, string methodName) => StopWhere(owner, task => task.methodName == methodName);

    /// <summary>
    /// Matches the very enumerator that was passed to Start; calling the iterator method again
    /// gives another one, which stops nothing.
    /// </summary>
    public void Stop(ScriptBehaviour owner, IEnumerator routine) => StopWhere(owner, task => ReferenceEquals(task.routine, routine));

    public void StopAll(ScriptBehaviour owner) => StopWhere(owner, static _ => true);

    public void Invoke(ScriptBehaviour owner, MethodName methodName, float delay, float interval)
    {
        if (!MethodsByName.Has(owner, methodName))
        {
            Debug.LogError($"{owner.GetType().Name} has no method {methodName} to invoke.");
            return;
        }
        // Counts calls that are over, too, as long as they are in the list.
        if (methodName.scriptSandbox is { } sandbox && _calls.Count(call => call.MethodName.scriptSandbox == sandbox) >= MaxSandboxCalls)
        {
            throw new InvalidOperationException($"a plug-in can have at most {MaxSandboxCalls} delayed calls");
        }
        _calls.Add(new TimedCall(owner, methodName, Time.time + delay, interval));
    }

    public bool IsInvoking(ScriptBehaviour owner, string? methodName) =>
        _calls.Exists(call => !call.IsOver && ReferenceEquals(call.Owner, owner) && (methodName is null || call.MethodName.text == methodName));

    public void CancelInvoke(ScriptBehaviour owner, string? methodName)
    {
        foreach (var call in _calls)
        {
            call.IsOver |= ReferenceEquals(call.Owner, owner) && (methodName is null || call.MethodName.text == methodName);
        }
    }

    private void StopWhere(ScriptBehaviour owner, Predicate<Coroutine> matches)
    {
        StopWhere(_tasks, owner, matches);
        // A coroutine may stop itself in its first part, when it isn't in the other list yet.
        StopWhere(_starting, owner, matches);
    }

    private static void StopWhere(List<Coroutine> tasks, ScriptBehaviour owner, Predicate<Coroutine> matches)
    {
        foreach (var task in tasks)
        {
            if (ReferenceEquals(task.owner, owner) && matches(task))
            {
                task.Stop();
            }
        }
    }

    private void RunCalls()
    {
        var now = Time.time;
        // Calls that are added by the called methods wait for the next frame, even with a delay of
        // zero.
        var end = _calls.Count;
        for (var i = 0; i < end; i++)
        {
            var call = _calls[i];
            if (call.IsOver || call.Due > now)
            {
                continue;
            }
            if (call.Interval > 0)
            {
                // Counted from the due time and not from now, so that delays don't add up. With a
                // due time of 1.0, an interval of 0.5 and now at 1.7, the next is due at 1.5 and
                // made in the next frame: at most one call a frame.
                call.Due += call.Interval;
            }
            else
            {
                // Set before the call, so that IsInvoking is already false for the method, and a
                // new Invoke from within it stays in the list.
                call.IsOver = true;
            }
            SafeInvoker.Call(static call => MethodsByName.Call(call.Owner, call.MethodName, null), call, call.Owner);
        }
        _calls.RemoveAll(static call => call.IsOver);
    }
}
