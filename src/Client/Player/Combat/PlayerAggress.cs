using Client.Data;
using Client.Multiplayer;

namespace Client.Player;

/// <summary>Decides when a character attacks, and whether by a shot, a swing, a punch or a kick.</summary>
public sealed partial class PlayerAggress : ScriptBehaviour
{
    /// <summary>Seconds off the ground after which a fighter kicks instead of punching. Fighters who have just jumped also kick.</summary>
    private const float MinAirTimeForKick = 0.3f;
    private const float KickTimeAfterJump = 0.4f;

    /// <summary>Seconds after which the host's report of a hit no longer refers to the latest punch.</summary>
    private const float MaxHitReportDelay = 0.4f;

    /// <summary>Seconds by which that report may precede the punch itself: a fist that already touches its victim hits at once.</summary>
    private const float MaxHitReportLead = 0.1f;

    /// <summary>Played when a punch, kick or swing begins to push.</summary>
    public AudioClip[] stampClips = [];

    /// <summary>The force on a fist over the time of a punch, 0 to 1, as a factor of <see cref="stampingHitStrength"/>.</summary>
    public AnimationCurve stampHitSpline = AnimationCurve.Constant(0);
    public float stampingHitStrength = 100000;

    /// <summary>Seconds that a punch takes.</summary>
    public float timeStampHit = 0.15f;

    /// <summary>Seconds of a second cooldown between punches, besides that of <see cref="sinceAttack"/>; 0 for none.</summary>
    public float stampHitTimeAdded;

    /// <summary>Seconds since the last attack. It starts above 0 after a hit, and below 0 after a blocked punch.</summary>
    [NotCloned] public float sinceAttack;

    /// <summary>Seconds since the last punch or swing began to push.</summary>
    [NotCloned] public float timeStampRun = 1;

    /// <summary>Above 0 once the cooldown of <see cref="stampHitTimeAdded"/> is over.</summary>
    [NotCloned] public float timeStampingHitLeft;

    /// <summary>True from the first punch or swing on.</summary>
    [NotCloned] public bool stampUp;

    /// <summary>When the fighter last damaged a shield on this client.</summary>
    internal double LastShieldHitTime { get; set; } = double.NegativeInfinity;

    /// <summary>True if the current punch doesn't damage shields, since it comes too soon after one that did.</summary>
    internal bool IsHarmlessToShields { get; set; }

    /// <summary>Whether the latest punch is a kick. For remote players' fighters: whether the next one is, by their client's report; null if unknown.</summary>
    internal bool? IsKick { get; set; }

    private readonly List<DoPunchProcessor> _dopunch = [];
    private PlayerRootScript _fighter = null!;
    private Rigidbody? _leftShin;
    private PlayerStampingHit? _hitDetector;
    private (PlayerRootScript? Target, int Damage, double Time) _earlyHitReport;
    private bool _usesLeftFist;
    private bool _hasAttacked;
    private (Vector3 Position, Vector3 Direction) _remoteShot;

    /// <summary>The fighter's aim: attacks go in its forward direction, and weapons are held at its position.</summary>
    [NotCloned] public Transform? miaTargetTransform { get; private set; }

    /// <summary>The objects other than fighters that the current punch has hit: each is hit only once.</summary>
    internal HashSet<Rigidbody> hasUsedTargetRigidbodySet { get; } = [];

    internal HashSet<PlayerRootScript> hasUsedTargetPlayersSet { get; } = [];

    /// <summary>The current punch has only hit its victim's weapon.</summary>
    internal bool HasOnlyHitWeapon { get; set; }

    internal Vector3 aim => miaTargetTransform == null ? Vector3.forward : miaTargetTransform.forward;

    /// <summary>True if an attack has begun since the last call.</summary>
    public bool GetAggressStatus()
    {
        var began = _hasAttacked;
        _hasAttacked = false;
        return began;
    }

    public void Attack()
    {
        var shootStatus = 1;
        Attack(ref shootStatus);
    }

    /// <summary>Attacks once if the fighter is ready; the status becomes 0 if it was a shot.</summary>
    public void Attack(ref int shootStatus)
    {
        if (attachedArmed is { } weapon ? UseWeapon(weapon, ref shootStatus) : Punch())
        {
            SendMeleeAttack();
        }
    }

    /// <summary>Fires a shot that another client has reported. For the local player's own fighter, or without a weapon, it only logs a warning.</summary>
    public void SyncAttackShoot(Vector3 position, Vector3 direction)
    {
        if (_fighter.IsLocalPlayer || attachedArmed is not { } weapon)
        {
            Debug.LogWarning(" recv fire pack but there has no weapon");
            return;
        }
        _remoteShot = (position, direction);
        AttackTowards(direction, weapon);
    }

    /// <summary>Called when the trigger is released. An automatic weapon attacks then, so that even a short tap fires a shot.</summary>
    public void FirePressUp()
    {
        if (attachedArmed is { enableMultiShoot: true } weapon)
        {
            AttackTowards(aim, weapon);
        }
    }

    /// <summary>Pushes a body towards the aim for a while, and the torso a little.</summary>
    /// <param name="requiresBody">Whether it ends when the body is gone; otherwise the torso is still pushed.</param>
    public void DoStamping(Rigidbody? rig, float multiplier, float duration, AnimationCurve curve, bool requiresBody)
    {
        var punch = DoPunchProcessor.Alloc();
        punch.DoPunch(this, rig, multiplier, duration, curve, requiresBody);
        _dopunch.Add(punch);
    }

