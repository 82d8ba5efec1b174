using Client.MapObjects;
using Client.Player;

namespace Client.Ai;

/// <summary>
/// Runs to the finish line and does nothing else. After a jump the bot only walks until it has looked ahead, which takes weak bots longer than strong ones.
/// </summary>
public sealed class AIBehaviorRace(PlayerRootScript self, AISystem system) : AIBehaviorGoTo(self, system)
{
    /// <summary>Minimum seconds between two looks ahead. In between the bot runs on, so that moving ground doesn't carry it back.</summary>
    private const float LookInterval = 2;

    private bool _isInAir;
    private double _lastLookTime;

    public override EBehavior ID => EBehavior.Race;

    /// <summary>Only a behavior with a higher priority may replace a race.</summary>
    public override bool IsStatifySwitch => false;

    public override void OnEnter()
    {
        base.OnEnter();
        LookAhead();
    }

    public override void OnUpdate()
    {
        var hasLanded = _isInAir && !Movement.IsInAir;
        _isInAir = Movement.IsInAir;
        if (hasLanded && Now - _lastLookTime > LookInterval)
        {
            LookAhead();
        }
        if (SyncMapObjectParkourFinalPoint.ins is not { } finish || Self.info.num_final_point > 0)
        {
            return;
        }
        Movement.KeepSpeedOnLanding();
        if (_isInAir || !AISystem.IsHesitationOver)
        {
            // A bot that stopped where it has landed would block the fighters who land after it.
            Movement.Walk(Math.Sign(finish.transform.position.z - Hip.z));
        }
        if (_isInAir || AISystem.IsHesitationOver)
        {
            Seek(finish.transform.position + Vector3.up);
        }
        else
        {
            ResetProgress();
        }
    }

    private void LookAhead()
    {
        AISystem.Hesitate(config.skill.glance ?? config.skill.hesitation);
        _lastLookTime = Now;
    }
}
