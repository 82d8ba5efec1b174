namespace EngineApi;

/// <summary>A part of a texture, to be shown in the world or in the user interface.</summary>
public sealed class Sprite : Object
{
    private Sprite(Texture2D texture, Rect rect, Vector2 pivot, float pixelsPerUnit, Vector4 border)
    {
        this.texture = texture;
        this.rect = rect;
        this.pivot = Vector2.Scale(pivot, rect.size);
        this.pixelsPerUnit = pixelsPerUnit;
        this.border = border;
    }

    public Texture2D texture { get; }

    /// <summary>In pixels, from the texture's lower left corner.</summary>
    public Rect rect { get; }

    /// <summary>In pixels, from the rectangle's lower left corner.</summary>
    public Vector2 pivot { get; }

    public float pixelsPerUnit { get; }

    /// <summary>The parts at the left, bottom, right and top that keep their size when the sprite is stretched.</summary>
    public Vector4 border { get; }

    /// <summary>Its rectangle on the texture, 0 to 1.</summary>
    public Rect uv => new(rect.x / texture.width, rect.y / texture.height, rect.width / texture.width, rect.height / texture.height);

    /// <summary>In units, around the pivot.</summary>
    public Bounds bounds => new((rect.size / 2 - pivot) / pixelsPerUnit, rect.size / pixelsPerUnit);

    /// <summary>The <paramref name="pivot"/> is relative to the rectangle: (0, 0) is its lower left corner, (1, 1) the upper right one.</summary>
    public static Sprite Create(Texture2D texture, Rect rect, Vector2 pivot, float pixelsPerUnit = 100, Vector4 border = default) =>
        new(texture, rect, pivot, pixelsPerUnit > 0 ? pixelsPerUnit : 100, border);

    /// <summary>
    /// Parses the name of one of the built-in <see cref="UI.ShapeSprites"/>, such as <c>shape button</c>, or of an image file, if needed with details:
    /// <c>ui/panel.png, border 24 24 24 24, rect 0 0 64 64, pivot 0.5 0, pixelsPerUnit 50</c>. With <c>filter Trilinear</c> an image stays smooth where it
    /// is shown much smaller than it is.
    /// </summary>
    public static Sprite FromText(string text)
    {
        if (text.StartsWith("shape "))
        {
            return UI.ShapeSprites.Get(text[6..]);
        }
        var parts = text.Split(',', StringSplitOptions.TrimEntries);
        var texture = Assets.Load<Texture2D>(parts[0])!;
        var rect = new Rect(0, 0, texture.width, texture.height);
        var pivot = new Vector2(0.5f, 0.5f);
        var pixelsPerUnit = 100f;
        var border = Vector4.zero;
        foreach (var part in parts.Skip(1))
        {
            var (key, value) = part.Split(' ', 2) is [var first, var rest] ? (first, rest) : (part, "");
            switch (key)
            {
                case "rect": rect = (Rect)TemplateValues.Read(typeof(Rect), value)!; break;
                case "pivot": pivot = (Vector2)TemplateValues.Read(typeof(Vector2), value)!; break;
                case "border": border = (Vector4)TemplateValues.Read(typeof(Vector4), value)!; break;
                case "pixelsPerUnit": pixelsPerUnit = (float)TemplateValues.Read(typeof(float), value)!; break;
                case "filter": texture.filterMode = (FilterMode)TemplateValues.Read(typeof(FilterMode), value)!; break;
                default: throw new FormatException($"unknown sprite property {key}");
            }
        }
        return Create(texture, rect, pivot, pixelsPerUnit, border);
    }
}
