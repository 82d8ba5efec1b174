using Client.Data;

namespace Client.MapEditor;

/// <summary>A placed piece that fighters meet: ground, toys, traps.</summary>
public sealed class MapObject : MapObjectBase
{
    /// <summary>Pieces may lie over each other, but not over the points, unless that is set otherwise.</summary>
    public override bool CheckConflict() =>
        !DevConfig.MapEditorDisableAllConflictCheck && MapObjectRoot.ins is { } root
        && OverlapsAny(root.Things.Where(static other => other is MapObjectSpawnPoint or MapObjectWeaponSpawnPoint
            || other is MapObject && DevConfig.MapEditorEnableMapObjectToMapObjectConflictCheck));
}
