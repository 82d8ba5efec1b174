using Client.MapObjects;

namespace Client.MapEditor;

/// <summary>Which sides of a ground cell are open and have an edge, not how it is decorated. Left is +z.</summary>
public enum DecrateType
{
    /// <summary>No ground cell.</summary>
    NotDefined = -1,
    Left = 2,
    LeftTop = 3,
    LeftTopRight = 4,
    LeftTopRightBottom = 5,
    Top = 6,
    TopRight = 7,
    TopRightBottom = 8,
    Right = 9,
    RightBottom = 10,
    RightBottomLeft = 11,
    Bottom = 12,
    BottomLeft = 13,
    BottomLeftTop = 14,
    LeftRight = 15,
    TopBottom = 16,

    /// <summary>No open sides.</summary>
    NoDecrate = 17,
}

/// <summary>Gives cells of ground their edges: on each side where no cell of the same kind adjoins on the same layer.</summary>
public sealed class GroundEdges(MapObjectRoot root)
{
    /// <summary>The percentage of cells that are saved as decorated, of those that can be. This game doesn't draw the decoration.</summary>
    private const int DecoratedPercent = 21;

    /// <summary>Added to the variant number of a decorated cell.</summary>
    private const int DecoratedOffset = 100;

    private static readonly (GroundCell.Sides Side, Vector3 Direction)[] s_sides =
    [
        (GroundCell.Sides.Top, new(0, 1, 0)), (GroundCell.Sides.Right, new(0, 0, -1)),
        (GroundCell.Sides.Bottom, new(0, -1, 0)), (GroundCell.Sides.Left, new(0, 0, 1)),
    ];

    public DecrateType GetOpenSides(MapObjectBase piece)
    {
        if (piece.GetComponent<GroundCell>() == null)
        {
            return DecrateType.NotDefined;
        }
        var open = GroundCell.Sides.None;
        foreach (var (side, direction) in s_sides)
        {
            if (!GetNeighborsAt(piece, direction).Any(other => other.name == piece.name))
            {
                open |= side;
            }
        }
        return (DecrateType)GroundCell.GetVariant(open);
    }

    public void Refresh(MapObjectBase piece)
    {
        var found = GetOpenSides(piece);
        var type = found == DecrateType.NoDecrate ? 0 : (int)found;
        if (piece.GetComponent<GroundCell>() is not { } cell || cell.variant % DecoratedOffset == type)
        {
            return;
        }
        if (CanBeDecorated(cell.variant % DecoratedOffset))
        {
            piece.HasDecoration = cell.variant > DecoratedOffset;
        }
        cell.Show(CanBeDecorated(type) && (piece.HasDecoration ??= Random.Range(0, 100) < DecoratedPercent) ? type + DecoratedOffset : type);
    }

    /// <summary>The ground cells of any kind around a piece.</summary>
    public IEnumerable<MapObjectBase> GetNeighbors(MapObjectBase piece) => s_sides.SelectMany(side => GetNeighborsAt(piece, side.Direction)).Distinct();

    private static bool CanBeDecorated(int type) => (DecrateType)type is DecrateType.Top or DecrateType.TopBottom;

    private IEnumerable<MapObjectBase> GetNeighborsAt(MapObjectBase piece, Vector3 direction)
    {
        var position = piece.transform.position + direction;
        // Only removed cells are inactive themselves. Those on hidden layers count: undo may change the ground there.
        return root.Objects.Where(other => other != piece && other.gameObject.activeSelf && other.transform.parent == piece.transform.parent
            && other.Covers(position) && MapObjectRoot.IsGridObject(other.gameObject));
    }
}
