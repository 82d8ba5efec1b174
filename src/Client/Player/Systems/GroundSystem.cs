namespace CharacterLoop.Systems;

/// <summary>Updates what each character stands on, by the contacts of the last physics step.</summary>
public sealed class GroundSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt) => entity.misc.info.UpdateGround(dt);
}
