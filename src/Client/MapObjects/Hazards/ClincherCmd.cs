namespace Client.MapObjects;

/// <summary>One jaw of a trap: it snaps to its smaller angle, opens again, and rests open.</summary>
public sealed class ClincherCmd : SwingingArm
{
    private const int ClosedCommand = 1;
    private const int OpenedCommand = 2;

    /// <summary>False keeps it from moving.</summary>
    [NotCloned] public bool canHandle = true;

    private bool _hasOpenedOnce;
    private bool _isOpening;

    /// <summary>The sign of the jaw's angles: 1 or -1.</summary>
    private int _side;

    protected override void OnStart()
    {
        base.OnStart();
        _side = Angle < 0 ? -1 : 1;
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        switch (cmd)
        {
            case ClosedCommand:
                _isOpening = true;
                SetAngle(_side * minAngel);
                break;
            case OpenedCommand:
                _isOpening = false;
                _hasOpenedOnce = true;
                CurrentTime = 0;
                SetAngle(_side * maxAngel);
                break;
        }
    }

    protected override void Step()
    {
        if (canHandle && CurrentTime > (_hasOpenedOnce ? upStopTime : startMoveAfterTime)
            && TurnTowards(_side * (_isOpening ? maxAngel : minAngel)))
        {
            SendMapCustomCmd(_isOpening ? OpenedCommand : ClosedCommand);
        }
    }
}
