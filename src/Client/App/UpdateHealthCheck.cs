using System.Runtime.InteropServices;
using Client.Community;
using Client.Core;
using Client.Data;
using Client.Net;
using Client.Script;
using EngineApi.UI;

namespace Client.App;

/// <summary>
/// Decides whether the update in use works, both while the game runs and when it ends. If the game ends because of a fault, the update's marker stays on
/// the disk, as after a crash (<see cref="UpdateSelection"/>).
/// </summary>
internal sealed class UpdateHealthCheck : SceneSingleton<UpdateHealthCheck>
{
    /// <summary>
    /// Seconds from the first time that <see cref="HomeScreenMonitor.IsReached"/> is true until the update counts as good, even if the program crashes later.
    /// </summary>
    private const float HealthyAfterSeconds = 600;

    /// <summary>Scripts that are stopped later than this after the player's arrival are no fault of the update: the screen has loaded.</summary>
    private const float ScriptFaultSeconds = 3;

    /// <summary>If scripts quit the game within so many seconds after a press of a button or Escape, the player wanted it.</summary>
    private const float QuitAfterPressSeconds = 3;

    private static readonly List<PosixSignalRegistration> s_terminationHandlers = [];

    private HomeScreenMonitor _homeScreenMonitor = null!;
    private int _scriptStops;
    private float _secondsSinceArrival;
    private float _secondsSinceFirstArrival;
    private double _lastPress = double.NegativeInfinity;

    /// <summary>Starts handling the system's requests to end the program.</summary>
    public static void RegisterTerminationHandlers()
    {
        foreach (var signal in (PosixSignal[])[PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP])
        {
            s_terminationHandlers.Add(PosixSignalRegistration.Create(signal, static _ =>
            {
                PluginCrashHistory.MarkProcessTerminated();
                End(isExitWanted: true);
            }));
        }
        WindowHost.displayLost += static () =>
        {
            PluginCrashHistory.MarkProcessTerminated();
            UpdateSelection.ReleaseCrashMarker(isSuccess: false);
        };
    }

    /// <summary>Called when the game ends or restarts within its process. This counts as the player's wish, unless the game has quit by itself.</summary>
    public static void End() =>
        End(ins is not { } check || !Engine.current.wantsToQuit || Time.realtimeSinceStartup - check._lastPress < QuitAfterPressSeconds);

    /// <summary>True if the update works, false if it is faulty, null if the end doesn't show it.</summary>
    /// <param name="hasArrived">The player has arrived on the start screen, in the hub or beyond, and can go on from there.</param>
    /// <param name="isArrivalLate">The player should be able to go on by now.</param>
    /// <param name="isExitWanted">Whether the player or the system ended the game: by the window, a signal or a button.</param>
    /// <param name="hasFrozen">Only counts once the player can go on: before that, a busy machine may freeze for seconds.</param>
    internal static bool? Evaluate(bool hasArrived, bool isArrivalLate, bool isExitWanted, bool hasFrozen)
    {
        if (!isExitWanted || (hasArrived ? hasFrozen : isArrivalLate))
        {
            return false;
        }
        return hasArrived ? true : null;
    }

    protected override void Awake()
    {
        base.Awake();
        _homeScreenMonitor = HomeScreenMonitor.ins!;
        enabled = UpdateSelection.Current is not null;
        Button.anyPressed += OnPressed;
    }

    protected override void Update()
    {
        UpdateSelection.Marker!.ReportProgress();
        _secondsSinceArrival = _homeScreenMonitor.IsReached ? _secondsSinceArrival + HomeScreenMonitor.CappedFrameTime : 0;
        _secondsSinceFirstArrival = _homeScreenMonitor.IsReached || _secondsSinceFirstArrival > 0 ? _secondsSinceFirstArrival + Time.unscaledDeltaTime : 0;
        // Only presses after the arrival count: earlier ones have led here.
        if (!_homeScreenMonitor.IsReached)
        {
            _lastPress = float.NegativeInfinity;
        }
        else if (Input.GetKey(KeyCode.Escape))
        {
            _lastPress = Time.realtimeSinceStartup;
        }
        if (FindFault() is { } fault)
        {
            Debug.LogWarning($"Update {UpdateSelection.Current!.Name} is disabled for the next starts: {fault}");
            UpdateSelection.RecordCurrentFailure();
            enabled = false;
            RestartHandler.RestartForHotUpdate();
        }
        else if (_secondsSinceFirstArrival > HealthyAfterSeconds)
        {
            UpdateSelection.ReleaseCrashMarker(isSuccess: true);
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Button.anyPressed -= OnPressed;
    }

    /// <summary>Can run on any thread, since the main thread may hang.</summary>
    private static void End(bool isExitWanted)
    {
        var isGood = ins is { _homeScreenMonitor: var home }
            ? Evaluate(home.IsReached, home.IsArrivalLate, isExitWanted, UpdateSelection.Marker is { hasFrozen: true })
            : null;
        if (isGood != false)
        {
            UpdateSelection.ReleaseCrashMarker(isGood == true);
        }
    }

    /// <summary>A fault of the update for which the game restarts at once; null for none.</summary>
    private string? FindFault()
    {
        var scripts = LuaMgr.ins;
        var stops = scripts?.luaState?.StopCount ?? 0;
        var wasStopped = stops > _scriptStops && _secondsSinceArrival < ScriptFaultSeconds;
        _scriptStops = stops;
        return scripts is { hasFailed: true } ? "its scripts failed to start"
            : wasStopped ? "its scripts exceeded their time or memory limit"
            : _homeScreenMonitor.IsStuck ? (HomeScreens.IsInHub ? "the hub didn't become usable" : "the player can't get past the start screen")
            : null;
    }

    private void OnPressed(Button button) => _lastPress = Time.realtimeSinceStartup;
}
