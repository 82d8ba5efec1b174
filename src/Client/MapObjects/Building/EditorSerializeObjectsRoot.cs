using System.Globalization;

using Client.Maps;

namespace Client.MapObjects;

/// <summary>Holds the pieces of a map, sorted by layers.</summary>
public sealed class EditorSerializeObjectsRoot : EditorSerializeBase
{
    /// <summary>Nothing of a map lies farther out or is larger.</summary>
    private const float FarthestPlace = 10_000;
    private const float LargestScale = 1_000;

    private readonly RuntimeLayerMgr _layers;

    public EditorSerializeObjectsRoot() => _layers = new RuntimeLayerMgr(this);

    /// <summary>Each level has its own: two are there while one follows the other, and pictures of maps are taken beside them.</summary>
    public LayerMgr Layers => _layers;

    public override bool DeSerializeObject(Serializable.Map map)
    {
        foreach (var layer in map.layers)
        {
            _layers.CreateLayer(layer.layerIndex, layer.moveFactorX, layer.moveFactorY);
        }
        _layers.RefreshData();

        var isNew = MapVersions.IsNewMapVersion(map.version);
        foreach (var piece in map.objects)
        {
            if (!isNew)
            {
                piece.transform.rotation = MapVersions.CorrentRotation(piece.prefab, map.theme, piece.transform.rotation);
                piece.transform.scale = MapVersions.CorrentScale(piece.prefab, map.theme, piece.transform.scale);
            }
            Place(map, piece, isNew);
        }
        foreach (var cell in map.terrain)
        {
            foreach (var collider in Place(map, cell, isNew)?.GetComponentsInChildren<Collider>() ?? [])
            {
                collider.enabled = false;
            }
        }
        foreach (var box in map.colliders)
        {
            foreach (var renderer in Place(map, box, isNew, false)?.GetComponentsInChildren<MeshRenderer>() ?? [])
            {
                renderer.enabled = false;
            }
        }
        return true;
    }

    /// <summary>A piece that can't be built costs one line in the log; the rest of the map stands.</summary>
    private GameObject? Place(Serializable.Map map, Serializable.MapObject piece, bool isNew, bool withVariant = true)
    {
        if (!IsSound(piece.transform))
        {
            Debug.LogWarning($"A piece {piece.prefab} of the map is too far out or has no size; it is left out.");
            return null;
        }
        var template = FindTemplate(map.theme, piece.prefab, isNew);
        if (template == null)
        {
            if (map.theme is not (1 or 2 or 3 or 8 or 11))
            {
                Debug.LogError($"Can not find map object={map.theme}  {piece.prefab}");
            }
            return null;
        }
        var layer = piece.layerIndex is >= 1 and <= LayerMgr.MAX_LAYER_COUNT ? _layers.GetLayerByIndex(piece.layerIndex) : null;
        var placed = Instantiate(template, layer != null ? layer : transform);
        piece.Emplace(placed);
        if (withVariant && placed.GetComponent<GridCell>() is { } cell)
        {
            cell.Show(piece.decorateIndex);
        }
        else if (withVariant && piece.decorateIndex > 0)
        {
            placed.transform.Find("change/" + piece.decorateIndex.ToString(CultureInfo.InvariantCulture))?.gameObject.SetActive(true);
        }
        return placed;
    }

    private static GameObject? FindTemplate(int theme, string prefab, bool isNew)
    {
        var loader = MapLoader.ins;
        if (loader == null)
        {
            return null;
        }
        if (!isNew)
        {
            return loader.LoadMapObjectV1(theme, prefab);
        }
        return int.TryParse(prefab, CultureInfo.InvariantCulture, out var id) ? loader.LoadMapObjectById(id) : null;
    }

    private static bool IsSound(Serializable.Transform place)
    {
        var (position, scale) = ((Vector3)place.position, (Vector3)place.scale);
        return position.sqrMagnitude <= FarthestPlace * FarthestPlace
            && scale.sqrMagnitude <= LargestScale * LargestScale
            && scale.x != 0 && scale.y != 0 && scale.z != 0;
    }
}
