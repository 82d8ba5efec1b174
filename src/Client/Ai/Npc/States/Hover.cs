using Client.Data;

namespace Client.Ai;

/// <summary>Walks back and forth with a rest at each end.</summary>
public sealed class Hover : NpcState<HoverData>
{
    private bool _isLeft;
    private double _turnedAt;

    public Hover() => stateID = (int)StateID.Hover;

    public override void Initialize(FSMSystem mFSMSystem, StateData? mStateData)
    {
        base.Initialize(mFSMSystem, mStateData);
        _isLeft = Data is { isLeftOrRightWhenStart: true };
    }

    // As if it had just turned: it walks first, then rests.
    protected override void Enter(HoverData data) => _turnedAt = Time.time;

    protected override void Run(HoverData data)
    {
        var sinceTurn = Time.time - _turnedAt;
        if (sinceTurn < data.hoverDuration)
        {
            Self!.Move(_isLeft ? data.hoverSpeed : -data.hoverSpeed);
        }
        else if (sinceTurn >= data.hoverDuration + data.intervalTime)
        {
            _isLeft = !_isLeft;
            _turnedAt = Time.time;
        }
    }
}
