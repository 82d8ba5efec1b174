using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>Runs to the target and jumps over obstacles, until the target is near enough to attack or too far away.</summary>
public sealed class Chase_0 : NpcState<Chase_0Data>
{
    private const float ObstacleCheckDistance = 2;

    public Chase_0() => stateID = (int)StateID.Chase_0;

    protected override void Enter(Chase_0Data data) => WaitStart = Time.time - data.jumpIntervalTime;

    protected override void Run(Chase_0Data data)
    {
        if (!HasTarget)
        {
            return;
        }
        if (IsFartherThan(data.stopChase_0DistanceForGuard))
        {
            SwitchTo(StateID.Guard_0);
            return;
        }
        if (HoldsGun ? IsCloserThan(data.stopChase_0DistanceForShoot) : IsInReach(data.stopChase_0DistanceForBeat))
        {
            SwitchTo(HoldsGun ? StateID.AutoShoot_0 : StateID.Beat_0);
            return;
        }
        WalkToTarget(data.chaseSpeed);
        if (HasWaitedFor(data.jumpIntervalTime))
        {
            var torso = Self!.torsoTransform;
            if (Physics.Raycast(torso.position, torso.forward, ObstacleCheckDistance, data.detectObstacleLayerMask))
            {
                Self.Jump(isForced: false, asWallJump: false);
                // Removes the jump from the next status message.
                Self.AssignMotivationStatus((byte)MotivationStatus.Nothing);
            }
            WaitStart = Time.time;
        }
    }
}
