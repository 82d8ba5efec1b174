/*
 * Checks how the shield ends: by damage, by time or by the death of its owner. Some tests switch
 * it on directly with SetUsed, while the cooldown test goes through RaiseShield, which can refuse.
 */
using Wire.Battle;

namespace Client.Tests.Player;

public sealed class ShieldTests : TwoFightersTest
{
    [Fact]
    public void ShieldBreaksAtTheFourthPunch()
    {
        Me.playerDefence.SetUsed();
        // The shield starts at 100, so three punches of 30 leave 70, 40 and 10, and the fourth
        // uses up the rest.
        for (var remaining = 70; remaining > 0; remaining -= 30)
        {
            Me.playerDefence.TakeDamage(30);
            Assert.Equal((remaining, true), (Me.playerDefence.hp, Me.playerDefence.isDefence));
        }
        Me.playerDefence.TakeDamage(30);
        Assert.False(Me.playerDefence.isDefence);
        // The shield can't be raised again so soon, and the failed attempt doesn't start shieldCooldown.
        Assert.Equal((false, 0), (Me.playerOpt.RaiseShield(), Me.playerOpt.shieldCooldown.Remaining));
    }

    [Fact]
    public void ShieldExpiresAndHasACooldown()
    {
        var connection = Connect(isHost: false);
        Assert.True(Me.playerOpt.RaiseShield());
        RunSeconds(3.9f);
        Assert.True(Me.playerDefence.isDefence);
        // The shield is still up after 3.9 seconds and gone after 4.2.
        RunSeconds(0.3f);
        Assert.False(Me.playerDefence.isDefence);
        // Status messages are sent as well and would get between the two shield messages.
        Assert.Equal([new ShieldRaised(1), new ShieldExpired(1)], connection.Sent.Where(static sent => sent is not LocalPlayerStatus));
        Assert.False(Me.playerOpt.RaiseShield());
        // 4.2 seconds after raising it is too early for the next shield, 10.2 seconds is late
        // enough.
        RunSeconds(6);
        Assert.True(Me.playerOpt.RaiseShield());
    }

    [Fact]
    public void DeadFightersHaveNoShield()
    {
        Me.playerDefence.SetUsed();
        // The damage has no attacker and is far more than a fighter survives.
        Me.health.TakeDamage(null, 1000);
        RunSeconds(0.1f);
        Assert.False(Me.playerDefence.isDefence);
        Assert.False(Me.StartupDefence());
    }
}
