using Client.MapObjects;

namespace Client.Weapons;

/// <summary>A point in a level where weapons appear, in a fixed order.</summary>
public sealed class WeaponSpawnPointFixed : ScriptBehaviour
{
    /// <summary>The weapons' numbers, which begin at 0, in the order in which the weapons appear.</summary>
    public int[] WeaponSpawnIds = [];

    /// <summary>Which of them comes next.</summary>
    public int id;

    /// <summary>Returns the number of the next weapon, not its place in the list.</summary>
    public int GetNextIndex() => WeaponSpawnIds.Length == 0 ? 0 : WeaponSpawnIds[id++ % WeaponSpawnIds.Length];

    protected override void Awake() => GetComponentInParent<SceneLevelInfo>()?.AddWeaponSpawnFixed(this);
}
