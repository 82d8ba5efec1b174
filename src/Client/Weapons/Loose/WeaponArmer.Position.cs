using Client.Multiplayer;
using Client.Player;

namespace Client.Weapons;

/// <content>The position of loose weapons. They never lie quite still, and move differently on each client, so clients follow the host's.</content>
public sealed partial class WeaponArmer
{
    /// <summary>The weapon's speed for each unit of distance from its position on the host.</summary>
    private const float CatchUpRate = 8;

    /// <summary>Over a larger distance there may be a wall in between, so the weapon jumps.</summary>
    private const float MaxCatchUpDistance = 3;

    /// <summary>With <see cref="FollowsHostLifetime"/>, seconds after which the weapon is removed if the host only sends the poses of other objects.</summary>
    private const float MissingPoseTimeout = 1;

    /// <summary>Seconds for which a weapon still counts as lying after it has left the ground, since loose weapons hop a little.</summary>
    private const float MaxHopSeconds = 0.1f;

    /// <summary>The y component of a contact normal that leans 60 degrees.</summary>
    private const float MinGroundNormalY = 0.5f;

    private Vector3? _hostPosition;
    private float _sinceHostPose;
    private double _lastLyingTime = double.NegativeInfinity;

    /// <summary>The weapon appeared before the level ran on this client. Only the host knows when it disappears, and then stops sending its pose.</summary>
    [NotCloned] public bool FollowsHostLifetime { get; set; }

    /// <summary>The level holds the weapon up, and not only a fighter's limbs.</summary>
    internal bool IsLying => Time.fixedTime - _lastLyingTime < MaxHopSeconds;

    /// <summary>Called when the host has sent the weapon's pose.</summary>
    public void SyncPosition(Vector3 position) => (_hostPosition, _sinceHostPose) = (position, 0);

    protected override void OnCollisionStay(Collision collision)
    {
        if (!CharacterLayers.Contains(collision.transform.root.gameObject.layer) && IsBelow(collision))
        {
            // In a pile the lowest holds up the others.
            _lastLyingTime = collision.gameObject.GetComponent<WeaponArmer>() is { } other ? Math.Max(_lastLyingTime, other._lastLyingTime) : Time.fixedTime;
        }
    }

    /// <summary>
    /// True if the other object is below. A weapon that is stuck between a fighter's legs and a wall lies on nothing, and would lift them up the wall.
    /// </summary>
    private static bool IsBelow(Collision other)
    {
        for (var i = 0; i < other.contactCount; i++)
        {
            if (other.GetContact(i).normal.y > MinGroundNormalY)
            {
                return true;
            }
        }
        return false;
    }

    private void FollowHost(Rigidbody body)
    {
        if (FollowsHostLifetime && MultiPlayerMgr.ins is { LateJoin.IsHostSendingPoses: true }
            && (_sinceHostPose += Time.fixedDeltaTime) > MissingPoseTimeout)
        {
            Destroy(gameObject);
        }
        if (IBattleConnection.Live.IsHost)
        {
            // If another client becomes the host later, a position from before that is out of date.
            _hostPosition = null;
        }
        // A weapon in flight (canTakeDamage) moves alike on all clients, and mustn't look sluggish.
        if (_hostPosition is not { } position || canTakeDamage)
        {
            return;
        }
        var gap = position - body.position;
        gap.x = 0;
        if (gap.magnitude > MaxCatchUpDistance)
        {
            body.position += gap;
        }
        else
        {
            body.velocity = gap * CatchUpRate;
        }
    }
}
