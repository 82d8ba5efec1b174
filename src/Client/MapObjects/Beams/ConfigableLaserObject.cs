/*
 * Adds a warning glow and a trap jaw to the blinking beam. The blink clock only sends the warning
 * command; the command handler starts the glow and sets the flag that stops repeats. The show
 * command clears that flag, so the next cycle can warn again.
 */
namespace Client.MapObjects;

/// <summary>A beam with a warning glow before it switches on. If it hangs on a trap's jaw (ClincherCmd), the jaw moves only while the beam is on.</summary>
public sealed class ConfigableLaserObject : BlinkingBeam
{
    private const int WarnCommand = 3;
    private const float WarningTime = 2;

    /// <summary>The warning glow.</summary>
    public GameObject? particleObject;

    private ClincherCmd? _clincherCmd;
    private ParticleSystem? _particleSystem;
    private bool _isWarning;

    protected override void OnStart()
    {
        _clincherCmd = transform.parent?.GetComponent<ClincherCmd>();
        SetJawMoving(false);
        _particleSystem = particleObject == null ? null : particleObject.GetComponentInChildren<ParticleSystem>(true);
        if (_particleSystem != null)
        {
            _particleSystem.Stop();
        }
        base.OnStart();
    }

    protected override void OnBlinkUpdate()
    {
        // The clock spans the shown and hidden times together: with 3 and 5 seconds, the warning
        // is sent once it passes 3 + 5 - 2 = 6.
        if (!_isWarning && timeBlink > ShowModeBlinkTimeShow + ShowModeBlinkTimeHide - WarningTime)
        {
            SendMapCustomCmd(WarnCommand);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        base.OnSyncMapCustomCmd(cmd);
        if (cmd == WarnCommand)
        {
            _isWarning = true;
            if (_particleSystem != null)
            {
                _particleSystem.Play();
            }
        }
        else
        {
            // Of the commands that get here, only show moves the jaw and rearms the warning.
            SetJawMoving(cmd == ShowCommand);
            _isWarning &= cmd != ShowCommand;
        }
    }

    private void SetJawMoving(bool move)
    {
        if (_clincherCmd != null)
        {
            _clincherCmd.canHandle = move;
        }
    }
}
