namespace Client.MapObjects;

/// <summary>
/// One unit of ground. Cells stand side by side without a seam; on the sides where the ground ends, the cell has a soft rim, and on top its
/// trim. Which sides those are is the number of the variant that the map has for it.
/// </summary>
public sealed class GridCell : ScriptBehaviour, ILook
{
    private const float Depth = 2;
    private const float Rounding = 0.22f;

    [Flags]
    private enum Sides
    {
        None = 0,
        Left = 1,
        Top = 2,
        Right = 4,
        Bottom = 8,
    }

    /// <summary>The open sides for the variants 2 to 16; left is +z.</summary>
    private static readonly Sides[] s_open =
    [
        Sides.Left, Sides.Left | Sides.Top, Sides.Left | Sides.Top | Sides.Right, Sides.Left | Sides.Top | Sides.Right | Sides.Bottom,
        Sides.Top, Sides.Top | Sides.Right, Sides.Top | Sides.Right | Sides.Bottom, Sides.Right, Sides.Right | Sides.Bottom,
        Sides.Right | Sides.Bottom | Sides.Left, Sides.Bottom, Sides.Bottom | Sides.Left, Sides.Bottom | Sides.Left | Sides.Top,
        Sides.Left | Sides.Right, Sides.Top | Sides.Bottom,
    ];

    public Color color = Color.white;
    public Color trimColor = Color.white;

    /// <summary>How deep the grass, snow or icing on top reaches.</summary>
    public float trimHeight = 0.34f;

    private ShapeRenderer? _shape;

    /// <summary>What <see cref="Show"/> was told last.</summary>
    [NotCopied] public int variant { get; private set; }

    /// <summary>Shows the sides where the ground ends. From 100 on the hundreds don't count: 106 looks like 6.</summary>
    public void Show(int variant)
    {
        this.variant = variant;
        var open = variant % 100 is >= 2 and <= 16 and var number ? s_open[number - 2] : Sides.None;
        var (left, right) = (ReachInto(Sides.Left), ReachInto(Sides.Right));
        var (up, down) = (ReachInto(Sides.Top), ReachInto(Sides.Bottom));
        if (_shape == null)
        {
            _shape = new GameObject("shape").AddComponent<ShapeRenderer>();
            _shape.transform.SetParent(transform, false);
        }
        _shape.transform.localPosition = new Vector3(0, (up - down) / 2, (left - right) / 2);
        _shape.size = new Vector3(Depth, 1 + up + down, 1 + left + right);
        _shape.rounding = Rounding;
        _shape.color = color;
        _shape.trimColor = trimColor;
        _shape.trimHeight = open.HasFlag(Sides.Top) ? trimHeight : 0;

        // Where the ground goes on, the cell reaches into the next one, so that its round edge can't be seen.
        float ReachInto(Sides side) => open.HasFlag(side) ? 0 : Rounding;
    }
}
