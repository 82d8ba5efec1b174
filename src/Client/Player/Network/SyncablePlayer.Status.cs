using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Net;
using Wire.Battle;

namespace Client.Player;

/// <content>
/// The status messages. The client that controls a fighter sends some forty times a second where they are and what they do, and at once when an action begins.
/// On the other clients their copies do the same, and are pulled towards the reported position. Since datagrams get lost, the next two statuses repeat an
/// attack or a jump.
/// </content>
public sealed partial class SyncablePlayer
{
    internal const MotivationStatus Jumps = MotivationStatus.TerrainJump | MotivationStatus.VerticalTerrainJump;
    internal const MotivationStatus Ways = MotivationStatus.GoLSide | MotivationStatus.GoRSide;

    private const MotivationStatus Punches = MotivationStatus.Kick | MotivationStatus.Fist;

    private const int Repeats = 2;

    /// <summary>The shift from the bit of a jump to that of its repetition.</summary>
    private const int AgainBits = 2;

    /// <summary>Seconds within which nobody punches or jumps again.</summary>
    private const float RepeatTime = 0.25f;

    /// <summary>Seconds for which a client may still report where its fighter was before they were moved.</summary>
    private const float LongestEcho = 0.5f;

    /// <summary>The same on the host, which has moved them. After an interruption its message may arrive long after datagrams get through again.</summary>
    private const float LongestEchoForHost = 12;

    /// <summary>Further than anybody gets in one physics step.</summary>
    private const float Leap = 0.5f;

    /// <summary>Further than anybody runs before others hear that they are back.</summary>
    private const float FarAway = 6;

    /// <summary>Seconds that a status takes even on the best connection: it waits to be sent, and then for the next frame.</summary>
    private const float ShortestLag = 0.02f;
    private const float LongestLag = 0.15f;

    /// <summary>Seconds for which a copy continues its movement when no status arrives.</summary>
    private const float LongestGuess = 0.15f;

    /// <summary>The same on the host, where it matters what a copy runs into.</summary>
    private const float LongestGuessOfHost = 0.05f;

    /// <summary>
    /// Copies that are so far from the reported position catch up at full speed. Nearer ones take their time, since most of that is only jitter of the
    /// connection. Exceptions are copies that may be going where their originals don't, and flying ones: their steering isn't reported, so they only go where
    /// they are pulled.
    /// </summary>
    private const float FarOff = 1;

    private readonly (Vector3, Vector3)[] _heardShots = new (Vector3, Vector3)[4];
    private int _heardShot;
    private (AttackState Code, Vector3 Position, Vector3 Direction) _attack = (AttackState.None, default, default);
    private int _repeated;
    private float _sendTime;
    private bool _willSend;
    private bool _hasStepped;
    private MotivationStatus _toldMoves;
    private MotivationStatus _jump;
    private int _jumpRepeated;

    /// <summary>The last status reported a jump. The next ones repeat it, and may arrive much later.</summary>
    private bool _hasHeardJump;

    /// <summary>The copy has jumped because of a repetition: the first report may still arrive.</summary>
    private bool _isAhead;
    private bool _hasSync;
    private bool _isFatalError;
    private Vector3 _told;
    private double _toldTime;
    private bool _isToldAnew;
    private Vector3 _drawnTo;
    private Vector3 _left;
    private double _echoEnds;

    /// <summary>
    /// Seconds by which the actions of remote players are seen later here than on their own clients. Their connections aren't known, and count as fast as this
    /// one.
    /// </summary>
    internal static float LagOfOthers => Math.Min(ShortestLag + (BattleServer.ins?.Ping2 ?? 0) / 1000f, LongestLag);

    internal float Lag => _fighter.IsRunHere ? 0 : LagOfOthers;

    private bool IsSentFromHere => _fighter.IsLocal || _fighter.IsAI && IBattleConnection.Live.IsHost;

    private bool HasNews => _hasPunch || _shot is not null || (_fighter.motivationStatus & ~_toldMoves) != 0;

    internal Vector3 Mean
    {
        get
        {
            var sum = Vector3.zero;
            foreach (var body in _allRigidbody)
            {
                sum += body.position;
            }
            return sum / _allRigidbody.Length;
        }
    }

