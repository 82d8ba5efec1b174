using System.Globalization;
using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Creates the objects of a map document in the editor's scene, from which <see cref="MapWriter"/> saves them again.</summary>
internal sealed class MapReader(MapObjectRoot root)
{
    /// <summary>With <see cref="WeaponGap"/>, all fighters of a new arena start equally near to a weapon.</summary>
    private const float FirstWeaponOffset = -8.5f;
    private const int WeaponGap = 5;

    private static EditorLayerMgr Layers => EditorLayerMgr.ins;

    /// <param name="isNew">A new map keeps all the usual weapon points. In others, points that were missing in the document are saved only if they have a
    /// weapon.</param>
    public void Read(Serializable.Map map, bool isNew)
    {
        AddSpawnPoints(map.spawn.points);
        AddWeaponPoints(map.weapon_spawn_points, isNew);
        foreach (var layer in map.layers)
        {
            Layers.CreateLayer(layer.layerIndex, layer.moveFactorX, layer.moveFactorY);
            Layers.GetLayerDataByIndex(layer.layerIndex)!.UnknownMembers = layer.UnknownMembers;
        }
        Layers.RefreshData();
        Layers.SelectLayer(LayerMgr.TERRAIN_LAYER_INDEX);
        // Creates the ground layer now if it is missing: later, without an undo step, it could take the number of a layer that undo brings back.
        Layers.GetCurLayerTransform();
        if (map.objects.Concat(map.terrain).Count(piece => PlacePiece(piece) is MissingPiece) is > 0 and var missing)
        {
            Debug.LogWarning($"{missing} pieces of the map can't be shown; they are kept in the file");
        }
    }

    /// <summary>Places a piece, or an invisible placeholder if it can't be shown.</summary>
    private MapObjectBase PlacePiece(Serializable.MapObject piece)
    {
        var layer = piece.layerIndex > 0 && Layers.GetLayerByIndex(piece.layerIndex) is { } own ? own : Layers.GetCurLayerTransform();
        var isValid = MapValidator.IsValid(piece);
        var placed = isValid && int.TryParse(piece.prefab, CultureInfo.InvariantCulture, out var id)
            ? root.CreateObjectById(id, layer)?.GetComponent<MapObjectBase>() : null;
        if (placed is null)
        {
            placed = new GameObject(isValid ? piece.prefab : "Missing").AddComponent<MissingPiece>();
            placed.transform.SetParent(layer, false);
            root.CheckAddObject(placed);
        }
        if (isValid)
        {
            piece.transform.Emplace(placed.transform);
        }
        placed.GetComponent<GroundCell>()?.Show(piece.decorateIndex);
        placed.Stored = new StoredPiece(piece, Placement.FromTransform(placed.transform));
        return placed;
    }

    private void AddSpawnPoints(List<Serializable.Vector3> points)
    {
        for (var i = 0; i < Serializable.SpawnPoints.SPAWN_POINT_COUNT; i++)
        {
            AddPoint<MapObjectSpawnPoint>("OneSpawnPoint", i < points.Count ? points[i] : GetDefaultSpawnPoint(i)).SetLabel(i + 1, $"{i + 1}P");
        }
    }

    private void AddWeaponPoints(Serializable.WeaponSpawnPoints weapons, bool isNew)
    {
        var defaultCount = MapEditorConfig.CurrentMapGameMode == MapGameMode.Parkour ? 20 : 4;
        for (var i = 0; i < Math.Max(defaultCount, weapons.points.Count); i++)
        {
            var isInDocument = i < weapons.points.Count;
            var point = AddPoint<MapObjectWeaponSpawnPoint>("OneWeaponSpawnPoint", isInDocument ? weapons.points[i] : GetDefaultWeaponPoint(i));
            point.SetLabel(i + 1, (i + 1).ToString(CultureInfo.InvariantCulture));
            point.IsSelected = false;
            point.IsAddedByEditor = !isInDocument && !isNew;
            if (i < weapons.ids.Count)
            {
                point.weapon_ids = [.. weapons.ids[i].ids];
            }
        }
    }

    /// <summary>
    /// The usual start points. They are as high as possible without the buttons above hiding names during test play, and above the middle of cells, since
    /// drawn ground never ends there. Races start at the left, so that the finish can be ahead of everybody, but not behind the editor's panels, since
    /// the first ground is drawn below the start. Racers start close together, so that nobody has a lead.
    /// </summary>
    private static Vector3 GetDefaultSpawnPoint(int index) =>
        MapEditorConfig.CurrentMapGameMode == MapGameMode.Parkour ? new(0, 5, 10.5f - 2 * index) : new(0, 4.5f, 5 * index - 7.5f);

    /// <summary>In a row to the left; points that would lie beyond the border begin another row above.</summary>
    private static Vector3 GetDefaultWeaponPoint(int index)
    {
        var perRow = (int)((EditorEdges.PartVisibleInMatch.Left - FirstWeaponOffset - 1) / WeaponGap) + 1;
        return new Vector3(0, 3 + index / perRow * WeaponGap, FirstWeaponOffset + index % perRow * WeaponGap);
    }

    private T AddPoint<T>(string template, Vector3 position) where T : MapPoint
    {
        var point = Object.Instantiate(MapLoader.ins!.LoadEditorV1(template)!, root.transform).GetComponent<T>()!;
        point.transform.position = position;
        point.Shape = new PieceShape([PieceShape.Box(new(0, 0.1f), new(1.2f, 1.4f))], Quaternion.identity);
        root.CheckAddObject(point);
        return point;
    }
}
