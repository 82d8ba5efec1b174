using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Net;
using Wire.Battle;

namespace Client.Player;

/// <content>
/// The status messages. The client that controls a fighter sends the fighter's position and actions some forty times a second, and at once when an action
/// begins. On the other clients a copy of the fighter does the same, and is pulled to the reported position. Since datagrams get lost, the next two
/// statuses repeat an attack or a jump.
/// </content>
public sealed partial class SyncablePlayer
{
    internal const MotivationStatus JumpFlags = MotivationStatus.TerrainJump | MotivationStatus.VerticalTerrainJump;
    internal const MotivationStatus WalkFlags = MotivationStatus.GoLSide | MotivationStatus.GoRSide;

    private const MotivationStatus PunchFlags = MotivationStatus.Kick | MotivationStatus.Fist;

    private const int MaxRepeats = 2;

    /// <summary>The shift from the bit of a jump to that of its repetition.</summary>
    private const int RepeatedJumpShift = 2;

    /// <summary>Seconds; a fighter's punches and jumps are farther apart, so what is reported sooner is a repetition.</summary>
    private const float MinActionInterval = 0.25f;

    /// <summary>Seconds for which a client may still report its fighter's old position after the fighter was moved elsewhere.</summary>
    private const float MaxOutdatedSeconds = 0.5f;

    /// <summary>
    /// <see cref="MaxOutdatedSeconds"/> on the host. After an interruption, the client's datagrams may get through long before the host's message about the
    /// move.
    /// </summary>
    private const float MaxOutdatedSecondsOnHost = 12;

    /// <summary>Farther than a fighter moves in one physics step.</summary>
    private const float MaxStepDistance = 0.5f;

    /// <summary>How much nearer to the old position than to the new one a reported position must be to count as outdated.</summary>
    private const float MinOutdatedMargin = 6;

    /// <summary>Seconds that a status takes even on the best connection: it waits to be sent, and then for the next frame.</summary>
    private const float MinLag = 0.02f;
    private const float MaxLag = 0.15f;

    /// <summary>Seconds for which a copy continues its movement when no status arrives.</summary>
    private const float MaxPredictionSeconds = 0.15f;

    /// <summary><see cref="MaxPredictionSeconds"/> on the host, where collisions of the copy count.</summary>
    private const float MaxPredictionSecondsOnHost = 0.05f;

    /// <summary>
    /// Copies farther than this from the reported position catch up at full speed. Nearer ones take their time, since most of a short distance is only jitter
    /// of the connection. Copies that mustn't continue their movement, such as after their original has turned back, always catch up at full speed. So do
    /// flying bosses: their steering isn't reported, so their copies only go where they are pulled.
    /// </summary>
    private const float FullSpeedDistance = 1;

    private readonly (Vector3, Vector3)[] _receivedShots = new (Vector3, Vector3)[4];
    private int _receivedShotCount;
    private (AttackState Code, Vector3 Position, Vector3 Direction) _sentAttack = (AttackState.None, default, default);
    private int _attackRepeats;
    private float _timeSinceSend;
    private bool _willSend;
    private bool _hasNewPhysicsStep;
    private MotivationStatus _sentMoves;
    private MotivationStatus _sentJump;
    private int _jumpRepeats;

    /// <summary>The last status reported or repeated a jump. The next one may repeat it again, and arrive much later.</summary>
    private bool _lastStatusHadJump;

    /// <summary>The copy has jumped because of a repetition: the first report may still arrive.</summary>
    private bool _hasJumpedEarly;
    /// <summary>True once a position was reported since the fighter was moved elsewhere.</summary>
    private bool _hasReportedPosition;
    private bool _hasPhysicsError;
    private Vector3 _reportedPosition;
    private double _lastReportTime;
    private bool _hasNewReport;
    private Vector3 _correctedPosition;
    private Vector3 _positionBeforeMove;
    private double _outdatedReportsEnd;

    /// <summary>
    /// Seconds by which the actions of remote players are seen later here than on their own clients, if their connections are as fast as this one.
    /// </summary>
    internal static float RemoteLag => Math.Min(MinLag + (BattleServer.ins?.Ping2 ?? 0) / 1000f, MaxLag);

    internal float Lag => _fighter.IsControlledHere ? 0 : RemoteLag;

    private bool SendsStatus => _fighter.IsLocalPlayer || _fighter.IsAI && IBattleConnection.Live.IsHost;

    private bool HasNewActions => _hasPendingPunch || _pendingShot is not null || (_fighter.motivationStatus & ~_sentMoves) != 0;

    internal Vector3 MeanPosition
    {
        get
        {
            var sum = Vector3.zero;
            foreach (var body in _bodies)
            {
                sum += body.position;
            }
            return sum / _bodies.Length;
        }
    }

