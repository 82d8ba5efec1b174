/*
 * Places a target near or far from a black hole and checks that it dies inside and is pulled
 * closer outside. The hole's parent object holds the damager, and the DarkCricleObject on its
 * child does the work.
 */
using Client.Weapons;

namespace Client.Tests.Weapons;

public sealed class BlackHoleTests : WeaponTest
{
    [Theory]
    [InlineData(1.5f, true)]
    [InlineData(5, false)]
    public void BlackHolesKillInsideAndAttractFromOutside(float distance, bool dies)
    {
        var target = CreatePlayer(new Vector3(0, 0, -distance), 1);
        RunSeconds(1);
        // Taken after a second, so that settling after the spawn isn't mistaken for attraction.
        var startZ = target.hipRig.position.z;
        var shooter = CreatePlayer(new Vector3(0, 0, 60));
        var hole = new GameObject("Hole") { transform = { position = new Vector3(0, 1.3f, 0) } };
        // A kill has to be credited to this player, who stands 60 units away from the hole.
        hole.AddComponent<TagDamagerKeeper>().damager = shooter;
        var inner = new GameObject("Inner") { transform = { localScale = Vector3.one * 2 } };
        inner.transform.SetParent(hole.transform, false);
        inner.AddComponent<DarkCricleObject>();
        RunSeconds(0.1f);

        Assert.Equal(dies, target.info.isNotAlive);
        Assert.Equal(dies ? shooter : null, target.lastTakeDamager);
        // The target starts at negative z and the hole is at 0, so attraction shows as a growing
        // z.
        Assert.True(dies || target.hipRig.position.z > startZ + 0.1f);
    }
}
