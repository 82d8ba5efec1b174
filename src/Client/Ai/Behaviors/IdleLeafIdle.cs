using Client.Player;

namespace Client.Ai;

/// <summary>A pastime (a "leaf") of an idle bot: it stands still and looks for enemies and weapons.</summary>
internal sealed class IdleLeafIdle(PlayerRootScript self, AISystem system) : AIBehaviorSearch(self, system)
{
    public override EBehavior ID => EBehavior.LeafIdle;

    public override float Duration => config.idleStateConfig.idleLeafDuration.duration;
}
