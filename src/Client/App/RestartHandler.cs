using System.Collections;
using Client.Community;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Client.Script;
using Client.Sdk;
using Client.Ui;

namespace Client.App;

/// <summary>
/// The root of the running program. When the game is to use other scripts or assets, it restarts the game within its process: scripts, managers
/// and screens are destroyed and created again.
/// </summary>
public sealed class RestartHandler : SceneSingleton<RestartHandler>
{
    /// <summary>Seconds between the message to the player and the restart. A match that begins meanwhile is played first.</summary>
    private const float NoticeSeconds = 1.5f;

    /// <summary>
    /// Seconds from one restart to the next, unless the player is stuck. They grow with repeated restarts, so that a server whose files keep changing
    /// doesn't keep interrupting the player.
    /// </summary>
    private const float MinInterval = 30;
    private const float MaxInterval = 1800;

    private GameObject? _screens;
    private float _idleSeconds;
    private float _interval;

    private double _earliestRestartAt;
    private bool _hasFailed;

    [NotCloned] public bool restarting { get; private set; }

    /// <summary>Components for other people's scripts, created with the program. They outlive scenes.</summary>
    public static List<Type> Services { get; } = [];

    /// <summary>
    /// The player isn't in a match or about to enter one, and no screen is open in which they may be choosing or typing, unless they are stuck there.
    /// </summary>
    private static bool IsPlayerIdle => HomeScreenMonitor.ins is { } home && (home.IsUsable || home.IsStuck)
        && !IBattleConnection.Live.IsNetwork && !RpcClient.ins.HasPendingRequests && IScriptHost.Live?.CallBoolFunction("IsPlayerWaiting") != true;

    /// <summary>Restarts the game within its process, so that it uses new files.</summary>
    public static void RestartForHotUpdate()
    {
        if (ins is { restarting: false } root)
        {
            root.restarting = true;
            root.StartCoroutine(root.RunRestartForHotUpdate());
        }
    }

    /// <summary>Creates the missing objects that outlive scenes, so that each scene can be the first.</summary>
    public static void EnsurePersistentObjects()
    {
        if (ins is null)
        {
            var root = new GameObject("Program");
            root.AddComponent<RestartHandler>();
            root.AddComponent<MainThread>();
            root.AddComponent<GameObjectSingleton>();
            root.AddComponent<ApplicationFocusListener>();
            DontDestroyOnLoad(new GameObject("Services", [.. Services]));
        }
        if (LuaMgr.ins is null)
        {
            CreateManagers(new GameObject("Managers"));
        }
        UIMgr.EnsureInstance();
    }

    public IEnumerator RunRestartForHotUpdate()
    {
        // A running script may have requested the restart, and must not lose its state before it returns.
        yield return new WaitForEndOfFrame();
        _hasFailed = false;
        Try(TearDown);
        // Rebuilds in the same frame: a scene that is loading starts at the frame's end, and would create the missing objects itself.
        Try(Rebuild);
        restarting = false;
        if (_hasFailed)
        {
            Application.Quit();
        }
    }

    protected override void Awake()
    {
        LocalStorageMgr.CheckAll();
        LocalCacheMgr.Awake();
        if (ins is not null)
        {
            DestroyImmediate(gameObject);
            return;
        }
        base.Awake();
        DontDestroyOnLoad(gameObject);
        SceneManager.sceneLoaded += static (_, _) => GameSpeed.ResetForScene();
        Debuger.InitSDK();
    }

    /// <summary>Restarts for new files once the player is idle.</summary>
    protected override void Update()
    {
        if (!DevConfig.WillRebotClient || restarting || !IsPlayerIdle || Time.realtimeSinceStartup < _earliestRestartAt && !HomeScreenMonitor.ins!.IsStuck)
        {
            _idleSeconds = 0;
            return;
        }
        if (_idleSeconds == 0)
        {
            Base.Events.ins.FireLua("Patcher", "WILL_RESTART");
        }
        _idleSeconds += Time.unscaledDeltaTime;
        if (_idleSeconds >= NoticeSeconds)
        {
            var now = Time.realtimeSinceStartup;
            // A restart soon after the last one doubles the interval.
            _interval = now < _earliestRestartAt + _interval ? Math.Min(2 * _interval, MaxInterval) : MinInterval;
            _earliestRestartAt = now + _interval;
            RestartForHotUpdate();
        }
    }

    private static void CreateManagers(GameObject owner)
    {
        DontDestroyOnLoad(owner);
        // These two come first, since they check whether the others work with new files.
        owner.FetchComponent<HomeScreenMonitor>();
        owner.FetchComponent<UpdateHealthCheck>();
        owner.FetchComponent<ResourcesMgr>();
        owner.FetchComponent<Patcher>();
        owner.FetchComponent<SkinInfomation>();
        owner.FetchComponent<LuaMgr>();
        owner.FetchComponent<GatewayServer>();
        owner.FetchComponent<HttpTaskMgr>();
        owner.FetchComponent<MapHttpTask>();
        owner.FetchComponent<MsgAICheck>();
        owner.FetchComponent<ChatServerMgr>();
        owner.FetchComponent<NimbraClientInterface>();
    }

    private void TearDown()
    {
        UpdateHealthCheck.End();
        if (UIMgr.ins is { } screens)
        {
            _screens = screens.gameObject;
            DestroyImmediate(screens);
        }
        RpcClient.ins.Disconnect(force: false);
        MainThread.ins?.Clear();
        RpcClient.ins.ResetForHotUpdate();
        Timers.ins.Destroy();
        DestroyImmediate(LuaMgr.ins == null ? null : LuaMgr.ins.gameObject);
        GC.Collect();
    }

    private void Rebuild()
    {
        (DevConfig.HasEverRunGame, DevConfig.WillRebotClient) = (false, false);
        SelectUpdate();
        SDKButtJoint.Instance.ClearCached();
        // The same managers as before; only the name of their object differs.
        CreateManagers(new GameObject("RestartTarget"));
        _screens!.FetchComponent<UIMgr>();
        SceneMgr.LoadLevel("HotUpdate");
    }

    private static void SelectUpdate()
    {
        var before = UpdateSelection.Current?.Name;
        UpdateSelection.Initialize(isGame: true);
        if (UpdateSelection.Current?.Name != before)
        {
            Template.ClearCache();
            Assets.ClearCache();
            Maps.GameConfig.ClearCache();
        }
    }

    private void Try(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            _hasFailed = true;
            Debug.LogError($"RestartHandler.RunRestartForHotUpdate {step.Method.Name} {e.Message}StackTrace:{e.StackTrace}");
        }
    }
}
