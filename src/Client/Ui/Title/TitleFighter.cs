/*
 * Plays one of the title screen's fighters by itself. TitleShow adds it to a new character, which
 * runs Awake, and then sets Seat and GetCrown. From then on FixedUpdate moves the fighter and
 * calls Decide at random intervals, while the show polls MustBeReplaced and destroys the fighter
 * once that is true, which frees its seat.
 */
using Client.Player;

namespace Client.Ui;

/// <summary>A fighter on the title screen. It runs after the crown and, once near, jumps about and strikes towards the crown.</summary>
internal sealed class TitleFighter : ScriptBehaviour
{
    private const float AttackDistance = 2.2f;
    private const float EdgeDistance = 7;
    /// <summary>
    /// The show drops the crown from height 10; until it has come down to 4, fighters wander
    /// instead of gathering beneath it.
    /// </summary>
    private const float MaxCrownHeight = 4;

    /// <summary>Seconds until a beaten fighter is replaced.</summary>
    private const float DownSeconds = 1.5f;

    private PlayerRootScript _fighter = null!;
    private float _secondsToDecision;
    private float _direction;

    /// <summary>The fighter's number, from 1, like that of a player in a match.</summary>
    public int Seat { get; set; }

    /// <summary>
    /// Asked anew at each decision, because the show replaces lost crowns; on null the fighter
    /// wanders.
    /// </summary>
    public Func<Transform?> GetCrown { get; set; } = static () => null;

    public bool MustBeReplaced(float minHeight) => _fighter.hipRig.position.y < minHeight || _fighter.health.timeForDeath > DownSeconds;

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        _fighter.IsAI = true;
    }

    protected override void FixedUpdate()
    {
        // The countdown stands still too while the fighter is down.
        if (_fighter.info.isNotAlive || _fighter.physics.posture.isLimp)
        {
            return;
        }
        _secondsToDecision -= Time.deltaTime;
        if (_secondsToDecision < 0)
        {
            _secondsToDecision = Random.Range(0.25f, 0.9f);
            Decide();
        }
        var position = _fighter.hipRig.position.z;
        _direction = MathF.Abs(position) > EdgeDistance ? -MathF.Sign(position) : _direction;
        if (_direction != 0)
        {
            _fighter.Move(_direction);
        }
    }

    private void Decide()
    {
        var crown = GetCrown();
        if (crown == null || crown.position.y > MaxCrownHeight)
        {
            _direction = Random.Range(-1, 2);
            return;
        }
        var distance = crown.position.z - _fighter.hipRig.position.z;
        // With the crown at 3, a fighter at 0 runs in direction 1; at 1 the distance is 2, so it
        // moves at random and may attack.
        var isNear = MathF.Abs(distance) < AttackDistance;
        _direction = isNear ? Random.Range(-1, 2) : MathF.Sign(distance);
        if (Random.value < (isNear ? 0.4f : 0.15f))
        {
            _fighter.Jump(isForced: false, asWallJump: false);
        }
        if (isNear && Random.value < 0.5f)
        {
            _fighter.aimTargetTransform!.rotation = Aiming.FromDirection(-distance, crown.position.y - _fighter.hipRig.position.y);
            _fighter.aggress.Attack();
        }
    }
}
