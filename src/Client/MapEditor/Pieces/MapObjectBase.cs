namespace Client.MapEditor;

/// <summary>An object on the map that is being built. The name of a piece is the id of its type.</summary>
public abstract class MapObjectBase : ScriptBehaviour
{
    /// <summary>The width of the outline that highlights it.</summary>
    private const float OutlineWidth = 5;

    private readonly List<(LitRenderer Part, Color Color, float Width)> _outlines = [];

    /// <summary>The area that it covers.</summary>
    [NotCloned] public PieceShape Shape { get; internal set; } = new([], Quaternion.identity);

    /// <summary>Its record in the document, or that of the piece that it is a copy of. Valid as long as the piece doesn't change.</summary>
    [NotCloned] internal StoredPiece? Stored { get; set; }

    /// <summary>Whether a cell of ground is saved as decorated whenever its top is open and its left and right aren't. Once set, it never changes.</summary>
    [NotCloned] internal bool? HasDecoration { get; set; }

    public Bounds Bounds => Shape.GetBounds(transform);

    /// <summary>The x of its frontmost part at a point that it covers; less is nearer to the viewer.</summary>
    internal float GetDepth(Vector3 point) => GetComponentsInChildren<Renderer>()
        .Where(PieceShape.IsPartOfShape).Select(static part => part.bounds)
        .Where(box => box.min.y <= point.y && point.y <= box.max.y && box.min.z <= point.z && point.z <= box.max.z)
        .Select(static box => box.min.x).DefaultIfEmpty(transform.position.x).Min();

    /// <summary>Whether it overlaps something that it mustn't.</summary>
    public virtual bool CheckConflict() => false;

    /// <summary>Gives it a red outline, or the usual one, which shows whether it is selected.</summary>
    public virtual void SetBright(bool bright)
    {
        if (bright)
        {
            SetOutline(Color.red);
        }
        else
        {
            SetOutline(gameObject == EditorSelection.activeGameObject ? Color.white : null);
        }
    }

    public bool Covers(Vector3 point) => Shape.Contains(transform, point);

    /// <summary>Null restores its own outline.</summary>
    internal void SetOutline(Color? color)
    {
        foreach (var (part, original, width) in _outlines)
        {
            if (part != null)
            {
                (part.outlineColor, part.outlineWidth) = (original, width);
            }
        }
        _outlines.Clear();
        if (color is not { } wanted)
        {
            return;
        }
        // Including inactive parts: spawn points and weapon points are hidden while other pieces are placed.
        foreach (var part in GetComponentsInChildren<LitRenderer>(true))
        {
            _outlines.Add((part, part.outlineColor, part.outlineWidth));
            (part.outlineColor, part.outlineWidth) = (wanted, OutlineWidth);
        }
    }

    /// <summary>Whether it overlaps one of the obstacles.</summary>
    private protected bool OverlapsAny(IEnumerable<MapObjectBase> obstacles) =>
        obstacles.Any(other => other != this && other.gameObject.activeInHierarchy && PieceShape.Overlap(Shape, transform, other.Shape, other.transform));
}
