using Client.Multiplayer;
using Client.Player;

namespace Client.Weapons;

/// <content>The position of loose weapons. They never lie quite still, and move differently on each client, so all follow those on the host.</content>
public sealed partial class WeaponArmer
{
    /// <summary>The part of the distance to the host's weapon that is made up in a second.</summary>
    private const float Haste = 8;

    /// <summary>Over a larger distance there may be a wall in between, so the weapon jumps.</summary>
    private const float Far = 3;

    /// <summary>Seconds after which a weapon is gone that the host no longer reports, while it reports others.</summary>
    private const float Gone = 1;

    /// <summary>Seconds that a little hop takes.</summary>
    private const float Hop = 0.1f;

    /// <summary>The y component of a contact normal that leans 60 degrees.</summary>
    private const float Upwards = 0.5f;

    private Vector3? _hostsPlace;
    private float _untold;
    private double _lay = double.NegativeInfinity;

    /// <summary>The weapon was there before this client joined. Only the host knows when it disappears, and then stops reporting it.</summary>
    [NotCopied] public bool EndsWithHosts { get; set; }

    /// <summary>The level holds the weapon up, and not only a fighter's limbs.</summary>
    internal bool IsLying => Time.fixedTime - _lay < Hop;

    /// <summary>Called when the host reports the weapon's position.</summary>
    public void SyncPlace(Vector3 place) => (_hostsPlace, _untold) = (place, 0);

    protected override void OnCollisionStay(Collision collision)
    {
        if (!CharacterLayers.Contains(collision.transform.root.gameObject.layer) && IsBelow(collision))
        {
            // In a heap the lowest holds up the others.
            _lay = collision.gameObject.GetComponent<WeaponArmer>() is { } other ? Math.Max(_lay, other._lay) : Time.fixedTime;
        }
    }

    /// <summary>
    /// True if the other object is below. A weapon that is stuck between a fighter's legs and a wall lies on nothing, and would lift them up the wall.
    /// </summary>
    private static bool IsBelow(Collision other)
    {
        for (var i = 0; i < other.contactCount; i++)
        {
            if (other.GetContact(i).normal.y > Upwards)
            {
                return true;
            }
        }
        return false;
    }

    private void FollowHost(Rigidbody body)
    {
        if (EndsWithHosts && MultiPlayerMgr.ins is { LateJoin.IsHostTelling: true } && (_untold += Time.fixedDeltaTime) > Gone)
        {
            Destroy(gameObject);
        }
        if (IBattleConnection.Live.IsHost)
        {
            // The last position from another host would be out of date if there is one again.
            _hostsPlace = null;
        }
        // A thrown weapon flies alike on all clients, and mustn't look sluggish.
        if (_hostsPlace is not { } place || canTakeDamage)
        {
            return;
        }
        var gap = place - body.position;
        gap.x = 0;
        if (gap.magnitude > Far)
        {
            body.position += gap;
        }
        else
        {
            body.velocity = gap * Haste;
        }
    }
}
