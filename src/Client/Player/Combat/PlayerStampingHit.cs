using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Multiplayer;
using Client.Presentation;
using Client.Weapons;

namespace Client.Player;

/// <summary>Belongs to a fist, a foot or a weapon, and decides what a punch or a swing hits.</summary>
public sealed class PlayerStampingHit : ScriptBehaviour
{
    private const int ShieldDamage = 30;

    /// <summary>Seconds for which fighters can't attack after they have punched a shield.</summary>
    private const float ShieldRest = 1.5f;

    /// <summary>The lowest speed of a contact that counts as a punch.</summary>
    private const float SlowestHit = 5.001f;

    /// <summary>Seconds from its beginning in which a punch can hit; also the shortest time between two hits.</summary>
    private const float Window = 0.2001f;

    /// <summary>Seconds in which a fist that has hit doesn't hit again.</summary>
    private const float Pause = 0.2f;

    /// <summary>What takes longer than so many seconds is the swing of a heavy weapon.</summary>
    private const float LongestPunch = 1;

    /// <summary>Seconds in which a punch stops one that began later.</summary>
    private const float Fresh = 0.3f;

    /// <summary>Seconds in which it even stops one that began before.</summary>
    private const float JustBegun = 0.05f;

    /// <summary>Seconds of the pause before the next punch that are already over when this one hits.</summary>
    private const float HeadStart = 0.1f;

    /// <summary>Lighter bodies lose most of their speed when hit, so that they fly where the punch goes.</summary>
    private const float HeavyMass = 300;
    private const float SpeedLeft = 0.3f;

    private const float Strength = 5;
    private const float Lift = 0.35f;

    // Impulses of a hit, in multiples of the strength.
    private const float PushOnTouch = 100;
    private const float PushOfHit = 200;
    private const float PushAlong = 100;
    private const float PushBack = 200;
    private const float PushBackByShield = 1000;

    public AudioClip[] soundsList = [];

    public int damage = 10;

    /// <summary>How hard this part pushes.</summary>
    public float added = 1;

    /// <summary>Neither shields nor counter-punches stop it.</summary>
    public bool alwaysIsStamping;

    private PlayerRootScript _fighter = null!;
    private PlayerAggress _aggress = null!;
    private ArmedForcesGun? _weapon;
    private PunchSwing? _swing;
    private double _usedAt;
    private double _beganAt;

    /// <summary>True if the character's last hit on anybody is long enough ago for another one.</summary>
    private bool IsReady => Time.time - _fighter.lastPunchForceTS >= Window;

    /// <summary>Called when the punch begins: everybody can be hit again.</summary>
    public void Stamping()
    {
        _beganAt = Time.time;
        _aggress.HasMetWeapon = false;
        // A copy may punch on while the original has to rest. That mustn't cost shields more.
        _aggress.SparesShields = !_fighter.IsRunHere && _beganAt - _aggress.BlockedAt < ShieldRest;
        _aggress.hasUsedTargetPlayersSet.Clear();
        _aggress.hasUsedTargetRigidbodySet.Clear();
        if (_weapon == null && !DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            // A swung weapon is easy to see without this effect.
            _swing.Alive()?.Show(transform.position, _aggress.aim);
        }
    }

    /// <summary>
    /// Called when the host reports a hit. A punch that missed or was stopped on this client is shown and heard now. If it only hit a weapon, the sound has
    /// been played, and only the sparks are still missing.
    /// </summary>
    internal void HasHit(PlayerRootScript target)
    {
        var isNew = _fighter.lastPunchForceTS < _beganAt;
        if (!isNew && !_aggress.HasMetWeapon || target.rigTorso.GetComponent<RigidbodiesBodyUnit>() is not { } part)
        {
            return;
        }
        _aggress.HasMetWeapon = false;
        part.TakeDamageWithParticlePreShow(damage, target.rigTorso.position, _aggress.aim);
        if (isNew)
        {
            _fighter.lastPunchForceTS = Time.time;
            BattleSound.PlayAny(_fighter, soundsList);
            ShowPunch(target, part, target.rigTorso.position);
            LetFeel(target);
        }
    }

    protected override void Awake()
    {
        _weapon = GetComponent<ArmedForcesGun>();
        if (_weapon == null && ConfigLoader._ConfigGeneral is { } config)
        {
            added *= config.PunchForceFactorDefender;
        }
    }

    protected override void Start()
    {
        _usedAt = Time.time;
        _fighter = GetComponentInParent<PlayerRootScript>()!;
        _aggress = _fighter.aggress;
        _swing = _fighter.GetComponentInChildren<PunchSwing>(true);
    }

    protected override void OnCollisionEnter(Collision collision) => Touch(collision);

    /// <summary>The fist may already have touched the victim when the punch began.</summary>
    protected override void OnCollisionStay(Collision collision) => Touch(collision);

