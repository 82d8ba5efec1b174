using Client.Player;

namespace Client.Ai;

/// <summary>Runs somewhere, looks for something better to do meanwhile, and notices when it gets stuck.</summary>
public abstract class AIBehaviorRun(PlayerRootScript self, AISystem system) : AIBehaviorSearch(self, system)
{
    /// <summary>Seconds without progress after which a bot is stuck.</summary>
    private const float Patience = 2;
    private const float LeastWay = 1;

    private Vector3 _watchedPlace;
    private double _lockTime;

    protected bool IsStuck => Now - _lockTime > Patience;

    /// <summary>Stuck bots give up at once.</summary>
    public override bool IsStatifySwitch => base.IsStatifySwitch || IsStuck;

    public override void OnEnter()
    {
        base.OnEnter();
        Watch();
    }

    public override void OnUpdate()
    {
        Move();
        if (!IsWithin(_watchedPlace - Hip, LeastWay, LeastWay))
        {
            Watch();
        }
        if (IsStuck)
        {
            AISystem.SwitchState(EBehavior.Walk, true);
        }
        else
        {
            base.OnUpdate();
        }
    }

    protected virtual void Move()
    {
        if (Target.Place is { } goal && !Movement.GoTo(goal))
        {
            Movement.Walk(goal.z > Hip.z ? 1 : -1);
        }
    }

    private void Watch() => (_watchedPlace, _lockTime) = (Hip, Now);
}
