using Client.Player;

namespace Client.Ai;

/// <summary>Chooses the next behavior by the nearest enemy and the available weapons.</summary>
public abstract class AIBehaviorSearch(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    /// <summary>Within this distance, bots switch from a chase to an attack, even without a clear shot.</summary>
    private const float Near = 2;

    public override void OnUpdate()
    {
        if (Target.player.Alive() is { } enemy && !TryEngage(enemy))
        {
            if (AISystem.IsHesitationOver)
            {
                AISystem.SwitchState(EBehavior.Chase, true);
            }
            // Not forced: a chase that has just begun continues.
            AISystem.SwitchState(EBehavior.Idle, false);
        }
    }

    /// <summary>Attacks or chases an enemy nearby. Otherwise an unarmed bot fetches a weapon in sight. False if the bot does neither.</summary>
    private bool TryEngage(PlayerRootScript enemy)
    {
        var offset = enemy.hipRig.position - Hip;
        var isNear = IsWithin(offset, Near, Near);
        var sight = config.searchStateConfig;
        if (Combat.HoldsGun)
        {
            if (!IsWithin(offset, sight.guardArea.y, sight.guardArea.x))
            {
                return false;
            }
            AISystem.SwitchState(isNear || Perception.HasClearShot(enemy) ? EBehavior.Shoot : EBehavior.Chase, true);
            return true;
        }
        if (IsWithin(offset, sight.guardAreaS.y, sight.guardAreaS.x))
        {
            AISystem.SwitchState(isNear ? EBehavior.Beat : EBehavior.Chase, true);
            return true;
        }
        if (!Combat.HoldsWeapon && Perception.SearchWeapon(sight.weaponCheckArea))
        {
            AISystem.SwitchState(EBehavior.PickUpWeapon, true);
            return true;
        }
        return false;
    }
}
