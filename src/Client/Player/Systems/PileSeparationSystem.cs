namespace CharacterLoop.Systems;

/// <summary>Pushes fighters apart who lie on each other and can't get up.</summary>
public sealed class PileSeparationSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt) => entity.misc.info.pileSeparator.Run(entity.controller, dt);
}
