namespace Client.Maps;

/// <summary>
/// Decides which pieces of a map are played: those that this game knows, unless there are too many of their kind or in one place, or their size or position
/// is out of range. Whatever another player's map contains, the remaining pieces cost no more time than those of an ordinary map.
/// </summary>
/// <param name="isOwn">Whether the player has built the map: then it keeps all its decor, as in the editor, except for too many backdrops.</param>
internal sealed class PieceFilter(bool isOwn = false)
{
    /// <summary>The number of pieces that may overlap: a fighter there touches them all, and all are drawn.</summary>
    private const int MaxOverlappingPieces = 24;

    /// <summary>
    /// The number of moving parts that may overlap: the physics engine pushes them apart, which takes longer with each further one.
    /// </summary>
    private const int MaxOverlappingBodies = 4;

    /// <summary>The rigid bodies of fifty rope bridges, the most costly piece. These take three milliseconds of each frame.</summary>
    private const int MaxBodies = 500;

    /// <summary>Boxes are shrunk by this factor, so that neighbors that only touch don't count as overlapping.</summary>
    private const float InnerScale = 0.8f;

    private const int HalfHeight = (int)MapValidator.MaxEdgeHeight;
    private const int HalfWidth = (int)MapValidator.MaxEdgeDistance;

    private readonly HashSet<int> _uniquePieces = [];
    private readonly List<Bounds> _bodies = [];
    private readonly int[] _counts = new int[Enum.GetValues<PieceCategory>().Length];

    /// <summary>How many pieces lie on each unit of the field. Decor is counted separately.</summary>
    private readonly byte[,] _pieceCounts = new byte[2 * HalfHeight, 2 * HalfWidth];
    private readonly byte[,] _decorCounts = new byte[2 * HalfHeight, 2 * HalfWidth];

    /// <summary>Adds a piece to those that are played. Returns false if it is left out.</summary>
    public bool TryAdd(Serializable.MapObject piece)
    {
        if (GameConfig.instance.GetComponentConfig(piece.prefab) is not { } pieceType || !MapValidator.IsValid(piece))
        {
            return false;
        }
        var (extents, placement, category) = (PieceExtents.Get(pieceType), Placement.FromTransform(piece.transform), PieceLimits.GetCategory(pieceType));
        return isOwn && category == PieceCategory.Decor && !pieceType.IsBackdrop
            || TryCountPiece(pieceType, category) && TryAddBodies(extents, placement)
                && TryCountOverlaps(category == PieceCategory.Decor ? _decorCounts : _pieceCounts, pieceType, placement.GetBounds(extents.Box));
    }

    private bool TryCountPiece(ComponentConfig pieceType, PieceCategory category)
    {
        // Of each piece that the editor doesn't offer, a map may have only one.
        if (pieceType.GM_only != 0 && !_uniquePieces.Add(pieceType.id))
        {
            return false;
        }
        return ++_counts[(int)category] <= PieceLimits.GetMaxInMatch(category);
    }

    private bool TryAddBodies(PieceExtents extents, Placement placement)
    {
        var parts = extents.Bodies.Select(body => Shrink(placement.GetBounds(body))).ToArray();
        if (_bodies.Count + parts.Length > MaxBodies || Array.Exists(parts, part => _bodies.Count(part.Intersects) >= MaxOverlappingBodies))
        {
            return false;
        }
        _bodies.AddRange(parts);
        return true;
    }

    private static bool TryCountOverlaps(byte[,] counts, ComponentConfig pieceType, Bounds box)
    {
        var (low, high) = (Shrink(box).min, Shrink(box).max);
        var (bottom, top) = (Index(low.y, HalfHeight), Index(high.y, HalfHeight));
        // Backdrops like hills reach to both ends.
        var (right, left) = pieceType.IsBackdrop ? (0, 2 * HalfWidth - 1) : (Index(low.z, HalfWidth), Index(high.z, HalfWidth));
        for (var y = bottom; y <= top; y++)
        {
            for (var z = right; z <= left; z++)
            {
                if (counts[y, z] >= MaxOverlappingPieces)
                {
                    return false;
                }
            }
        }
        for (var y = bottom; y <= top; y++)
        {
            for (var z = right; z <= left; z++)
            {
                counts[y, z]++;
            }
        }
        return true;

        // Pieces beyond the field count at its edge.
        static int Index(float position, int half) => (int)Math.Clamp(MathF.Floor(position) + half, 0, 2 * half - 1);
    }

    private static Bounds Shrink(Bounds box) => new(new Vector3(0, box.center.y, box.center.z), box.size * InnerScale);
}
