namespace CharacterLoop.Systems;

/// <summary>Carries flying characters.</summary>
public sealed class MovetivationSystem : CharacterSystem
{
    /// <summary>What is left of the steering after a step. It makes his top speed too, about 10; with more he can't be kept in a level.</summary>
    private const float Inertia = 0.85f;

    /// <summary>Just enough to stay where he is.</summary>
    private const float Hover = 0.37f;

    protected override void Run(Entity entity, float dt)
    {
        var (move, controller) = (entity.misc.move, entity.controller);
        move.flyNormal *= Inertia;
        if (!controller.flyAble)
        {
            return;
        }
        if (entity.misc.info.timeForPlayerDropFromSky >= 0)
        {
            var lift = (move.flyNormal + Vector3.up * Hover) * dt;
            foreach (var body in controller.allRigidbodies)
            {
                body.AddForce(lift * move.rateForAdded, ForceMode.Acceleration);
            }
            controller.rigTorso.AddForce(lift, ForceMode.Acceleration);
        }
        controller.rigidbodyLeftHand.AddForce((move.down + move.forward) * (2000 * dt), ForceMode.Acceleration);
        controller.rigidbodyRightHand.AddForce((move.down - move.forward) * (2000 * dt), ForceMode.Acceleration);
    }
}
