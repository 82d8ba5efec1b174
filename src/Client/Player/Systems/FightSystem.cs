namespace CharacterLoop.Systems;

/// <summary>Lets the clocks of health, shield and attacks run, and what goes on in them.</summary>
public sealed class FightSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt)
    {
        var fighter = entity.controller;
        fighter.health.Tick(dt);
        fighter.playerDefence.Tick(dt);
        fighter.aggress.Tick(dt);
    }
}
