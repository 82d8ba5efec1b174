using System.Collections;
using System.Collections.Concurrent;

namespace ViviZoz.Framework;

/// <summary>
/// Holds the services that the installers on its object add: starts them, updates them in every frame, finds them for others, and stops them. It
/// stays when its scene ends.
/// </summary>
public sealed class ServiceCenter : ScriptBehaviour
{
    private static ServiceCenter? s_instance;

    private readonly ConcurrentQueue<Action> _actions = [];
    private readonly List<ServiceRunner> _runners = [];

    /// <summary>Tasks for the background thread; null without one.</summary>
    private BlockingCollection<IEnumerator>? _asyncTasks;
    private ServiceOverlay? _overlay;
    private Stage _stage;

    public LogType LogType = LogType.CONSOLE;

    /// <summary>For services to read.</summary>
    public LogLevel LogLevel = LogLevel.VERBOSE;

    /// <summary>Whether a background thread runs the tasks that allow it.</summary>
    public bool UseMultithreading;

    /// <summary>Shows a list of the services, for developers.</summary>
    public bool ShowGraph;

    private enum Stage
    {
        None,

        /// <summary>The services start.</summary>
        Starting,

        /// <summary>The frame before their first update.</summary>
        Started,
        Running,
    }

    public static ServiceCenter Center =>
        s_instance != null ? s_instance : throw new InvalidOperationException("ServiceCenter component is missing!");

    public int _RunnerCount => _runners.Count;

    /// <summary>Null while there is none, or it isn't ready.</summary>
    public static IService? GetService(string id) => Center._runners.Find(runner => runner._IsReady && runner.Service.Id == id)?.Service;

    public static T? GetService<T>() where T : class =>
        Center._runners.Find(static runner => runner is { _IsReady: true, Service: T })?.Service as T;

    public ServiceRunner? _GetRunnerByIndex(int index) => index >= 0 && index < _runners.Count ? _runners[index] : null;

    /// <summary>May be called on any thread. The action runs in this frame or the next.</summary>
    public void _RunOnGameThread(Action Action)
    {
        ArgumentNullException.ThrowIfNull(Action);
        _actions.Enqueue(Action);
    }

    internal void _RunAsyncTask(AsyncTask task) => _RunOnGameThread(() =>
    {
        if (_asyncTasks is { } queue && task.CanRunOnThread)
        {
            queue.Add(task.GetExecuter(this));
        }
        else
        {
            StartCoroutine(task.GetExecuter(this));
        }
    });

    /// <summary>Ignores a service if it was already added, or another one with its id.</summary>
    internal void _AddRunner(ServiceRunner runner)
    {
        if (!_runners.Exists(other => other.Service == runner.Service || other.Service.Id == runner.Service.Id))
        {
            _runners.Add(runner);
        }
    }

    internal void _RemoveRunner(ServiceRunner leaving)
    {
        // Tells the other services that this one ends.
        foreach (var other in _runners)
        {
            if (other != leaving)
            {
                other.OnShutdown?.Invoke(leaving.Service);
            }
        }
        _runners.Remove(leaving);
    }

    protected override void Awake()
    {
        if (s_instance != null)
        {
            throw new InvalidOperationException("Duplicated ServiceCenter component！");
        }
        s_instance = this;
        DontDestroyOnLoad(gameObject);
    }

    protected override void Start()
    {
        if (s_instance != this)
        {
            return;
        }
        if (UseMultithreading)
        {
            _asyncTasks = [];
            new Thread(() => Work(_asyncTasks)) { IsBackground = true, Name = nameof(ServiceCenter) }.Start();
        }
        foreach (var installer in GetComponents<ServiceInstaller>().Reverse())
        {
            installer._Install(this);
            Destroy(installer);
        }
        _stage = Stage.Starting;
    }

    protected override void Update()
    {
        switch (_stage)
        {
            case Stage.Starting:
                _runners.ForEach(static runner => runner.Startup());
                _stage = Stage.Started;
                break;
            case Stage.Started:
                _stage = Stage.Running;
                break;
            case Stage.Running:
                for (var i = _runners.Count - 1; i >= 0; i--)
                {
                    _runners[i].Pulse(Time.deltaTime);
                }
                break;
        }
        // Actions that are added meanwhile wait for the next frame.
        for (var remaining = _actions.Count; remaining > 0 && _actions.TryDequeue(out var action); remaining--)
        {
            Try(action);
        }
        if (ShowGraph)
        {
            (_overlay ??= ServiceOverlay.Create()).Show(this);
        }
    }

    protected override void OnDestroy()
    {
        if (s_instance != this)
        {
            return;
        }
        for (var i = _runners.Count - 1; i >= 0; i--)
        {
            _runners[i].Shutdown();
        }
        _asyncTasks?.CompleteAdding();
        _overlay?.Dispose();
        s_instance = null;
    }

    private static void Try(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Debug.LogException(e);
        }
    }

    /// <summary>Runs all tasks in turn, one step each.</summary>
    private static void Work(BlockingCollection<IEnumerator> tasks)
    {
        foreach (var task in tasks.GetConsumingEnumerable())
        {
            Try(() =>
            {
                if (task.MoveNext() && !tasks.IsAddingCompleted)
                {
                    tasks.Add(task);
                }
            });
        }
    }
}
