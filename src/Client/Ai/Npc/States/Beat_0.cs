using Client.Data;

namespace Client.Ai;

/// <summary>Punches a target within reach.</summary>
public sealed class Beat_0 : ApcState<Beat_0Data>
{
    private Sequence _sequence;

    public Beat_0() => stateID = (int)StateID.Beat_0;

    protected override void Enter(Beat_0Data data)
    {
        _sequence = new Sequence(data.mBeat_0DataExtras.Count, data.isLoop);
        Mark = _sequence.IsOver ? Time.time : Time.time - data.mBeat_0DataExtras[0].beatIntervalTime;
    }

    protected override void Run(Beat_0Data data)
    {
        if (_sequence.IsOver || !HasTarget || !HasWaited(data.mBeat_0DataExtras[_sequence.Index].beatIntervalTime))
        {
            return;
        }
        if (HoldsGun)
        {
            Switch(StateID.AutoShoot_0);
        }
        else if (IsInReach(data.beatRange))
        {
            WalkToTarget(1);
            AimAtTarget();
            Self!.aggress.Attack();
            _sequence.Advance();
            Mark = Time.time;
        }
        else
        {
            Switch(StateID.Chase_0);
        }
    }
}
