using System.Collections.Concurrent;

namespace Client.Maps;

/// <summary>The space that a piece takes, and its moving parts. Each type of piece is measured once, from its template.</summary>
/// <param name="IsSolid">Whether it has any collider.</param>
/// <param name="Box">The box around the whole piece, relative to its position, without the rotation and scale that a map gives the piece.</param>
/// <param name="Bodies">The box around each part that moves.</param>
internal sealed record PieceExtents(bool IsSolid, Bounds Box, IReadOnlyList<Bounds> Bodies)
{
    private static readonly ConcurrentDictionary<string, PieceExtents> s_cache = new();

    public static PieceExtents Get(ComponentConfig pieceType) => s_cache.GetOrAdd(pieceType.prefab_name, static name =>
    {
        var path = $"Map/Templates/MapObject/{name}.template";
        return Template.Exists(path) ? Measure(Template.Load(path).prototype) : new PieceExtents(false, default, []);
    });

    public static void ClearCache() => s_cache.Clear();

    private static PieceExtents Measure(GameObject model)
    {
        var shapes = model.GetComponentsInChildren<Collider>(true);
        // Beams and sparks reach far beyond the piece itself.
        var renderers = model.GetComponentsInChildren<Renderer>(true).Where(static part => part is not (LineRenderer or ParticleSystem or TextMesh));
        return new PieceExtents(
            shapes.Length > 0,
            Around(shapes.Select(static shape => GetBox(shape)).Concat(renderers.Select(static part => part.bounds))),
            [.. model.GetComponentsInChildren<Rigidbody>(true)
                .Select(body => Around(body.GetComponentsInChildren<Collider>(true).Select(static shape => GetBox(shape))))]);

        Bounds Around(IEnumerable<Bounds> boxes)
        {
            var all = boxes.Aggregate(default(Bounds?), static (sum, box) =>
            {
                var grown = sum ?? box;
                grown.Encapsulate(box);
                return grown;
            });
            return new Bounds((all?.center ?? model.transform.position) - model.transform.position, all?.size ?? Vector3.zero);
        }
    }

    private static Bounds GetBox(Collider shape)
    {
        var (center, size) = shape switch
        {
            BoxCollider box => (box.center, box.size),
            SphereCollider ball => (ball.center, 2 * ball.radius * Vector3.one),
            CapsuleCollider capsule => (capsule.center, Math.Max(2 * capsule.radius, capsule.height) * Vector3.one),
            _ => (Vector3.zero, Vector3.one),
        };
        var transform = shape.transform;
        return new Placement(transform.position, transform.rotation, transform.lossyScale).GetBounds(new Bounds(center, size));
    }
}
