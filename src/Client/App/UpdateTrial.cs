using System.Runtime.InteropServices;
using Client.Core;
using Client.Data;
using Client.Net;
using EngineApi.Lua;

namespace Client.App;

/// <summary>
/// Writes down how a start with an update goes, so that the next one knows whatever happens. Any end before the player is at home speaks against the
/// update, and so does a game that stands still or ends by itself. Where there is no way on, the game goes back at once.
/// </summary>
internal sealed class UpdateTrial : ScriptBehaviour
{
    /// <summary>
    /// Nanoseconds of work without a new frame after which something goes round in circles. On a busy machine a frame may last much longer, but not
    /// for its work.
    /// </summary>
    private const long LongestWork = 3_000_000_000;

    /// <summary>Seconds in which nothing can be late: whoever leaves so soon has seen nothing of the update.</summary>
    private const float Moment = 2;

    /// <summary>Seconds within which a player's last press may have ended the game.</summary>
    private const float TimeToEnd = 3;

    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(1);

    private readonly string? _update = PatchFolder.Chosen?.Name;
    private readonly List<IDisposable> _watches = [];
    private long _lastFrame;
    private volatile LastStart _noted = LastStart.Underway;
    private float _waited;
    private float _lastPress;

    protected override void Awake()
    {
        if (_update is null)
        {
            enabled = false;
            return;
        }
        _lastFrame = ThreadClock.now;
        var clock = ThreadClock.Lend();
        _watches.Add(new Timer(_ =>
        {
            if (_noted != LastStart.Froze && IsBusy())
            {
                PatchFolder.Note(_update, LastStart.Froze);
                // Only now: a game that goes on takes back what the disk knows.
                _noted = LastStart.Froze;
            }
        }, null, s_pause, s_pause));
        foreach (var end in (PosixSignal[])[PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP])
        {
            _watches.Add(PosixSignalRegistration.Create(end, _ => Close(IsBusy())));
        }

        bool IsBusy() => clock() - Volatile.Read(ref _lastFrame) > LongestWork;
    }

    protected override void Start() => HomeScreen.ins!.Leaves += () => Note(LastStart.Underway);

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
        Note(home.IsReached ? LastStart.CameHome : LastStart.Underway);
        _waited = home.IsReached || SplashFilm.ins is not null ? 0 : _waited + Time.unscaledDeltaTime;
        _lastPress = Input.anyKeyDown ? Time.realtimeSinceStartup : _lastPress;
    }

    protected override void OnApplicationQuit()
    {
        if (!Engine.current.wantsToQuit)
        {
            Close(false);
        }
        else if (enabled && Time.realtimeSinceStartup - _lastPress > TimeToEnd)
        {
            Note(LastStart.Underway);
        }
    }

    protected override void OnDestroy() => _watches.ForEach(static watch => watch.Dispose());

    /// <summary>Somebody ends the game from outside.</summary>
    private void Close(bool isBusy)
    {
        if (enabled && _noted == LastStart.Underway && _waited < Moment && !isBusy)
        {
            Note(LastStart.Counted);
        }
    }

    private void Note(LastStart last)
    {
        if (last != _noted)
        {
            _noted = last;
            PatchFolder.Note(_update!, last);
        }
    }
}
