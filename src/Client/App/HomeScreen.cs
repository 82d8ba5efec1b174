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
internal sealed class HomeScreen : SceneSingleton<HomeScreen>
{
    /// <summary>Seconds in which the player can't go on. The intro video doesn't count.</summary>
    private const float Patience = 8;

    /// <summary>Seconds in which the player can't go on after which that may be why a player closes the window.</summary>
    private const float ShortPatience = 2;

    private const float LongestFrame = 0.1f;
    private const float TimeBetweenLooks = 0.2f;

    /// <summary>In real time: the intro video takes no longer, and a busy machine may need all of it.</summary>
    private static readonly TimeSpan s_timeToArrive = TimeSpan.FromSeconds(15);

    /// <summary>The start screen's buttons that don't lead further.</summary>
    private static readonly string[] s_sideKeys = ["Settings", "Quit"];

    private Scene? _place;

    /// <summary>When the player began to wait for the next screen.</summary>
    private long _begun = Stopwatch.GetTimestamp();

    /// <summary>The lowest screen with a button; those that open later cover it.</summary>
    private Transform? _screen;

    /// <summary>The panels that were open when the player wanted to go on, until that has had an effect.</summary>
    private List<UILuaPanel>? _left;
    private float _waited;
    private float _sinceLook;

    /// <summary>The length of this frame, but not more than a limit: a slow one is no long wait.</summary>
    public static float Passed => Math.Min(Time.unscaledDeltaTime, LongestFrame);

    /// <summary>The player has arrived, and can go on. A dialog that covers the screen is a way on, too.</summary>
    public bool IsReached { get; private set; }

    /// <summary>The screen itself can be used now, and nothing lies over it.</summary>
    public bool IsOpen => _screen.Alive() is { } screen && screen.GetComponentsInChildren<Button>().Any(key => CanPress(key) && IsOnTop(key));

    /// <summary>There should be a way on by now. For any thread, since the main thread may hang.</summary>
    public bool IsLate => !IsReached && (_waited > ShortPatience || Stopwatch.GetElapsedTime(_begun) > s_timeToArrive);

    /// <summary>There won't be a way on.</summary>
    public bool IsMissing => _waited > Patience;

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
        if (!ReferenceEquals(_place, SceneManager.activeScene))
        {
            (_place, _screen, _left, _waited, IsReached) = (SceneManager.activeScene, null, null, 0, !HomeScenes.IsStart && !HomeScenes.IsHub);
            _begun = Stopwatch.GetTimestamp();
        }
        // In the hub players just play. On the start screen there may be nothing left after a dialog.
        if (IsReached && !HomeScenes.IsStart || SplashFilm.ins is not null)
        {
            return;
        }
        _waited += Passed;
        _sinceLook += Passed;
        if (_sinceLook > TimeBetweenLooks)
        {
            _sinceLook = 0;
            Look();
        }
    }

    private static List<UILuaPanel> OpenPanels() => [.. UIMgr.ins?.activePanelLst.Where(static panel => panel != null && panel.isActiveAndEnabled) ?? []];

    private static bool CanPress(Button key) => key.isActiveAndEnabled && key.IsInteractable();

    private static int OrderOf(Button key) => key.GetComponentInParent<Canvas>()?.sortingOrder ?? 0;

    private static Transform ScreenOf(Button key) => key.GetComponentInParent<UILuaPanel>()?.transform ?? key.transform.root;

    private void Look()
    {
        var panels = OpenPanels();
        _left = _left?.SequenceEqual(panels) == true ? _left : null;
        var isBroken = panels.Exists(static panel => panel.isBroken) || HomeScenes.IsHub && PlayerRootScript.self == null;
        var canWalk = !isBroken && HomeScenes.IsHub && FindObjectsOfType<PortalBase>().Length > 0 && IsClear();
        var keys = isBroken ? []
            : FindObjectsOfType<Button>().Where(static key => CanPress(key) && !(HomeScenes.IsStart && s_sideKeys.Contains(key.name))).ToList();
        if (ReferenceEquals(_screen, null) && keys.MinBy(OrderOf) is { } lowest)
        {
            _screen = ScreenOf(lowest);
        }
        if ((canWalk || keys.Count > 0) && _left is null)
        {
            _waited = 0;
        }
        IsReached = _left is null && (canWalk || keys.Exists(IsOnTop));
    }

    private void OnPressed(Button key)
    {
        if (HomeScenes.IsStart && _screen != null && ScreenOf(key) == _screen && (key.name == "Play" || key.GetComponent<FirstChoice>() != null))
        {
            (_left, _begun, IsReached) = (OpenPanels(), Stopwatch.GetTimestamp(), false);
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
    private bool IsClear() => EventSystem.current is { } events && events.navigationRoot is null
        && events.FindAt(new(Screen.width / 2f, Screen.height / 2f))?.GetComponentInParent<Canvas>() is null;
}
