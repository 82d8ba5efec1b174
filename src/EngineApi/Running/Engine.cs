namespace EngineApi;

/// <summary>
/// A running game: its clock, its scenes and its modules, advanced frame by frame by its owner. Only one runs at a time in a
/// process, and only the thread that created it may touch its objects.
/// </summary>
public sealed class Engine : IDisposable
{
    private static Engine? s_current;

#if DEBUG
    private readonly int _thread = Environment.CurrentManagedThreadId;
#endif
    private readonly List<EngineModule> _modules = [];
    private bool _disposed;

    public Engine(int seed = 1)
    {
        if (s_current is not null)
        {
            throw new InvalidOperationException("An engine is already running in this process.");
        }
        s_current = this;
        Random.InitState(seed);
    }

    public static Engine current
    {
        get
        {
            var engine = s_current ?? throw new InvalidOperationException("No engine is running.");
#if DEBUG
            if (engine._thread != Environment.CurrentManagedThreadId)
            {
                throw new InvalidOperationException("The engine's objects may only be used on its own thread.");
            }
#endif
            return engine;
        }
    }

    /// <summary>Set by <see cref="Application.Quit"/>; the owner of the main loop then ends it.</summary>
    public bool wantsToQuit { get; internal set; }

    internal bool isPaused { get; set; }

    internal Clock clock { get; } = new();

    internal SceneSet scenes { get; } = new();

    internal FrameHookRunner frameHooks { get; } = new();

    internal TaskRunner tasks { get; } = new();

    internal DestroyQueue destroyQueue { get; } = new();

    internal PhysicsInterpolation interpolation { get; } = new();

    /// <summary>Modules run in the order in which they are added.</summary>
    public T Add<T>(T module) where T : EngineModule
    {
        _modules.Add(module);
        return module;
    }

    public T Get<T>() where T : EngineModule => Find<T>() ?? throw new InvalidOperationException($"The engine runs without {typeof(T).Name}.");

    public T? Find<T>() where T : EngineModule
    {
        foreach (var module in _modules)
        {
            if (module is T found)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>Runs one frame, <paramref name="seconds"/> after the last one.</summary>
    public void RunFrame(float seconds, bool draw = false)
    {
        clock.BeginFrame(seconds);
        Run(static module => module.BeginFrame());
        frameHooks.StartNewBehaviours();
        var firstNewIndex = destroyQueue.count;
        frameHooks.Update(areStepsDone: false);
        // Objects that these early updates have destroyed must not take part in the physics steps. Earlier entries wait until the end of the frame.
        destroyQueue.DestroyDue(firstNewIndex);
        while (clock.TryBeginStep())
        {
            interpolation.StorePoses();
            frameHooks.FixedUpdate();
            Run(static module => module.FixedStep());
            tasks.Run(TaskPhase.FixedStep);
            clock.EndStep();
        }
        frameHooks.Update(areStepsDone: true);
        tasks.Run(TaskPhase.Frame);
        Run(static module => module.AfterUpdate());
        frameHooks.LateUpdate();
        Run(static module => module.BeforeDraw());
        if (draw)
        {
            DrawModules();
        }
        tasks.Run(TaskPhase.EndOfFrame);
        destroyQueue.DestroyDue();
        scenes.ApplyChanges();
    }

    /// <summary>Calls a hook of all behaviors on active objects, including disabled behaviors, for events that concern the whole game.</summary>
    internal void NotifyBehaviours(Action<ScriptBehaviour> hook)
    {
        foreach (var script in Object.FindObjectsOfType<ScriptBehaviour>())
        {
            if (script != null)
            {
                SafeInvoker.Call(hook, script, script);
            }
        }
    }

    public void Dispose()
    {
        if (_disposed)
        {
            return;
        }
        _disposed = true;
        NotifyBehaviours(static script => script.OnApplicationQuit());
        scenes.Clear();
        for (var i = _modules.Count - 1; i >= 0; i--)
        {
            _modules[i].Dispose();
        }
        SceneManager.ClearListeners();
        Template.ClearCache();
        s_current = null;
    }

    /// <summary>An exception in one module must not keep the others from running.</summary>
    private void Run(Action<EngineModule> hook)
    {
        foreach (var module in _modules)
        {
            SafeInvoker.Call(hook, module);
        }
    }

    internal void DrawModules()
    {
        interpolation.Blend(clock.blend);
        try
        {
            Run(static module => module.Draw());
        }
        finally
        {
            interpolation.Restore();
        }
    }
}
