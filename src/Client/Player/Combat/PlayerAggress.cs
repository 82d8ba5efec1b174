using Client.Data;
using Client.Links;

namespace Client.Player;

/// <summary>A character's attacks: when one comes, and whether it is a shot, a swing, a punch or a stamp.</summary>
public sealed partial class PlayerAggress : ScriptBehaviour
{
    /// <summary>Somebody who has just jumped, or has left the ground for so long, kicks instead of punching.</summary>
    private const float LongestInAir = 0.3f;
    private const float ShortestAfterJump = 0.4f;

    /// <summary>Seconds after which the host's word of a hit is no longer about the latest punch.</summary>
    private const float LongestNews = 0.4f;

    /// <summary>Seconds that it may come before the punch itself: a fist that lies on its victim hits at once.</summary>
    private const float LongestAhead = 0.1f;

    /// <summary>Played when a fist flies.</summary>
    public AudioClip[] stampClips = [];

    /// <summary>The force on a fist over the time of a punch, 0 to 1.</summary>
    public AnimationCurve stampHitSpline = AnimationCurve.Constant(0);
    public float stampingHitStrength = 100000;

    /// <summary>Seconds that a punch takes.</summary>
    public float timeStampHit = 0.15f;

    /// <summary>Seconds between two punches.</summary>
    public float stampHitTimeAdded;

    /// <summary>Seconds since the last attack; below 0 after one that was blocked.</summary>
    [NotCopied] public float sinceAttack;

    /// <summary>Seconds since the last punch began to push.</summary>
    [NotCopied] public float timeStampRun = 1;

    /// <summary>The fighter may punch again when it is above 0.</summary>
    [NotCopied] public float timeStampingHitLeft;

    /// <summary>The fighter has punched at all.</summary>
    [NotCopied] public bool stampUp;

    /// <summary>When the fighter last hurt a shield here.</summary>
    internal double BlockedAt { get; set; } = double.NegativeInfinity;

    /// <summary>The present punch comes too soon after one that has hurt a shield.</summary>
    internal bool SparesShields { get; set; }

    /// <summary>The latest punch is a kick. Of a copy's next one its own machine tells it; null when that doesn't say.</summary>
    internal bool? IsKick { get; set; }

    private readonly List<DoPunchProcessor> _dopunch = [];
    private PlayerRootScript _fighter = null!;
    private Rigidbody? _bodyLFoot;
    private PlayerStampingHit? _fist;
    private (PlayerRootScript? Target, int Damage, double Time) _hurtAhead;
    private bool _justTarget;
    private bool _hasAttacked;
    private (Vector3 Position, Vector3 Direction) _netShot;

    /// <summary>Where the fighter aims: its forward is the way of the attacks, its place that of the weapon.</summary>
    [NotCopied] public Transform? miaTargetTransform { get; private set; }

    /// <summary>Everybody is hit once by each punch.</summary>
    internal HashSet<Rigidbody> hasUsedTargetRigidbodySet { get; } = [];

    internal HashSet<PlayerRootScript> hasUsedTargetPlayersSet { get; } = [];

    /// <summary>The present punch has only met what its victim holds.</summary>
    internal bool HasMetWeapon { get; set; }

    internal Vector3 aim => miaTargetTransform == null ? Vector3.forward : miaTargetTransform.forward;

    /// <summary>An attack began since the last call.</summary>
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

    /// <summary>One attack, if the fighter is ready for it; the status becomes 0 when it was a shot.</summary>
    public void Attack(ref int shootStatus)
    {
        if (attachedArmed is { } weapon ? UseWeapon(weapon, ref shootStatus) : Punch())
        {
            TellOthers();
        }
    }

    /// <summary>A shot that another machine reports.</summary>
    public void SyncAttackShoot(Vector3 position, Vector3 direction)
    {
        if (_fighter.IsLocal || attachedArmed is not { } weapon)
        {
            Debug.LogWarning(" recv fire pack but there has no weapon");
            return;
        }
        _netShot = (position, direction);
        AttackTo(direction, weapon);
    }

    /// <summary>The trigger was let go.</summary>
    public void FirePressUp()
    {
        if (attachedArmed is { enableMultiShoot: true } weapon)
        {
            AttackTo(aim, weapon);
        }
    }

    /// <summary>Drives a body along the aim for a while. An ending body ends it, if that is checked.</summary>
    public void DoStamping(Rigidbody? rig, float multiplier, float timeToPunch, AnimationCurve curve, bool check_rig_alive)
    {
        var punch = DoPunchProcessor.Alloc();
        punch.DoPunch(this, rig, multiplier, timeToPunch, curve, check_rig_alive);
        _dopunch.Add(punch);
    }

