using Client.Maps;

namespace Client.MapObjects;

/// <summary>
/// The 60 layers of a map: 1 to 20 lie behind the fighters, 21 to 40 hold the ground in the plane of the fighters, 41 to 60 lie in front. Ground
/// is normally on layer 21. A layer whose scene has been unloaded counts as missing.
/// </summary>
public abstract class LayerMgr
{
    public const int MAX_LAYER_COUNT = Serializable.MapLayer.Last;
    public const int TERRAIN_LAYER_INDEX = Serializable.MapLayer.Ground;

    /// <summary>The part of the camera's movement by which a layer with the factor 0 follows the camera.</summary>
    private const float Parallax = 0.3f;

    public Transform?[] layers { get; } = new Transform?[MAX_LAYER_COUNT];

    public MapEditorStroageData.MapLayerData?[] layerdatas { get; } = new MapEditorStroageData.MapLayerData?[MAX_LAYER_COUNT];

    /// <summary>The layer that new pieces go to; -1 for none.</summary>
    public int curEditLayer { get; protected set; } = -1;

    /// <summary>The parent of all layers.</summary>
    protected abstract Transform? parent { get; }

    public void CreateLayer(int layerIndex, float moveFactorX, float moveFactorY) =>
        CreateLayer(new MapEditorStroageData.MapLayerData { layerIndex = layerIndex, moveFactorX = moveFactorX, moveFactorY = moveFactorY });

    public void CreateLayer(MapEditorStroageData.MapLayerData data)
    {
        var number = data.layerIndex;
        if (number is < 1 or > MAX_LAYER_COUNT)
        {
            return;
        }
        layerdatas[number - 1] = data;
        if (layers[number - 1] == null)
        {
            var layer = new GameObject("layer" + number).transform;
            layer.SetParent(parent);
            layer.localRotation = Quaternion.identity;
            layers[number - 1] = layer;
            curEditLayer = number;
        }
    }

    /// <summary>The layer's transform, or null if there is none; for a number below 1 the parent of all layers.</summary>
    public Transform? GetLayerByIndex(int layerIndex) => layerIndex < 1 ? parent : layers.ElementAtOrDefault(layerIndex - 1).Alive();

    /// <summary>Puts every layer at its depth.</summary>
    public virtual void RefreshData()
    {
        for (var i = 0; i < MAX_LAYER_COUNT; i++)
        {
            if (layers[i] is var layer && layer != null)
            {
                var position = layer.position;
                layer.position = new Vector3(GetDepth(i + 1), position.y, position.z);
            }
        }
    }

    /// <summary>Lets the layers follow the camera by their factors, so that far ones seem to move less. A moveFactorX of 1 keeps a layer in place.</summary>
    public void OnCameraMove(Vector3 offsetPos)
    {
        for (var i = 0; i < MAX_LAYER_COUNT; i++)
        {
            if (layerdatas[i] is { moveFactorX: < 0.999f } data && layers[i] is var layer && layer != null)
            {
                layer.position += new Vector3(0, (1 - data.moveFactorY) * offsetPos.y * Parallax, (1 - data.moveFactorX) * offsetPos.z * Parallax);
            }
        }
    }

    /// <summary>Larger is farther from the viewer. All ground layers lie in the plane of the fighters.</summary>
    private static float GetDepth(int number) => number switch
    {
        <= 20 => 4100 - 100 * number,
        <= 40 => 0,
        _ => 2100 - 100 * number,
    };
}
