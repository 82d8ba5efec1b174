using Client.Data;

namespace Client.MapEditor;

/// <summary>A placed piece that fighters can touch: ground, toys, traps.</summary>
public sealed class MapObject : MapObjectBase
{
    /// <summary>By default nothing is checked. Otherwise pieces mustn't overlap start or weapon points, nor each other if that is set, too.</summary>
    public override bool CheckConflict() =>
        !DevConfig.MapEditorDisableAllConflictCheck && MapObjectRoot.ins is { } root
        && OverlapsAny(root.Objects.Where(static other => other is MapObjectSpawnPoint or MapObjectWeaponSpawnPoint
            || other is MapObject && DevConfig.MapEditorEnableMapObjectToMapObjectConflictCheck));
}
