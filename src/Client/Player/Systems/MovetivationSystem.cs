using Client.Multiplayer;

namespace CharacterLoop.Systems;

/// <summary>Moves flying characters.</summary>
public sealed class MovetivationSystem : CharacterSystem
{
    /// <summary>The part of the steering that is left after a step. It also limits the speed to about 10; above that, fighters would leave the level.</summary>
    private const float Inertia = 0.85f;

    /// <summary>Just enough to stay in place.</summary>
    private const float Hover = 0.37f;

    /// <summary>How far from a level's deadly edges flying ends. At the top it is the distance from the edge of the view.</summary>
    private const float Margin = 5;

    /// <summary>How much of the steering is possible for each unit that is left until there.</summary>
    private const float Brake = 0.2f;

    protected override void Run(Entity entity, float dt)
    {
        var (move, fighter) = (entity.misc.move, entity.controller);
        move.flyNormal *= Inertia;
        if (!fighter.flyAble)
        {
            return;
        }
        if (entity.misc.info.timeForPlayerDropFromSky >= 0)
        {
            var lift = (KeepInside(move.flyNormal, fighter.hipRig.position) + Vector3.up * Hover) * dt;
            foreach (var body in fighter.allRigidbodies)
            {
                body.AddForce(lift * move.rateForAdded, ForceMode.Acceleration);
            }
            fighter.rigTorso.AddForce(lift, ForceMode.Acceleration);
        }
        fighter.rigidbodyLeftHand.AddForce((move.down + move.forward) * (2000 * dt), ForceMode.Acceleration);
        fighter.rigidbodyRightHand.AddForce((move.down - move.forward) * (2000 * dt), ForceMode.Acceleration);
    }

    private static Vector3 KeepInside(Vector3 way, Vector3 place)
    {
        if (IMatch.Live?.edgebox_gaming.Edges is { } edges)
        {
            way.z = Mathf.Clamp(way.z, Brake * (edges.Right + Margin - place.z), Brake * (edges.Left - Margin - place.z));
            way.y = Mathf.Clamp(way.y, Brake * (edges.Down + Margin - place.y), Brake * (edges.Visible.Up - Margin - place.y));
        }
        return way;
    }
}
