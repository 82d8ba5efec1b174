using Client.Data;

namespace Client.Weapons;

/// <summary>Which weapons have a crosshair, indexed like their folders.</summary>
public sealed class ConfigWeaponAimer : ConfigBase
{
    public bool[] weaponIndex = [];

    public bool HasWeapon(int index) => weaponIndex.ElementAtOrDefault(WeaponNumbers.ToZeroBased(index));
}
