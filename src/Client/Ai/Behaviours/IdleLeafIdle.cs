using Client.Player;

namespace Client.AI;

/// <summary>Stands and looks about.</summary>
internal sealed class IdleLeafIdle(PlayerRootScript self, AISystem system) : AIBehaviorSearch(self, system)
{
    public override EBehavior ID => EBehavior.LeafIdle;

    public override float Duration => config.idleStateConfig.idleLeafDuration.duration;
}