    /// <summary>
    /// Called when the fighter is moved elsewhere: reported positions no longer pull them back, even if their own client moves them a moment later.
    /// </summary>
    public void ResetPosition()
    {
        (_left, _hasSync) = (Mean, false);
        _echoEnds = Time.time + (IBattleConnection.Live.IsHost && IMatch.Live is not { IsRace: true } ? LongestEchoForHost : LongestEcho);
    }

    /// <summary>False discards the last movements and the last position from the network.</summary>
    public void SetActive(bool act)
    {
        if (!act)
        {
            _hasSync = false;
            _fighter.AssignMotivationStatus((byte)MotivationStatus.Nothing);
        }
    }

    /// <summary>Applies a status from the client that controls the fighter.</summary>
    public void SyncNewPlayerStstus(in PlayerStatus status)
    {
        if (IsSentFromHere)
        {
            return;
        }
        _fighter.physics.stand.JoyStickY = status.StickY;
        if (((MotivationStatus)status.Move & Ways) == 0)
        {
            // They stand on guard again, and can squat.
            _fighter.info.stepStatus = 0;
        }
        // Two statuses may arrive before one physics step: the second mustn't cancel the first one's jump.
        var waits = _fighter.flyAble || _fighter.info.isNotAlive ? MotivationStatus.Nothing : _fighter.motivationStatus & Jumps;
        _fighter.AssignMotivationStatus((byte)((MotivationStatus)status.Move & Ways | waits | NewJump(status.Move)));
        _fighter.AssignReFreshRot(status.Aim.Value);
        if (status.Attack is AttackState.PunchStarted || status.Attack is AttackState.Punch && _aggress.sinceAttack > RepeatTime)
        {
            _aggress.IsKick = ((MotivationStatus)status.Move & Punches) switch
            {
                MotivationStatus.Kick => true,
                MotivationStatus.Fist => false,
                _ => null,
            };
            SyncPlayerAttack();
        }
        else if (status.Attack is AttackState.Shot or AttackState.ShotStarted)
        {
            HearShot((status.ShotPosition.Value, status.ShotDirection.Value));
        }
        if (!IsEcho(status.Position.Value))
        {
            (_told, _toldTime, _isToldAnew, _hasSync) = (status.Position.Value, Time.time, true, true);
            _echoEnds = Math.Min(_echoEnds, Time.time + LongestEcho);
        }
    }

    protected override void Update()
    {
        if (!IBattleConnection.Live.IsNetwork || !IsSentFromHere)
        {
            return;
        }
        _sendTime += Time.unscaledDeltaTime;
        if (_hasStepped && HasNews)
        {
            (_willSend, _sendTime) = (true, 0);
        }
        else if (_sendTime >= DevConfig.SyncablePlayerStatusNetSyncInterval)
        {
            _sendTime %= DevConfig.SyncablePlayerStatusNetSyncInterval;
            _willSend = true;
        }
    }

    protected override void LateUpdate()
    {
        // Only after a physics step: before it nobody has walked, and on other clients a runner would stop again and again.
        if (_willSend && _hasStepped)
        {
            (_willSend, _hasStepped) = (false, false);
            SendStatus();
        }
    }

