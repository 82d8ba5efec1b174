using System.Globalization;
using Client.Maps;

namespace Client.MapObjects;

/// <summary>Holds the pieces of a map, sorted by layers.</summary>
public sealed class EditorSerializeObjectsRoot : EditorSerializeBase
{
    private readonly RuntimeLayerMgr _layers;

    public EditorSerializeObjectsRoot() => _layers = new RuntimeLayerMgr(this);

    /// <summary>Each level has its own: the next level loads while the last one is still there, and previews of maps are rendered next to them.</summary>
    public LayerMgr Layers => _layers;

    public override bool DeSerializeObject(Serializable.Map map)
    {
        foreach (var layer in map.layers)
        {
            _layers.CreateLayer(layer.layerIndex, layer.moveFactorX, layer.moveFactorY);
        }
        _layers.RefreshData();

        foreach (var piece in map.objects)
        {
            PlacePiece(piece);
        }
        foreach (var cell in map.terrain)
        {
            foreach (var collider in PlacePiece(cell)?.GetComponentsInChildren<Collider>() ?? [])
            {
                collider.enabled = false;
            }
        }
        foreach (var box in map.colliders)
        {
            foreach (var renderer in PlacePiece(box, withVariant: false)?.GetComponentsInChildren<MeshRenderer>() ?? [])
            {
                renderer.enabled = false;
            }
        }
        _layers.PinGroundLayers();
        SeamColliders.AddTo(this);
        return true;
    }

    /// <summary>Creates a piece; null if it has no template. Unknown pieces have been removed before.</summary>
    private GameObject? PlacePiece(Serializable.MapObject piece, bool withVariant = true)
    {
        if (GameConfig.instance.GetComponentConfig(piece.prefab) is not { } pieceType
            || MapLoader.ins?.LoadMapObjectV1(pieceType.prefab_name) is not { } template)
        {
            return null;
        }
        var layer = piece.layerIndex is >= 1 and <= LayerMgr.MAX_LAYER_COUNT ? _layers.GetLayerByIndex(piece.layerIndex) : null;
        var placed = Instantiate(template, layer != null ? layer : transform);
        piece.Emplace(placed);
        if (withVariant && placed.GetComponent<GroundCell>() is { } cell)
        {
            cell.Show(piece.decorateIndex);
        }
        else if (withVariant && piece.decorateIndex > 0)
        {
            placed.transform.Find("change/" + piece.decorateIndex.ToString(CultureInfo.InvariantCulture))?.gameObject.SetActive(true);
        }
        return placed;
    }
}
