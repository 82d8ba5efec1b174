using System.Globalization;

using Client.Maps;

namespace Client.MapObjects;

/// <summary>Holds the pieces of a map, sorted by layers.</summary>
public sealed class EditorSerializeObjectsRoot : EditorSerializeBase
{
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

        var unknown = new HashSet<string>();
        foreach (var piece in map.objects)
        {
            Place(piece, unknown);
        }
        foreach (var cell in map.terrain)
        {
            foreach (var collider in Place(cell, unknown)?.GetComponentsInChildren<Collider>() ?? [])
            {
                collider.enabled = false;
            }
        }
        foreach (var box in map.colliders)
        {
            foreach (var renderer in Place(box, unknown, false)?.GetComponentsInChildren<MeshRenderer>() ?? [])
            {
                renderer.enabled = false;
            }
        }
        if (unknown.Count > 0)
        {
            Debug.LogError($"Can not find map object={map.theme}  {string.Join(' ', unknown.Take(10))}");
        }
        return true;
    }

    /// <summary>What can't be built is left out; the rest of the map stands.</summary>
    private GameObject? Place(Serializable.MapObject piece, HashSet<string> unknown, bool withVariant = true)
    {
        var template = unknown.Contains(piece.prefab) ? null : FindTemplate(piece.prefab);
        if (template == null)
        {
            unknown.Add(piece.prefab);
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

    /// <summary>By number, or as old maps do by theme and name. Strangers write them: nothing but pieces of maps comes of it.</summary>
    private static GameObject? FindTemplate(string prefab) => prefab.Split('/') switch
    {
        [var number] when int.TryParse(number, CultureInfo.InvariantCulture, out var id) && GameConfig.instance.GetComponentConfig(id) is not null =>
            MapLoader.ins?.LoadMapObjectById(id),
        [var number, var name] when int.TryParse(number, CultureInfo.InvariantCulture, out var theme) && name.All(static c => char.IsAsciiLetterOrDigit(c) || c == '_') =>
            MapLoader.ins?.LoadMapObjectV1(theme, name),
        _ => null,
    };
}
