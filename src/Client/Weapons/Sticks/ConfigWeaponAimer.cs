using Client.Data;

namespace Client.Weapons;

/// <summary>Which weapons aim with a mark; entry 0 is weapon 1.</summary>
public sealed class ConfigWeaponAimer : ConfigBase
{
    public bool[] weaponIndex = [];

    public bool HasWeapon(int index) => index >= 1 && index <= weaponIndex.Length && weaponIndex[index - 1];
}
