using System.Collections;
using Client.Community;
using Client.Core;
using Client.Data;
using Client.Links;
using Client.Maps;
using Client.Net;
using Client.Player;
using Client.Script;
using Client.Sdk;
using Client.Ui;

namespace Client.App;

/// <summary>
/// The root of the running program. When scripts or assets have changed on the disk it starts the game anew within its process: everything
/// that outlives scenes goes and is made again.
/// </summary>
public sealed class RestartHandler : SceneSingleton<RestartHandler>
{
    /// <summary>Seconds for the word to the player; who begins a match meanwhile plays it.</summary>
    private const float TimeToTell = 1.5f;

    /// <summary>Seconds between new files and the next, at first. A server whose files change all the time has to let the player play.</summary>
    private const float ShortestPause = 30;
    private const float LongestPause = 1800;

    private GameObject? _screens;
    private float _free;
    private float _pause;

    /// <summary>When the pause ends.</summary>
    private double _next;
    private bool _hasFailed;

    [NotCopied] public bool restarting { get; private set; }

    /// <summary>What else would have to be made anew; everything is made by <see cref="Rebuild"/>.</summary>
    public static List<object> _targets { get; } = [];

    /// <summary>Nobody is in a match or on the way into one, and nothing is open in which a player may be choosing or typing.</summary>
    private static bool IsFree => HomeScreen.ins is { } home && (home.IsOpen || home.IsMissing)
        && !IBattleLink.Live.IsNetwork && !RpcClient.ins.HasQuestions && IScriptHost.Live?.AsksFor("IsOnTheWay") != true;

    public static void FetchRestartTarget(object? target)
    {
    }

    public static void RestartForHotUpdate()
    {
        if (ins is { restarting: false } root)
        {
            root.restarting = true;
            root.StartCoroutine(root.RunRestartForHotUpdate());
        }
    }

    /// <summary>Makes what is missing of all that outlives scenes, so that each scene can be the first.</summary>
    public static void Ensure()
    {
        if (ins is null)
        {
            var root = new GameObject("Program");
            root.AddComponent<RestartHandler>();
            root.AddComponent<MainThread>();
            root.AddComponent<GameObjectSingleton>();
            root.AddComponent<ApplicationFocusListener>();
            DontDestroyOnLoad(new GameObject("Services", typeof(PT_ThirdNoticer), typeof(ADBannerMgr), typeof(UmengSDKHost)));
        }
        if (LuaMgr.ins is null)
        {
            MakeManagers(new GameObject("Managers"));
        }
        UIMgr.Ensure();
    }

    public IEnumerator RunRestartForHotUpdate()
    {
        // A script may have asked for it, and it must not lose its state while it runs.
        yield return new WaitForEndOfFrame();
        _hasFailed = false;
        Try(TearDown);
        // At once: a scene that is on its way comes at the end of this frame, and would make anew what is missing.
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
        SceneManager.sceneLoaded += static (_, _) => GameSpeed.Renew();
        Debuger.InitSDK();
    }

    /// <summary>New files wait here until nobody plays.</summary>
    protected override void Update()
    {
        if (!DevConfig.WillRebotClient || restarting || !IsFree || Time.realtimeSinceStartup < _next && !HomeScreen.ins!.IsMissing)
        {
            _free = 0;
            return;
        }
        if (_free == 0)
        {
            Base.Events.ins.FireLua("Patcher", "RESTARTS");
        }
        _free += Time.unscaledDeltaTime;
        if (_free >= TimeToTell)
        {
            var now = Time.realtimeSinceStartup;
            // Each that comes soon after the last makes the next wait twice as long.
            _pause = now < _next + _pause ? Math.Min(2 * _pause, LongestPause) : ShortestPause;
            _next = now + _pause;
            RestartForHotUpdate();
        }
    }

    private static void MakeManagers(GameObject owner)
    {
        DontDestroyOnLoad(owner);
        // The first, to see what the others make of new files.
        owner.FetchComponent<HomeScreen>();
        owner.FetchComponent<UpdateTrial>();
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
        UpdateTrial.End();
        if (UIMgr.ins is { } screens)
        {
            _screens = screens.gameObject;
            DestroyImmediate(screens);
        }
        RpcClient.ins.Disconnect(false);
        MainThread.ins?.Clear();
        RpcClient.ins.ResetForHotUpdate();
        Timers.ins.Destroy();
        DestroyImmediate(LuaMgr.ins == null ? null : LuaMgr.ins.gameObject);
        GC.Collect();
    }

    private void Rebuild()
    {
        (DevConfig.HasEverRunGame, DevConfig.WillRebotClient) = (false, false);
        ReadFilesAnew();
        SDKButtJoint.Instance.ClearCached();
        MakeManagers(new GameObject("RestartTarget"));
        _screens!.FetchComponent<UIMgr>();
        SceneMgr.LoadLevel("HotUpdate");
    }

    private static void ReadFilesAnew()
    {
        var before = UpdateChoice.InUse?.Name;
        UpdateChoice.Make(isGame: true);
        if (UpdateChoice.InUse?.Name != before)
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
