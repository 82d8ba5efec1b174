using Client.Core;
using Client.MapObjects;
using Client.Multiplayer;
using Client.Player;

namespace Client.Weapons;

/// <summary>
/// Decides whether a projectile's hit counts, and what it does; on the same object as its <see cref="Shot"/>. Only the host subtracts hit points and
/// moves objects of the level; fighters are pushed, and sparks fly, on every client.
/// </summary>
public partial class BallisticCollisionChecker : ScriptBehaviour
{
    /// <summary>Seconds after the launch in which a projectile can't hit its shooter, or itself.</summary>
    private const float IgnoreShooterSeconds = 0.2f;
    private const float IgnoreSelfSeconds = 0.1f;

    /// <summary>Projectiles with less damage count double against walls, since they could never break one otherwise.</summary>
    private const int MinHeavyDamage = 15;

    public int damage = 10;

    /// <summary>The speed that a hit gives the body part of a character, and their chest, in units per second.</summary>
    public float force = 100;
    public float torsoForce = 10;

    /// <summary>The upward part of the push, where 1 is as much as forwards. A victim who is lifted off their feet flies farther.</summary>
    public float lift;

    /// <summary>The fighter who gets the credit.</summary>
    [NotCloned] public PlayerRootScript? who;

    protected Shot? fly { get; private set; }

    private Vector3 Direction => transform.forward;

    /// <summary>Handles a hit; false if the object is no obstacle.</summary>
    public virtual bool HitObject(in RaycastHit hit)
    {
        if (hit.point == Vector3.zero)
        {
            return false;
        }
        who = who == null && fly != null ? fly.damager : who;
        if (hit.collider.GetComponentFully<DamageTaker>() is { } taker && (!IBattleConnection.Live.IsHost
            || taker.TakeDamage(new(who != null ? DamageTaker.DamageType.Player : DamageTaker.DamageType.Normal, damage, who))))
        {
            OnObjectHit(hit, PhysicsCommon.CollisionObjectType.Player);
            PlayEffect(hit);
            return true;
        }
        var root = hit.collider.transform.root.gameObject;
        if (IsIgnoredAfterLaunch(root))
        {
            return false;
        }
        if (root.GetComponent<PlayerRootScript>() is { } victim)
        {
            HitCharacter(hit, victim);
            OnObjectHit(hit, PhysicsCommon.CollisionObjectType.Player);
        }
        else
        {
            HitLevelObject(hit);
            OnObjectHit(hit, PhysicsCommon.CollisionObjectType.Wall);
        }
        PlayEffect(hit);
        return true;
    }

    /// <summary>Pushes the part that was hit, and the chest. If the part has no <see cref="RigidBodyIdentMapping"/>, it only logs a warning.</summary>
    public void AddForce(Rigidbody body, float factor)
    {
        if (body.GetComponent<RigidBodyIdentMapping>() is null)
        {
            Debug.LogWarning("Could not find rigidbodyindex holder for rigidbody: " + body.name, body);
            return;
        }
        var push = (Direction + Vector3.up * lift).normalized;
        body.AddForce(push * (force * factor), ForceMode.VelocityChange);
        if (torsoForce != 0 && body.transform.root.GetComponent<PlayerRootScript>() is { } fighter)
        {
            fighter.rigTorso.AddForce(push * torsoForce, ForceMode.VelocityChange);
        }
    }

    /// <summary>Informs derived classes about the type of the object that was hit. A <see cref="DamageTaker"/> counts as a player.</summary>
    protected virtual void OnObjectHit(in RaycastHit hit, PhysicsCommon.CollisionObjectType kind) { }

    protected override void Awake() => fly = GetComponent<Shot>();

    private bool IsIgnoredAfterLaunch(GameObject root) =>
        fly != null && (fly.sinceLaunch < IgnoreShooterSeconds && root == GetOwner() || fly.sinceLaunch < IgnoreSelfSeconds && root == gameObject);

    private GameObject? GetOwner() => fly!.ownner == null ? null : fly.ownner.transform.root.gameObject;

    private void HitCharacter(in RaycastHit hit, PlayerRootScript victim)
    {
        if (hit.rigidbody is not { } body || body.GetComponent<RigidbodiesBodyUnit>() is not { } part)
        {
            return;
        }
        var mayHurt = FriendlyFire.MayHurt(who, victim.gameObject);
        var shield = victim.GetComponent<PlayerDefence>();
        if (shield is { isDefence: true })
        {
            if (mayHurt)
            {
                shield.BlockHit(damage, part, hit.point, -hit.normal);
            }
            else
            {
                // Only plays the sound and the animation of a hit.
                shield.Run();
                shield.PlayHit();
            }
            return;
        }
        if (!part.thisIsWeapon)
        {
            AddForce(body, 1);
        }
        if (damage != 0 && mayHurt)
        {
            part.Hurt(damage, hit.point, -hit.normal, who);
        }
    }

    private void HitLevelObject(in RaycastHit hit)
    {
        var isHost = IBattleConnection.Live.IsHost;
        if (hit.transform!.GetComponentFully<HittableMapObject>() is { } target)
        {
            // "Explosive" also means chains and the like. All clients call this, so that projectiles that fly on after other hits end here everywhere.
            OnObjectHit(hit, PhysicsCommon.CollisionObjectType.Explosive);
            if (isHost)
            {
                target.Calculate(damage, who, hit, Direction);
            }
        }
        if (!isHost)
        {
            return;
        }
        if (hit.collider.GetComponent<SyncableObject>() is not null)
        {
            hit.rigidbody?.AddForce(hit.normal * -100, ForceMode.Impulse);
        }
        else if (hit.rigidbody?.GetComponent<PhysicalBrokenClip>() is { } piece)
        {
            OnObjectHit(hit, PhysicsCommon.CollisionObjectType.DestructiblePiece);
            piece.who = who == null ? piece.who : who;
            piece.CheckBrokenable(Direction * (damage * (damage < MinHeavyDamage ? 2 : 1)), multiplier: 1, netMsg: false);
        }
    }
}
