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
    private readonly Dictionary<int, (GameObject Model, PieceShape Shape)?> _models = [];

    /// <summary>What a new one covers in the middle of the world. Null for a component that there isn't.</summary>
    public Bounds? ShapeOf(int id) => Get(id) is var (model, shape) ? shape.BoundsAt(model.transform) : null;

    public GameObject? ModelOf(int id) => Get(id)?.Model;

    public MapObjectBase? Make(int id, Transform parent)
    {
        if (Get(id) is not { } known)
        {
            return null;
        }
        var made = Object.Instantiate(known.Model, parent);
        made.name = id.ToString(CultureInfo.InvariantCulture);
        var piece = made.GetComponent<MapObjectBase>()!;
        piece.Shape = known.Shape;
        // Of a cell within the ground nobody has anything else to say.
        made.GetComponent<GridCell>()?.Show(0);
        return piece;
    }

    private (GameObject Model, PieceShape Shape)? Get(int id)
    {
        if (!_models.TryGetValue(id, out var known))
        {
            _models[id] = known = GameConfig.instance.GetComponentConfig(id) is null || MapLoader.ins?.LoadMapObjectById(id) is not { } played
                ? null : Strip(played);
        }
        return known;
    }

    private (GameObject Model, PieceShape Shape) Strip(GameObject played)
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
        if (isSolid)
        {
            model.AddComponent<MapObject>();
        }
        else
        {
            model.AddComponent<MapObjectDecorate>();
        }
        // A shape is what the piece covers at a scale of 1.
        var scale = model.transform.localScale;
        (model.transform.position, model.transform.localScale) = (Vector3.zero, Vector3.one);
        var shape = PieceShape.Of(model);
        model.transform.localScale = scale;
        model.GetComponent<MapObjectBase>()!.Shape = shape;
        return (model, shape);
    }
}
