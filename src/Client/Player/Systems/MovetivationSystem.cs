namespace CharacterLoop.Systems;

/// <summary>Carries flying characters.</summary>
public sealed class MovetivationSystem : CharacterSystem
{
    /// <summary>Units a second; faster ones can't be steered through a level.</summary>
    private const float TopSpeed = 13;

    /// <summary>Just enough to stay where he is.</summary>
    private const float Hover = 0.37f;

    protected override void Run(Entity entity, float dt)
    {
        var (move, controller) = (entity.misc.move, entity.controller);
        move.flyNormal *= 0.95f;
        if (!controller.flyAble)
        {
            return;
        }
        if (entity.misc.info.timeForPlayerDropFromSky >= 0)
        {
            var speed = Vector3.Dot(controller.hipRig.velocity, move.flyNormal.normalized);
            var cap = Math.Clamp(2 * (1 - speed / TopSpeed), 0, 1);
            var lift = (move.flyNormal * cap + Vector3.up * Hover) * dt;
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
