namespace EngineApi;

/// <summary>The base of all solid objects, with lighting, shadows and outlines.</summary>
public abstract class SolidRenderer : Renderer
{
    public static Color ink { get; } = new Color32(43, 27, 61, 255);

    public Color color { get; set; } = Color.white;

    public bool castShadows { get; set; } = true;

    /// <summary>In pixels of a frame 720 high; 0 for none. For everything that moves, about 2.5.</summary>
    public float outlineWidth { get; set; }

    public Color outlineColor { get; set; } = ink;

    /// <summary>From 0 to 1: how much it shines by itself, for hazards and hits.</summary>
    public float glow { get; set; }

    internal override bool isLoose => false;

    private protected SolidInstance Describe(in Matrix4x4 place) => new()
    {
        x = new(place.m00, place.m01, place.m02, place.m03),
        y = new(place.m10, place.m11, place.m12, place.m13),
        z = new(place.m20, place.m21, place.m22, place.m23),
        shape = new(1, 1, 1, 0),
        color = Tint(color),
        outlineColor = outlineColor,
        outlineWidth = outlineWidth,
        glow = glow,
    };
}
