namespace CharacterLoop.Systems;

/// <summary>Carries flying characters.</summary>
public sealed class MovetivationSystem : CharacterSystem
{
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
            var lift = (move.flyNormal + Vector3.up * 0.37f) * dt;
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
