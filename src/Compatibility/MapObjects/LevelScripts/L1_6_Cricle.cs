/*
 * Sets only the sync type when it awakes, and leaves the motion to MovingWheel.
 */
namespace Client.MapObjects;

/// <summary>Slides without turning.</summary>
public sealed class L1_6_Cricle : MovingWheel
{
    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Cmd | SyncMapObjectType.Lerp_Linear;
}
