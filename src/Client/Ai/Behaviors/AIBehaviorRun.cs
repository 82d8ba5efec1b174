using Client.Player;

namespace Client.Ai;

/// <summary>Runs to a target, switches to a better behavior when there is one, and detects when the bot is stuck.</summary>
public abstract class AIBehaviorRun(PlayerRootScript self, AISystem system) : AIBehaviorSearch(self, system)
{
    /// <summary>Seconds without progress after which a bot is stuck.</summary>
    private const float StuckTimeout = 2;
    private const float MinProgress = 1;

    private Vector3 _lastPosition;
    private double _lastProgressTime;

    protected bool IsStuck => Now - _lastProgressTime > StuckTimeout;

    /// <summary>Stuck bots may be interrupted at once.</summary>
    public override bool IsStatifySwitch => base.IsStatifySwitch || IsStuck;

    public override void OnEnter()
    {
        base.OnEnter();
        ResetProgress();
    }

    public override void OnUpdate()
    {
        Move();
        if (!IsWithin(_lastPosition - Hip, MinProgress, MinProgress))
        {
            ResetProgress();
        }
        if (IsStuck)
        {
            // This behavior frees stuck bots.
            AISystem.SwitchState(EBehavior.Walk, force: true);
        }
        else
        {
            base.OnUpdate();
        }
    }

    protected virtual void Move()
    {
        if (Target.Position is { } goal && !Movement.GoTo(goal))
        {
            Movement.Walk(goal.z > Hip.z ? 1 : -1);
        }
    }

    private void ResetProgress() => (_lastPosition, _lastProgressTime) = (Hip, Now);
}
