/*
 * Keeps no state of its own: each run hands the same dt to three parts of the character's
 * controller in turn.
 */
namespace CharacterLoop.Systems;

/// <summary>Updates health, shield and attacks.</summary>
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
