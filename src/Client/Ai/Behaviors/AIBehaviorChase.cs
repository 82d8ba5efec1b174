/*
 * Sets only the behavior's identity and its configured duration; the running itself is inherited
 * from AIBehaviorRun.
 */
using Client.Player;

namespace Client.Ai;

/// <summary>Runs after an enemy.</summary>
public sealed class AIBehaviorChase(PlayerRootScript self, AISystem system) : AIBehaviorRun(self, system)
{
    public override EBehavior ID => EBehavior.Chase;

    public override float Duration => config.chaseStateConfig.duration;
}
