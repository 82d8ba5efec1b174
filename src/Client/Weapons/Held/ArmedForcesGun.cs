using Client.Player;
using Client.Presentation;
using EngineApi.Events;

namespace Client.Weapons;

/// <summary>A weapon in a character's hand. The character decides when it attacks; this class and the weapon's template define what an attack is.</summary>
public partial class ArmedForcesGun : ScriptBehaviour
{
    /// <summary>The boss's weapon.</summary>
    public const int Boss3v1WeaponId = 55;

    /// <summary>True for weapons that shoot; others are swung.</summary>
    public bool isGun;

    /// <summary>Whether it attacks for as long as the trigger is held. Other weapons attack when it is released.</summary>
    public bool enableMultiShoot = true;

    /// <summary>Seconds between two attacks.</summary>
    public float timeForCountDown = 0.1f;

    /// <summary>The number of shots or swings that a new weapon has.</summary>
    public int armrNumberOfbulletStartup;

    /// <summary>The forces that pull the weapon to the aim, and turn it there.</summary>
    public float holdThisArmerNeededForceForV3Pos;
    public float holdThisArmerNeededForceForV3Rot;

    /// <summary>A swing: its strength, how long it takes, and how the strength changes meanwhile.</summary>
    public float forUseageRangeForceFactor = 0.9999f;
    public float timeForUseageRange;
    public AnimationCurve? splineData;

    /// <summary>Degrees above the aim at which a swing begins, and where it ends; between two swings it rests at the first.</summary>
    public float raisedAngle;
    public float swungAngle;

    /// <summary>The projectile.</summary>
    public GameObject? armerAttackBlasticsSimulaterGameobject;

    /// <summary>The recoil on the weapon, and on the fighter who holds it, in units per second.</summary>
    public float forcePushBackToPlayer;
    public float forceAddedToPlayerMainRigidbodyTorso;

    /// <summary>The random variation of the recoil's direction, unless that is fixed. It doesn't affect the shots themselves.</summary>
    public float factorOfBlasted;
    public bool firmShootDirection;

    /// <summary>How much a shot shakes the screen.</summary>
    public float factorOfTouch = 4.3f;

    /// <summary>The flash at the muzzle, and the spent shell.</summary>
    public GameObject? effectLight;
    public GameObject? effectShell;

    /// <summary>Raised whenever the weapon appears, not when it attacks.</summary>
    public EngineEvent actionForAttackNow = new();

    /// <summary>Which weapon it is, counted from 0.</summary>
    [NotCloned] public int weaponIndex;

    /// <summary>The weapon's own body.</summary>
    [NotCloned] public Rigidbody? atached;

    /// <summary>The fighter who holds the weapon.</summary>
    [NotCloned] public PlayerRootScript? controller;

    /// <summary>Moves the fighter forward in a dash at each swing. Null for weapons that don't dash.</summary>
    public PlayerRendererTrailer? trailer { get; private set; }

    /// <summary>The muzzle. A gun without one doesn't shoot.</summary>
    protected Transform? attackTransformFollower { get; private set; }

    /// <summary>Seconds since the last shot.</summary>
    protected float timeForAttack { get; private set; } = 4.91f;

    private ParticleSystem? _shotParticles;
    private KeepsUpright? _model;

    public bool isSwinging => !isGun && controller != null && controller.aggress.timeStampRun < timeForUseageRange;

    /// <summary>Fires a shot.</summary>
    /// <param name="isReportedShot">True for a shot that another client has reported, with its position and direction. Otherwise these are ignored.</param>
    public void WillAttackThisArmerInterface(bool isReportedShot, Vector3 shootPosition, Vector3 shootDirection) =>
        WillAttackThisArmer(isReportedShot, shootPosition, shootDirection);

    /// <summary>Where the weapon points for a given aim.</summary>
    public Vector3 GetHoldDirection(Vector3 aim)
    {
        if (raisedAngle == 0)
        {
            return aim;
        }
        // The swing takes the first half of the time; for the rest the weapon stays where the swing has ended.
        var angle = isSwinging ? Mathf.Lerp(raisedAngle, swungAngle, controller!.aggress.timeStampRun / timeForUseageRange * 2) : raisedAngle;
        return Quaternion.Euler(aim.z > 0 ? -angle : angle, 0, 0) * aim;
    }

