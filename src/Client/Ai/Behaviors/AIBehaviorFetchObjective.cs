using Client.Player;

namespace Client.Ai;

/// <summary>Fetches the hat that turns a fighter into the boss, or the soul of a dead teammate, and only fights enemies on its way.</summary>
public sealed class AIBehaviorFetchObjective(PlayerRootScript self, AISystem system) : AIBehaviorGoTo(self, system)
{
    private const float OverheadDistance = 1;

    public override EBehavior ID => EBehavior.FetchObjective;

    /// <summary>While there is something to fetch, only a behavior with a higher priority may replace this one.</summary>
    public override bool IsStatifySwitch => Perception.FindObjective() is null;

    public override void OnUpdate()
    {
        if (Perception.FindObjective() is not { } objective)
        {
            AISystem.SwitchState(EBehavior.Idle, force: false);
            return;
        }
        var offset = objective.position - Hip;
        AttackEnemyInReach();
        if (Math.Abs(offset.z) < OverheadDistance && offset.y > OverheadDistance)
        {
            Movement.Hop();
        }
        else
        {
            Seek(objective.position);
        }
    }
}
