/*
 * Supplies only an ID and a duration read from the configuration; everything else is inherited
 * from AIBehaviorSearch.
 */
using Client.Player;

namespace Client.Ai;

/// <summary>Stands and looks about.</summary>
internal sealed class IdleLeafIdle(PlayerRootScript self, AISystem system) : AIBehaviorSearch(self, system)
{
    public override EBehavior ID => EBehavior.LeafIdle;

    public override float Duration => config.idleStateConfig.idleLeafDuration.duration;
}
