namespace CharacterLoop.Systems;

/// <summary>Lets each fighter hold the pose that they choose.</summary>
public sealed class PostureSystem : CharacterSystem
{
    protected override bool restsInSlowMotion => true;

    protected override void Run(Entity entity, float dt) => entity.misc.posture.Run(dt);
}
