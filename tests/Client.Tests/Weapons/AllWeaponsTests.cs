/*
 * Attacks a target once with each weapon found in the content, and checks the damage with and
 * without a shield. GetWeaponIds supplies the one-based ids, and Attack plays the scene and
 * returns the target for the asserts. The loaders take zero-based numbers, so ids are converted on
 * the way.
 */
using Client.Data;
using Client.Player;
using Client.Weapons;

namespace Client.Tests.Weapons;

/// <summary>Rules that apply to each weapon of the game, whatever its configuration.</summary>
public sealed class AllWeaponsTests : WeaponTest
{
    /// <summary>
    /// xUnit calls this before it creates a test instance, so it has to set the content roots
    /// itself.
    /// </summary>
    public static TheoryData<int> GetWeaponIds()
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        return [.. Enumerable.Range(0, 100).Where(static folder => ContentFiles.Exists($"Weapons/{folder}/w{folder}.template"))
            .Select(static folder => WeaponNumbers.ToOneBased(folder))];
    }

    [Theory]
    [MemberData(nameof(GetWeaponIds))]
    public void SingleAttacksHurtWithoutKilling(int id) => Assert.InRange(Attack(id, isShielded: false).health.hp, 25, 99);

    /// <summary>
    /// A weapon may hurt a player whose shield still stands exactly if it has a PlayerStampingHit
    /// that is always stamping. A weapon without that component gives false on the left side.
    /// </summary>
    [Theory]
    [MemberData(nameof(GetWeaponIds))]
    public void OnlyHammersHurtThroughUnbrokenShields(int id)
    {
        var target = Attack(id, isShielded: true);
        var held = WeaponsLoader.ins!.LoadPlayer(WeaponNumbers.ToZeroBased(id), false, null, false)!;
        Assert.Equal(held.GetComponentInChildren<PlayerStampingHit>(true) is { alwaysIsStamping: true }, target.health.hp < 100 && target.playerDefence.isDefence);
    }

    private PlayerRootScript Attack(int id, bool isShielded)
    {
        // Compared at the end, so that an error logged while loading, holding or firing the weapon
        // fails the test too.
        var errors = Debug.errorCount;
        Assert.NotNull(WeaponsLoader.ins!.LoadSpawn(WeaponNumbers.ToZeroBased(id), false, null, false)?.GetComponent<WeaponArmer>());
        var held = WeaponsLoader.ins.LoadPlayer(WeaponNumbers.ToZeroBased(id), false, null, false)!.GetComponent<ArmedForcesGun>()!;
        var attacker = CreatePlayer(Vector3.zero, 0, id);
        Aim(attacker, 0);
        RunSeconds(1);
        // Guns are tried from 5 units away, other weapons from 1.5, within their reach.
        var target = CreatePlayer(new Vector3(0, 0, held.isGun ? -5 : -1.5f), 1);
        RunSeconds(0.8f);
        if (isShielded)
        {
            target.playerDefence.DoBlockStart();
        }
        attacker.playerOpt.fire.Press(held.enableMultiShoot ? 1 : 0.01f);
        RunSeconds(0.1f);
        attacker.playerOpt.fire.Release();
        // Leaves time for projectiles and delayed effects to reach the target.
        RunSeconds(2);

        Assert.Equal(errors, Debug.errorCount);
        return target;
    }
}
