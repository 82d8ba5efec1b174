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
/// Detects whether the player has arrived on a home screen (the start screen or the hub) or beyond, and can go on from there. No script has to report
/// it: a button that can be pressed is enough.
/// </summary>
internal sealed class HomeScreenMonitor : SceneSingleton<HomeScreenMonitor>
{
    /// <summary>Seconds after which a player who can't go on counts as stuck. The intro video doesn't count.</summary>
    private const float StuckTimeout = 8;

    /// <summary>Seconds after which a player who can't go on and closes the window probably does so because nothing happens.</summary>
    private const float LateTimeout = 2;

    private const float MaxFrameTime = 0.1f;
    private const float CheckInterval = 0.2f;

    /// <summary>Real time until the player should have arrived, intro video included; a busy computer may need all of it.</summary>
    private static readonly TimeSpan s_arrivalTimeout = TimeSpan.FromSeconds(15);

    /// <summary>The start screen's buttons that don't lead further.</summary>
    private static readonly string[] s_sideButtons = ["Settings", "Quit"];

    private Scene? _scene;

    /// <summary>When the player began to wait for the next screen.</summary>
    private long _waitStartedAt = Stopwatch.GetTimestamp();

    /// <summary>The rearmost screen with a button; those that open later cover it.</summary>
    private Transform? _screen;

    /// <summary>The panels that were open when the player pressed a button to go on; null once other panels are open.</summary>
    private List<UILuaPanel>? _panelsBeforePress;
    private float _secondsBlocked;
    private float _secondsSinceCheck;

    /// <summary>The duration of this frame, capped: a single slow frame doesn't count as a long wait.</summary>
    public static float CappedFrameTime => Math.Min(Time.unscaledDeltaTime, MaxFrameTime);

    /// <summary>The player has arrived and can go on, if only by a button of a dialog that covers the screen.</summary>
    public bool IsReached { get; private set; }

    /// <summary>One of the screen's own buttons can be pressed now: nothing covers it.</summary>
    public bool IsUsable => _screen.Alive() is { } screen && screen.GetComponentsInChildren<Button>().Any(button => CanPress(button) && IsOnTop(button));

    /// <summary>The player should be able to go on by now, but can't. Can be read on any thread, since the main thread may hang.</summary>
    public bool IsArrivalLate => !IsReached && (_secondsBlocked > LateTimeout || Stopwatch.GetElapsedTime(_waitStartedAt) > s_arrivalTimeout);

    /// <summary>The player can't go on, and waiting longer won't help.</summary>
    public bool IsStuck => _secondsBlocked > StuckTimeout;

    protected override void Awake()
    {
        base.Awake();
        Button.anyPressed += OnPressed;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Button.anyPressed -= OnPressed;
    }

    protected override void Update()
    {
        if (!ReferenceEquals(_scene, SceneManager.activeScene))
        {
            _scene = SceneManager.activeScene;
            _screen = null;
            _panelsBeforePress = null;
            _secondsBlocked = 0;
            IsReached = !HomeScreens.IsInStartScene && !HomeScreens.IsInHub;
            _waitStartedAt = Stopwatch.GetTimestamp();
        }
        // The hub needs no further checks once it is reached. On the start screen a dialog may leave the player without a button.
        if (IsReached && !HomeScreens.IsInStartScene || SplashFilm.ins is not null)
        {
            return;
        }
        _secondsBlocked += CappedFrameTime;
        _secondsSinceCheck += CappedFrameTime;
        if (_secondsSinceCheck > CheckInterval)
        {
            _secondsSinceCheck = 0;
            Check();
        }
    }

    private static List<UILuaPanel> OpenPanels() => [.. UIMgr.ins?.activePanelLst.Where(static panel => panel != null && panel.isActiveAndEnabled) ?? []];

    private static bool CanPress(Button button) => button.isActiveAndEnabled && button.IsInteractable();

    private static int GetOrder(Button button) => button.GetComponentInParent<Canvas>()?.sortingOrder ?? 0;

    private static Transform GetScreen(Button button) => button.GetComponentInParent<UILuaPanel>()?.transform ?? button.transform.root;

    private void Check()
    {
        var panels = OpenPanels();
        _panelsBeforePress = _panelsBeforePress?.SequenceEqual(panels) == true ? _panelsBeforePress : null;
        var isBroken = panels.Exists(static panel => panel.isBroken) || HomeScreens.IsInHub && PlayerRootScript.self == null;
        var canWalk = !isBroken && HomeScreens.IsInHub && FindObjectsOfType<PortalBase>().Length > 0 && IsHubUnobstructed();
        var buttons = isBroken ? []
            : FindObjectsOfType<Button>().Where(static button => CanPress(button) && !(HomeScreens.IsInStartScene && s_sideButtons.Contains(button.name)))
                .ToList();
        if (ReferenceEquals(_screen, null) && buttons.MinBy(GetOrder) is { } lowest)
        {
            _screen = GetScreen(lowest);
        }
        if ((canWalk || buttons.Count > 0) && _panelsBeforePress is null)
        {
            _secondsBlocked = 0;
        }
        IsReached = _panelsBeforePress is null && (canWalk || buttons.Exists(IsOnTop));
    }

    private void OnPressed(Button button)
    {
        // The button that leads further is "Play", or has the focus at first.
        if (HomeScreens.IsInStartScene && _screen != null && GetScreen(button) == _screen
            && (button.name == "Play" || button.GetComponent<InitialFocus>() != null))
        {
            (_panelsBeforePress, _waitStartedAt, IsReached) = (OpenPanels(), Stopwatch.GetTimestamp(), false);
        }
    }

    /// <summary>A click would reach the button, and no pop-up has captured the keyboard.</summary>
    private bool IsOnTop(Button button)
    {
        if (EventSystem.current is not { } events || events.navigationRoot is { } root && !button.transform.IsChildOf(root))
        {
            return false;
        }
        var rect = (RectTransform)button.transform;
        var camera = button.GetComponentInParent<GraphicRaycaster>()?.eventCamera;
        var touched = events.FindAt(RectTransformUtility.WorldToScreenPoint(camera, rect.TransformPoint(rect.rect.center)));
        return touched?.transform.IsChildOf(button.transform) == true;
    }

    /// <summary>Nothing covers the hub, and no pop-up has captured the keyboard: the fighter can walk to the games.</summary>
    private bool IsHubUnobstructed() => EventSystem.current is { } events && events.navigationRoot is null
        && events.FindAt(new(Screen.width / 2f, Screen.height / 2f))?.GetComponentInParent<Canvas>() is null;
}