    /// <summary>A punch with the next fist, or in the air a kick.</summary>
    public void Stamping()
    {
        // A copy may touch the ground a moment longer than its original.
        var kicks = _fighter.IsRunHere ? IsInAir() : IsKick ?? IsInAir();
        IsKick = kicks;
        var limb = kicks ? _bodyLFoot : _justTarget ? _fighter.rigidbodyLeftHand : _fighter.rigidbodyRightHand;
        _justTarget ^= !kicks;
        DoStamping(limb, 3, timeStampHit, stampHitSpline, false);
        Lunge.Begin(_fighter, aim, kicks);
    }

    /// <summary>Once in each physics step.</summary>
    internal void Tick(float dt)
    {
        if (_fighter.aimTargetTransform != null)
        {
            _fighter.aimTargetTransform.position = _fighter.rigTorso.position;
        }
        if (_fighter.IsLocal && !_fighter.info.isNotAlive)
        {
            Obey(_fighter.playerOpt.fire, dt);
        }
        if (_fighter.info.timeForPlayerDropFromSky >= 0)
        {
            sinceAttack += dt;
            timeStampRun += dt;
            timeStampingHitLeft += dt;
            HoldWeapon(dt);
        }
        RunPunches(dt);
    }

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        _bodyLFoot = GetComponentInChildren<TagPlayerLeftKnee>(true)?.GetComponent<Rigidbody>();
        miaTargetTransform = GetComponentInChildren<TagPlayerAim>(true)?.transform;
        _weaponPlace = GetComponentInChildren<TagPlayerWeapons>(true)?.transform;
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

    /// <summary>Fists and automatic weapons go on while the trigger is held, all others wait until it is let go.</summary>
    private void Obey(Trigger fire, float dt)
    {
        fire.Run(dt);
        var held = fire.DragTime;
        if (attachedArmed is not { } weapon)
        {
            if (fire.IsDown ? held > 0.1f : held > 0)
            {
                Attack();
                fire.ResetDragTime();
            }
        }
        else if (!weapon.enableMultiShoot)
        {
            // Nobody clicks in the very moment in which a weapon is ready again.
            if (!fire.IsDown && held > 0 && (IsReady(weapon) || !fire.CanWait))
            {
                AttackTo(aim, weapon);
                fire.ResetDragTime();
            }
        }
        else if (!fire.IsDown)
        {
            // Once the weapon is gone, what is left of a burst would count as a punch.
            fire.ResetDragTime();
        }
        else if (held > 0.5f)
        {
            if (bulletNumLeft > 0)
            {
                AttackTo(aim, weapon);
            }
            else
            {
                FireEmptyWeapon(dt);
            }
        }
    }

    private bool IsInAir()
    {
        var ease = _fighter.IsLocal ? 0.8f : 1;
        var info = _fighter.info;
        return !info.isArriving && (info.timeForPlayerTouchTerrained > LongestInAir * ease || info.timeIntervalForLastJump < ShortestAfterJump * ease);
    }

    private bool Punch()
    {
        if (sinceAttack <= (_fighter.IsRunHere ? 0.3f : 0.1f) || timeStampingHitLeft <= 0)
        {
            return false;
        }
        _hasAttacked = true;
        Stamping();
        sinceAttack = 0;
        timeStampingHitLeft = -stampHitTimeAdded;
        return true;
    }

    internal void PunchBegins(PlayerStampingHit? fist)
    {
        BattleSound.PlayDeed(_fighter, stampClips);
        timeStampRun = 0;
        stampUp = true;
        if (fist != null)
        {
            _fist = fist;
            fist.Stamping();
            if (_hurtAhead is ({ } target, var damage, var time) && Time.time - time < LongestAhead)
            {
                HasHurt(target, damage);
            }
            _hurtAhead = default;
        }
    }

    /// <summary>The host says that somebody has lost so much by this fighter.</summary>
    internal void HasHurt(PlayerRootScript target, int damage)
    {
        if (timeStampRun < LongestNews && _fist.Alive() is { } fist && fist.damage == damage)
        {
            fist.HasHit(target);
        }
        else
        {
            _hurtAhead = (target, damage, Time.time);
        }
    }

    internal void PushTorso(Vector3 acceleration) => _fighter.rigTorso.AddForce(acceleration, ForceMode.Acceleration);

    private void TellOthers()
    {
        if (_fighter.IsRunHere && attachedArmed is not { isGun: true } && IBattleLink.Live.IsNetwork)
        {
            _fighter.syncPlayer.NotePunch();
        }
    }

    private void RunPunches(float dt)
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
                if (punch.Drives(_bodyLFoot))
                {
                    _fighter.physics.posture.EndKick();
                }
                _dopunch.RemoveAt(i--);
                DoPunchProcessor.Recycle(punch);
            }
        }
    }
}
