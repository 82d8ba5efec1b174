using Client.Player;
using Client.Weapons;

namespace Client.Ai;

/// <summary>Runs from a black hole, as far as the level goes, and holds out there.</summary>
public sealed class AIBehaviorFlee(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    private const float Way = 12;

    public override EBehavior ID => EBehavior.Flee;

    /// <summary>The only thing to think of.</summary>
    public override bool IsStatifySwitch => !IsDue;

    public static bool IsDue => DarkCricleObject.ins is not null;

    public override void OnUpdate()
    {
        if (DarkCricleObject.ins is not { } hole)
        {
            AISystem.SwitchState(EBehavior.Idle, true);
            return;
        }
        var away = Hip.z >= hole.transform.position.z ? 1 : -1;
        if (!Pilot.GoTo(Hip + new Vector3(0, 0, Way * away)))
        {
            Pilot.Walk(away);
        }
    }
}
