using Client.Core;
using Client.Data;
using Client.Net;
using EngineApi.Lua;

namespace Client.App;

/// <summary>
/// An update proves itself by its screens: the start screen has to open, and the hub once the player goes there. While one of them is due, the
/// update is on trial, and any end of the program speaks against it; a screen that doesn't come ends the trial at once. Whoever is elsewhere, in a
/// lesson or a match, has come through so far.
/// </summary>
internal sealed class UpdateTrial : ScriptBehaviour
{
    /// <summary>
    /// Nanoseconds of work without a new frame after which something goes round in circles. On a busy machine a frame may last much longer, but not
    /// for its work.
    /// </summary>
    private const long LongestWork = 5_000_000_000;

    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(1);

    private Timer? _watch;
    private long _lastFrame;
    private volatile bool _isFrozen;
    private bool _isOnTrial = true;
    private bool _hasStarted;

    protected override void Awake()
    {
        if (PatchFolder.Chosen is not { Name: var name })
        {
            enabled = false;
            return;
        }
        _lastFrame = ThreadClock.now;
        var clock = ThreadClock.Lend();
        _watch = new(_ =>
        {
            if (!_isFrozen && clock() - Volatile.Read(ref _lastFrame) > LongestWork)
            {
                PatchFolder.SetFrozen(name, true);
                // Only now: a game that goes on takes back what the disk knows.
                _isFrozen = true;
            }
        }, null, s_pause, s_pause);
    }

    protected override void Start() => HomeScreen.ins!.Leaves += () => SetTrial(true);

    protected override void Update()
    {
        Volatile.Write(ref _lastFrame, ThreadClock.now);
        if (_isFrozen)
        {
            _isFrozen = false;
            PatchFolder.SetFrozen(PatchFolder.Chosen!.Name, false);
        }
        var home = HomeScreen.ins!;
        if (home.IsMissing)
        {
            Debug.LogWarning($"The update {PatchFolder.Chosen!.Name} is given up: {(HomeScenes.IsHub ? "the hub" : "the start screen")} can't be used");
            PatchFolder.GiveUp();
            End();
            RestartHandler.RestartForHotUpdate();
        }
        else if (HomeScenes.IsHub)
        {
            SetTrial(true);
            if (home.IsOpen)
            {
                PatchFolder.Prove();
                End();
            }
        }
        else if (!HomeScenes.IsStart)
        {
            SetTrial(false);
        }
        else if (!_hasStarted)
        {
            _hasStarted = home.IsOpen;
            SetTrial(!_hasStarted);
        }
    }

    protected override void OnDestroy() => _watch?.Dispose();

    private void SetTrial(bool isOnTrial)
    {
        if (enabled && isOnTrial != _isOnTrial)
        {
            _isOnTrial = isOnTrial;
            PatchFolder.SetTrial(isOnTrial);
        }
    }

    private void End()
    {
        enabled = false;
        _watch?.Dispose();
    }
}
