using Client.Core;
using Client.Data;
using Client.Net;

namespace Client.App;

/// <summary>
/// An update proves itself by its screens: the start screen has to open, and the hub once the player goes there. While one of them is due, the
/// update is on trial, and any end of the program speaks against it; a screen that doesn't come ends the trial at once. Whoever is elsewhere, in a
/// lesson or a match, has come through so far.
/// </summary>
internal sealed class UpdateTrial : ScriptBehaviour
{
    /// <summary>Seconds without a frame after which players give a window up.</summary>
    private const int TimeToFreeze = 4;

    private Timer? _clock;
    private int _stillness;
    private bool _isOnTrial = true;
    private bool _hasStarted;

    protected override void Awake()
    {
        if (PatchFolder.Chosen is not { Name: var name })
        {
            enabled = false;
            return;
        }
        _clock = new(_ =>
        {
            if (Interlocked.Increment(ref _stillness) == TimeToFreeze)
            {
                PatchFolder.SetFrozen(name, true);
            }
        }, null, TimeSpan.FromSeconds(1), TimeSpan.FromSeconds(1));
    }

    protected override void Start() => HomeScreen.ins!.Leaves += () => SetTrial(true);

    protected override void Update()
    {
        if (Interlocked.Exchange(ref _stillness, 0) >= TimeToFreeze)
        {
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

    protected override void OnDestroy() => _clock?.Dispose();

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
        _clock?.Dispose();
    }
}
