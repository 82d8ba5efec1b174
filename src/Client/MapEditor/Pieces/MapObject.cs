using Client.Data;

namespace Client.MapEditor;

/// <summary>A placed piece that fighters can touch: ground, toys, traps.</summary>
public sealed class MapObject : MapObjectBase
{
    /// <summary>Pieces may overlap each other, but not the points, unless that is set otherwise.</summary>
    public override bool CheckConflict() =>
        !DevConfig.MapEditorDisableAllConflictCheck && MapObjectRoot.ins is { } root
        && OverlapsAny(root.Objects.Where(static other => other is MapObjectSpawnPoint or MapObjectWeaponSpawnPoint
            || other is MapObject && DevConfig.MapEditorEnableMapObjectToMapObjectConflictCheck));
}
