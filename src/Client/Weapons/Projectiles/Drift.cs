using Client.Links;
using Client.Player;

namespace Client.Weapons;

/// <summary>
/// Others shoot at whom they see, and they see everybody a little late. By the time their bullet is heard of, its target has gone on. So it drifts as they
/// do, and passes them as closely as on the shooter's screen. Whoever has got behind something meanwhile is safe there.
/// </summary>
internal sealed class Drift
{
    /// <summary>What passes farther from somebody's hip isn't meant for them.</summary>
    private const float NearMiss = 1.5f;

    /// <summary>Nobody gets so far by themselves before others see it.</summary>
    private const float Farthest = 4;

    private readonly PlayerRootScript _target;
    private readonly float _distance;
    private float _flown;
    private Vector3 _drift;

    private Drift(PlayerRootScript target, float distance) => (_target, _distance) = (target, distance);

    /// <summary>For a bullet that begins its flight; null if it flies here as it was shot.</summary>
    public static Drift? Of(PlayerRootScript? shooter, Vector3 from, Vector3 way)
    {
        if (shooter == null || shooter.IsRunHere || !IBattleLink.Live.IsHost || IMatch.Live is not { } match)
        {
            return null;
        }
        var distance = float.PositiveInfinity;
        PlayerRootScript? target = null;
        foreach (var other in match.characterAllList)
        {
            if (other == null || other == shooter || other.info.isNotAlive)
            {
                continue;
            }
            var seen = other.hipRig.position - other.syncPlayer.Unseen - from;
            var along = Vector3.Dot(seen, way);
            if (along > 0 && along < distance && Vector3.Distance(seen, way * along) < NearMiss)
            {
                (distance, target) = (along, other);
            }
        }
        // What stands before them has taken it on the shooter's screen.
        return target == null || Physics.Raycast(from, way, distance, ~CharacterLayers.Mask, QueryTriggerInteraction.Ignore) ? null : new(target, distance);
    }

    /// <summary>The next part of the bullet's way. Behind its target it flies straight on.</summary>
    public Vector3 Bend(Vector3 way)
    {
        if (_flown < _distance && _target != null && _target.syncPlayer.Unseen is var gone && gone.magnitude < Farthest)
        {
            _flown += way.magnitude;
            gone *= Mathf.Clamp01(_flown / _distance);
            way += gone - _drift;
            _drift = gone;
        }
        return way;
    }
}
