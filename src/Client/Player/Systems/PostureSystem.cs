namespace CharacterLoop.Systems;

/// <summary>Moves each fighter into their current pose.</summary>
public sealed class PostureSystem : CharacterSystem
{
    protected override bool pausesInDeepSlowMotion => true;

    protected override void Run(Entity entity, float dt) => entity.misc.posture.Run(dt);
}
