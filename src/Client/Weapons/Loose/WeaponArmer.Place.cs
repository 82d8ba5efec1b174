using Client.Links;
using Client.Player;

namespace Client.Weapons;

/// <content>A weapon that nobody holds never lies quite still, and it dances differently on each machine. So it follows the host's.</content>
public sealed partial class WeaponArmer
{
    /// <summary>The part of a gap that is closed in a second.</summary>
    private const float Haste = 8;

    /// <summary>Over a larger gap there may be a wall in between.</summary>
    private const float Far = 3;

    /// <summary>Seconds without a word of a host that tells of other things.</summary>
    private const float Gone = 1;

    /// <summary>Seconds that a little hop takes.</summary>
    private const float Hop = 0.1f;

    /// <summary>The up part of a normal that leans 60 degrees.</summary>
    private const float Upwards = 0.5f;

    private Vector3? _hostsPlace;
    private float _untold;
    private double _lay = double.NegativeInfinity;

    /// <summary>It has lain there before this machine came. For how long only the host knows, and tells of it no more when it is gone.</summary>
    [NotCopied] public bool EndsWithHosts { get; set; }

    /// <summary>Something of the level holds it up, and not only somebody's arms.</summary>
    internal bool IsLying => Time.fixedTime - _lay < Hop;

    /// <summary>The host has told where it is.</summary>
    public void SyncPlace(Vector3 place) => (_hostsPlace, _untold) = (place, 0);

    protected override void OnCollisionStay(Collision collision)
    {
        if (!CharacterLayers.Contains(collision.transform.root.gameObject.layer) && IsBelow(collision))
        {
            // In a heap the lowest holds up the others.
            _lay = collision.gameObject.GetComponent<WeaponArmer>() is { } other ? Math.Max(_lay, other._lay) : Time.fixedTime;
        }
    }

    /// <summary>Between somebody's legs and a wall it lies on nothing, and would lift them up the wall.</summary>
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
        if (EndsWithHosts && MultiPlayerMgr.ins is { Past.IsHostTelling: true } && (_untold += Time.fixedDeltaTime) > Gone)
        {
            Destroy(gameObject);
        }
        if (IBattleLink.Live.IsHost)
        {
            // What another host said last is long past, should there be one again.
            _hostsPlace = null;
        }
        // In its flight out of a hand it is alike everywhere, and mustn't look sluggish.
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