    /// <summary>
    /// Called when the fighter is revived elsewhere: positions reported from the old place don't pull it back, even if its own client moves it a moment later.
    /// </summary>
    public void ResetPosition()
    {
        (_positionBeforeMove, _hasReportedPosition) = (MeanPosition, false);
        _outdatedReportsEnd =
            Time.time + (IBattleConnection.Live.IsHost && IMatch.Live is not { IsRace: true } ? MaxOutdatedSecondsOnHost : MaxOutdatedSeconds);
    }

    /// <summary>False discards the last movements and the last position from the network; true does nothing.</summary>
    public void SetActive(bool act)
    {
        if (!act)
        {
            _hasReportedPosition = false;
            _fighter.AssignMotivationStatus((byte)MotivationStatus.Nothing);
        }
    }

    /// <summary>Applies a status from the client that controls the fighter.</summary>
    public void SyncNewPlayerStstus(in PlayerStatus status)
    {
        if (SendsStatus)
        {
            return;
        }
        _fighter.physics.stand.JoyStickY = status.StickY;
        if (((MotivationStatus)status.Move & WalkFlags) == 0)
        {
            // The fighter stands still again, and can crouch.
            _fighter.info.stepStatus = 0;
        }
        // Two statuses may arrive before one physics step: the second mustn't cancel the first one's jump.
        var pendingJump = _fighter.flyAble || _fighter.info.isNotAlive ? MotivationStatus.Nothing : _fighter.motivationStatus & JumpFlags;
        _fighter.AssignMotivationStatus((byte)((MotivationStatus)status.Move & WalkFlags | pendingJump | TakeNewJump(status.Move)));
        _fighter.AssignReFreshRot(status.Aim.Value);
        if (status.Attack is AttackState.PunchStarted || status.Attack is AttackState.Punch && _aggress.sinceAttack > MinActionInterval)
        {
            _aggress.IsKick = ((MotivationStatus)status.Move & PunchFlags) switch
            {
                MotivationStatus.Kick => true,
                MotivationStatus.Fist => false,
                _ => null,
            };
            SyncPlayerAttack();
        }
        else if (status.Attack is AttackState.Shot or AttackState.ShotStarted)
        {
            OnShotReceived((status.ShotPosition.Value, status.ShotDirection.Value));
        }
        if (!IsOutdated(status.Position.Value))
        {
            _reportedPosition = status.Position.Value;
            _lastReportTime = Time.time;
            _hasNewReport = true;
            _hasReportedPosition = true;
            _outdatedReportsEnd = Math.Min(_outdatedReportsEnd, Time.time + MaxOutdatedSeconds);
        }
    }

    protected override void Update()
    {
        if (!IBattleConnection.Live.IsNetwork || !SendsStatus)
        {
            return;
        }
        _timeSinceSend += Time.unscaledDeltaTime;
        if (_hasNewPhysicsStep && HasNewActions)
        {
            (_willSend, _timeSinceSend) = (true, 0);
        }
        else if (_timeSinceSend >= DevConfig.SyncablePlayerStatusNetSyncInterval)
        {
            _timeSinceSend %= DevConfig.SyncablePlayerStatusNetSyncInterval;
            _willSend = true;
        }
    }

    protected override void LateUpdate()
    {
        // Only after a physics step: before it the fighter hasn't moved yet, and on other clients a running fighter would stop again and again.
        if (_willSend && _hasNewPhysicsStep)
        {
            (_willSend, _hasNewPhysicsStep) = (false, false);
            SendStatus();
        }
    }

