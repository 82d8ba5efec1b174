using Client.Data;

namespace Client.Ai;

/// <summary>Waits until the target has come near, and a little longer, then switches to another state.</summary>
public sealed class SwitchStateForDistance : NpcState<SwitchStateForDistanceData>
{
    /// <summary>Stays true even if the target goes away again, or the state is entered again.</summary>
    private bool _hasComeNear;

    public SwitchStateForDistance() => stateID = (int)StateID.SwitchStateForDistance;

    protected override void Enter(SwitchStateForDistanceData data) => WaitStart = Time.time - data.detectIntervalTime;

    protected override void Run(SwitchStateForDistanceData data)
    {
        if (_hasComeNear)
        {
            if (HasWaitedFor(data.switchStateDelayTime))
            {
                SwitchTo(data.eStateID);
            }
        }
        else if (HasTarget && HasWaitedFor(data.detectIntervalTime))
        {
            _hasComeNear = IsCloserThan(data.distance);
            WaitStart = Time.time;
        }
    }
}
