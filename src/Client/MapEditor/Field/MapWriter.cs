/*
 * Builds a map document from the editor's scene together with root.Source, the document that the
 * scene is compared with. Write collects layers, pieces and points, and CreateRecord decides for
 * each piece whether its stored record can be used again. AddEdges then adds the borders that the
 * mode needs, and members without a field of their own are carried over last. Reused records are
 * the same objects as in the source, so changing them in the result changes the source too.
 */
using Client.Data;
using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Turns the editor's scene into a document. Unchanged pieces are written as they were read.</summary>
public static class MapWriter
{
    public static Serializable.Map Write(MapObjectRoot root)
    {
        var layers = EditorLayerMgr.ins;
        var map = new Serializable.Map
        {
            version = root.Source.version,
            UnknownMembers = root.Source.UnknownMembers,
            background = root.Source.background,
            blocks = root.Source.blocks,
            theme = MapEditorConfig.CurrentSelectTheme == MapValidator.GetTheme(root.Source) ? root.Source.theme : MapEditorConfig.CurrentSelectTheme,
            creator = (ulong)StaticData.luuid,
            name = MapEditorStroageData.current_map_name,
            brief = MapEditorStroageData.current_map_brief,
            MapInfoMode = MapEditorConfig.CurrentMapGameMode == MapValidator.GetMode(root.Source) ? root.Source.MapInfoMode
                : (int)MapEditorConfig.CurrentMapGameMode,
            layers = [.. layers.layers.Where(static layer => layer != null && IsPartOfMap(layer)).OrderBy(static layer => layer!.GetSiblingIndex())
                .Select(layer => CreateLayer(layers.layerdatas[layers.GetLayerIndex(layer) - 1]!))],
            objects = [.. root.Pieces.Where(IsPartOfMap).Select(piece => CreateRecord(piece, layers.GetLayerIndex(piece.transform.parent)))],
            spawn = new Serializable.SpawnPoints { points = [.. root.SpawnPoints.Select(static point => (Serializable.Vector3)point.transform.position)] },
        };
        // Points that the editor added count only once they hold a weapon; those that came with
        // the map stay even when empty.
        foreach (var point in root.WeaponPoints.Where(static point => !point.IsAddedByEditor || point.HasAnyWeapon))
        {
            // The two lists run in parallel: ids[i] holds the weapons of points[i], so both must
            // grow together.
            map.weapon_spawn_points.points.Add(point.transform.position);
            map.weapon_spawn_points.ids.Add(new Serializable.WeaponSpawnPoints.Array { ids = [.. point.weapon_ids] });
        }
        // Has to run before the calls below, which need the parkour and expansion objects that it
        // creates.
        AddEdges(map, root.Source);
        MapRecordJson.KeepUnknownMembers(root.Source.spawn, map.spawn);
        MapRecordJson.KeepUnknownMembers(root.Source.weapon_spawn_points, map.weapon_spawn_points);
        MapRecordJson.KeepUnknownMembers(root.Source.map_parkour, map.map_parkour);
        MapRecordJson.KeepUnknownMembers(root.Source.map_expansion, map.map_expansion);
        return map;
    }

    /// <summary>
    /// The marker counts on the component itself or on any ancestor, inactive ones included.
    /// </summary>
    private static bool IsPartOfMap(Component component) => component.GetComponentInParent<DontSerializeThisToJson>(true) == null;

    private static Serializable.MapLayer CreateLayer(MapEditorStroageData.MapLayerData data) =>
        new() { layerIndex = data.layerIndex, moveFactorX = data.moveFactorX, moveFactorY = data.moveFactorY, UnknownMembers = data.UnknownMembers };

    private static Serializable.MapObject CreateRecord(MapObjectBase piece, int layer)
    {
        // A ground cell knows its current variant. Other pieces keep the stored one, say 3, and a
        // piece without a record gets 0.
        var variant = piece.GetComponent<GroundCell>() is { } cell ? cell.variant : piece.Stored?.Source.decorateIndex ?? 0;
        if (piece.Stored is { } stored && stored.IsUnchanged(piece.transform, layer, variant))
        {
            return stored.Source;
        }
        var record = new Serializable.MapObject
        {
            prefab = piece.name,
            transform = Serializable.SerializeBase.Create<Serializable.Transform>(piece.transform),
            layerIndex = layer,
            decorateIndex = variant,
        };
        // An edited piece gets a fresh record, so members that only the stored one carries must be
        // brought over here.
        MapRecordJson.KeepUnknownMembers(piece.Stored?.Source, record);
        return record;
    }

    /// <summary>
    /// Reads map.MapInfoMode, which must be set already. An expansion in the source is kept in
    /// other modes as well, but with the current edges.
    /// </summary>
    private static void AddEdges(Serializable.Map map, Serializable.Map source)
    {
        var edges = MapEditorStroageData.Edges;
        // Share is the mode of large maps.
        if (map.MapInfoMode == (int)MapGameMode.Share || source.map_expansion is not null)
        {
            map.map_expansion = new Serializable.MapExpansion { bigMap = 1 };
            map.map_expansion.SetEdgeBox(edges.Left, edges.Right, edges.Up, edges.Down);
        }
        if (map.MapInfoMode == (int)MapGameMode.Parkour)
        {
            map.map_parkour = new Serializable.MapParkour
            { edgebox_left = edges.Left, edgebox_right = edges.Right, edgebox_down = edges.Down, edgebox_up = edges.Up };
        }
        else if (map.MapInfoMode != (int)MapValidator.GetMode(map))
        {
            // A mode from a newer version may have such edges, too.
            map.map_parkour = source.map_parkour;
        }
    }
}
