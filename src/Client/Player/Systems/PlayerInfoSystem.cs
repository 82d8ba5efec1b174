namespace CharacterLoop.Systems;

/// <summary>Counts the times since a character appeared, jumped, and touched a wall.</summary>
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
