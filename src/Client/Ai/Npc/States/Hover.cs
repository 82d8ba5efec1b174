using Client.Data;

namespace Client.Ai;

/// <summary>Walks back and forth with a rest at each end.</summary>
public sealed class Hover : NpcState<HoverData>
{
    private bool _isLeft;

    public Hover() => stateID = (int)StateID.Hover;

    public override void Initialize(FSMSystem mFSMSystem, StateData? mStateData)
    {
        base.Initialize(mFSMSystem, mStateData);
        _isLeft = Data is { isLeftOrRightWhenStart: true };
    }

    // As if it had just turned: it walks first, then rests.
    protected override void Enter(HoverData data) => WaitStart = Time.time;

    protected override void Run(HoverData data)
    {
        var sinceTurn = Time.time - WaitStart;
        if (sinceTurn < data.hoverDuration)
        {
            Self!.Move(_isLeft ? data.hoverSpeed : -data.hoverSpeed);
        }
        else if (sinceTurn >= data.hoverDuration + data.intervalTime)
        {
            _isLeft = !_isLeft;
            WaitStart = Time.time;
        }
    }
}
