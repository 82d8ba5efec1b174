namespace Client.MapObjects;

/// <summary>
/// One unit of ground. Cells stand side by side without a seam; on the sides where the ground ends, the cell has a soft rim, and on top its
/// trim. Which sides those are is the number of the variant that the map has for it.
/// </summary>
public sealed class GridCell : ScriptBehaviour
{
    private const float RimWidth = 0.4f;
    private const float Overhang = 0.06f;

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

    /// <summary>How deep the grass, snow or icing on top reaches.</summary>
    public float trimHeight = 0.34f;

    /// <summary>Shows the sides where the ground ends; 106 and 116 are 6 and 16 with a little something.</summary>
    public void Show(int variant)
    {
        var open = variant % 100 is >= 2 and <= 16 and var number ? s_open[number - 2] : Sides.None;
        var body = GetComponent<ShapeRenderer>();
        if (body == null)
        {
            return;
        }
        body.trimHeight = open.HasFlag(Sides.Top) ? trimHeight : 0;
        if (open.HasFlag(Sides.Left))
        {
            AddRim(body, open, 1);
        }
        if (open.HasFlag(Sides.Right))
        {
            AddRim(body, open, -1);
        }
    }

    private void AddRim(ShapeRenderer body, Sides open, int side)
    {
        // Where the ground goes on above or below, the rim reaches into the next one, so that its round end can't be seen.
        var up = open.HasFlag(Sides.Top) ? 0 : RimWidth / 2;
        var down = open.HasFlag(Sides.Bottom) ? 0 : RimWidth / 2;
        var rim = new GameObject("rim");
        rim.transform.SetParent(transform, false);
        rim.transform.localPosition = new Vector3(0, (up - down) / 2, side * (0.5f + Overhang - RimWidth / 2));
        var shape = rim.AddComponent<ShapeRenderer>();
        shape.size = new Vector3(body.size.x, 1 + up + down, RimWidth);
        shape.rounding = RimWidth / 2;
        shape.color = body.color;
        shape.trimColor = body.trimColor;
        shape.trimHeight = body.trimHeight;
    }
}