    /// <summary>Punches with the other fist than before, or kicks if the fighter is in the air.</summary>
    public void Stamping()
    {
        // On this client, a remote player's fighter may touch the ground a moment longer than on their own.
        var kicks = _fighter.IsControlledHere ? IsInAir() : IsKick ?? IsInAir();
        IsKick = kicks;
        var limb = kicks ? _leftShin : _usesLeftFist ? _fighter.rigidbodyLeftHand : _fighter.rigidbodyRightHand;
        _usesLeftFist ^= !kicks;
        DoStamping(limb, 3, timeStampHit, stampHitSpline, requiresBody: false);
        Lunge.Apply(_fighter, aim, kicks);
    }

    /// <summary>Once in each physics step.</summary>
    internal void Tick(float dt)
    {
        if (_fighter.aimTargetTransform != null)
        {
            _fighter.aimTargetTransform.position = _fighter.rigTorso.position;
        }
        if (_fighter.IsLocalPlayer && !_fighter.info.isNotAlive)
        {
            UpdateTrigger(_fighter.playerOpt.fire, dt);
        }
        if (_fighter.info.timeForPlayerDropFromSky >= 0)
        {
            sinceAttack += dt;
            timeStampRun += dt;
            timeStampingHitLeft += dt;
            UpdateHeldWeapon(dt);
        }
        UpdatePunches(dt);
    }

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        _leftShin = GetComponentInChildren<TagPlayerLeftKnee>(true)?.GetComponent<Rigidbody>();
        miaTargetTransform = GetComponentInChildren<TagPlayerAim>(true)?.transform;
        _weaponParent = GetComponentInChildren<TagPlayerWeapons>(true)?.transform;
        if (ConfigLoader._ConfigGeneral is { } config)
        {
            stampHitTimeAdded = config.PunchCd;
            stampingHitStrength *= config.PunchForceFactorAttacter;
        }
    }

    protected override void OnDestroy()
    {
        _dopunch.ForEach(DoPunchProcessor.Recycle);
        _dopunch.Clear();
    }

    /// <summary>Reads the trigger: fists and automatic weapons attack while it is held, all others when it is released.</summary>
    private void UpdateTrigger(Trigger fire, float dt)
    {
        fire.Run(dt);
        var held = fire.HeldTime;
        if (attachedArmed is not { } weapon)
        {
            if (fire.IsDown ? held > 0.1f : held > 0)
            {
                Attack();
                fire.ResetHeldTime();
            }
        }
        else if (!weapon.enableMultiShoot)
        {
            // A click that comes a little too early waits until the weapon is ready.
            if (!fire.IsDown && held > 0 && (IsReady(weapon) || !fire.WasJustReleased))
            {
                AttackTowards(aim, weapon);
                fire.ResetHeldTime();
            }
        }
        else if (!fire.IsDown)
        {
            // Once the fighter has lost the weapon, the rest of a burst would count as a punch.
            fire.ResetHeldTime();
        }
        else if (held > 0.5f)
        {
            if (bulletNumLeft > 0)
            {
                AttackTowards(aim, weapon);
            }
            else
            {
                DropEmptyWeapon(dt);
            }
        }
    }

    private bool IsInAir()
    {
        var factor = _fighter.IsLocalPlayer ? 0.8f : 1;
        var info = _fighter.info;
        return !info.isDroppingIn
            && (info.timeForPlayerTouchTerrained > MinAirTimeForKick * factor || info.timeIntervalForLastJump < KickTimeAfterJump * factor);
    }

    private bool Punch()
    {
        if (sinceAttack <= (_fighter.IsControlledHere ? 0.3f : 0.1f) || timeStampingHitLeft <= 0)
        {
            return false;
        }
        _hasAttacked = true;
        Stamping();
        sinceAttack = 0;
        timeStampingHitLeft = -stampHitTimeAdded;
        return true;
    }

    internal void OnPunchStarted(PlayerStampingHit? hitDetector)
    {
        BattleSound.PlayActionSound(_fighter, stampClips);
        timeStampRun = 0;
        stampUp = true;
        if (hitDetector != null)
        {
            _hitDetector = hitDetector;
            hitDetector.Stamping();
            if (_earlyHitReport is ({ } target, var damage, var time) && Time.time - time < MaxHitReportLead)
            {
                OnDamageReported(target, damage);
            }
            _earlyHitReport = default;
        }
    }

    /// <summary>Called when the host reports how much damage this fighter has done to another one.</summary>
    internal void OnDamageReported(PlayerRootScript target, int damage)
    {
        if (timeStampRun < MaxHitReportDelay && _hitDetector.Alive() is { } hitDetector && hitDetector.damage == damage)
        {
            hitDetector.OnHitReported(target);
        }
        else
        {
            _earlyHitReport = (target, damage, Time.time);
        }
    }

    internal void PushTorso(Vector3 acceleration) => _fighter.rigTorso.AddForce(acceleration, ForceMode.Acceleration);

    private void SendMeleeAttack()
    {
        if (_fighter.IsControlledHere && attachedArmed is not { isGun: true } && IBattleConnection.Live.IsNetwork)
        {
            _fighter.syncPlayer.QueuePunch();
        }
    }

    private void UpdatePunches(float dt)
    {
        for (var i = 0; i < _dopunch.Count; i++)
        {
            var punch = _dopunch[i];
            try
            {
                punch.Step(dt);
            }
            catch (Exception e)
            {
                Debug.LogException(e, this);
                punch.IsRunning = false;
            }
            if (!punch.IsRunning)
            {
                if (punch.IsPunchingWith(_leftShin))
                {
                    _fighter.physics.posture.OnKickEnded();
                }
                _dopunch.RemoveAt(i--);
                DoPunchProcessor.Recycle(punch);
            }
        }
    }
}
