using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// Where pieces snap to. In the grid their edges lie on whole units, so that pieces of any size join without a gap, and all stand on the ground.
/// Their depth never changes.
/// </summary>
public static class Snapping
{
    private const float Cell = 1;

    /// <summary>How far the foot of a standing piece may reach into the ground.</summary>
    private const float Sunk = 0.25f;

    /// <summary>Loose pieces with a smaller gap between them are moved together.</summary>
    private const float Gap = 0.5f;

    /// <summary>Snaps a new piece to the grid.</summary>
    /// <param name="shape">The piece's bounds, relative to its position.</param>
    public static Vector3 ToGrid(Bounds shape, Vector3 place) => new(place.x, Stand(shape, place.y, 1), Middle(shape.size.z, place.z));

    /// <summary>Snaps a piece that has been moved: to half units, whatever its size.</summary>
    internal static Vector3 ToHalves(MapObjectBase piece)
    {
        var place = piece.transform.position;
        return new(place.x, Stand(ShapeOf(piece), place.y, 2), MathF.Round(2 * place.z) / 2);
    }

    /// <summary>
    /// Snaps a new piece to where the player most likely wants it. A click where the top of a tree or a gate shall be means one that stands on the ground
    /// below, however high that lies, not one that floats. A lantern hangs from what is above it. A ball or a cannon stands on the ground right below the
    /// click instead of being half in it. Plates and cells of ground keep to the grid.
    /// </summary>
    internal static Vector3 HomeNear(Vector3 place, MapObjectBase piece, IEnumerable<MapObjectBase> pieces)
    {
        var shape = ShapeOf(piece);
        var (home, foot) = (ToGrid(shape, place), FootOf(shape));
        if (foot != 0 && shape.size.y < Cell + 0.01f)
        {
            return home;
        }
        var around = pieces.Where(other => other is MapObject && other != piece)
            .SelectMany(other => other.Shape.SpansAt(other.transform, place.z, home.z)).ToArray();
        if (piece is MapObjectDecorate && Hangs(shape))
        {
            if (Nearest(around.Select(span => (span.Here.Bottom - place.y, span.Beside.Bottom)), shape.size.y) is { } ceiling)
            {
                return home with { y = ceiling };
            }
            foot = shape.min.y;
        }
        var reach = foot == 0 ? Math.Max(Cell, shape.size.y) : Cell;
        return Nearest(around.Select(span => (place.y - span.Here.Top, span.Beside.Top)), reach) is { } ground ? home with { y = ground - foot } : home;
    }

    /// <summary>
    /// Crates and bombs are larger than a cell. With one in each cell they would overlap, and burst apart as soon as the fight begins. So loose pieces in
    /// rows and piles are moved until they touch, unless something else is in the way. Fixed pieces keep their place in the grid.
    /// </summary>
    internal static void MeetLoose(MapObjectBase piece, IEnumerable<MapObjectBase> pieces)
    {
        if (!IsLoose(piece))
        {
            return;
        }
        var others = pieces.Where(other => other is MapObject && other != piece && other.transform.parent == piece.transform.parent)
            .ToLookup(IsLoose, static other => other.Bounds);
        foreach (var (along, across) in (ReadOnlySpan<(Vector3, Vector3)>)[(Vector3.forward, Vector3.up), (Vector3.up, Vector3.forward)])
        {
            var own = piece.Bounds;
            var row = others[true].Where(other => Math.Abs(Vector3.Dot(own.center - other.center, across))
                < Vector3.Dot(Vector3.Max(own.extents, other.extents), across)).ToArray();
            var ways = new List<float>();
            foreach (var other in row)
            {
                var (distance, touching) = (Vector3.Dot(own.center - other.center, along), Vector3.Dot(own.extents + other.extents, along));
                if (Math.Abs(distance) - touching < Gap)
                {
                    ways.Add(Math.Sign(distance) * touching - distance);
                }
            }
            piece.transform.position += along * ways.OrderBy(Math.Abs)
                .FirstOrDefault(way => !row.Concat(others[false]).Any(new Bounds(own.center + way * along, own.size * 0.95f).Intersects));
        }
    }

    private static bool IsLoose(MapObjectBase piece) =>
        GameConfig.instance.GetComponentConfig(piece.name) is { group_id: (int)MapEditorComponentType.Fragile, id: var id }
            && MapLoader.ins?.LoadMapObjectById(id)?.GetComponent<Rigidbody>() is { isKinematic: false };

    /// <summary>The piece's bounds, relative to its position.</summary>
    private static Bounds ShapeOf(MapObjectBase thing) => new(thing.Bounds.center - thing.transform.position, thing.Bounds.size);

    /// <summary>The height of the nearest surface that is less than this away; null for none.</summary>
    private static float? Nearest(IEnumerable<(float Way, float Height)> surfaces, float reach) =>
        surfaces.Where(surface => 0 <= surface.Way && surface.Way < reach).OrderBy(static surface => surface.Way)
            .Select(static surface => (float?)surface.Height).FirstOrDefault();

    /// <summary>
    /// The height that snaps to the grid, relative to the piece's position: the position itself for trees and gates, which stand on it, and for pieces that
    /// lie entirely below it, like lanterns and spikes in the ground; the lower edge for all others.
    /// </summary>
    private static float FootOf(Bounds shape) => Math.Abs(shape.min.y) < Math.Min(Sunk, shape.size.y / 4) || Hangs(shape) ? 0 : shape.min.y;

    private static bool Hangs(Bounds shape) => Math.Abs(shape.max.y) < 0.01f;

    private static float Stand(Bounds shape, float place, int parts) =>
        MathF.Round(parts * (place + FootOf(shape))) / parts - FootOf(shape);

    /// <summary>Pieces of odd width are centred on half units, those of even width on whole ones.</summary>
    private static float Middle(float size, float place) =>
        (int)MathF.Round(size) % 2 != 0 ? MathF.Round(place - 0.5f) + 0.5f : MathF.Round(place);
}
