using Client.Multiplayer;
using Client.Player;

namespace Client.Weapons;

/// <summary>
/// Compensates, on the host, for the lag of remote shooters. They aim at fighters whom they see a little late, and when their shot is reported the target
/// has moved on. So the bullet drifts with the target, and passes it as closely as on the shooter's screen. Targets who have reached cover meanwhile are safe.
/// </summary>
internal sealed class LagCompensation
{
    /// <summary>Fighters whose hips are farther from the bullet's path aren't its target.</summary>
    private const float MaxMissDistance = 1.5f;

    /// <summary>Longer drifts are ignored: nobody walks or jumps that far during the lag.</summary>
    private const float MaxDrift = 4;

    private readonly PlayerRootScript _target;
    private readonly float _targetDistance;
    private float _traveled;
    private Vector3 _appliedDrift;

    private LagCompensation(PlayerRootScript target, float distance) => (_target, _targetDistance) = (target, distance);

    /// <summary>The compensation for a new bullet; null if it needs none.</summary>
    public static LagCompensation? Create(PlayerRootScript? shooter, Vector3 from, Vector3 direction)
    {
        if (shooter == null || shooter.IsControlledHere || !IBattleConnection.Live.IsHost || IMatch.Live is not { } match)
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
            var seenOffset = other.hipRig.position - other.syncPlayer.UnseenMovement - from;
            var along = Vector3.Dot(seenOffset, direction);
            if (along > 0 && along < distance && Vector3.Distance(seenOffset, direction * along) < MaxMissDistance)
            {
                (distance, target) = (along, other);
            }
        }
        // On the shooter's screen, an obstacle in front of the target has stopped the bullet.
        return target == null || Physics.Raycast(from, direction, distance, ~CharacterLayers.Mask, QueryTriggerInteraction.Ignore)
            ? null : new(target, distance);
    }

    /// <summary>Adds the drift to the bullet's next step. Behind its target it flies straight on.</summary>
    public Vector3 Adjust(Vector3 movement)
    {
        if (_traveled < _targetDistance && _target != null && _target.syncPlayer.UnseenMovement is var drift && drift.magnitude < MaxDrift)
        {
            _traveled += movement.magnitude;
            drift *= Mathf.Clamp01(_traveled / _targetDistance);
            movement += drift - _appliedDrift;
            _appliedDrift = drift;
        }
        return movement;
    }
}