    private void Touch(Collision collision)
    {
        if (!IsPunch(collision) || HurtsThing(collision) || collision.rigidbody is not { } body)
        {
            return;
        }
        var target = body.transform.root.GetComponent<PlayerRootScript>();
        if (target == null ? !_aggress.hasUsedTargetRigidbodySet.Add(body) : !_aggress.hasUsedTargetPlayersSet.Add(target))
        {
            return;
        }
        var isBlocked = target != null && target.playerDefence.isDefence && !alwaysIsStamping;
        if (!isBlocked)
        {
            if (body.mass < HeavyMass)
            {
                body.velocity *= SpeedLeft;
            }
            BodyPush.Impulse(body, _aggress.aim * (Strength * added * PushOnTouch));
        }
        if (target != null && Time.time - _usedAt >= Pause)
        {
            Judge(target, body, collision.GetContact(0).point, isBlocked);
        }
    }

    private bool IsPunch(Collision collision) =>
        // A swung weapon turns about its grip: only its end is fast.
        (collision.relativeVelocity.magnitude >= SlowestHit || _weapon.Alive() is { isSwinging: true })
        && collision.contactCount > 0
        && collision.transform.root != transform.root
        && !_fighter.info.isNotAlive
        // The long swing of a heavy weapon hurts all the way.
        && (_aggress.timeStampHit > LongestPunch ? _aggress.stampUp : _aggress.timeStampRun <= Window);

    /// <summary>True if the punch hit an object that has hit points of its own.</summary>
    private bool HurtsThing(Collision collision)
    {
        if (!IBattleConnection.Live.IsHost || collision.collider.GetComponentFully<DamageTaker>() is not { } thing)
        {
            return false;
        }
        if (!IsReady)
        {
            return true;
        }
        _fighter.lastPunchForceTS = Time.time;
        return thing.TakeDamage(new(DamageTaker.DamageType.Player, damage, _fighter));
    }

    private void Judge(PlayerRootScript target, Rigidbody body, Vector3 point, bool isBlocked)
    {
        var strength = isBlocked ? Strength / 2 : Strength;
        ScreenShocker.Shake(_aggress.aim * (strength * 0.01f));
        var part = body.GetComponent<RigidbodiesBodyUnit>();
        if (isBlocked)
        {
            HitShield(target, part, point);
            _fighter.rigTorso.AddForce(_aggress.aim * (strength * -PushBackByShield), ForceMode.Impulse);
        }
        else if (!alwaysIsStamping && IsCounter(_aggress.timeStampRun + _fighter.syncPlayer.Lag - target.syncPlayer.Lag, target.aggress.timeStampRun))
        {
            _fighter.rigTorso.AddForce(_aggress.aim * (strength * added * -PushBack), ForceMode.Impulse);
        }
        else if (IsReady)
        {
            _fighter.lastPunchForceTS = _usedAt = Time.time;
            if (part is not null)
            {
                HitCharacter(target, part, point);
            }
            _fighter.info.timeForPlayerTouchTerrained = 0;
            _fighter.physics.stand.forceForGravitationalEnergy = 0;
        }
    }

    /// <summary>Of two punches the earlier one wins: true if the opponent's began before mine but is still fresh, or has only just begun.</summary>
    internal static bool IsCounter(float sinceMine, float sinceHis) => sinceHis > sinceMine && sinceHis < Fresh || sinceHis < JustBegun;

    private void HitShield(PlayerRootScript target, RigidbodiesBodyUnit? part, Vector3 point)
    {
        // The attacker's own client decides whether they have to rest: there the fist may have missed the shield.
        if (_fighter.IsRunHere)
        {
            _aggress.sinceAttack = -ShieldRest;
        }
        target.playerDefence.Run();
        if (part is null)
        {
            return;
        }
        if (_aggress.SparesShields || !MayHurt(target))
        {
            target.playerDefence.PlayHit();
            return;
        }
        _aggress.BlockedAt = Time.time;
        part.TakeDamageWithParticlePreShow(damage, point, _aggress.aim);
        target.playerDefence.TakeDamage(ShieldDamage);
        ShowPunch(target, part, point);
    }

    private void HitCharacter(PlayerRootScript target, RigidbodiesBodyUnit part, Vector3 point)
    {
        _aggress.HasMetWeapon = part.IsOnlyHeld;
        BattleSound.PlayAny(_fighter, soundsList);
        if (MayHurt(target))
        {
            part.Hurt(damage, point, _aggress.aim, _fighter);
            ShowPunch(target, part, point);
        }
        LetFeel(target);
        target.physics.stand.forceForGravitationalEnergy = 0;
        _aggress.sinceAttack = HeadStart;
        Lunge.End(_fighter);
        // A little upwards, so that the victim flies and doesn't just slide.
        BodyPush.Impulse(target.rigTorso, (_aggress.aim + Vector3.up * Lift) * (Strength * added * PushOfHit));
        BodyPush.Impulse(_fighter.rigTorso, _aggress.aim * (Strength * PushAlong));
    }

    private void LetFeel(PlayerRootScript target)
    {
        if (_fighter.IsLocal || target.IsLocal)
        {
            SlowMotion.Moment(timeScale: 0.05f, seconds: 0.06f);
            ScreenShocker.Shake(_aggress.aim * (Strength * 0.2f));
        }
    }

    private void ShowPunch(PlayerRootScript target, RigidbodiesBodyUnit part, Vector3 point)
    {
        if (target.aggress.attachedArmed is null)
        {
            part.TakeDamageWithPunchJustShow(point, _aggress.aim, _fighter);
        }
    }

    private bool MayHurt(PlayerRootScript target) => !_fighter.IsSameTeam(target);
}
