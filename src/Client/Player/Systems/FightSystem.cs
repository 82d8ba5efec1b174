namespace CharacterLoop.Systems;

/// <summary>Lets the clocks of health, shield and attacks run, and what goes on in them.</summary>
public sealed class FightSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt)
    {
        var controller = entity.controller;
        controller.health.Tick(dt);
        controller.playerDefence.Tick(dt);
        controller.aggress.Tick(dt);
    }
}
