using Client.Data;

namespace Client.Weapons;

/// <summary>Which weapons have a crosshair, by the numbers of their folders, which count from 0.</summary>
public sealed class ConfigWeaponAimer : ConfigBase
{
    public bool[] weaponIndex = [];

    /// <summary>Whether a weapon has a crosshair. Its number counts from 1.</summary>
    public bool HasWeapon(int number) => weaponIndex.ElementAtOrDefault(WeaponNumbers.ToZeroBased(number));
}
