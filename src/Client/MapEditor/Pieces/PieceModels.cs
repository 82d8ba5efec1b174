using System.Globalization;
using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// How each component looks in the editor: as it is played, but without rules, bodies and sounds. Each is put together once and then
/// copied.
/// </summary>
internal sealed class PieceModels(Transform shelf)
{
    private readonly Dictionary<int, MapObjectBase?> _models = [];

    /// <summary>It stands in the middle of the world. Null for a component that there isn't.</summary>
    public MapObjectBase? ModelOf(int id)
    {
        if (!_models.TryGetValue(id, out var model))
        {
            _models[id] = model = GameConfig.instance.GetComponentConfig(id) is null || MapLoader.ins?.LoadMapObjectById(id) is not { } played
                ? null : Strip(played);
        }
        return model;
    }

    public MapObjectBase? Make(int id, Transform parent)
    {
        if (ModelOf(id) is not { } model)
        {
            return null;
        }
        var made = Object.Instantiate(model, parent);
        (made.name, made.Shape) = (id.ToString(CultureInfo.InvariantCulture), model.Shape);
        // Of a cell within the ground nobody has anything else to say.
        made.GetComponent<GridCell>()?.Show(0);
        return made;
    }

    private MapObjectBase Strip(GameObject played)
    {
        // Nothing wakes up on the shelf, for it is switched off.
        var model = Object.Instantiate(played, shelf);
        var isSolid = model.GetComponentsInChildren<Collider>(true).Length > 0;
        // Only a map in which nothing moves isn't drawn again, and where that takes long it counts more than the wind.
        var isSlow = QualitySettings.GetQualityLevel() == 0;
        // What depends on another component stands behind it.
        foreach (var part in model.GetComponentsInChildren<Component>(true).Reverse())
        {
            if (part is not (Transform or Renderer or MeshFilter or ILook) || part is ParticleSystem)
            {
                Object.DestroyImmediate(part);
            }
            else if (isSlow && part is ILook look)
            {
                look.Rest();
            }
        }
        MapObjectBase piece = isSolid ? model.AddComponent<MapObject>() : model.AddComponent<MapObjectDecorate>();
        // A shape is what the piece covers at a scale of 1.
        var scale = model.transform.localScale;
        (model.transform.position, model.transform.localScale) = (Vector3.zero, Vector3.one);
        piece.Shape = PieceShape.Of(model);
        model.transform.localScale = scale;
        return piece;
    }
}
