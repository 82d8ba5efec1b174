using Client.Data;

namespace Client.Weapons;

/// <summary>Which weapons have a crosshair, by their numbers counted from 0.</summary>
public sealed class ConfigWeaponAimer : ConfigBase
{
    public bool[] weaponIndex = [];

    /// <summary>Whether a weapon has a crosshair, by its number counted from 1.</summary>
    public bool HasWeapon(int number) => weaponIndex.ElementAtOrDefault(WeaponNumbers.ToZeroBased(number));
}
