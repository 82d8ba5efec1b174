using Client.Core;
using Client.Data;
using Client.Links;
using Wire.Battle;

namespace Client.Player;

/// <summary>On all other machines a fighter's copy does what it is told of its original, drawn towards the place where that is.</summary>
internal sealed class StatusFollower(SyncablePlayer player, PlayerRootScript fighter, Rigidbody[] bodies)
{
    private const MotivationStatus Punches = MotivationStatus.Kick | MotivationStatus.Fist;

    /// <summary>Nobody punches or jumps again so soon, in seconds.</summary>
    private const float RepeatTime = 0.25f;

    /// <summary>Seconds for which a machine may still tell where its fighter was before.</summary>
    private const float LongestEcho = 0.5f;

    /// <summary>The same on the host, who has put them there. After a gap in the line its word arrives long after datagrams get through again.</summary>
    private const float LongestEchoForHost = 12;

    /// <summary>Further than anybody gets in one physics step.</summary>
    private const float Leap = 0.5f;

    /// <summary>Further than anybody runs before others hear that they are back.</summary>
    private const float FarAway = 6;

    /// <summary>Seconds for which a copy goes on as it does when no status comes.</summary>
    private const float LongestGuess = 0.15f;

    /// <summary>The same on the host, where it counts what a copy runs into.</summary>
    private const float LongestGuessOfHost = 0.05f;

    /// <summary>
    /// A copy that is so far off catches up in full haste. Nearer ones take their time: most of that is only the line's unevenness. Not so copies that may
    /// go where their originals don't, and fliers, who only go where they are drawn: nobody tells how they steer.
    /// </summary>
    private const float FarOff = 1;

    private readonly (Vector3, Vector3)[] _heardShots = new (Vector3, Vector3)[4];
    private int _heardShot;

    /// <summary>The last status told of a jump: the next ones tell of the same, and may come long after it.</summary>
    private bool _hasHeardJump;

    /// <summary>The copy has jumped when it was told again: the first word may still come.</summary>
    private bool _isAhead;

    /// <summary>Where the original is; null before it is told.</summary>
    private Vector3? _told;
    private double _toldTime;
    private bool _isToldAnew;
    private Vector3 _drawnTo;
    private Vector3 _left;
    private double _echoEnds;
    private bool _isFatalError;

    /// <summary>The fighter is put somewhere else now: where they are draws them no more, also if their machine puts them there a moment later.</summary>
    public void LeavePlace()
    {
        (_left, _told) = (player.Mean, null);
        _echoEnds = Time.time + (IBattleLink.Live.IsHost && IMatch.Live is not { IsRace: true } ? LongestEchoForHost : LongestEcho);
    }

    /// <summary>Lets go of the last movements and the last place.</summary>
    public void Rest()
    {
        _told = null;
        fighter.AssignMotivationStatus((byte)MotivationStatus.Nothing);
    }

    public void Hear(in PlayerStatus status)
    {
        fighter.physics.stand.JoyStickY = status.StickY;
        // Two may come before one step: the second doesn't take back the first one's jump.
        var waits = fighter.flyAble || fighter.info.isNotAlive ? MotivationStatus.Nothing : fighter.motivationStatus & SyncablePlayer.Jumps;
        fighter.AssignMotivationStatus((byte)((MotivationStatus)status.Move & SyncablePlayer.Ways | waits | NewJump(status.Move)));
        fighter.AssignReFreshRot(status.Aim.Value);
        if (status.Fight is FightCode.PunchBegan || status.Fight is FightCode.Punch && fighter.aggress.sinceAttack > RepeatTime)
        {
            fighter.aggress.IsKick = ((MotivationStatus)status.Move & Punches) switch
            {
                MotivationStatus.Kick => true,
                MotivationStatus.Fist => false,
                _ => null,
            };
            player.SyncPlayerAttack();
        }
        else if (status.Fight is FightCode.Shot or FightCode.ShotBegan)
        {
            HearShot((status.ShotPosition.Value, status.ShotDirection.Value));
        }
        if (!IsEcho(status.Position.Value))
        {
            (_told, _toldTime, _isToldAnew) = (status.Position.Value, Time.time, true);
            _echoEnds = Math.Min(_echoEnds, Time.time + LongestEcho);
        }
    }

    /// <summary>Once in each physics step.</summary>
    public void Step()
    {
        if (_told is not { } told || _isFatalError)
        {
            return;
        }
        var place = player.Mean;
        var went = place - _drawnTo;
        // Statuses come unevenly. Until the next one the original goes on, too, unless it has turned back: that could be before a trap.
        var hasTurned = (fighter.motivationStatus & (went.z > 0 ? MotivationStatus.GoRSide : MotivationStatus.GoLSide)) != 0;
        var goesOn = !hasTurned && went.magnitude < Leap && Time.time - _toldTime < (IBattleLink.Live.IsHost ? LongestGuessOfHost : LongestGuess);
        if (goesOn && !_isToldAnew)
        {
            told += went;
            _told = told;
        }
        _isToldAnew = false;
        var way = told - place;
        var leastHaste = goesOn && !fighter.flyAble ? 0.5f : 1;
        way *= Mathf.Clamp01(Time.fixedDeltaTime * DevConfig.SyncablePlayerStatusLerpFactor * Mathf.Clamp(way.magnitude / FarOff, leastHaste, 1));
        if (!way.IsVaild())
        {
            _isFatalError = true;
            GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_SyncPlayer2);
            return;
        }
        _drawnTo = place + way;
        foreach (var body in bodies)
        {
            body.position += way;
        }
        // Left behind a wall, what they hold would keep them there, too.
        if (way.magnitude > Leap && fighter.aggress.attachedArmed?.atached.Alive() is { } weapon)
        {
            weapon.position += way;
        }
    }

    /// <summary>The jump that a status tells of, unless the copy has made it. Datagrams may overtake each other.</summary>
    private MotivationStatus NewJump(byte moves)
    {
        var (first, again) = ((MotivationStatus)moves & SyncablePlayer.Jumps, (MotivationStatus)(moves >> SyncablePlayer.AgainBits) & SyncablePlayer.Jumps);
        var isSoon = fighter.info.timeIntervalForLastJump <= RepeatTime;
        var isKnown = first != 0 ? _isAhead && isSoon : _hasHeardJump || isSoon;
        _hasHeardJump = (first | again) != 0;
        _isAhead = first == 0 && (_isAhead || again != 0 && !isKnown);
        return isKnown ? MotivationStatus.Nothing : first | again;
    }

    /// <summary>Nobody gets back there so fast.</summary>
    private bool IsEcho(Vector3 place) => Time.time < _echoEnds && Vector3.Distance(place, _left) + FarAway < Vector3.Distance(place, player.Mean);

    /// <summary>
    /// No two shots begin at the same place to the last digit. When news of the last one was late, the weapon isn't ready for the next yet: that one has
    /// its turn when it is told again.
    /// </summary>
    private void HearShot((Vector3 Position, Vector3 Direction) shot)
    {
        if (Array.IndexOf(_heardShots, shot) >= 0)
        {
            return;
        }
        var left = fighter.aggress.bulletNumLeft;
        player.SyncPlayerAttackShoot(shot.Position, shot.Direction);
        if (fighter.aggress.bulletNumLeft < left)
        {
            _heardShots[_heardShot++ % _heardShots.Length] = shot;
        }
    }
}
