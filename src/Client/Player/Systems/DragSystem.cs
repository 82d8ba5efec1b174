namespace CharacterLoop.Systems;

/// <summary>
/// Applies drag relative to the ground below the bodies, or moving platforms would slip away from under fighters. Also keeps fast bodies from passing
/// through floors.
/// </summary>
public sealed class DragSystem : CharacterSystem
{
    /// <summary>The speed of falling from which a fighter could pass through a floor. The check that prevents it is expensive.</summary>
    private const float FastFallSpeed = 15;

    protected override void Run(Entity entity, float dt)
    {
        var groundVelocity = entity.misc.info.ground.velocity;
        var fallsFast = entity.controller.hipRig.velocity.y < -FastFallSpeed;
        foreach (var body in entity.controller.rigidbodiesRoot.rigidies)
        {
            if (groundVelocity != Vector3.zero)
            {
                body.AddForce(groundVelocity * body.drag, ForceMode.Acceleration);
            }
            var isFast = fallsFast || body.velocity.sqrMagnitude > 18 * 18;
            if (body.continuousCollision != isFast)
            {
                body.continuousCollision = isFast;
            }
        }
    }
}
