namespace CharacterLoop.Systems;

/// <summary>Puts limbs back that have got stuck behind something.</summary>
public sealed class LimbRescueSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt) => entity.misc.limbRescue?.Run();
}
