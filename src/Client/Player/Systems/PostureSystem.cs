namespace CharacterLoop.Systems;

/// <summary>Lets everybody hold himself as he likes.</summary>
public sealed class PostureSystem : CharacterSystem
{
    protected override bool restsInSlowMotion => true;

    protected override void Run(Entity entity, float dt) => entity.misc.posture.Run(dt);
}
