/*
 * Gun and distance are checked only when the next punch is due: a gun leads to AutoShoot_0, a
 * target out of reach to Chase_0. With an empty list, or after the last punch without a loop, it
 * neither punches nor switches.
 */
using Client.Data;

namespace Client.Ai;

/// <summary>Punches a target within reach.</summary>
public sealed class Beat_0 : NpcState<Beat_0Data>
{
    private AttackSequence _attackSequence;

    public Beat_0() => stateID = (int)StateID.Beat_0;

    protected override void Enter(Beat_0Data data)
    {
        _attackSequence = new AttackSequence(data.mBeat_0DataExtras.Count, data.isLoop);
        // Backdated by the first interval, so that the first punch is due almost at once.
        WaitStart = _attackSequence.IsOver ? Time.time : Time.time - data.mBeat_0DataExtras[0].beatIntervalTime;
    }

    protected override void Run(Beat_0Data data)
    {
        if (_attackSequence.IsOver || !HasTarget || !HasWaitedFor(data.mBeat_0DataExtras[_attackSequence.Index].beatIntervalTime))
        {
            return;
        }
        if (HoldsGun)
        {
            SwitchTo(StateID.AutoShoot_0);
        }
        else if (IsInReach(data.beatRange))
        {
            WalkToTarget(1);
            AimAtTarget();
            Self!.aggress.Attack();
            _attackSequence.Advance();
            WaitStart = Time.time;
        }
        else
        {
            SwitchTo(StateID.Chase_0);
        }
    }
}
