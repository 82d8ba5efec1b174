namespace Client.MapEditor;

/// <summary>Something that stands on the map that is being built. Its name is the number of its component.</summary>
public abstract class MapObjectBase : ScriptBehaviour
{
    /// <summary>Of the outline that draws attention.</summary>
    private const float Width = 5;

    private readonly List<(SolidRenderer Part, Color Color, float Width)> _outlines = [];

    /// <summary>What it covers.</summary>
    [NotCopied] public PieceShape Shape { get; internal set; } = new([], Quaternion.identity);

    /// <summary>What the document said of it, good as long as nothing of it changes.</summary>
    [NotCopied] internal StoredPiece? Stored { get; set; }

    /// <summary>Ground that is open above has a little something on it, or not, and stays so whatever happens around it. Null before it was open.</summary>
    [NotCopied] internal bool? IsAdorned { get; set; }

    public Bounds Bounds => Shape.BoundsAt(transform);

    /// <summary>How near to the viewer it reaches at a point that it covers: less is nearer.</summary>
    internal float FrontAt(Vector3 point) => GetComponentsInChildren<Renderer>()
        .Where(PieceShape.IsBody).Select(static part => part.bounds)
        .Where(box => box.min.y <= point.y && point.y <= box.max.y && box.min.z <= point.z && point.z <= box.max.z)
        .Select(static box => box.min.x).DefaultIfEmpty(transform.position.x).Min();

    /// <summary>Lies over something that it mustn't.</summary>
    public virtual bool CheckConflict() => false;

    /// <summary>Draws attention to it. Afterwards one sees again whether it is selected.</summary>
    public virtual void SetBright(bool bright) => SetOutline(bright ? Color.red : gameObject == EditorSelection.activeGameObject ? Color.white : null);

    public bool Covers(Vector3 point) => Shape.Contains(transform, point);

    /// <summary>Null gives it its own outline back.</summary>
    internal void SetOutline(Color? color)
    {
        foreach (var (part, own, width) in _outlines)
        {
            if (part != null)
            {
                (part.outlineColor, part.outlineWidth) = (own, width);
            }
        }
        _outlines.Clear();
        if (color is not { } wanted)
        {
            return;
        }
        // Points are hidden while other things are placed.
        foreach (var part in GetComponentsInChildren<SolidRenderer>(true))
        {
            _outlines.Add((part, part.outlineColor, part.outlineWidth));
            (part.outlineColor, part.outlineWidth) = (wanted, Width);
        }
    }

    /// <summary>Whether it lies over one of those that count as obstacles.</summary>
    private protected bool OverlapsAny(IEnumerable<MapObjectBase> obstacles) =>
        obstacles.Any(other => other != this && other.gameObject.activeInHierarchy && PieceShape.Overlap(Shape, transform, other.Shape, other.transform));
}
