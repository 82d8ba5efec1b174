namespace Client.Community;

/// <summary>Information about the game for the plug-in.</summary>
internal sealed record PluginGameInfo(string AppId, Vector2 Resolution, string UiRoot, int Version, Dictionary<string, object?>? Other);

/// <summary>Starts the plug-in: downloads its settings, updates its files, and runs it. Each step is reported.</summary>
internal sealed class NimbraManager
{
    private const string EntryModule = "nimbra.init";

    public static NimbraManager Instance { get; } = new();

    /// <summary>Whether the last failed start exceeded the time or memory limit, so that a new download wouldn't help.</summary>
    private bool _hasExceededLimit;

    /// <summary>Raised after the plug-in was terminated.</summary>
    public event Action? Terminated;

    /// <summary>Whether the plug-in runs and takes commands.</summary>
    public bool IsInited { get; private set; }

    /// <summary>The parent of the plug-in's connections; outlives scenes. It exists until <see cref="Reset"/>, even if the start fails.</summary>
    public GameObject? RootObject { get; private set; }

    /// <param name="done">
    /// Gets 0 after the start, -1 if it fails, 1 if the plug-in is skipped. Never called if <see cref="RootObject"/> existed already, or if
    /// <see cref="Reset"/> comes first.
    /// </param>
    public void Init(PluginGameInfo game, Action<int>? done)
    {
        if (RootObject != null)
        {
            return;
        }
        _hasExceededLimit = false;
        var root = RootObject = new GameObject("com.kolvex.nimbra");
        Object.DontDestroyOnLoad(root);
        root.AddComponent<PluginWatchdog>();
        LuaManager.BindTypesInBackground();
        var start = Report.GetMillisecondTime(0);
        Report.HoldReports();
        Report.Send(1000, "GameLaunchStart");
        void OnFinished(string? failure)
        {
            if (failure is not null)
            {
                Report.Send(1001, "GameLaunchError", "Error_type", failure);
                done?.Invoke(-1);
                return;
            }
            IsInited = true;
            SetGameConfig(game);
            Report.Send(1002, "GameLaunchFinish", "GameLaunch_duration", RemoteConfig.FormatMillisecondsSince(start));
            done?.Invoke(0);
        }
        Config.GetRemoteConfig(game.AppId, hasConfig =>
        {
            if (!ReferenceEquals(RootObject, root))
            {
                return;
            }
            if (hasConfig && !PluginCrashHistory.TryRecordStart(PluginUpdate.NewestPluginName))
            {
                done?.Invoke(1);
            }
            else if (hasConfig)
            {
                // "The update of the plug-in failed."
                UpdateAndStartupPlugin(force: false, retries: 1, isRunning => OnFinished(isRunning ? null : "更新Plugin失败"));
            }
            else
            {
                // "Loading the settings failed."
                OnFinished("加载配置失败");
            }
        });
    }

    /// <summary>Ends the plug-in and removes all objects that it has created.</summary>
    public void Reset()
    {
        Report.WaitForReports();
        if (IsInited)
        {
            Nimbra.Logout();
        }
        LuaInterface.ClearAllCallback();
        LuaInterface.ClearAllCacheObject();
        Object.Destroy(RootObject);
        RootObject = null;
        LuaManager.Reset();
        Config.Reset();
        LuaInterface.luaCallback = new();
        if (IsInited)
        {
            PluginCrashHistory.RecordNormalEnd();
        }
        IsInited = false;
    }

    /// <summary>Terminates a plug-in that misbehaves. The game continues without it.</summary>
    internal void Terminate(string reason)
    {
        PluginCrashHistory.RecordFailure(reason);
        Reset();
        SafeInvoker.CallAll(Terminated);
    }

    private void UpdateAndStartupPlugin(bool force, int retries, Action<bool> done)
    {
        var start = Report.GetMillisecondTime(0);
        var root = RootObject;
        Report.Send(1009, "NimUpdateStart");
        PluginUpdate.StartDownload(force, () =>
        {
            // A plug-in that was ended meanwhile hasn't failed to start: its files are as good as before.
            if (!ReferenceEquals(RootObject, root))
            {
                return;
            }
            if (Start())
            {
                Report.Send(1011, "NimUpdateFinish", "NimUpdate_duration", RemoteConfig.FormatMillisecondsSince(start));
                done(true);
                return;
            }
            // "The framework failed to start."
            Report.Send(1010, "NimUpdateError", "Error_type", "启动框架出错");
            Loger.LogError("[NIMBRA]启动框架出错");
            if (retries > 0 && !_hasExceededLimit)
            {
                UpdateAndStartupPlugin(force: true, retries - 1, done);
            }
            else if (PluginUpdate.RollBack() && Start())
            {
                done(true);
            }
            else if (_hasExceededLimit)
            {
                Terminate("it exceeded the time or memory limit at its start");
            }
            else
            {
                done(false);
            }
        });
    }

    /// <summary>Each attempt gets a new Lua state, since a plug-in that failed half-way leaves objects behind.</summary>
    private bool Start()
    {
        LuaManager.Initialize();
        if (LuaManager.DoFile(EntryModule) is not null)
        {
            return true;
        }
        _hasExceededLimit = LuaManager.scriptHost!.StopCount > 0;
        LuaManager.Reset();
        return false;
    }

    private static void SetGameConfig(PluginGameInfo game) => LuaInterface.CSharpCallLuaWithDic("command_setGameConfig", new()
    {
        ["appId"] = game.AppId,
        ["resolution"] = game.Resolution,
        ["uiRoot"] = game.UiRoot,
        ["version"] = game.Version,
        ["other"] = game.Other,
        ["serverConfig"] = Config.ServerConfig,
    });
}
