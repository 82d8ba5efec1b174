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

    /// <summary>Seconds from a punch on a shield until the attacker's usual cooldown begins.</summary>
    private const float ShieldHitCooldown = 1.5f;

    /// <summary>The lowest speed of a contact that counts as a punch.</summary>
    private const float MinHitSpeed = 5.001f;

    /// <summary>Seconds from its beginning in which a punch can hit; also the shortest time between two hits by the same fighter, except on shields.</summary>
    private const float HitWindow = 0.2001f;

    /// <summary>Seconds in which a fist that has hit doesn't hit again.</summary>
    private const float HitInterval = 0.2f;

    /// <summary>Fighters whose punches take longer than this many seconds can hit at any time, not only in the <see cref="HitWindow"/>.</summary>
    private const float SlowPunchThreshold = 1;

    /// <summary>Seconds in which a punch stops one that began later.</summary>
    private const float CounterWindow = 0.3f;

    /// <summary>Seconds in which a punch even stops one that began earlier.</summary>
    private const float SimultaneousWindow = 0.05f;

    /// <summary>A hit restarts the cooldown before the next punch, with this many seconds of it already over.</summary>
    private const float CooldownProgressAfterHit = 0.1f;

    /// <summary>Lighter bodies lose most of their speed when hit, so that they fly where the punch goes.</summary>
    private const float HeavyMass = 300;
    private const float RemainingSpeed = 0.3f;

    private const float Strength = 5;
    private const float LiftFactor = 0.35f;

    // Impulses of a hit, in multiples of the strength.
    private const float TouchPush = 100;
    private const float HitPush = 200;
    private const float AttackerPush = 100;
    private const float CounteredPushBack = 200;
    private const float ShieldPushBack = 1000;

    public AudioClip[] soundsList = [];

    public int damage = 10;

    /// <summary>A factor on the force with which this part pushes.</summary>
    public float added = 1;

    /// <summary>Neither shields nor counter-punches stop it.</summary>
    public bool alwaysIsStamping;

    private PlayerRootScript _fighter = null!;
    private PlayerAggress _aggress = null!;
    private ArmedForcesGun? _weapon;
    private PunchArc? _arc;
    private double _lastHitTime;
    private double _punchStart;

    /// <summary>True if the character's last hit is long enough ago for another one.</summary>
    private bool IsReady => Time.time - _fighter.lastPunchForceTS >= HitWindow;

    /// <summary>Called when a punch begins: it can hit everybody, even those whom the last one has hit.</summary>
    public void Stamping()
    {
        _punchStart = Time.time;
        _aggress.HasOnlyHitWeapon = false;
        // On another player's own client the fist may have missed the shield, so that they go on punching. Shields mustn't suffer from that.
        _aggress.IsHarmlessToShields = !_fighter.IsControlledHere && _punchStart - _aggress.LastShieldHitTime < ShieldHitCooldown;
        _aggress.hasUsedTargetPlayersSet.Clear();
        _aggress.hasUsedTargetRigidbodySet.Clear();
        if (_weapon == null && !DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            // A swung weapon is easy to see without this effect.
            _arc.Alive()?.Show(transform.position, _aggress.aim);
        }
    }

    /// <summary>
    /// Called when the host reports a hit. A punch that missed or was stopped on this client is shown and heard now. If it only hit a weapon, the sound has
    /// been played, and only the sparks are still missing.
    /// </summary>
    internal void OnHitReported(PlayerRootScript target)
    {
        var isNew = _fighter.lastPunchForceTS < _punchStart;
        if (!isNew && !_aggress.HasOnlyHitWeapon || target.rigTorso.GetComponent<RigidbodiesBodyUnit>() is not { } part)
        {
            return;
        }
        _aggress.HasOnlyHitWeapon = false;
        part.TakeDamageWithParticlePreShow(damage, target.rigTorso.position, _aggress.aim);
        if (isNew)
        {
            _fighter.lastPunchForceTS = Time.time;
            BattleSound.PlayRandom(_fighter, soundsList);
            ShowPunch(target, part, target.rigTorso.position);
            PlayHitStop(target);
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
        _lastHitTime = Time.time;
        _fighter = GetComponentInParent<PlayerRootScript>()!;
        _aggress = _fighter.aggress;
        _arc = _fighter.GetComponentInChildren<PunchArc>(true);
    }

    protected override void OnCollisionEnter(Collision collision) => HandleContact(collision);

    /// <summary>The fist may already have touched the victim when the punch began.</summary>
    protected override void OnCollisionStay(Collision collision) => HandleContact(collision);

    private void HandleContact(Collision collision)
    {
        if (!IsPunch(collision) || TryDamageObject(collision) || collision.rigidbody is not { } body)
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
                body.velocity *= RemainingSpeed;
            }
            BodyPush.AddImpulse(body, _aggress.aim * (Strength * added * TouchPush));
        }
        if (target != null && Time.time - _lastHitTime >= HitInterval)
        {
            ResolveHit(target, body, collision.GetContact(0).point, isBlocked);
        }
    }

    private bool IsPunch(Collision collision) =>
        // A swung weapon turns about its grip: only its end is fast.
        (collision.relativeVelocity.magnitude >= MinHitSpeed || _weapon.Alive() is { isSwinging: true })
        && collision.contactCount > 0
        && collision.transform.root != transform.root
        && !_fighter.info.isNotAlive
        // timeStampHit is how long punches take, timeStampRun the time since the last one began. From the first punch on, stampUp stays true.
        && (_aggress.timeStampHit > SlowPunchThreshold ? _aggress.stampUp : _aggress.timeStampRun <= HitWindow);

    /// <summary>On the host: damages an object that has hit points of its own, and returns true if the punch hit one.</summary>
    private bool TryDamageObject(Collision collision)
    {
        if (!IBattleConnection.Live.IsHost || collision.collider.GetComponentFully<DamageTaker>() is not { } damageable)
        {
            return false;
        }
        if (!IsReady)
        {
            return true;
        }
        _fighter.lastPunchForceTS = Time.time;
        return damageable.TakeDamage(new(DamageTaker.DamageType.Player, damage, _fighter));
    }

    private void ResolveHit(PlayerRootScript target, Rigidbody body, Vector3 point, bool isBlocked)
    {
        var strength = isBlocked ? Strength / 2 : Strength;
        ScreenShocker.Shake(_aggress.aim * (strength * 0.01f));
        var part = body.GetComponent<RigidbodiesBodyUnit>();
        if (isBlocked)
        {
            HitShield(target, part, point);
            _fighter.rigTorso.AddForce(_aggress.aim * (strength * -ShieldPushBack), ForceMode.Impulse);
        }
        else if (!alwaysIsStamping && IsCountered(_aggress.timeStampRun + _fighter.syncPlayer.Lag - target.syncPlayer.Lag, target.aggress.timeStampRun))
        {
            _fighter.rigTorso.AddForce(_aggress.aim * (strength * added * -CounteredPushBack), ForceMode.Impulse);
        }
        else if (IsReady)
        {
            _fighter.lastPunchForceTS = _lastHitTime = Time.time;
            if (part is not null)
            {
                HitCharacter(target, part, point);
            }
            _fighter.info.timeForPlayerTouchTerrained = 0;
            // The extra gravity, which grows in the air.
            _fighter.physics.stand.forceForGravitationalEnergy = 0;
        }
    }

    /// <summary>Of two punches the earlier one wins: true if the opponent's began before one's own but is still fresh, or has only just begun.</summary>
    internal static bool IsCountered(float sinceOwn, float sinceOpponents) =>
        sinceOpponents > sinceOwn && sinceOpponents < CounterWindow || sinceOpponents < SimultaneousWindow;

    /// <summary>Plays the sound of a blocked punch, and damages at most the shield: the fighter behind it only shows sparks.</summary>
    private void HitShield(PlayerRootScript target, RigidbodiesBodyUnit? part, Vector3 point)
    {
        // The attacker's own client decides whether their cooldown gets longer: there the fist may have missed the shield.
        if (_fighter.IsControlledHere)
        {
            _aggress.sinceAttack = -ShieldHitCooldown;
        }
        target.playerDefence.Run();
        if (part is null)
        {
            return;
        }
        if (_aggress.IsHarmlessToShields || !CanHurt(target))
        {
            target.playerDefence.PlayHit();
            return;
        }
        _aggress.LastShieldHitTime = Time.time;
        part.TakeDamageWithParticlePreShow(damage, point, _aggress.aim);
        target.playerDefence.TakeDamage(ShieldDamage);
        ShowPunch(target, part, point);
    }

    private void HitCharacter(PlayerRootScript target, RigidbodiesBodyUnit part, Vector3 point)
    {
        _aggress.HasOnlyHitWeapon = part.IsHeldWeapon;
        BattleSound.PlayRandom(_fighter, soundsList);
        if (CanHurt(target))
        {
            part.Hurt(damage, point, _aggress.aim, _fighter);
            ShowPunch(target, part, point);
        }
        PlayHitStop(target);
        target.physics.stand.forceForGravitationalEnergy = 0;
        _aggress.sinceAttack = CooldownProgressAfterHit;
        Lunge.End(_fighter);
        // A little upwards, so that the victim flies and doesn't just slide.
        BodyPush.AddImpulse(target.rigTorso, (_aggress.aim + Vector3.up * LiftFactor) * (Strength * added * HitPush));
        BodyPush.AddImpulse(_fighter.rigTorso, _aggress.aim * (Strength * AttackerPush));
    }

    private void PlayHitStop(PlayerRootScript target)
    {
        if (_fighter.IsLocalPlayer || target.IsLocalPlayer)
        {
            SlowMotion.Run(timeScale: 0.05f, seconds: 0.06f);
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

    private bool CanHurt(PlayerRootScript target) => !_fighter.IsSameTeam(target);
}
