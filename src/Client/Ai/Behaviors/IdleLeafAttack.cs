using Client.Player;

namespace Client.Ai;

/// <summary>A pastime of an idle bot (a "leaf"): a step to one side, and a punch into the air.</summary>
internal sealed class IdleLeafAttack(PlayerRootScript self, AISystem system, EBehavior side) : AAIBehavior(self, system)
{
    private const float StepTime = 0.1f;

    private bool _isStepping;

    public override EBehavior ID => side;

    private int Direction => side == EBehavior.LeafAttackL ? 1 : -1;

    public override void OnEnter()
    {
        base.OnEnter();
        _isStepping = Movement.IsSafe(Direction);
    }

    public override void OnUpdate()
    {
        if (_isStepping && ActiveTime <= StepTime)
        {
            Movement.Walk(Direction);
            return;
        }
        if (_isStepping)
        {
            _isStepping = false;
            if (Movement.IsSafeToLunge(Direction))
            {
                Combat.AimSideways(Direction);
                Combat.Attack();
            }
        }
        // Restarts the idle behavior, which chooses the next pastime.
        AISystem.SwitchState(EBehavior.Idle, force: true);
    }
}
