using Client.Data;

namespace Client.Ai;

/// <summary>Aims and shoots at the target. It goes after one that is too far away, and uses its fists without a gun.</summary>
public sealed class AutoShoot_0 : ApcState<AutoShoot_0Data>
{
    private Sequence _sequence;

    public AutoShoot_0() => stateID = (int)StateID.AutoShoot_0;

    protected override void Enter(AutoShoot_0Data data)
    {
        _sequence = new Sequence(data.mAutoShoot_0DataExtras.Count, data.isLoop);
        Mark = _sequence.IsOver ? Time.time : Time.time - data.mAutoShoot_0DataExtras[0].shootIntervalTime;
    }

    protected override void Run(AutoShoot_0Data data)
    {
        if (_sequence.IsOver || !HasTarget)
        {
            return;
        }
        var isDue = HasWaited(data.mAutoShoot_0DataExtras[_sequence.Index].shootIntervalTime);
        if (HasWaited(data.aimAtIntervalTime))
        {
            if (HoldsGun)
            {
                AimAtTarget();
            }
            if (IsFarther(data.shootRange))
            {
                Switch(StateID.Chase_0);
            }
        }
        // A shot that is due is fired even if the state has just changed to the chase.
        if (!isDue)
        {
            return;
        }
        if (!HoldsGun)
        {
            Switch(StateID.Beat_0);
            return;
        }
        Fire();
        _sequence.Advance();
        Mark = Time.time;
    }
}
