namespace CharacterLoop.Systems;

/// <summary>Helps fighters out of heaps.</summary>
public sealed class CrowdSeparationSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt) => entity.misc.info.crowd.Run(entity.controller, dt);
}
