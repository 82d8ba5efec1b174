namespace Client.MapObjects;

/// <summary>
/// One unit of ground. Neighboring cells join without a seam; on its open sides, where the ground ends, a cell has round edges, and on top its trim.
/// The map's variant number for the cell says which sides are open.
/// </summary>
public sealed class GroundCell : ScriptBehaviour, IVisualOnly
{
    private const float Depth = 2;
    private const float CornerRadius = 0.22f;

    /// <summary>How far the part with sharp edges reaches into the next cell: enough to leave no gap, too little to be seen.</summary>
    private const float Overlap = 0.002f;

    [Flags]
    internal enum Sides
    {
        None = 0,
        Left = 1,
        Top = 2,
        Right = 4,
        Bottom = 8,
    }

    /// <summary>The open sides by the last two digits of the variant, from 2 to 17; left is +z. All other variants look like 17.</summary>
    private static readonly Sides[] s_openSides =
    [
        Sides.Left, Sides.Left | Sides.Top, Sides.Left | Sides.Top | Sides.Right, Sides.Left | Sides.Top | Sides.Right | Sides.Bottom,
        Sides.Top, Sides.Top | Sides.Right, Sides.Top | Sides.Right | Sides.Bottom, Sides.Right, Sides.Right | Sides.Bottom,
        Sides.Right | Sides.Bottom | Sides.Left, Sides.Bottom, Sides.Bottom | Sides.Left, Sides.Bottom | Sides.Left | Sides.Top,
        Sides.Left | Sides.Right, Sides.Top | Sides.Bottom, Sides.None,
    ];

    public Color color = Color.white;
    public Color trimColor = Color.white;

    /// <summary>How deep the grass, snow or icing on top reaches.</summary>
    public float trimHeight = 0.34f;

    /// <summary>The material of its faces. Its pattern must depend on the world position only, or the seams between cells would show.</summary>
    public Material? material;

    /// <summary>Up to three shapes; unused ones are inactive.</summary>
    private readonly List<ShapeRenderer> _parts = [];

    /// <summary>The variant that <see cref="Show"/> has shown last.</summary>
    [NotCloned] public int variant { get; private set; }

    internal static int GetVariant(Sides open) => Array.IndexOf(s_openSides, open) + 2;

    /// <summary>Shows a variant, with round edges on its open sides. Only the last two digits count: 106 looks like 6.</summary>
    public void Show(int variant)
    {
        this.variant = variant;
        _parts.ForEach(static part => part.gameObject.SetActive(false));
        var open = variant % 100 is >= 2 and <= 16 and var number ? s_openSides[number - 2] : Sides.None;
        var (isOneWide, isOneHigh) = (open.HasFlag(Sides.Left | Sides.Right), open.HasFlag(Sides.Top | Sides.Bottom));

        // The shape for an open side is as large as the cell, and reaches into the next cells along that side, so that its round ends are hidden.
        // If it reached out in both directions, it would also enter the diagonal cell, where there may be no ground.
        if (isOneWide || !isOneHigh && (open & (Sides.Left | Sides.Right)) != 0)
        {
            Add(0.5f, 0.5f, GetRoundReach(Sides.Top), GetRoundReach(Sides.Bottom), CornerRadius);
        }
        if (!isOneWide && (open & (Sides.Top | Sides.Bottom)) != 0)
        {
            Add(GetRoundReach(Sides.Left), GetRoundReach(Sides.Right), 0.5f, 0.5f, CornerRadius);
        }
        if (!isOneWide && !isOneHigh)
        {
            Add(GetSharpReach(Sides.Left), GetSharpReach(Sides.Right), GetSharpReach(Sides.Top), GetSharpReach(Sides.Bottom), Overlap);
        }

        float GetRoundReach(Sides side) => open.HasFlag(side) ? 0.5f : 0.5f + CornerRadius;

        // Where a side is open, the part with sharp edges only fills the groove that the round parts leave along the seam on the opposite side.
        float GetSharpReach(Sides side) => open.HasFlag(side) ? CornerRadius - 0.5f + 2 * Overlap : 0.5f + Overlap;

        // Distances from the cell's center.
        void Add(float left, float right, float up, float down, float rounding)
        {
            var part = _parts.Find(static part => !part.gameObject.activeSelf);
            if (part == null)
            {
                part = new GameObject("shape").AddComponent<ShapeRenderer>();
                part.transform.SetParent(transform, false);
                _parts.Add(part);
            }
            part.gameObject.SetActive(true);
            part.transform.localPosition = new Vector3(0, (up - down) / 2, (left - right) / 2);
            part.size = new Vector3(Depth, up + down, left + right);
            part.rounding = rounding;
            part.color = color;
            part.sharedMaterial = material;
            part.trimColor = trimColor;
            part.trimHeight = open.HasFlag(Sides.Top) && rounding == CornerRadius ? trimHeight : 0;
        }
    }
}
