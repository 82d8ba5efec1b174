using Client.Data;
using Client.Weapons;

namespace Client.Tests.Weapons;

/// <summary>Rules that each weapon of the game has to keep, whatever its numbers say.</summary>
public sealed class AllWeaponsTests : WeaponTest
{
    public static TheoryData<int> Ids()
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        return [.. Enumerable.Range(0, 100).Where(static folder => ContentFiles.Exists($"Weapons/{folder}/w{folder}.template"))
            .Select(static folder => WeaponNumbers.InHand(folder))];
    }

    [Theory]
    [MemberData(nameof(Ids))]
    public void OneAttackHurtsButKillsNobody(int id)
    {
        var errors = Debug.errorCount;
        Assert.NotNull(WeaponsLoader.ins!.LoadSpawn(WeaponNumbers.FolderOf(id), false, null, false)?.GetComponent<WeaponArmer>());
        var held = WeaponsLoader.ins.LoadPlayer(WeaponNumbers.FolderOf(id), false, null, false)!.GetComponent<ArmedForcesGun>()!;
        var attacker = Player(Vector3.zero, 0, id);
        Aim(attacker, 0);
        Seconds(1);
        var target = Player(new Vector3(0, 0, held.isGun ? -5 : -1.5f), 1);
        Seconds(0.8f);
        attacker.playerOpt.fire.Press(held.enableMultiShoot ? 1 : 0.01f);
        Seconds(0.1f);
        attacker.playerOpt.fire.Release();
        Seconds(2);

        Assert.InRange(target.health.hp, 25, 99);
        Assert.Equal(errors, Debug.errorCount);
    }
}
