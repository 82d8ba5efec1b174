using Client.Script;

namespace Client.Net;

/// <summary>
/// Brings work of other threads into the game's own, spreads work over frames, and beats for the scripts. Lives as long as the program.
/// </summary>
public sealed class MainThread : ScriptBehaviour
{
    private readonly Lock _gate = new();
    private readonly Queue<Action> _perFrameTasks = [];

    /// <summary>Behind the gate: all threads put their tasks here.</summary>
    private Queue<Action> _tasks = [];
    private Queue<Action> _taskSwap = [];

    private bool _enableHeartbeat;
    private float _interval = 60;
    private double _time;

    public static MainThread? ins { get => field.Alive(); private set; }

    /// <summary>From any thread: runs it in the next frame, after what was posted before.</summary>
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

    /// <summary>One of these tasks runs in each frame.</summary>
    public void PostPerFrameTask(Action task) => _perFrameTasks.Enqueue(task);

    /// <summary>Forgets what other threads have posted.</summary>
    public void Clear()
    {
        lock (_gate)
        {
            _tasks.Clear();
        }
    }

    public void ClearPerFrameTask() => _perFrameTasks.Clear();

    /// <summary>Calls the scripts every so many seconds of the game.</summary>
    public void StartHeartBeat(int interval) => (this._interval, _time, _enableHeartbeat) = (interval, Time.time, true);

    public void StopHeartBeat() => _enableHeartbeat = false;

    /// <summary>A beat that was missed meanwhile comes at once.</summary>
    public void ResumeHeartBeat() => _enableHeartbeat = true;

    protected override void Awake() => ins = this;

    protected override void Update()
    {
        lock (_gate)
        {
            (_tasks, _taskSwap) = (_taskSwap, _tasks);
        }
        while (_taskSwap.TryDequeue(out var task))
        {
            Guard.Call(task);
        }
        if (_perFrameTasks.TryDequeue(out var next))
        {
            Guard.Call(next);
        }
        if (_enableHeartbeat && Time.time - _time > _interval)
        {
            _time = Time.time;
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
