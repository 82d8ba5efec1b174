using System.Diagnostics;
using Client.Core;
using Client.Data;
using Client.Modes;
using Client.Player;
using Client.Ui;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.App;

/// <summary>
/// Detects whether the player has arrived on the start screen, in the hub, or beyond, and can go on from there. No script has to report it: a button
/// that can be pressed is enough.
/// </summary>
internal sealed class HomeScreenMonitor : SceneSingleton<HomeScreenMonitor>
{
    /// <summary>Seconds in which the player can't go on. The intro video doesn't count.</summary>
    private const float MissingTimeout = 8;

    /// <summary>Seconds in which the player can't go on after which that may be why a player closes the window.</summary>
    private const float LateTimeout = 2;

    private const float MaxFrameTime = 0.1f;
    private const float CheckInterval = 0.2f;

    /// <summary>In real time: the intro video takes no longer, and a busy machine may need all of it.</summary>
    private static readonly TimeSpan s_arrivalTimeout = TimeSpan.FromSeconds(15);

    /// <summary>The start screen's buttons that don't lead further.</summary>
    private static readonly string[] s_sideButtons = ["Settings", "Quit"];

    private Scene? _scene;

    /// <summary>When the player began to wait for the next screen.</summary>
    private long _waitStartedAt = Stopwatch.GetTimestamp();

    /// <summary>The lowest screen with a button; those that open later cover it.</summary>
    private Transform? _screen;

    /// <summary>The panels that were open when the player wanted to go on, until that has had an effect.</summary>
    private List<UILuaPanel>? _panelsBeforePress;
    private float _secondsWaited;
    private float _secondsSinceCheck;

    /// <summary>The length of this frame, but not more than a limit: a slow one is no long wait.</summary>
    public static float CappedFrameTime => Math.Min(Time.unscaledDeltaTime, MaxFrameTime);

    /// <summary>The player has arrived, and can go on. A dialog that covers the screen is a way on, too.</summary>
    public bool IsReached { get; private set; }

    /// <summary>The screen itself can be used now, and nothing lies over it.</summary>
    public bool IsOpen => _screen.Alive() is { } screen && screen.GetComponentsInChildren<Button>().Any(key => CanPress(key) && IsOnTop(key));

    /// <summary>There should be a way on by now. For any thread, since the main thread may hang.</summary>
    public bool IsLate => !IsReached && (_secondsWaited > LateTimeout || Stopwatch.GetElapsedTime(_waitStartedAt) > s_arrivalTimeout);

    /// <summary>There won't be a way on.</summary>
    public bool IsMissing => _secondsWaited > MissingTimeout;

    protected override void Awake()
    {
        base.Awake();
        Button.pressed += OnPressed;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Button.pressed -= OnPressed;
    }

    protected override void Update()
    {
        if (!ReferenceEquals(_scene, SceneManager.activeScene))
        {
            (_scene, _screen, _panelsBeforePress, _secondsWaited, IsReached) =
                (SceneManager.activeScene, null, null, 0, !HomeScenes.IsStart && !HomeScenes.IsHub);
            _waitStartedAt = Stopwatch.GetTimestamp();
        }
        // In the hub players just play. On the start screen there may be nothing left after a dialog.
        if (IsReached && !HomeScenes.IsStart || SplashFilm.ins is not null)
        {
            return;
        }
        _secondsWaited += CappedFrameTime;
        _secondsSinceCheck += CappedFrameTime;
        if (_secondsSinceCheck > CheckInterval)
        {
            _secondsSinceCheck = 0;
            Check();
        }
    }

    private static List<UILuaPanel> OpenPanels() => [.. UIMgr.ins?.activePanelLst.Where(static panel => panel != null && panel.isActiveAndEnabled) ?? []];

    private static bool CanPress(Button key) => key.isActiveAndEnabled && key.IsInteractable();

    private static int GetOrder(Button key) => key.GetComponentInParent<Canvas>()?.sortingOrder ?? 0;

    private static Transform GetScreen(Button key) => key.GetComponentInParent<UILuaPanel>()?.transform ?? key.transform.root;

    private void Check()
    {
        var panels = OpenPanels();
        _panelsBeforePress = _panelsBeforePress?.SequenceEqual(panels) == true ? _panelsBeforePress : null;
        var isBroken = panels.Exists(static panel => panel.isBroken) || HomeScenes.IsHub && PlayerRootScript.self == null;
        var canWalk = !isBroken && HomeScenes.IsHub && FindObjectsOfType<PortalBase>().Length > 0 && IsHubUnobstructed();
        var keys = isBroken ? []
            : FindObjectsOfType<Button>().Where(static key => CanPress(key) && !(HomeScenes.IsStart && s_sideButtons.Contains(key.name))).ToList();
        if (ReferenceEquals(_screen, null) && keys.MinBy(GetOrder) is { } lowest)
        {
            _screen = GetScreen(lowest);
        }
        if ((canWalk || keys.Count > 0) && _panelsBeforePress is null)
        {
            _secondsWaited = 0;
        }
        IsReached = _panelsBeforePress is null && (canWalk || keys.Exists(IsOnTop));
    }

    private void OnPressed(Button key)
    {
        if (HomeScenes.IsStart && _screen != null && GetScreen(key) == _screen && (key.name == "Play" || key.GetComponent<FirstChoice>() != null))
        {
            (_panelsBeforePress, _waitStartedAt, IsReached) = (OpenPanels(), Stopwatch.GetTimestamp(), false);
        }
    }

    /// <summary>A click would reach it, and no pop-up has the keyboard.</summary>
    private bool IsOnTop(Button key)
    {
        if (EventSystem.current is not { } events || events.navigationRoot is { } root && !key.transform.IsChildOf(root))
        {
            return false;
        }
        var rect = (RectTransform)key.transform;
        var camera = key.GetComponentInParent<GraphicRaycaster>()?.eventCamera;
        return events.FindAt(RectTransformUtility.WorldToScreenPoint(camera, rect.TransformPoint(rect.rect.center)))?.transform.IsChildOf(key.transform) == true;
    }

    /// <summary>Nothing lies over the town, and no pop-up has the keyboard: the fighter can walk to where the games are.</summary>
    private bool IsHubUnobstructed() => EventSystem.current is { } events && events.navigationRoot is null
        && events.FindAt(new(Screen.width / 2f, Screen.height / 2f))?.GetComponentInParent<Canvas>() is null;
}
