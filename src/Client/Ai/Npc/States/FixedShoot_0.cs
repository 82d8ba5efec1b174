using Client.Data;

namespace Client.Ai;

/// <summary>Shoots at given angles, which depend on the side where the target is.</summary>
public sealed class FixedShoot_0 : ApcState<FixedShoot_0Data>
{
    private List<FixedShoot_0DataExtra> _shots = [];
    private Sequence _sequence;

    /// <summary>Above 0 while the target is to the left.</summary>
    private float _side;

    public FixedShoot_0() => stateID = (int)StateID.FixedShoot_0;

    protected override void Enter(FixedShoot_0Data data)
    {
        _shots = data.mFixedShoot_0DataExtras_0;
        _sequence = new Sequence(_shots.Count, data.isLoop);
        _side = Way.z;
        BeReady();
        Aim();
    }

    protected override void Run(FixedShoot_0Data data)
    {
        if (_sequence.Index >= _shots.Count)
        {
            return;
        }
        var side = Way.z;
        if (side * _side < 0)
        {
            _side = side;
            BeReady();
            _shots = side > 0 ? data.mFixedShoot_0DataExtras_0 : data.mFixedShoot_0DataExtras_1;
            Aim();
        }
        if (_sequence.Index < _shots.Count && HasWaited(_shots[_sequence.Index].shootIntervalTime))
        {
            if (HoldsWeapon)
            {
                Aim();
                Fire();
            }
            _sequence.Advance();
            Mark = Time.time;
        }
    }

    private void BeReady() => Mark = _sequence.Index < _shots.Count ? Time.time - _shots[_sequence.Index].shootIntervalTime : Time.time;

    private void Aim()
    {
        if (_sequence.Index < _shots.Count && Self?.aimTargetTransform.Alive() is { } aim)
        {
            aim.rotation = Quaternion.Euler(_shots[_sequence.Index].shootEulerAngles);
        }
    }
}
