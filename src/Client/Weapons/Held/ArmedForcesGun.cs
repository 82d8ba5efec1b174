using Client.Player;

namespace Client.Weapons;

/// <summary>A weapon in a character's hand. When it attacks is the character's decision.</summary>
public class ArmedForcesGun : ScriptBehaviour
{
    /// <summary>What the boss holds.</summary>
    public const int Boss3v1WeaponId = 55;

    /// <summary>It shoots; other weapons are swung.</summary>
    public bool isGun;

    /// <summary>Fires for as long as the trigger is held.</summary>
    public bool enableMultiShoot = true;

    /// <summary>Seconds between two attacks.</summary>
    public float timeForCountDown = 0.1f;

    /// <summary>Shots or swings that a fresh one is good for.</summary>
    public int armrNumberOfbulletStartup;

    /// <summary>How strongly it is pulled to where it aims, and turned there.</summary>
    public float holdThisArmerNeededForceForV3Pos;
    public float holdThisArmerNeededForceForV3Rot;

    /// <summary>A swing: its strength, how long it takes, and how the strength changes meanwhile.</summary>
    public float forUseageRangeForceFactor = 0.9999f;
    public float timeForUseageRange;
    public AnimationCurve? splineData;

    public AudioClip[] soundsList = [];

    /// <summary>Which weapon it is, counted from 0.</summary>
    [NotCopied] public int weaponIndex;

    [NotCopied] public Rigidbody? atached;
    [NotCopied] public PlayerRootScript? controller;

    /// <summary>One shot. A shot that another machine reports comes with its place and direction.</summary>
    public void WillAttackThisArmerInterface(bool networkForce, Vector3 shootPosition, Vector3 shootDirection) =>
        WillAttackThisArmer(networkForce, shootPosition, shootDirection);

    public void PlaySoundOneShot() => BattleSound.PlayAny(controller, soundsList);

    /// <summary>It leaves the hand.</summary>
    public virtual void OnDisarm() { }

    protected virtual void WillAttackThisArmer(bool networkForce, Vector3 shootPosition, Vector3 shootDirection) { }

    protected override void Start()
    {
        atached = GetComponent<Rigidbody>();
        controller = transform.root.GetComponent<PlayerRootScript>();
    }
}