    protected override void FixedUpdate()
    {
        _hasNewPhysicsStep = true;
        RecordPosition();
        if (!_hasReportedPosition || _hasPhysicsError || !IBattleConnection.Live.IsNetwork || SendsStatus || _fighter.hipRig.isKinematic)
        {
            return;
        }
        var position = MeanPosition;
        var moved = position - _correctedPosition;
        // Statuses arrive unevenly. Until the next one the copy moves on like the original, unless the original has turned back, perhaps in front of a trap.
        var hasTurned = (_fighter.motivationStatus & (moved.z > 0 ? MotivationStatus.GoRSide : MotivationStatus.GoLSide)) != 0;
        var goesOn = !hasTurned && moved.magnitude < MaxStepDistance
            && Time.time - _lastReportTime < (IBattleConnection.Live.IsHost ? MaxPredictionSecondsOnHost : MaxPredictionSeconds);
        if (goesOn && !_hasNewReport)
        {
            _reportedPosition += moved;
        }
        _hasNewReport = false;
        var correction = _reportedPosition - position;
        var minRate = goesOn && !_fighter.flyAble ? 0.5f : 1;
        correction *= Mathf.Clamp01(
            Time.fixedDeltaTime * DevConfig.SyncablePlayerStatusLerpFactor * Mathf.Clamp(correction.magnitude / FullSpeedDistance, minRate, 1));
        if (!correction.IsVaild())
        {
            _hasPhysicsError = true;
            GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_SyncPlayer2);
            return;
        }
        _correctedPosition = position + correction;
        foreach (var body in _bodies)
        {
            body.position += correction;
        }
        // If the weapon stayed behind a wall, it would hold the fighter there.
        if (correction.magnitude > MaxStepDistance && _aggress.attachedArmed?.atached.Alive() is { } weapon)
        {
            weapon.position += correction;
        }
    }

    private void SendStatus()
    {
        var position = MeanPosition;
        if (!position.IsVaild())
        {
            GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_SyncPlayer1);
            return;
        }
        var isLocal = _fighter.IsLocalPlayer;
        var state = DequeueAttack(_aggress.GetAggressStatus());
        var punch = state is not (AttackState.Punch or AttackState.PunchStarted) ? MotivationStatus.Nothing
            : _aggress.IsKick is true ? MotivationStatus.Kick : MotivationStatus.Fist;
        var status = new PlayerStatus(new(position), isLocal ? _fighter.StickY : 1, (byte)(DequeueMoves() | (int)punch), new(_aggress.aim), state,
            new(_sentAttack.Position), new(_sentAttack.Direction));
        if (isLocal)
        {
            IBattleConnection.Live.Send(new LocalPlayerStatus(status));
        }
        else
        {
            IBattleConnection.Live.Send(new BotStatus((byte)id, status));
        }
    }

    /// <summary>Returns the attack to report. A punch waits while there is a shot to report.</summary>
    private AttackState DequeueAttack(bool hasBegun)
    {
        if (_pendingShot is { } shot)
        {
            (_sentAttack, _pendingShot, _attackRepeats) = ((AttackState.Shot, shot.Position, shot.Direction), null, 0);
        }
        else if (_hasPendingPunch)
        {
            (_sentAttack, _hasPendingPunch, _attackRepeats) = ((AttackState.Punch, default, default), false, 0);
        }
        else if (++_attackRepeats > MaxRepeats)
        {
            _sentAttack = (AttackState.None, default, default);
        }
        // Each "Started" value is one below the value without it.
        return hasBegun ? _sentAttack.Code - 1 : _sentAttack.Code;
    }

    /// <summary>The jump that a status reports, unless the copy has already made it. Datagrams may overtake each other.</summary>
    private MotivationStatus TakeNewJump(byte moves)
    {
        var (first, again) = ((MotivationStatus)moves & JumpFlags, (MotivationStatus)(moves >> RepeatedJumpShift) & JumpFlags);
        var isSoon = _fighter.info.timeIntervalForLastJump <= MinActionInterval;
        var isKnown = first != 0 ? _hasJumpedEarly && isSoon : _lastStatusHadJump || isSoon;
        _lastStatusHadJump = (first | again) != 0;
        _hasJumpedEarly = first == 0 && (_hasJumpedEarly || again != 0 && !isKnown);
        return isKnown ? MotivationStatus.Nothing : first | again;
    }

    private byte DequeueMoves()
    {
        _sentMoves = (MotivationStatus)_fighter.PickMotivateType();
        if ((_sentMoves & JumpFlags) != 0)
        {
            (_sentJump, _jumpRepeats) = (_sentMoves & JumpFlags, 0);
            return (byte)_sentMoves;
        }
        var again = ++_jumpRepeats > MaxRepeats ? 0 : (int)_sentJump << RepeatedJumpShift;
        return (byte)((int)_sentMoves | again);
    }

    /// <summary>True for a position from before the fighter was moved: fighters can't get back there that fast.</summary>
    private bool IsOutdated(Vector3 position) =>
        Time.time < _outdatedReportsEnd && Vector3.Distance(position, _positionBeforeMove) + MinOutdatedMargin < Vector3.Distance(position, MeanPosition);

    /// <summary>
    /// Fires a reported shot. Repetitions are recognized by their position, which is never exactly the same for two shots. If the last report was late, the
    /// weapon isn't ready for the next shot yet: that one is fired when it is repeated.
    /// </summary>
    private void OnShotReceived((Vector3 Position, Vector3 Direction) shot)
    {
        if (Array.IndexOf(_receivedShots, shot) >= 0)
        {
            return;
        }
        var ammo = _aggress.bulletNumLeft;
        SyncPlayerAttackShoot(shot.Position, shot.Direction);
        if (_aggress.bulletNumLeft < ammo)
        {
            _receivedShots[_receivedShotCount++ % _receivedShots.Length] = shot;
        }
    }
}
