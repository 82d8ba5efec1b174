using Client.Player;

namespace Client.Ai;

/// <summary>Fetches what decides the level, such as the soul of a dead teammate, and only fights those who are in the way.</summary>
public sealed class AIBehaviorFetch(PlayerRootScript self, AISystem system) : AIBehaviorQuest(self, system)
{
    private const float Below = 1;

    public override EBehavior ID => EBehavior.Fetch;

    public override bool IsStatifySwitch => Perception.FindTreasure() is null;

    public override void OnUpdate()
    {
        if (Perception.FindTreasure() is not { } treasure)
        {
            AISystem.SwitchState(EBehavior.Idle, false);
            return;
        }
        var way = treasure.position - Hip;
        HitWhoeverIsClose();
        if (Math.Abs(way.z) < Below && way.y > Below)
        {
            Movement.Hop();
        }
        else
        {
            Seek(treasure.position);
        }
    }
}
