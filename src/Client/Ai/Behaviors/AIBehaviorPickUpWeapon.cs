using Client.Player;

namespace Client.Ai;

/// <summary>Runs to the nearest loose weapon; a touch is enough to take it.</summary>
public sealed class AIBehaviorPickUpWeapon(PlayerRootScript self, AISystem system) : AIBehaviorRun(self, system)
{
    private const float Reach = 2;

    public override EBehavior ID => EBehavior.PickUpWeapon;

    public override float Duration => config.pickUpWeaponConfig.duration;

    public override TargetData Target => new(Perception.FindAttack(), Perception.SearchNearestWeapon());

    /// <summary>Any other behavior may also take over when the bot has a weapon, or when there is none left to try.</summary>
    public override bool IsStatifySwitch => base.IsStatifySwitch || Combat.HoldsWeapon || Perception.SearchNearestWeapon() == null;

    protected override void Move()
    {
        base.Move();
        if ((IsStuck || Movement.DistanceFromRouteToGoal > Reach) && Target.obj.Alive() is { } weapon)
        {
            Perception.IgnoreWeapon(weapon);
        }
    }
}
