using Client.MapObjects;
using Client.Player;

namespace Client.Ai;

/// <summary>Runs to the finish line and has no time for anything else.</summary>
public sealed class AIBehaviorRace(PlayerRootScript self, AISystem system) : AIBehaviorQuest(self, system)
{
    public override EBehavior ID => EBehavior.Race;

    /// <summary>Nothing else is worth it.</summary>
    public override bool IsStatifySwitch => false;

    public override void OnUpdate()
    {
        if (SyncMapObjectParkourFinalPoint.ins is { } finish && Self.info.num_final_point == 0)
        {
            Seek(finish.transform.position + Vector3.up);
        }
    }
}
