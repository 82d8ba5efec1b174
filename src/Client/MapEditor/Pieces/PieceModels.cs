using System.Globalization;
using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// The editor's model of each piece type: it looks as in a match, but has no game behavior, colliders, rigid bodies, particles or sounds.
/// Each is built once and then copied.
/// </summary>
internal sealed class PieceModels(Transform container)
{
    private readonly Dictionary<int, MapObjectBase?> _models = [];

    /// <summary>The model, which stands at the world's origin; null if there is no piece type with this id.</summary>
    public MapObjectBase? GetModel(int id)
    {
        if (!_models.TryGetValue(id, out var model))
        {
            _models[id] = model = GameConfig.instance.GetComponentConfig(id) is null || MapLoader.ins?.LoadMapObjectById(id) is not { } original
                ? null : BuildModel(original);
        }
        return model;
    }

    public MapObjectBase? CreatePiece(int id, Transform parent)
    {
        if (GetModel(id) is not { } model)
        {
            return null;
        }
        var created = Object.Instantiate(model, parent);
        (created.name, created.Shape) = (id.ToString(CultureInfo.InvariantCulture), model.Shape);
        // Otherwise a cell with ground on all sides would stay invisible.
        created.GetComponent<GroundCell>()?.Show(variant: 0);
        return created;
    }

    private MapObjectBase BuildModel(GameObject original)
    {
        // The container is inactive, so nothing in the model starts.
        var model = Object.Instantiate(original, container);
        var isSolid = model.GetComponentsInChildren<Collider>(true).Length > 0;
        // A map in which nothing moves isn't drawn again in each frame: on slow machines that matters more than scenery in the wind.
        var isSlowMachine = QualitySettings.GetQualityLevel() == 0;
        // In reverse order, since components come after those that they need.
        foreach (var part in model.GetComponentsInChildren<Component>(true).Reverse())
        {
            if (part is not (Transform or Renderer or MeshFilter or IVisualOnly) || part is ParticleSystem)
            {
                Object.DestroyImmediate(part);
            }
            else if (isSlowMachine && part is IVisualOnly visual)
            {
                visual.Freeze();
            }
        }
        MapObjectBase piece = isSolid ? model.AddComponent<MapObject>() : model.AddComponent<MapObjectDecorate>();
        // The shape is measured at a scale of 1.
        var scale = model.transform.localScale;
        (model.transform.position, model.transform.localScale) = (Vector3.zero, Vector3.one);
        piece.Shape = PieceShape.Measure(model);
        model.transform.localScale = scale;
        return piece;
    }
}
