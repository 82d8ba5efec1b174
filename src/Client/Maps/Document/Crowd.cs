namespace Client.Maps;

/// <summary>
/// The moving parts of a map's pieces. Those within each other are pushed apart, and that takes the physics ever longer the more there are, however
/// the map has brought them there: by their number, places or sizes.
/// </summary>
internal sealed class Crowd
{
    /// <summary>Some pieces have many.</summary>
    private const int MostParts = 400;

    /// <summary>So many may be where another one is.</summary>
    private const int MostWithin = 6;

    /// <summary>Neighbours touch each other.</summary>
    private const float Inner = 0.8f;

    private static readonly Dictionary<string, Part[]> s_known = [];

    private readonly List<Part> _parts = [];

    private readonly record struct Part(EngineApi.Vector3 Place, float Radius)
    {
        public bool Meets(Part other)
        {
            var reach = Inner * (Radius + other.Radius);
            return Math.Abs(Place.y - other.Place.y) < reach && Math.Abs(Place.z - other.Place.z) < reach;
        }
    }

    /// <summary>False when there is no room for it.</summary>
    public bool Add(string prefab, Serializable.MapObject piece)
    {
        var parts = PartsOf(prefab);
        if (parts.Length == 0)
        {
            return true;
        }
        var (place, scale) = ((EngineApi.Vector3)piece.transform.position, (EngineApi.Vector3)piece.transform.scale);
        var turn = Quaternion.Euler((EngineApi.Vector3)piece.transform.rotation);
        var largest = Math.Max(Math.Abs(scale.x), Math.Max(Math.Abs(scale.y), Math.Abs(scale.z)));
        Part[] placed = [.. parts.Select(part => new Part(place + turn * EngineApi.Vector3.Scale(part.Place, scale), part.Radius * largest))];
        if (_parts.Count + placed.Length > MostParts || Array.Exists(placed, part => _parts.Count(part.Meets) >= MostWithin))
        {
            return false;
        }
        _parts.AddRange(placed);
        return true;
    }

    private static Part[] PartsOf(string prefab)
    {
        if (!s_known.TryGetValue(prefab, out var parts))
        {
            var path = $"Map/Templates/MapObject/{prefab}.template";
            s_known[prefab] = parts = Template.Exists(path) ? Measure(Template.Load(path).prototype) : [];
        }
        return parts;
    }

    private static Part[] Measure(GameObject prototype) => [.. prototype.GetComponentsInChildren<Rigidbody>(true)
        .Select(body => new Part(body.transform.position - prototype.transform.position,
            body.GetComponentsInChildren<Collider>(true).Select(static shape => RadiusOf(shape)).DefaultIfEmpty(0).Max()))];

    private static float RadiusOf(Collider shape) => shape switch
    {
        BoxCollider box => Math.Max(box.size.y, box.size.z) / 2,
        SphereCollider ball => ball.radius,
        CapsuleCollider capsule => Math.Max(capsule.radius, capsule.height / 2),
        _ => 0.5f,
    };
}