    /// <summary>Turns the weapon at once, rolls its model upright, and stops its rotation.</summary>
    internal void PointTo(Quaternion rotation)
    {
        transform.rotation = rotation;
        atached.Alive()?.angularVelocity = Vector3.zero;
        _model.Alive()?.Turn();
    }

    protected virtual void WillAttackThisArmer(bool isReportedShot, Vector3 shootPosition, Vector3 shootDirection)
    {
        if (attackTransformFollower == null || controller == null)
        {
            return;
        }
        timeForAttack = 0;
        if (!isReportedShot || controller.IsControlledHere)
        {
            (shootPosition, shootDirection) = (attackTransformFollower.position, transform.forward);
        }
        DoBullet(shootPosition, shootDirection);
        if (controller.IsControlledHere)
        {
            controller.syncPlayer.AddSendPlayerAttackShoot(shootPosition, shootDirection);
        }
        Recoil(GetRecoilDirection());
        if (_shotParticles != null)
        {
            _shotParticles.Play();
        }
        PlayShotSound();
    }

    /// <summary>Fires a projectile, with a muzzle flash and a spent shell.</summary>
    protected virtual void DoBullet(Vector3 position, Vector3 direction)
    {
        if (armerAttackBlasticsSimulaterGameobject == null)
        {
            return;
        }
        var shot = Instantiate(armerAttackBlasticsSimulaterGameobject, position, Quaternion.LookRotation(transform.forward));
        shot.SetActive(true);
        if (shot.GetComponent<Shot>() is { } projectile)
        {
            Launch(projectile, position, direction);
            ShotEffects.ShowMuzzleFlash(effectLight, attackTransformFollower!);
        }
        else
        {
            // No projectile, but something that acts by itself, like a snake.
            shot.GetComponent<SnakeBulletSpawner>()?.ownner = controller;
            shot.AddComponent<DestroyAfterTime>().time = 1;
            shot.AddComponent<DestroyWhenSceneChanged>();
        }
        ShotEffects.EjectShell(effectShell, transform);
    }

    protected void Launch(Shot projectile, Vector3 position, Vector3 direction)
    {
        projectile.Init(controller!.gameObject, position, direction);
        foreach (var companion in projectile.GetComponentsInChildren<Shot>(true))
        {
            companion.InitInChild(controller);
        }
    }

    protected override void Awake()
    {
        atached = GetComponent<Rigidbody>();
        controller = transform.root.GetComponent<PlayerRootScript>();
        if (atached != null && controller != null)
        {
            // In the owner's own group it doesn't collide with their body.
            atached.collisionGroup = controller.hipRig.collisionGroup;
        }
        _shotParticles = GetComponentInChildren<ParticleSystem>();
        _model = GetComponentInChildren<KeepsUpright>();
        trailer = GetComponent<PlayerRendererTrailer>();
        attackTransformFollower = GetComponentInChildren<TagShoot>()?.transform;
    }

    protected override void OnEnable() => actionForAttackNow.Invoke();

    protected override void Update()
    {
        UpdateLoopSound();
        var previousTime = timeForAttack;
        timeForAttack += Time.deltaTime;
        PlayReadySound(previousTime);
    }

    private Vector3 GetRecoilDirection()
    {
        var recoilDirection = transform.forward;
        if (!firmShootDirection)
        {
            recoilDirection += new Vector3(0, Random.Range(-factorOfBlasted, factorOfBlasted), Random.Range(-factorOfBlasted, factorOfBlasted));
        }
        recoilDirection.x = 0;
        return recoilDirection;
    }

    private void Recoil(Vector3 recoilDirection)
    {
        ScreenShocker.Shake(recoilDirection.normalized * -factorOfTouch);
        atached.Alive()?.AddForce(recoilDirection * -forcePushBackToPlayer, ForceMode.VelocityChange);
        controller!.rigTorso.AddForce(recoilDirection * -forceAddedToPlayerMainRigidbodyTorso, ForceMode.VelocityChange);
        controller.mSkatingWidget.AddImpulse(recoilDirection.z * -forceAddedToPlayerMainRigidbodyTorso);
        // Shooting downwards slows a fall.
        var lift = Math.Clamp(recoilDirection.y * -0.003f * forceAddedToPlayerMainRigidbodyTorso, 0, 100);
        var stand = controller.physics.stand;
        stand.forceForGravitationalEnergy = Math.Max(0, stand.forceForGravitationalEnergy - lift);
    }
}
