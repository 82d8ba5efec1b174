namespace Client.MapObjects;

/// <summary>A flipper: it rests at both ends.</summary>
public sealed class RotateCmdWithAngle : SwingingArm
{
    private const int AtMin = 1;
    private const int AtMax = 2;
    private const int Begin = 3;

    private bool _canMove;
    private bool _isRising;
    private float _waitTime;

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Cmd;

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd is AtMin or AtMax)
        {
            _isRising = cmd == AtMin;
            _waitTime = 0;
            PutAt(_isRising ? minAngel : maxAngel);
        }
        _canMove |= cmd is AtMin or AtMax or Begin;
    }

    protected override void Step()
    {
        _waitTime += Time.fixedDeltaTime;
        if (!_canMove && CurrentTime > startMoveAfterTime)
        {
            SendMapCustomCmd(Begin);
        }
        if (_canMove && _waitTime > upStopTime && TurnTowards(_isRising ? maxAngel : minAngel))
        {
            SendMapCustomCmd(_isRising ? AtMax : AtMin);
        }
    }
}
