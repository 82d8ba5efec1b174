using Client.Data;

namespace Client.Ai;

/// <summary>Aims and shoots at the target. Switches to the chase if the target is too far away, and to fists without a gun.</summary>
public sealed class AutoShoot_0 : NpcState<AutoShoot_0Data>
{
    private AttackSequence _attackSequence;

    public AutoShoot_0() => stateID = (int)StateID.AutoShoot_0;

    protected override void Enter(AutoShoot_0Data data)
    {
        _attackSequence = new AttackSequence(data.mAutoShoot_0DataExtras.Count, data.isLoop);
        WaitStart = _attackSequence.IsOver ? Time.time : Time.time - data.mAutoShoot_0DataExtras[0].shootIntervalTime;
    }

    protected override void Run(AutoShoot_0Data data)
    {
        if (_attackSequence.IsOver || !HasTarget)
        {
            return;
        }
        var isDue = HasWaitedFor(data.mAutoShoot_0DataExtras[_attackSequence.Index].shootIntervalTime);
        if (HasWaitedFor(data.aimAtIntervalTime))
        {
            if (HoldsGun)
            {
                AimAtTarget();
            }
            if (IsFartherThan(data.shootRange))
            {
                SwitchTo(StateID.Chase_0);
            }
        }
        // A due shot is fired even if the state has just changed to the chase.
        if (!isDue)
        {
            return;
        }
        if (!HoldsGun)
        {
            SwitchTo(StateID.Beat_0);
            return;
        }
        Fire();
        _attackSequence.Advance();
        WaitStart = Time.time;
    }
}