    protected override void FixedUpdate()
    {
        _hasStepped = true;
        NoteWay();
        if (!_hasSync || _isFatalError || !IBattleConnection.Live.IsNetwork || IsSentFromHere || _fighter.hipRig.isKinematic)
        {
            return;
        }
        var place = Mean;
        var went = place - _drawnTo;
        // Statuses arrive unevenly. Until the next one the copy moves on like the original, unless that has turned back: it may have done so before a trap.
        var hasTurned = (_fighter.motivationStatus & (went.z > 0 ? MotivationStatus.GoRSide : MotivationStatus.GoLSide)) != 0;
        var goesOn = !hasTurned && went.magnitude < Leap && Time.time - _toldTime < (IBattleConnection.Live.IsHost ? LongestGuessOfHost : LongestGuess);
        if (goesOn && !_isToldAnew)
        {
            _told += went;
        }
        _isToldAnew = false;
        var way = _told - place;
        var leastHaste = goesOn && !_fighter.flyAble ? 0.5f : 1;
        way *= Mathf.Clamp01(Time.fixedDeltaTime * DevConfig.SyncablePlayerStatusLerpFactor * Mathf.Clamp(way.magnitude / FarOff, leastHaste, 1));
        if (!way.IsVaild())
        {
            _isFatalError = true;
            GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_SyncPlayer2);
            return;
        }
        _drawnTo = place + way;
        foreach (var body in _allRigidbody)
        {
            body.position += way;
        }
        // If the weapon were left behind a wall, it would keep the fighter there, too.
        if (way.magnitude > Leap && _aggress.attachedArmed?.atached.Alive() is { } weapon)
        {
            weapon.position += way;
        }
    }

    private void SendStatus()
    {
        var place = Mean;
        if (!place.IsVaild())
        {
            GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_SyncPlayer1);
            return;
        }
        var isLocal = _fighter.IsLocal;
        var state = TakeAttack(_aggress.GetAggressStatus());
        var punch = state is not (AttackState.Punch or AttackState.PunchStarted) ? MotivationStatus.Nothing
            : _aggress.IsKick is true ? MotivationStatus.Kick : MotivationStatus.Fist;
        var status = new PlayerStatus(new(place), isLocal ? _fighter.StickY : 1, (byte)(TakeMoves() | (int)punch), new(_aggress.aim), state,
            new(_attack.Position), new(_attack.Direction));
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
    private AttackState TakeAttack(bool hasBegun)
    {
        if (_shot is { } shot)
        {
            (_attack, _shot, _repeated) = ((AttackState.Shot, shot.Position, shot.Direction), null, 0);
        }
        else if (_hasPunch)
        {
            (_attack, _hasPunch, _repeated) = ((AttackState.Punch, default, default), false, 0);
        }
        else if (++_repeated > Repeats)
        {
            _attack = (AttackState.None, default, default);
        }
        return hasBegun ? _attack.Code - 1 : _attack.Code;
    }

    /// <summary>The jump that a status reports, unless the copy has already made it. Datagrams may overtake each other.</summary>
    private MotivationStatus NewJump(byte moves)
    {
        var (first, again) = ((MotivationStatus)moves & Jumps, (MotivationStatus)(moves >> AgainBits) & Jumps);
        var isSoon = _fighter.info.timeIntervalForLastJump <= RepeatTime;
        var isKnown = first != 0 ? _isAhead && isSoon : _hasHeardJump || isSoon;
        _hasHeardJump = (first | again) != 0;
        _isAhead = first == 0 && (_isAhead || again != 0 && !isKnown);
        return isKnown ? MotivationStatus.Nothing : first | again;
    }

    private byte TakeMoves()
    {
        _toldMoves = (MotivationStatus)_fighter.PickMotivateType();
        if ((_toldMoves & Jumps) != 0)
        {
            (_jump, _jumpRepeated) = (_toldMoves & Jumps, 0);
            return (byte)_toldMoves;
        }
        var again = ++_jumpRepeated > Repeats ? 0 : (int)_jump << AgainBits;
        return (byte)((int)_toldMoves | again);
    }

    /// <summary>True for a position from before the fighter was moved: nobody gets back there so fast.</summary>
    private bool IsEcho(Vector3 place) => Time.time < _echoEnds && Vector3.Distance(place, _left) + FarAway < Vector3.Distance(place, Mean);

    /// <summary>
    /// Fires a reported shot. Repetitions are recognised by their position, which is never exactly the same for two shots. If the last report was late, the
    /// weapon isn't ready for the next shot yet: that one is fired when it is repeated.
    /// </summary>
    private void HearShot((Vector3 Position, Vector3 Direction) shot)
    {
        if (Array.IndexOf(_heardShots, shot) >= 0)
        {
            return;
        }
        var left = _aggress.bulletNumLeft;
        SyncPlayerAttackShoot(shot.Position, shot.Direction);
        if (_aggress.bulletNumLeft < left)
        {
            _heardShots[_heardShot++ % _heardShots.Length] = shot;
        }
    }
}
