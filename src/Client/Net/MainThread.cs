using Client.Script;

namespace Client.Net;

/// <summary>
/// Runs work of other threads on the game's main thread, spreads work over frames, and sends the scripts a heartbeat. Lives as long as the program.
/// </summary>
public sealed class MainThread : ScriptBehaviour
{
    private readonly Lock _gate = new();

    /// <summary>Each frame runs one of them.</summary>
    private readonly Queue<Action> _onePerFrameTasks = [];

    /// <summary>Guarded by the lock: all threads put their tasks here.</summary>
    private Queue<Action> _tasks = [];
    private Queue<Action> _runningTasks = [];

    private bool _enableHeartbeat;
    private float _interval = 60;
    private double _lastHeartbeat;

    public static MainThread? ins { get => field.Alive(); private set; }

    /// <summary>Runs a task in the next <see cref="Update"/>, after those posted before. Can be called from any thread.</summary>
    public void Post(Action? task)
    {
        if (task is null)
        {
            return;
        }
        lock (_gate)
        {
            _tasks.Enqueue(task);
        }
    }

    /// <summary>Queues a task. Only one of these tasks runs in each frame.</summary>
    public void PostPerFrameTask(Action task) => _onePerFrameTasks.Enqueue(task);

    /// <summary>Drops the posted tasks that are still waiting for the next <see cref="Update"/>.</summary>
    public void Clear()
    {
        lock (_gate)
        {
            _tasks.Clear();
        }
    }

    public void ClearPerFrameTask() => _onePerFrameTasks.Clear();

    /// <summary>Calls the scripts at this interval, in seconds of game time.</summary>
    public void StartHeartBeat(int interval) => (_interval, _lastHeartbeat, _enableHeartbeat) = (interval, Time.time, true);

    public void StopHeartBeat() => _enableHeartbeat = false;

    /// <summary>A heartbeat that was due meanwhile comes at once.</summary>
    public void ResumeHeartBeat() => _enableHeartbeat = true;

    protected override void Awake() => ins = this;

    protected override void Update()
    {
        lock (_gate)
        {
            (_tasks, _runningTasks) = (_runningTasks, _tasks);
        }
        while (_runningTasks.TryDequeue(out var task))
        {
            SafeInvoker.Call(task);
        }
        if (_onePerFrameTasks.TryDequeue(out var next))
        {
            SafeInvoker.Call(next);
        }
        if (_enableHeartbeat && Time.time - _lastHeartbeat > _interval)
        {
            _lastHeartbeat = Time.time;
            LuaMgr.ins?.CallNONE_BATTLE_HEART_BEAT(_interval);
        }
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(ins, this))
        {
            ins = null;
        }
    }
}
