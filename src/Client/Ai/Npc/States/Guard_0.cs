using Client.Data;

namespace Client.Ai;

/// <summary>A character of the tutorial stands still until the player comes near.</summary>
public sealed class Guard_0 : NpcState<Guard_0Data>
{
    public Guard_0() => stateID = (int)StateID.Guard_0;

    protected override void Enter(Guard_0Data data) => WaitStart = Time.time - data.detectIntervalTime;

    protected override void Run(Guard_0Data data)
    {
        if (!HasTarget || !HasWaitedFor(data.detectIntervalTime))
        {
            return;
        }
        // With a melee weapon, either distance is enough.
        if (!HoldsGun && IsCloserThan(data.stopGuard_0DistanceForBeat) || HoldsWeapon && IsCloserThan(data.stopGuard_0DistanceForShoot))
        {
            SwitchTo(StateID.Chase_0);
        }
        WaitStart = Time.time;
    }
}
