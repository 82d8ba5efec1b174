using System.Collections;
using System.Diagnostics;
using Client.Data;
using EngineApi.Lua;
using Debug = EngineApi.Debug;

namespace Client.Script;

/// <summary>Owns the game's Lua state: creates it in the first frame, notifies it of every loaded scene, and closes it with this object.</summary>
public abstract class ScriptClient : ScriptBehaviour
{
    private LuaFunction? _sceneLoadedHandler;

    public static ScriptClient? Instance { get; private set; }

    /// <summary>Null before the first frame and after the shutdown.</summary>
    public LuaState? luaState { get; private set; }

    /// <summary>Whether the scripts failed with an error at startup.</summary>
    public bool hasFailed { get; private set; }

    /// <summary>The <see cref="luaState"/> of the current instance; null if there is none.</summary>
    public static LuaState? GetMainState() => Instance == null ? null : Instance.luaState;

    /// <summary>Notifies the scripts that they end, and closes the state.</summary>
    public virtual void Destroy()
    {
        if (luaState is not { } state)
        {
            return;
        }
        SceneManager.sceneLoaded -= OnSceneLoaded;
        using (var quit = state.GetFunction("OnApplicationQuit"))
        {
            quit?.TryCall();
        }
        _sceneLoadedHandler?.Dispose();
        _sceneLoadedHandler = null;
        luaState = null;
        state.Dispose();
        if (ReferenceEquals(Instance, this))
        {
            Instance = null;
        }
    }

    protected override void Start() => StartCoroutine(StartScripts());

    protected override void OnApplicationQuit() => Destroy();

    protected override void OnDestroy() => Destroy();

    /// <summary>Called after the start of the scripts, even if they failed.</summary>
    protected virtual void OnScriptsStarted()
    {
    }

    private IEnumerator StartScripts()
    {
        Instance = this;
        var reader = ScriptFileReader.Instance;
        var startedAt = Stopwatch.GetTimestamp();
        var state = luaState = new LuaState(ScriptBinder.Types)
        {
            ScriptReader = reader.ReadFile,
            MissingScriptDetails = reader.FindFileError,
        };
        ScriptBinder.AddRequiredModules(state);
        // The seconds that it took to create the Lua state.
        Debug.Log(FormattableString.Invariant($"Register lua type cost time: {Stopwatch.GetElapsedTime(startedAt).TotalSeconds}"));
        LuaCoroutines.AddTo(state, this);
        StartMain(state);
        SceneManager.sceneLoaded += OnSceneLoaded;
        OnScriptsStarted();
        yield return new WaitForEndOfFrame();
    }

    private void StartMain(LuaState state)
    {
        try
        {
            state.RunFile("Main.lua");
            _sceneLoadedHandler = state.GetFunction("OnLevelWasLoaded");
            using var main = state.GetFunction("Main") ?? throw new LuaException("Main.lua has no function Main");
            main.Call();
        }
        catch (LuaException e)
        {
            // The game keeps running, though without menus.
            hasFailed = true;
            Debug.LogException(e, this);
        }
    }

    private void OnSceneLoaded(Scene scene, LoadSceneMode mode)
    {
        var table = ConfigLoader.ins == null ? null : ConfigLoader.ins.GetConfig<ConfigScene>();
        _sceneLoadedHandler?.TryCall(table?.GetSceneIndex(scene.name) ?? -1);
    }
}
