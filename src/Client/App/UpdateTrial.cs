using System.Runtime.InteropServices;
using Client.Community;
using Client.Core;
using Client.Data;
using Client.Net;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.App;

/// <summary>
/// Writes down how a start with an update goes, so that the next one knows whatever happens. An end of the program speaks against the update when
/// something of it has just begun, when the player should be home by now, when the game stands still, and when it ends by itself. Whoever closes the
/// window in between has other reasons. Where there is no way on, the game goes back at once.
/// </summary>
internal sealed class UpdateTrial : SceneSingleton<UpdateTrial>
{
    /// <summary>
    /// Nanoseconds of work without a new frame after which something goes round in circles. On a busy machine a frame may last much longer, but not
    /// for its work.
    /// </summary>
    private const long LongestWork = 3_000_000_000;

    /// <summary>Frames in which what has just begun would break.</summary>
    private const int Beginning = 20;

    /// <summary>Seconds until something is late.</summary>
    private const float Moment = 2;

    /// <summary>Seconds within which the last key that the player has pressed on the screen may have ended the game.</summary>
    private const float TimeToEnd = 3;

    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(1);
    private static readonly List<PosixSignalRegistration> s_ends = [];

    private readonly string? _update = PatchFolder.Chosen?.Name;
    private Timer? _watch;
    private Func<long> _clock = static () => 0;
    private long _lastFrame;
    private volatile LastStart _noted = LastStart.Underway;
    private (Scene, bool) _stage;
    private int _frames;
    private float _waited;
    private float _lastPress;

    private bool IsBusy => _clock() - Volatile.Read(ref _lastFrame) > LongestWork;

    /// <summary>From now on the system can end the program politely, and an error that nobody catches is known as its end.</summary>
    public static void HearEnds()
    {
        AppDomain.CurrentDomain.UnhandledException += static (_, _) => Break();
        foreach (var end in (PosixSignal[])[PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP])
        {
            s_ends.Add(PosixSignalRegistration.Create(end, static _ =>
            {
                PluginConduct.Excuse();
                Close();
            }));
        }
    }

    /// <summary>Somebody ends the game from outside. That says nothing, unless they had reason to.</summary>
    public static void Close()
    {
        if (PatchFolder.Chosen is { } update && ins is null or { IsBusy: false, _waited: < Moment })
        {
            // Also when there is nothing new to tell: another window may have ended worse meanwhile.
            PatchFolder.Note(update.Name, ins?._noted == LastStart.CameHome ? LastStart.CameHome : LastStart.Counted);
        }
    }

    /// <summary>The program ends by an error, however long the player has been at home.</summary>
    internal static void Break()
    {
        if (PatchFolder.Chosen is { } update)
        {
            PatchFolder.Note(update.Name, LastStart.Underway);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        if (_update is null)
        {
            enabled = false;
            return;
        }
        // The scripts are the next to come, and from here on it is known when something begins.
        ContentFiles.firstPatch = null;
        PatchFolder.Note(_update, _noted);
        Button.pressed += OnPressed;
        _lastFrame = ThreadClock.now;
        _clock = ThreadClock.Lend();
        _watch = new(_ =>
        {
            if (_noted != LastStart.Froze && IsBusy)
            {
                PatchFolder.Note(_update, LastStart.Froze);
                // Only now: a game that goes on takes back what the disk knows.
                _noted = LastStart.Froze;
            }
        }, null, s_pause, s_pause);
    }

    protected override void Start() => HomeScreen.ins!.Leaves += () =>
    {
        _frames = 0;
        Note(LastStart.Underway);
    };

    protected override void Update()
    {
        Volatile.Write(ref _lastFrame, ThreadClock.now);
        var home = HomeScreen.ins!;
        if (home.IsMissing)
        {
            Debug.LogWarning($"The update {_update} rests: there is no way on from the {(HomeScenes.IsHub ? "hub" : "start screen")}");
            PatchFolder.GiveUp(_update!);
            enabled = false;
            RestartHandler.RestartForHotUpdate();
            return;
        }
        var stage = (SceneManager.activeScene, IsFilm: SplashFilm.ins is not null);
        _frames = stage == _stage ? _frames + 1 : 0;
        _stage = stage;
        _waited = home.IsReached || stage.IsFilm ? 0 : _waited + HomeScreen.Passed;
        _lastPress = Input.GetKey(KeyCode.Escape) ? Time.realtimeSinceStartup : _lastPress;
        Note(home.IsReached ? LastStart.CameHome : _frames < Beginning || _waited > Moment ? LastStart.Underway : LastStart.Counted);
    }

    protected override void OnApplicationQuit()
    {
        if (enabled && Engine.current.wantsToQuit)
        {
            PatchFolder.Note(_update!, Time.realtimeSinceStartup - _lastPress > TimeToEnd ? LastStart.Underway : _noted);
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Button.pressed -= OnPressed;
        _watch?.Dispose();
    }

    private void OnPressed(Button key) => _lastPress = Time.realtimeSinceStartup;

    private void Note(LastStart last)
    {
        if (last != _noted)
        {
            _noted = last;
            PatchFolder.Note(_update!, last);
        }
    }
}
