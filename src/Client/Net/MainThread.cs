using Client.Script;

namespace Client.Net;

/// <summary>
/// Brings work of other threads into the game's own, spreads work over frames, and beats for the scripts. Lives as long as the program.
/// </summary>
public sealed class MainThread : ScriptBehaviour
{
    private readonly Lock _gate = new();
    private readonly Queue<Action> perFrameTasks = [];

    /// <summary>Behind the gate: all threads put their tasks here.</summary>
    private Queue<Action> tasks = [];
    private Queue<Action> task_swap = [];

    private bool enable_heartbeat;
    private float interval = 60;
    private float time;

    public static MainThread? ins { get; private set; }

    /// <summary>From any thread: runs it in the next frame, after what was posted before.</summary>
    public void Post(Action? task)
    {
        if (task is null)
        {
            return;
        }
        lock (_gate)
        {
            tasks.Enqueue(task);
        }
    }

    /// <summary>One of these tasks runs in each frame.</summary>
    public void PostPerFrameTask(Action task) => perFrameTasks.Enqueue(task);

    /// <summary>Forgets what other threads have posted.</summary>
    public void Clear()
    {
        lock (_gate)
        {
            tasks.Clear();
        }
    }

    public void ClearPerFrameTask() => perFrameTasks.Clear();

    /// <summary>Calls the scripts every so many seconds of the game.</summary>
    public void StartHeartBeat(int interval) => (this.interval, time, enable_heartbeat) = (interval, Time.time, true);

    public void StopHeartBeat() => enable_heartbeat = false;

    /// <summary>A beat that was missed meanwhile comes at once.</summary>
    public void ResumeHeartBeat() => enable_heartbeat = true;

    protected override void Awake() => ins = this;

    protected override void Update()
    {
        lock (_gate)
        {
            (tasks, task_swap) = (task_swap, tasks);
        }
        while (task_swap.TryDequeue(out var task))
        {
            Run(task);
        }
        if (perFrameTasks.TryDequeue(out var next))
        {
            Run(next);
        }
        if (enable_heartbeat && Time.time - time > interval)
        {
            time = Time.time;
            LuaMgr.ins?.CallNONE_BATTLE_HEART_BEAT(interval);
        }
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(ins, this))
        {
            ins = null;
        }
    }

    private static void Run(Action task)
    {
        try
        {
            task();
        }
        catch (Exception e)
        {
            Debug.LogException(e);
        }
    }
}
