namespace CharacterLoop.Systems;

/// <summary>Applies extra gravity to characters in the air.</summary>
public sealed class ApplyGravitySystem : CharacterSystem
{
    protected override bool pausesInDeepSlowMotion => true;

    protected override void Run(Entity entity, float dt)
    {
        var stand = entity.misc.stand;
        // Not for dead, standing or flying characters.
        if (entity.misc.info.timeForPlayerDropFromSky <= 0 || stand.forceForGravitationalEnergy == 0)
        {
            return;
        }
        var pull = stand.down * (100 * stand.forceForGravitationalEnergy);
        foreach (var body in entity.controller.rigidbodiesRoot.rigidies)
        {
            body.AddForce(pull, ForceMode.Acceleration);
        }
    }
}
