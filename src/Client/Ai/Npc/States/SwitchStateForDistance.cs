using Client.Data;

namespace Client.Ai;

/// <summary>Waits for the target to come near, and a little longer; then it does something else.</summary>
public sealed class SwitchStateForDistance : ApcState<SwitchStateForDistanceData>
{
    /// <summary>Once for good: whoever was near is known.</summary>
    private bool _hasComeNear;

    public SwitchStateForDistance() => stateID = (int)StateID.SwitchStateForDistance;

    protected override void Enter(SwitchStateForDistanceData data) => Mark = Time.time - data.detectIntervalTime;

    protected override void Run(SwitchStateForDistanceData data)
    {
        if (_hasComeNear)
        {
            if (HasWaited(data.switchStateDelayTime))
            {
                Switch(data.eStateID);
            }
        }
        else if (HasTarget && HasWaited(data.detectIntervalTime))
        {
            _hasComeNear = IsCloser(data.distance);
            Mark = Time.time;
        }
    }
}
