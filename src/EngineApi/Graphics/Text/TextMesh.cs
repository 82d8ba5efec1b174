namespace EngineApi;

/// <summary>A text in the world, flat in the x-y plane of its object.</summary>
public sealed class TextMesh : Renderer
{
    /// <summary>The font size of the layout, which is scaled afterwards.</summary>
    private const int LayoutFontSize = 100;

    /// <summary>The minimum ratio of a glyph's rasterized size to its size on the screen: lower ones blur texts that aren't aligned to pixels.</summary>
    private const float MinOversampling = 1.5f;

    /// <summary>Glyphs are only rasterized in these sizes and scaled in between, so that zooming doesn't fill the memory.</summary>
    private static readonly int[] s_rasterSizes = [12, 16, 20, 24, 32, 40, 52, 68, 88, 116, 152, 200];

    private readonly TextGenerator _layout = new();

    public string text { get; set; } = "";

    public Font? font { get; set; }

    /// <summary>The font size in units.</summary>
    public float characterSize { get; set; } = 1;

    public float lineSpacing { get; set; } = 1;

    public FontStyle fontStyle { get; set; }

    /// <summary>The point of the text that is at the object's position.</summary>
    public TextAnchor anchor { get; set; } = TextAnchor.MiddleCenter;

    public Color color { get; set; } = Color.white;

    public Color outlineColor { get; set; } = LitRenderer.ink;

    /// <summary>As a fraction of the font size; 0 for none.</summary>
    public float outlineWidth { get; set; } = 0.08f;

    /// <summary>Whether it always faces the camera, whatever the object's rotation.</summary>
    public bool facesCamera { get; set; }

    public override Bounds bounds
    {
        get
        {
            var box = Measure();
            if (facesCamera)
            {
                return new Bounds(transform.position, Vector3.one * (box.size.magnitude * 2 * transform.lossyScale.magnitude));
            }
            return GetWorldBounds(transform.worldMatrix, new Bounds(box.center, new Vector3(box.width, box.height, 0)));
        }
    }

    private TextGenerator Layout
    {
        get
        {
            _layout.Populate(text, new TextGenerationSettings
            {
                font = font == null ? Font.standard : font,
                fontSize = LayoutFontSize,
                fontStyle = fontStyle,
                lineSpacing = lineSpacing,
                textAnchor = anchor,
                horizontalOverflow = HorizontalWrapMode.Overflow,
                verticalOverflow = VerticalWrapMode.Overflow,
            });
            return _layout;
        }
    }

    /// <summary>The rectangle that the text fills, in the space of the object.</summary>
    public Rect Measure()
    {
        var (box, scale) = (Layout.rectExtents, characterSize / LayoutFontSize);
        return new Rect(box.position * scale, box.size * scale);
    }

    internal override void Draw(DrawList list, in CameraView view)
    {
        if (text.Length == 0)
        {
            return;
        }
        var matrix = transform.worldMatrix;
        if (facesCamera)
        {
            var scale = transform.lossyScale;
            matrix = new Matrix4x4(view.Right * scale.x, view.Up * scale.y, view.Forward * scale.z, new Vector4(matrix.m03, matrix.m13, matrix.m23, 1));
        }
        var heightInPixels = characterSize * ((Vector3)matrix.GetColumn(1)).magnitude * view.GetPixelsPerUnit(view.GetDepth(transform.position));
        var size = s_rasterSizes[^1];
        foreach (var candidate in s_rasterSizes)
        {
            if (candidate >= heightInPixels * MinOversampling)
            {
                size = candidate;
                break;
            }
        }
        if (outlineWidth > 0)
        {
            AddGlyphs(list, matrix, size, outlineWidth * size, Tint(outlineColor));
        }
        AddGlyphs(list, matrix, size, 0, Tint(color));
    }

    private void AddGlyphs(DrawList list, in Matrix4x4 matrix, int size, float outline, Color32 color)
    {
        var (scale, glyphScale) = (characterSize / LayoutFontSize, characterSize / size);
        foreach (ref readonly var placedGlyph in Layout.placedGlyphs)
        {
            var glyph = placedGlyph.fontGlyph.Rasterize(size, placedGlyph.style, outline);
            if (glyph.texture is not null)
            {
                var rect = new Rect(placedGlyph.position * scale + glyph.box.position * glyphScale, glyph.box.size * glyphScale);
                list.AddQuad(glyph.texture,
                    matrix.MultiplyPoint3x4(new(rect.xMin, rect.yMin)), matrix.MultiplyPoint3x4(new(rect.xMin, rect.yMax)),
                    matrix.MultiplyPoint3x4(new(rect.xMax, rect.yMax)), matrix.MultiplyPoint3x4(new(rect.xMax, rect.yMin)),
                    glyph.uv, color, sharedMaterial);
            }
        }
    }
}
