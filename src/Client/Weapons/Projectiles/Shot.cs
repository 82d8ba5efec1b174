using Client.Data;
using Client.Player;

namespace Client.Weapons;

/// <summary>The base of projectiles and beams: a position, a direction and a shooter.</summary>
public abstract class Shot : ScriptBehaviour
{
    public RaycastStartType _RaycastStartType = RaycastStartType.RightHand;

    /// <summary>True if it always passes through its shooter, not only right after the launch.</summary>
    public bool ignoreSelf;

    /// <summary>True if the launch doesn't turn it to the direction of the shot.</summary>
    public bool donotSimulateWithRot;

    /// <summary>The shooter: the character, and their object.</summary>
    [NotCloned] public PlayerRootScript? damager;
    [NotCloned] public GameObject? ownner;

    /// <summary>Seconds since the launch.</summary>
    [NotCloned] public float sinceLaunch { get; protected set; }

    /// <summary>The direction of flight, not a surface normal. The effects of hits are turned to it.</summary>
    [NotCloned] public Vector3 normal { get; protected set; }

    protected BallisticCollisionChecker collisionChecker { get; private set; } = null!;

    /// <summary>
    /// Where the search for hits begins: at the shooter's hand, so that objects between it and the shot are hit as well, or at the shot itself.
    /// </summary>
    protected Vector3 RaycastStart
    {
        get
        {
            var start = transform.position;
            if (_RaycastStartType == RaycastStartType.RightHand && damager != null && damager.rightHand != null)
            {
                var (hand, chest) = (damager.rightHand.transform.position, damager.rigTorso.position);
                // The hand of a fighter at a wall may be inside it, or behind a board.
                var isStuck = Physics.Raycast(chest, hand - chest, Vector3.Distance(chest, hand), ConstLayers.Solid, QueryTriggerInteraction.Ignore);
                start = isStuck ? chest : hand;
            }
            return new Vector3(0, start.y, start.z);
        }
    }

    public virtual void Init(GameObject owner, Vector3 position, Vector3 direction)
    {
        transform.position = new Vector3(0, position.y, position.z);
        if (!donotSimulateWithRot && direction != Vector3.zero)
        {
            transform.rotation = Quaternion.LookRotation(direction);
        }
        this.ownner = owner;
        damager = owner.transform.root.GetComponent<PlayerRootScript>();
    }

    /// <summary>Initializes projectiles that fly along with the one that was launched.</summary>
    public void InitInChild(PlayerRootScript damager) => (ownner, this.damager) = (damager.gameObject, damager);

    public void CopyBaseMemberFromOther(Shot other) => (ownner, damager) = (other.ownner, other.damager);

    protected override void Awake() => collisionChecker = GetComponent<BallisticCollisionChecker>()!;

    protected bool IsShooter(in RaycastHit hit) => damager != null && hit.collider.transform.root == damager.transform;

    /// <summary>
    /// Sets the beam's direction, within the plane of the level. Returns its start: on the beam's line, as far behind the muzzle as
    /// <see cref="RaycastStart"/> is away from it.
    /// </summary>
    protected Vector3 AimAndGetBeamStart()
    {
        var beamDirection = transform.forward;
        normal = new Vector3(0, beamDirection.y, beamDirection.z).normalized;
        return transform.position - normal * Vector3.Distance(transform.position, RaycastStart) + PhysicsCommon.RayOffsetToHitLegs;
    }
}
