using Client.Player;

namespace Client.Tests.Player;

/// <summary>Two fighters face to face: the local player's on the left, and another.</summary>
public abstract class TwoFightersTest : FighterTest
{
    protected TwoFightersTest()
    {
        Me = CreateFighter(new Vector3(0, 0.1f, 0));
        Other = CreateFighter(new Vector3(0, 0.1f, -1.1f));
        Other.info.luuid = -1;
        Me.syncPlayer.id = 1;
        Other.syncPlayer.id = 2;
        Me.playerOpt.aim = Aiming.FromAngle(0);
        Me.isLookRightNow = true;
        Other.aimTargetTransform!.rotation = Aiming.FromAngle(180);
        RunSeconds(1);
    }

    protected PlayerRootScript Me { get; }

    protected PlayerRootScript Other { get; }
}
