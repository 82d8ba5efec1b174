using Client.Player;

namespace Client.Ai;

/// <summary>A pastime (a "leaf") of an idle bot: it runs to one side, even away from its enemies.</summary>
internal sealed class IdleLeafRun(PlayerRootScript self, AISystem system, EBehavior leaf) : AIBehaviorRun(self, system)
{
    public override EBehavior ID => leaf;

    public override float Duration =>
        (leaf == EBehavior.LeafRunL ? config.idleStateConfig.idleLeafRunLDuration : config.idleStateConfig.idleLeafRunRDuration).duration;

    protected override void Move() => Movement.Run(leaf == EBehavior.LeafRunL ? 1 : -1, Target.Position?.z);
}
