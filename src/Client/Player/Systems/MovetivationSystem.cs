using Client.Multiplayer;

namespace CharacterLoop.Systems;

/// <summary>Moves flying characters.</summary>
public sealed class MovetivationSystem : CharacterSystem
{
    /// <summary>The part of the steering that remains after a step. It also limits the speed to about 10; faster fighters would leave the level.</summary>
    private const float SteeringRetention = 0.85f;

    /// <summary>The lift that just keeps the character at the same height.</summary>
    private const float HoverFactor = 0.37f;

    /// <summary>How near characters can fly to a level's deadly edges, and at the top to the edge of the view.</summary>
    private const float EdgeMargin = 5;

    /// <summary>How strongly characters can steer towards an edge, for each unit that is left to its margin.</summary>
    private const float EdgeBrakeFactor = 0.2f;

    protected override void Run(Entity entity, float dt)
    {
        var (move, fighter) = (entity.misc.move, entity.controller);
        move.flyNormal *= SteeringRetention;
        if (!fighter.flyAble)
        {
            return;
        }
        // Below 0 while the character is dead.
        if (entity.misc.info.timeForPlayerDropFromSky >= 0)
        {
            var acceleration = (KeepInside(move.flyNormal, fighter.hipRig.position) + Vector3.up * HoverFactor) * dt;
            foreach (var body in fighter.allRigidbodies)
            {
                body.AddForce(acceleration * move.rateForAdded, ForceMode.Acceleration);
            }
            fighter.rigTorso.AddForce(acceleration, ForceMode.Acceleration);
        }
        // The arms are spread: "forward" is to the left.
        fighter.rigidbodyLeftHand.AddForce((move.down + move.forward) * (2000 * dt), ForceMode.Acceleration);
        fighter.rigidbodyRightHand.AddForce((move.down - move.forward) * (2000 * dt), ForceMode.Acceleration);
    }

    private static Vector3 KeepInside(Vector3 steering, Vector3 position)
    {
        if (IMatch.Live?.edgebox_gaming.Edges is { } edges)
        {
            steering.z = Mathf.Clamp(
                steering.z, EdgeBrakeFactor * (edges.Right + EdgeMargin - position.z), EdgeBrakeFactor * (edges.Left - EdgeMargin - position.z));
            steering.y = Mathf.Clamp(
                steering.y, EdgeBrakeFactor * (edges.Down + EdgeMargin - position.y), EdgeBrakeFactor * (edges.Visible.Up - EdgeMargin - position.y));
        }
        return steering;
    }
}
