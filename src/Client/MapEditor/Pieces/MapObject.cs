using Client.Data;

namespace Client.MapEditor;

/// <summary>A placed piece that fighters can touch: ground, toys, traps.</summary>
public sealed class MapObject : MapObjectBase
{
    /// <summary>Pieces may overlap each other, but no start or weapon points, unless the developer settings differ.</summary>
    public override bool CheckConflict() =>
        !DevConfig.MapEditorDisableAllConflictCheck && MapObjectRoot.ins is { } root
        && OverlapsAny(root.Objects.Where(static other => other is MapObjectSpawnPoint or MapObjectWeaponSpawnPoint
            || other is MapObject && DevConfig.MapEditorEnableMapObjectToMapObjectConflictCheck));
}
