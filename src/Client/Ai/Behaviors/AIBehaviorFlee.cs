using Client.Player;
using Client.Weapons;

namespace Client.Ai;

/// <summary>Runs from a nearby black hole; at a greater distance the fight goes on.</summary>
public sealed class AIBehaviorFlee(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    private const float RunDistance = 12;

    /// <summary>A hole of size 0 counts as near up to this distance; each unit of size adds <see cref="DistancePerSize"/>.</summary>
    private const float NearDistance = 4;
    private const float DistancePerSize = 1.5f;

    /// <summary>How much farther a fleeing bot runs, so that the hole doesn't pull it back at once.</summary>
    private const float ExtraDistance = 2;

    public override EBehavior ID => EBehavior.Flee;

    /// <summary>While the hole is near, no other behavior may interrupt this one.</summary>
    public override bool IsStatifySwitch => !IsNear(Self, ExtraDistance);

    public static bool ShouldFlee(PlayerRootScript self) => IsNear(self, 0);

    public override void OnUpdate()
    {
        if (DarkCricleObject.ins is not { } hole || IsStatifySwitch)
        {
            AISystem.SwitchState(EBehavior.Chase, true);
            return;
        }
        AttackEnemyInReach();
        var away = Hip.z >= hole.Center.z ? 1 : -1;
        if (!Movement.GoTo(Hip + new Vector3(0, 0, RunDistance * away)))
        {
            Movement.Walk(away);
        }
    }

    private static bool IsNear(PlayerRootScript self, float margin) =>
        DarkCricleObject.ins is { } hole && Vector3.Distance(hole.Center, self.hipRig.position) < NearDistance + DistancePerSize * hole.Size + margin;
}
