namespace Client.MapObjects;

/// <summary>One of a pair of jaws: it snaps towards the closed position at 0 degrees, opens again, and rests open.</summary>
public sealed class ClincherCmd : SwingingArm
{
    private const int TurnBack = 1;
    private const int Open = 2;

    /// <summary>False holds it still.</summary>
    [NotCopied] public bool canHandle = true;

    private bool _hasFinishedFirst;
    private bool _isOpening;

    /// <summary>1 for a jaw that closes from above 0 degrees, -1 from below.</summary>
    private int _side;

    protected override void OnStart()
    {
        base.OnStart();
        _side = ro < 0 ? -1 : 1;
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        switch (cmd)
        {
            case TurnBack:
                _isOpening = true;
                PutAt(_side * minAngel);
                break;
            case Open:
                _isOpening = false;
                _hasFinishedFirst = true;
                CurrentTime = 0;
                PutAt(_side * maxAngel);
                break;
        }
    }

    protected override void Step()
    {
        if (canHandle && CurrentTime > (_hasFinishedFirst ? upStopTime : startMoveAfterTime)
            && TurnTowards(_side * (_isOpening ? maxAngel : minAngel)))
        {
            SendMapCustomCmd(_isOpening ? Open : TurnBack);
        }
    }
}
