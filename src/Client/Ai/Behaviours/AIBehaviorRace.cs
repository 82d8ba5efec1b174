using Client.MapObjects;
using Client.Player;

namespace Client.Ai;

/// <summary>Runs to the finish line and has no time for anything else. After jumps a beginner takes longer than a master to see how it goes on, and meanwhile only walks.</summary>
public sealed class AIBehaviorRace(PlayerRootScript self, AISystem system) : AIBehaviorQuest(self, system)
{
    /// <summary>Seconds that it runs on between two such looks, so that it isn't carried back by what moves below.</summary>
    private const float Swing = 2;

    private bool _isInAir;
    private double _looked;

    public override EBehavior ID => EBehavior.Race;

    /// <summary>Nothing else is worth it.</summary>
    public override bool IsStatifySwitch => false;

    public override void OnEnter()
    {
        base.OnEnter();
        Look();
    }

    public override void OnUpdate()
    {
        var hasLanded = _isInAir && !Pilot.IsInAir;
        _isInAir = Pilot.IsInAir;
        if (hasLanded && Now - _looked > Swing)
        {
            Look();
        }
        if (SyncMapObjectParkourFinalPoint.ins is not { } finish || Self.info.num_final_point > 0)
        {
            return;
        }
        Pilot.Hurry();
        if (_isInAir || !AISystem.IsEager)
        {
            // Whoever stood where they have landed would be in the way of all who land after them.
            Pilot.Walk(Math.Sign(finish.transform.position.z - Hip.z));
        }
        if (_isInAir || AISystem.IsEager)
        {
            Seek(finish.transform.position + Vector3.up);
        }
        else
        {
            Rest();
        }
    }

    private void Look()
    {
        AISystem.Hesitate(config.skill.glance ?? config.skill.hesitation);
        _looked = Now;
    }
}
