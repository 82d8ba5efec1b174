namespace CharacterLoop.Systems;

/// <summary>Measures the time since a character appeared, since its last jump, and since it last touched a wall.</summary>
public sealed class PlayerInfoSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt)
    {
        var info = entity.misc.info;
        info.timeForPlayerDropFromSky += dt;
        info.timeIntervalForLastJump += dt;
        info.timeVertialTerrain += dt;
    }
}
