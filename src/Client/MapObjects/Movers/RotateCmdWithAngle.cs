/*
 * Step turns the arm after each rest and, at an end, sends that end's command. Only when this
 * command arrives does the direction reverse and the rest begin anew.
 */
namespace Client.MapObjects;

/// <summary>A flipper: it rests at both ends.</summary>
public sealed class RotateCmdWithAngle : SwingingArm
{
    private const int MinReachedCommand = 1;
    private const int MaxReachedCommand = 2;
    private const int StartCommand = 3;

    private bool _hasStarted;
    /// <summary>
    /// False at first, so the first turn goes towards minAngel.
    /// </summary>
    private bool _isRising;
    private float _waitTime;

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Cmd;

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd is MinReachedCommand or MaxReachedCommand)
        {
            _isRising = cmd == MinReachedCommand;
            _waitTime = 0;
            // Removes any lag behind the host before the next turn.
            SetAngle(_isRising ? minAngel : maxAngel);
        }
        // An end command also starts an arm that missed StartCommand.
        _hasStarted |= cmd is MinReachedCommand or MaxReachedCommand or StartCommand;
    }

    protected override void Step()
    {
        // Also counts before the start, which shortens the first rest.
        _waitTime += Time.fixedDeltaTime;
        if (!_hasStarted && CurrentTime > startMoveAfterTime)
        {
            SendMapCustomCmd(StartCommand);
        }
        if (_hasStarted && _waitTime > upStopTime && TurnTowards(_isRising ? maxAngel : minAngel))
        {
            SendMapCustomCmd(_isRising ? MaxReachedCommand : MinReachedCommand);
        }
    }
}
