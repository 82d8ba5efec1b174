namespace CharacterLoop.Systems;

/// <summary>Carries flying characters.</summary>
public sealed class MovetivationSystem : CharacterSystem
{
    /// <summary>What is left of the steering after a step. It also sets the top speed, about 10; more carries fighters out of the level.</summary>
    private const float Inertia = 0.85f;

    /// <summary>Just enough to stay in place.</summary>
    private const float Hover = 0.37f;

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
            var lift = (move.flyNormal + Vector3.up * Hover) * dt;
            foreach (var body in fighter.allRigidbodies)
            {
                body.AddForce(lift * move.rateForAdded, ForceMode.Acceleration);
            }
            fighter.rigTorso.AddForce(lift, ForceMode.Acceleration);
        }
        fighter.rigidbodyLeftHand.AddForce((move.down + move.forward) * (2000 * dt), ForceMode.Acceleration);
        fighter.rigidbodyRightHand.AddForce((move.down - move.forward) * (2000 * dt), ForceMode.Acceleration);
    }
}
