using Client.Data;

namespace Client.MapEditor;

/// <summary>A placed piece that fighters can touch: ground, toys, traps.</summary>
public sealed class MapObject : MapObjectBase
{
    /// <summary>By default everything may overlap. Otherwise start and weapon points are obstacles, and other such pieces if that is enabled, too.</summary>
    public override bool CheckConflict() =>
        !DevConfig.MapEditorDisableAllConflictCheck && MapObjectRoot.ins is { } root
        && OverlapsAny(root.Objects.Where(static other => other is MapObjectSpawnPoint or MapObjectWeaponSpawnPoint
            || other is MapObject && DevConfig.MapEditorEnableMapObjectToMapObjectConflictCheck));
}
