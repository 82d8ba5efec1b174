using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Where pieces snap to: never to another depth. In the grid, pieces whose sizes are whole units join without a gap.</summary>
public static class Snapping
{
    private const float CellSize = 1;

    /// <summary>The depth to which the foot of a standing piece may reach into the ground.</summary>
    private const float MaxSinkDepth = 0.25f;

    /// <summary>Loose pieces with a smaller gap between them are moved together.</summary>
    private const float MaxLooseGap = 0.5f;

    /// <summary>Snaps a new piece to the grid.</summary>
    /// <param name="shape">The piece's bounds, relative to its position.</param>
    public static Vector3 ToGrid(Bounds shape, Vector3 position) => new(position.x, SnapHeight(shape, position.y, 1), SnapCenter(shape.size.z, position.z));

    /// <summary>Snaps a piece that has been moved: to half units, whatever its size.</summary>
    internal static Vector3 ToHalfUnits(MapObjectBase piece)
    {
        var position = piece.transform.position;
        return new(position.x, SnapHeight(GetLocalBounds(piece), position.y, 2), MathF.Round(2 * position.z) / 2);
    }

    /// <summary>
    /// Snaps a new piece to where the player most likely wants it. A tree or a gate stands on the ground below the click instead of floating. A lantern hangs
    /// from the piece above it. A ball or a cannon stands on the ground right below the click instead of being half in it. Plates and cells of ground keep to
    /// the grid.
    /// </summary>
    internal static Vector3 SnapToNeighbors(Vector3 position, MapObjectBase piece, IEnumerable<MapObjectBase> pieces)
    {
        var shape = GetLocalBounds(piece);
        var (snapped, snapOffset) = (ToGrid(shape, position), GetSnapOffset(shape));
        if (snapOffset != 0 && shape.size.y < CellSize + 0.01f)
        {
            return snapped;
        }
        // The heights that each part of a piece covers: Here at the click, Beside at the snapped position or as near to it as the part reaches.
        var spans = pieces.Where(other => other is MapObject && other != piece)
            .SelectMany(other => other.Shape.GetSpans(other.transform, position.z, snapped.z)).ToArray();
        if (piece is MapObjectDecorate && LiesBelowPosition(shape))
        {
            if (FindNearest(spans.Select(span => (span.Here.Bottom - position.y, span.Beside.Bottom)), shape.size.y) is { } ceiling)
            {
                return snapped with { y = ceiling };
            }
            snapOffset = shape.min.y;
        }
        var reach = snapOffset == 0 ? Math.Max(CellSize, shape.size.y) : CellSize;
        return FindNearest(spans.Select(span => (position.y - span.Here.Top, span.Beside.Top)), reach) is { } ground ? snapped with { y = ground - snapOffset }
            : snapped;
    }

    /// <summary>
    /// Crates and bombs are larger than a cell. With one in each cell they would overlap, and burst apart as soon as the fight begins. So a loose piece is
    /// moved until it touches a neighbor, unless something else is in the way. Fixed pieces keep their place in the grid.
    /// </summary>
    internal static void MoveLoosePieceToNeighbor(MapObjectBase piece, IEnumerable<MapObjectBase> pieces)
    {
        if (!IsLoose(piece))
        {
            return;
        }
        var others = pieces.Where(other => other is MapObject && other != piece && other.transform.parent == piece.transform.parent)
            .ToLookup(IsLoose, static other => other.Bounds);
        foreach (var (along, across) in (ReadOnlySpan<(Vector3, Vector3)>)[(Vector3.forward, Vector3.up), (Vector3.up, Vector3.forward)])
        {
            var bounds = piece.Bounds;
            var row = others[true].Where(other => Math.Abs(Vector3.Dot(bounds.center - other.center, across))
                < Vector3.Dot(Vector3.Max(bounds.extents, other.extents), across)).ToArray();
            var offsets = new List<float>();
            foreach (var other in row)
            {
                var (distance, touchingDistance) = (Vector3.Dot(bounds.center - other.center, along), Vector3.Dot(bounds.extents + other.extents, along));
                if (Math.Abs(distance) - touchingDistance < MaxLooseGap)
                {
                    offsets.Add(Math.Sign(distance) * touchingDistance - distance);
                }
            }
            piece.transform.position += along * offsets.OrderBy(Math.Abs)
                .FirstOrDefault(offset => !row.Concat(others[false]).Any(new Bounds(bounds.center + offset * along, bounds.size * 0.95f).Intersects));
        }
    }

    private static bool IsLoose(MapObjectBase piece) =>
        GameConfig.instance.GetComponentConfig(piece.name) is { group_id: (int)MapEditorComponentType.Fragile, id: var id }
            && MapLoader.ins?.LoadMapObjectById(id)?.GetComponent<Rigidbody>() is { isKinematic: false };

    /// <summary>The piece's bounds, relative to its position.</summary>
    private static Bounds GetLocalBounds(MapObjectBase mapObject) => new(mapObject.Bounds.center - mapObject.transform.position, mapObject.Bounds.size);

    /// <summary>The height of the nearest surface within reach; null if there is none.</summary>
    private static float? FindNearest(IEnumerable<(float Distance, float Height)> surfaces, float reach) =>
        surfaces.Where(surface => 0 <= surface.Distance && surface.Distance < reach).OrderBy(static surface => surface.Distance)
            .Select(static surface => (float?)surface.Height).FirstOrDefault();

    /// <summary>
    /// The height that snaps to the grid, relative to the piece's position: the position itself for trees and gates, which stand on it, and for pieces that
    /// lie entirely below it, like lanterns and spikes in the ground; the lower edge for all others.
    /// </summary>
    private static float GetSnapOffset(Bounds shape) =>
        Math.Abs(shape.min.y) < Math.Min(MaxSinkDepth, shape.size.y / 4) || LiesBelowPosition(shape) ? 0 : shape.min.y;

    private static bool LiesBelowPosition(Bounds shape) => Math.Abs(shape.max.y) < 0.01f;

    private static float SnapHeight(Bounds shape, float position, int stepsPerUnit) =>
        MathF.Round(stepsPerUnit * (position + GetSnapOffset(shape))) / stepsPerUnit - GetSnapOffset(shape);

    /// <summary>Pieces of odd width are centered on half units, those of even width on whole ones.</summary>
    private static float SnapCenter(float size, float position) =>
        (int)MathF.Round(size) % 2 != 0 ? MathF.Round(position - 0.5f) + 0.5f : MathF.Round(position);
}
