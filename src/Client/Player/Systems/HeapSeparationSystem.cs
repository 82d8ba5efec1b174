namespace CharacterLoop.Systems;

/// <summary>Helps fighters out of heaps.</summary>
public sealed class HeapSeparationSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt) => entity.misc.info.heap.Run(entity.controller, dt);
}
