using System.Globalization;
using System.Text.Json.Nodes;
using Client.Data;
using Client.Net;
using Client.Sdk;
using Client.Ui;
using EngineApi.UI;

namespace Client.Community;

using Record = Dictionary<string, object?>;

/// <summary>
/// Connects the plug-in with the game's scripts: starts it after the login, knows which of its panels are ready and open, and passes its events on
/// as events of "ui".
/// </summary>
public sealed class NimbraClientInterface : ScriptBehaviour, IPluginService
{
    private const string AppId = "5201";
    private const string UiRoot = "Canvas/Root/3Hight/NimbraRoot";
    private const string Zone = "8";
    private const string EventGroup = "ui";
    private const float ForceCloseDelay = 2;

    /// <summary>Seconds after which a panel that shows nothing is closed: before it first appears, between two pages, and after a close request.</summary>
    private const float FirstShowTimeout = 5;
    private const float EmptyPanelTimeout = 1;
    private const float EmptyPanelTimeoutAfterClosing = 0.1f;

    /// <summary>Each has a button in the hub.</summary>
    private const int MaxPanels = 8;

    private readonly Dictionary<string, bool> _isShowingPanel = [];
    private readonly Dictionary<string, bool> _isPanelReady = [];
    /// <summary>The state of the red dot on each panel's button, as the plug-in reported it.</summary>
    private readonly Dictionary<string, string> _redPoints = [];

    /// <summary>The names of callbacks that pass the plug-in's calls on to the scripts. A plug-in that starts later gets them, too.</summary>
    private readonly HashSet<string> _callbackNames = [];
    private GameObject? _canvas;

    /// <summary>When the open panel was asked to close: at the last scene change, or else at the player's first request; 0 for not yet.</summary>
    private double _closeRequestedAt;

    /// <summary>When the panel last showed something; if it hasn't yet, when it was opened.</summary>
    private double _lastVisibleAt;
    private bool _hasAppeared;
    private string? _loginJson;
    private string _uuid = "";
    private string _nickname = "";

    public void NimbraAdFinish(string json) => Nimbra.CallWithJson("command_playVideoFinish", json);

    public void NimbraShowPanel(string name)
    {
        if (!_isShowingPanel.GetValueOrDefault(name) && _isPanelReady.GetValueOrDefault(name))
        {
            // LuaManager.scriptHost is the Lua state of the plug-in, LuaMgr that of the game.
            LuaManager.scriptHost?.GrantStartupTime();
            Nimbra.Show(name);
            _isShowingPanel[name] = true;
            (_closeRequestedAt, _lastVisibleAt, _hasAppeared) = (0, Time.unscaledTime, false);
            UpdatePanelState();
        }
    }

    public void NimbraLogout() => Nimbra.Logout();

    public void NimbraShowIcon()
    {
        foreach (var name in _isPanelReady.Keys)
        {
            Fire("UpdateNimbraIcon", name);
        }
    }

    public void NimbraShowRedPoint()
    {
        foreach (var (panel, value) in _redPoints)
        {
            Fire("UpdateNimbraRedPoint", panel, value);
        }
    }

    public void NimbraSetCallBack(string name)
    {
        _callbackNames.Add(name);
        RegisterCallback(name);
    }

    protected override void Awake()
    {
        IPluginService.Live = this;
        TarskSDKEngine.OnLoginComplete += StoreLogin;
        StaticData.PlayerLoggedIn += StartPlugin;
        SceneManager.sceneLoaded += OnSceneLoaded;
        NimbraManager.Instance.Terminated += ClearPanels;
    }

    /// <summary>Closes a panel that shows nothing, since not every plug-in reports that its panel has closed.</summary>
    protected override void Update()
    {
        if (!LuaManager.IsPanelOpen)
        {
            return;
        }
        if (LuaManager.scriptHost?.IsVisible == true)
        {
            (_lastVisibleAt, _hasAppeared) = (Time.unscaledTime, true);
        }
        else if (Time.unscaledTime > _lastVisibleAt + GetEmptyPanelTimeout())
        {
            _isShowingPanel.Clear();
            UpdatePanelState();
        }
    }

    private float GetEmptyPanelTimeout() =>
        _closeRequestedAt > 0 ? EmptyPanelTimeoutAfterClosing
        : _hasAppeared ? EmptyPanelTimeout
        : FirstShowTimeout;

    protected override void OnDestroy()
    {
        TarskSDKEngine.OnLoginComplete -= StoreLogin;
        StaticData.PlayerLoggedIn -= StartPlugin;
        SceneManager.sceneLoaded -= OnSceneLoaded;
        NimbraManager.Instance.Terminated -= ClearPanels;
        if (ReferenceEquals(IPluginService.Live, this))
        {
            IPluginService.Live = null;
        }
        Nimbra.Reset();
        // After an update, the next instance creates a canvas of its own, and plug-ins would find this one first.
        Destroy(_canvas);
    }

    private static void RegisterCallback(string name) => Nimbra.SetCallback(name, (string? text) => Fire("NimbraCallBack", name, text));

    private static void Fire(string name, params object?[] args) => Base.Events.ins.FireLua(EventGroup, name, args);

    private static string? ToText(object? value) => value is Record or List<object?> ? PluginJson.Write(value) : value?.ToString();

    /// <summary>Closes the panels of the last scene, since they belong to the place where they were opened.</summary>
    private void OnSceneLoaded(Scene scene, LoadSceneMode mode)
    {
        if (mode == LoadSceneMode.Single && _isShowingPanel.ContainsValue(true))
        {
            _closeRequestedAt = Time.unscaledTime;
            Nimbra.Hide();
        }
    }

