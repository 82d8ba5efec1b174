namespace EngineApi;

/// <summary>The base of all that is drawn as meshes, with lighting, shadows and outlines, even if it is transparent.</summary>
public abstract class LitRenderer : Renderer
{
    /// <summary>The default color of outlines.</summary>
    public static Color ink { get; } = new Color32(43, 27, 61, 255);

    public Color color { get; set; } = Color.white;

    public bool castShadows { get; set; } = true;

    /// <summary>In pixels of a frame 720 high; 0 for none. For everything that moves, about 2.5.</summary>
    public float outlineWidth { get; set; }

    public Color outlineColor { get; set; } = ink;

    /// <summary>From 0 to 1: how much it shines by itself, for lamps, hazards and hits.</summary>
    public float glow { get; set; }

    internal override bool usesDrawList => false;

    private protected MeshInstance CreateInstance(in Matrix4x4 matrix) => new()
    {
        x = new(matrix.m00, matrix.m01, matrix.m02, matrix.m03),
        y = new(matrix.m10, matrix.m11, matrix.m12, matrix.m13),
        z = new(matrix.m20, matrix.m21, matrix.m22, matrix.m23),
        // The mesh in its own size, without a rounding.
        shape = new(1, 1, 1, 0),
        color = Tint(color),
        outlineColor = outlineColor,
        outlineWidth = outlineWidth,
        glow = glow,
    };
}
