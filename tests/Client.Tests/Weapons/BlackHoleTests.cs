using Client.Weapons;

namespace Client.Tests.Weapons;

public sealed class BlackHoleTests : WeaponTest
{
    [Theory]
    [InlineData(1.5f, true)]
    [InlineData(5, false)]
    public void BlackHolesKillInsideAndPullOutside(float away, bool dies)
    {
        var target = CreatePlayer(new Vector3(0, 0, -away), 1);
        RunSeconds(1);
        var place = target.hipRig.position.z;
        var credit = CreatePlayer(new Vector3(0, 0, 60));
        var hole = new GameObject("Hole") { transform = { position = new Vector3(0, 1.3f, 0) } };
        hole.AddComponent<TagDamagerKeeper>().damager = credit;
        var inner = new GameObject("Inner") { transform = { localScale = Vector3.one * 2 } };
        inner.transform.SetParent(hole.transform, false);
        inner.AddComponent<DarkCricleObject>();
        RunSeconds(0.1f);

        Assert.Equal(dies, target.info.isNotAlive);
        Assert.Equal(dies ? credit : null, target.lastTakeDamager);
        Assert.True(dies || target.hipRig.position.z > place + 0.1f);
    }
}
