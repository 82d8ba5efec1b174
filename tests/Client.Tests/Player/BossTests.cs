/*
 * Checks how a fighter becomes a boss and changes back, and which messages this sends. The tests
 * call the fighter's methods directly; the last one swaps the live connection for a fake that
 * records what is sent.
 */
using Client.Multiplayer;
using Client.Player;
using Client.Tests.Weapons;
using Client.Weapons;
using Wire.Battle;

namespace Client.Tests.Player;

public sealed class BossTests : WeaponTest
{
    [Fact]
    public void BossesFlyInInputDirectionUntilTheyChangeBack()
    {
        var boss = CreatePlayer(Vector3.zero);
        RunSeconds(1);
        boss.ChangeToBoss();
        Assert.Equal((1000, 5, ArmedForcesGun.Boss3v1WeaponId), (boss.health.hp, boss.health.curBloodBars, boss.aggress.WeaponId));
        Assert.True(Fly(0, 1).y > 3);
        Assert.InRange(Fly(0, 0).magnitude, 0, 5.5f);
        // Right is towards smaller z, hence the minus sign.
        Assert.InRange(-Fly(1, 0).z, 5, 12);
        Assert.True(Fly(0, -1).y < -3);

        boss.CancleBoss();
        // Otherwise the last input, which points down, would still apply when the head height is
        // measured.
        boss.playerOpt.input = default;
        RunSeconds(3);
        Assert.Equal((100, 0), (boss.health.hp, boss.aggress.WeaponId));
        Assert.InRange(GetHeadHeight(boss), 1.7f, 1.9f);

        // Returns the distance moved in one second, so its length is also the average speed.
        Vector3 Fly(float x, float y)
        {
            var position = boss.hipRig.position;
            boss.playerOpt.input = new MoveInput(x, y, false);
            RunSeconds(1);
            return boss.hipRig.position - position;
        }
    }

    [Fact]
    public void BossesIgnoreDelayedPickUpMessages()
    {
        var boss = CreatePlayer(Vector3.zero);
        boss.ChangeToBoss();
        boss.syncPlayer.SyncPlayerWeaponPickUp(3, 5);
        Assert.Equal(ArmedForcesGun.Boss3v1WeaponId, boss.aggress.WeaponId);
    }

    [Fact]
    public void BossHealthComesFromHostAndStatusFromPlayer()
    {
        var connection = new FakeConnection { IsHost = true };
        IBattleConnection.Live = connection;
        var (me, other) = (CreatePlayer(Vector3.zero), CreatePlayer(new Vector3(0, 0, 3), 1));
        other.ChangeToBoss();
        me.ChangeToBoss();
        // As host, each change to a boss sent the health, but only that of me also sent a status.
        // As client, changing back sends just the status.
        connection.IsHost = false;
        me.CancleBoss();
        Assert.Equal(
            [new PlayerBossMaxHealth(1000), new BossStatus(true), new PlayerBossMaxHealth(1000), new BossStatus(false)],
            connection.Sent.Where(static sent => sent is PlayerBossMaxHealth or BossStatus));
        // Live is static and would outlast this test.
        IBattleConnection.Live = new OfflineConnection();
    }
}