    /// <summary>While a panel is open, clicks and keys are for it alone, and Escape closes it.</summary>
    private void UpdatePanelState()
    {
        var isOpen = _isShowingPanel.ContainsValue(true);
        LuaManager.IsPanelOpen = isOpen;
        if (_canvas != null)
        {
            _canvas.transform.Find("Shade")!.gameObject.SetActive(isOpen);
            _canvas.GetComponent<PopUp>()!.enabled = isOpen;
        }
    }

    /// <summary>Asks the panel to close. A request more than <see cref="ForceCloseDelay"/> seconds after the first one terminates the plug-in.</summary>
    private bool RequestClose()
    {
        if (_closeRequestedAt > 0 && Time.unscaledTime > _closeRequestedAt + ForceCloseDelay)
        {
            NimbraManager.Instance.Terminate("its panel didn't close in time");
            return true;
        }
        _closeRequestedAt = _closeRequestedAt > 0 ? _closeRequestedAt : Time.unscaledTime;
        Nimbra.Hide();
        return true;
    }

    private void ClearPanels()
    {
        _isShowingPanel.Clear();
        _isPanelReady.Clear();
        _redPoints.Clear();
        UpdatePanelState();
        // Removes whatever the plug-in has left there; the next one gets a new canvas.
        Destroy(_canvas);
        _canvas = null;
        Fire("NimbraHasEnded");
    }

    /// <summary>Keeps the login data for the plug-in, but without the token, with which a plug-in could act as the player.</summary>
    private void StoreLogin(int code, string json)
    {
        var account = PluginJson.Parse(json) is Record ? JsonNode.Parse(json)!.AsObject() : [];
        account.Remove("token");
        _loginJson = account.ToJsonString();
    }

    private void StartPlugin(string uuid, string nickname)
    {
        (_uuid, _nickname) = (uuid, nickname);
        if (PluginHosts.HasChanged)
        {
            // A plug-in that still runs belongs to another server, and knows another account.
            Nimbra.Reset();
            ClearPanels();
        }
        if (!PluginHosts.ApplyToConfig())
        {
            Debug.Log($"Plug-ins from {ServerAddress.Web} aren't used: they must come from a server at 127.0.0.1, or from the host in \"plugin_host\".");
            return;
        }
        if (_canvas == null)
        {
            _canvas = Template.Load("UI/plugins.template").Instantiate();
            // Plug-ins look for it by its path.
            _canvas.name = UiRoot[..UiRoot.IndexOf('/')];
            DontDestroyOnLoad(_canvas);
            _canvas.GetComponent<PopUp>()!.onCloseRequested = RequestClose;
            // Searches only in the new canvas: the last one, with the same path, may exist until the end of the frame.
            LuaManager.UiRoot = _canvas.transform.Find(UiRoot[(UiRoot.IndexOf('/') + 1)..])!;
        }
        UIMgr.ins?.ShowOrCreatePanel("UIPanelNimbra", 4);
        Nimbra.IsDebug = false;
        if (Nimbra.IsInited)
        {
            OnStarted();
        }
        else
        {
            Nimbra.Init(AppId, UIMgr.DesignSize, UiRoot, version: 1, OnInited, other: null);
        }
    }

    /// <param name="code">0 after the start, -1 if it failed, 1 if the plug-in is skipped.</param>
    private void OnInited(int code)
    {
        if (code == 0)
        {
            OnStarted();
            return;
        }
        if (code < 0)
        {
            Debug.LogWarning("The plug-in can't be started; the next login tries again.");
        }
        Nimbra.Reset();
    }

    private void OnStarted()
    {
        foreach (var name in _callbackNames)
        {
            RegisterCallback(name);
        }
        Nimbra.SetCallback("game_isExistAd", static (string? _) =>
            IRewardAdverts.Live is { HasCached: true } ? """{"content":true}""" : """{"content":false}""");
        Nimbra.SetCallback("game_showPlayVideo", (string? text) => Fire("AdShow", ToText(((Record)PluginJson.Parse(text)!)["content"])));
        // The player's items have changed.
        Nimbra.SetCallback("game_updatePackData", (string? text) => Fire("UpdatePackData", text));
        // Comes before the commands below, since the plug-in may respond to them with events.
        Nimbra.SetEventCallback(OnPluginEvent);
        Nimbra.AddFont(Font.standard);
        Nimbra.Login(new()
        {
            ["login_data"] = _loginJson,
            ["roleid"] = _uuid,
            ["zone"] = Zone,
            ["channel"] = TarskSDKEngine.Instance.GetPlatformId().ToString(CultureInfo.InvariantCulture),
            ["role_name"] = _nickname,
        });
    }

    private void OnPluginEvent(Record? pluginEvent)
    {
        var content = pluginEvent!["content"];
        switch (pluginEvent["type"])
        {
            case "event_onready":
                if (content is string { Length: > 0 } ready)
                {
                    if (!_isPanelReady.ContainsKey(ready) && _isPanelReady.Count >= MaxPanels)
                    {
                        break;
                    }
                    _isPanelReady[ready] = true;
                }
                Fire("UpdateNimbraIcon", content as string);
                break;
            case "event_onclose":
                if (content is string closed && _isShowingPanel.ContainsKey(closed))
                {
                    _isShowingPanel[closed] = false;
                    UpdatePanelState();
                }
                break;
            case "event_redPoint" when _redPoints.Count < 10 * MaxPanels:
                var (panel, value) = (((Record)content!)["module"]!.ToString()!, ((Record)content)["redDot"]?.ToString() ?? "");
                _redPoints[panel] = value;
                Fire("UpdateNimbraRedPoint", panel, value);
                break;
        }
    }
}
