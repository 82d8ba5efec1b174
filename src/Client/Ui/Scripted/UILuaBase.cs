using Client.Core;
using Client.Script;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>
/// An object of the user interface that is controlled by a script table of its name: the table gets "transform", "gameObject" and "cs", and its
/// functions Awake, Start, OnDestroy and dtor are called at these moments. A panel that UIMgr closes gets OnClose, and OnShow when it is shown again.
/// </summary>
public abstract class UILuaBase : ScriptBehaviour
{
    /// <summary>What the engine adds to the name of a copied object.</summary>
    private const string CopySuffix = "(Clone)";

    private static readonly string[] s_hostFields = ["transform", "gameObject", "cs"];

    private UIPanelAsyncTask? _asyncTask;
    private Timers? _timer;

    /// <summary>The script table of this object's name; null if there is none.</summary>
    protected LuaTable? lua { get; private set; }

    private bool HasTable => lua is { IsAlive: true };

    public LuaTable? GetLuaTable() => lua;

    /// <summary>True when the table has such a function, even if it fails: then the error is logged.</summary>
    public bool TryCallLuaFunction(string? name) => TryCall(name, out _);

    public bool OnShow() => TryCallLuaFunction("OnShow");

    public bool OnClose() => TryCallLuaFunction("OnClose");

    public virtual LuaTable? CreateTable() => null;

    public virtual void OnRelease()
    {
    }

    public virtual void OnAwake()
    {
    }

    public virtual void OnStart()
    {
    }

    /// <summary>Releases the script table.</summary>
    public void Release()
    {
        OnRelease();
        if (HasTable)
        {
            foreach (var field in s_hostFields)
            {
                lua!.Set(field, default);
            }
            lua!.Dispose();
        }
        lua = null;
        _asyncTask = null;
        _timer = null;
    }

    /// <summary>Queues the function. One is called in each frame.</summary>
    /// <param name="auto_stop">Ignored, kept for scripts.</param>
    /// <param name="auto_destroy">Removes the queue after <paramref name="destroy_limit"/> seconds without work.</param>
    public void AddAsyncTask(LuaFunction? function, bool auto_stop, bool auto_destroy, float destroy_limit)
    {
        if (function is null)
        {
            return;
        }
        if (_asyncTask == null)
        {
            _asyncTask = gameObject.AddComponent<UIPanelAsyncTask>();
            if (auto_destroy)
            {
                _asyncTask.SetAutoDestroy(destroy_limit);
            }
        }
        _asyncTask.AddTask(() =>
        {
            function.TryCall();
            function.Dispose();
        }, auto_stop);
    }

    public void ClearAllAsyncTask()
    {
        if (_asyncTask != null)
        {
            _asyncTask.Clear();
        }
    }

    /// <summary>Calls back after a delay in scaled time, as long as this object lives: see <see cref="Timers.SetTimeout"/>.</summary>
    public long SetTimeout(float delay, VoidFuncVoid cb, int repeatCount = 1) => GetTimers().SetTimeout(delay, cb, repeatCount);

    /// <summary>Like <see cref="SetTimeout"/>, in unscaled time.</summary>
    public long SetTimeoutSteady(float delay, VoidFuncVoid cb, int repeatCount = 1) => GetTimers().SetTimeoutSteady(delay, cb, repeatCount);

    public void CancleTimer(long id) => _timer?.CancleTimer(id);

    public void ClearTimer() => _timer = null;

    public void BindButton(string field, Button? button, string function)
    {
        lua?.Set(field, button);
        OnClick(button, function);
    }

    public void OnClick(Button? button, string? function)
    {
        if (button != null && !string.IsNullOrEmpty(function))
        {
            button.onClick?.AddListener(() => TryCallLuaFunction(function));
        }
    }

    public Text? GetText(string? path) => string.IsNullOrEmpty(path) ? null : transform.Find(path)?.GetComponent<Text>();

    /// <summary>Called when the script is missing or failed during setup, so that the object is unusable.</summary>
    protected virtual void OnScriptFailed()
    {
    }

    protected override void Awake()
    {
        // Removes the suffix of copies. Other names that end in a bracket are cut by the same length.
        if (name.Length >= CopySuffix.Length && name.EndsWith(')'))
        {
            name = name[..^CopySuffix.Length];
        }
        if (LuaMgr.ins is null)
        {
            return;
        }
        try
        {
            lua = CreateTable();
        }
        catch (LuaException e)
        {
            Debug.LogException(e, this);
        }
        if (lua is null)
        {
            OnScriptFailed();
            return;
        }
        lua.Set(s_hostFields[0], transform);
        lua.Set(s_hostFields[1], gameObject);
        lua.Set(s_hostFields[2], this);
        OnAwake();
        CallSetupFunction("Awake");
    }

    protected override void Start()
    {
        OnStart();
        CallSetupFunction("Start");
    }

    protected override void OnDestroy()
    {
        TryCallLuaFunction("OnDestroy");
        TryCallLuaFunction("dtor");
        Release();
    }

    private void CallSetupFunction(string function)
    {
        TryCall(function, out var failed);
        if (failed)
        {
            OnScriptFailed();
        }
    }

    private bool TryCall(string? function, out bool failed)
    {
        failed = false;
        if (!HasTable || function is null)
        {
            return false;
        }
        using var found = lua!.Get<LuaFunction>(function);
        failed = found is not null && !found.TryCall(lua);
        return found is not null;
    }

    private Timers GetTimers()
    {
        if (_timer is null)
        {
            _timer = new Timers { Name = name };
            this.FetchComponent<FrameUpdaterOne>().SetCallback(() =>
            {
                if (HasTable)
                {
                    _timer?.Update();
                }
            });
        }
        return _timer;
    }
}
