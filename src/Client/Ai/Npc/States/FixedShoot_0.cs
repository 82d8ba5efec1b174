/*
 * Each shot waits for its own interval, then sets its angles and fires. Both lists share one
 * index, so a change of side continues at the same position in the other list. Shots don't need a
 * target.
 */
using Client.Data;

namespace Client.Ai;

/// <summary>Shoots at given angles: first those for a target to the left, wherever it is, and once it has passed the character, those for its side.</summary>
public sealed class FixedShoot_0 : NpcState<FixedShoot_0Data>
{
    private List<FixedShoot_0DataExtra> _shots = [];
    private AttackSequence _attackSequence;

    /// <summary>Above 0 while the target is to the left.</summary>
    private float _targetSide;

    public FixedShoot_0() => stateID = (int)StateID.FixedShoot_0;

    protected override void Enter(FixedShoot_0Data data)
    {
        _shots = data.mFixedShoot_0DataExtras_0;
        _attackSequence = new AttackSequence(_shots.Count, data.isLoop);
        _targetSide = ToTarget.z;
        SkipShotInterval();
        Aim();
    }

    protected override void Run(FixedShoot_0Data data)
    {
        // Checked against the current list, since the sequence counts only the first one.
        if (_attackSequence.Index >= _shots.Count)
        {
            return;
        }
        var side = ToTarget.z;
        // Negative only for opposite signs, as in 3 * -0.5. A side of 0, as without a target,
        // keeps the list; if it was 0 on entry, the list never changes.
        if (side * _targetSide < 0)
        {
            _targetSide = side;
            SkipShotInterval();
            _shots = side > 0 ? data.mFixedShoot_0DataExtras_0 : data.mFixedShoot_0DataExtras_1;
            Aim();
        }
        if (_attackSequence.Index < _shots.Count && HasWaitedFor(_shots[_attackSequence.Index].shootIntervalTime))
        {
            // Without a weapon the shot is left out, but its turn still passes.
            if (HoldsWeapon)
            {
                // The index has moved on since the last shot, so the angles must be set again.
                Aim();
                Fire();
            }
            _attackSequence.Advance();
            WaitStart = Time.time;
        }
    }

    private void SkipShotInterval() =>
        WaitStart = _attackSequence.Index < _shots.Count ? Time.time - _shots[_attackSequence.Index].shootIntervalTime : Time.time;

    private void Aim()
    {
        if (_attackSequence.Index < _shots.Count && Self?.aimTargetTransform.Alive() is { } aim)
        {
            aim.rotation = Quaternion.Euler(_shots[_attackSequence.Index].shootEulerAngles);
        }
    }
}
