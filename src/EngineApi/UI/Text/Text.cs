namespace EngineApi.UI;

/// <summary>
/// Shows a string. An <see cref="Outline"/> on the same object is drawn as a true outline of the letters, which may be thick.
/// </summary>
public class Text : MaskableGraphic, ILayoutElement
{
    /// <summary>The resolution of glyphs in world space, where their size on the screen is unknown.</summary>
    private const float WorldPixelsPerUnit = 2;

    /// <summary>Larger glyphs are positioned at whole pixels: nobody notices, and they aren't rasterized again for every quarter of a pixel.</summary>
    private const float MaxSubpixelSize = 48;

    private readonly TextGenerator _layoutGenerator = new();
    private string _text = "";
    private Font? _font;
    private int _fontSize = 24;
    private FontStyle _fontStyle;
    private TextAnchor _alignment;
    private bool _alignByGeometry;
    private bool _supportRichText = true;
    private bool _evenDigits;
    private bool _resizeTextForBestFit;
    private int _resizeTextMinSize = 10;
    private int _resizeTextMaxSize = 40;
    private HorizontalWrapMode _horizontalOverflow;
    private VerticalWrapMode _verticalOverflow;
    private float _lineSpacing = 1;
    private float _rasterScale = 1;
    private float _preferredWidth = -1;
    private (float Width, float Height) _preferredHeight = (-1, 0);

    /// <summary>Holds the present layout.</summary>
    public TextGenerator cachedTextGenerator { get; } = new();

    /// <summary>For measuring texts, which leaves the present layout as it is.</summary>
    public TextGenerator cachedTextGeneratorForLayout => _layoutGenerator;

    public virtual string text
    {
        get => _text;
        set
        {
            scriptContext.sandbox?.CountText(value ?? "");
            Set(ref _text, value ?? "");
        }
    }

    /// <summary>Null restores the standard font.</summary>
    public Font? font
    {
        get => _font == null ? Font.standard : _font;
        set => Set(ref _font, value);
    }

    public int fontSize
    {
        get => _fontSize;
        set => Set(ref _fontSize, value);
    }

    public FontStyle fontStyle
    {
        get => _fontStyle;
        set => Set(ref _fontStyle, value);
    }

    public TextAnchor alignment
    {
        get => _alignment;
        set => Set(ref _alignment, value);
    }

    /// <summary>Aligns the visible parts of the letters, not their advance widths: for single symbols and numbers.</summary>
    public bool alignByGeometry
    {
        get => _alignByGeometry;
        set => Set(ref _alignByGeometry, value);
    }

    /// <summary>Whether tags for color, size, bold and italic are interpreted.</summary>
    public bool supportRichText
    {
        get => _supportRichText;
        set => Set(ref _supportRichText, value);
    }

    /// <summary>Uses monospaced digits: in clocks, the other characters would jump otherwise.</summary>
    public bool evenDigits
    {
        get => _evenDigits;
        set => Set(ref _evenDigits, value);
    }

    /// <summary>Takes the largest size between the two bounds at which the text fits.</summary>
    public bool resizeTextForBestFit
    {
        get => _resizeTextForBestFit;
        set => Set(ref _resizeTextForBestFit, value);
    }

    public int resizeTextMinSize
    {
        get => _resizeTextMinSize;
        set => Set(ref _resizeTextMinSize, value);
    }

    public int resizeTextMaxSize
    {
        get => _resizeTextMaxSize;
        set => Set(ref _resizeTextMaxSize, value);
    }

    public HorizontalWrapMode horizontalOverflow
    {
        get => _horizontalOverflow;
        set => Set(ref _horizontalOverflow, value);
    }

    public VerticalWrapMode verticalOverflow
    {
        get => _verticalOverflow;
        set => Set(ref _verticalOverflow, value);
    }

    public float lineSpacing
    {
        get => _lineSpacing;
        set => Set(ref _lineSpacing, value);
    }

    /// <summary>Glyph pixels per unit of the font size.</summary>
    public float pixelsPerUnit => canvas is { renderMode: not RenderMode.WorldSpace } parentCanvas ? parentCanvas.scaleFactor : WorldPixelsPerUnit;

    public override Texture? mainTexture => Font.atlas;

    public virtual float minWidth => 0;

    public virtual float preferredWidth
    {
        get
        {
            if (_preferredWidth < 0)
            {
                _preferredWidth = _layoutGenerator.GetPreferredWidth(_text, GetGenerationSettings(Vector2.zero));
            }
            return _preferredWidth;
        }
    }

    public virtual float flexibleWidth => -1;

    public virtual float minHeight => 0;

    public virtual float preferredHeight
    {
        get
        {
            var width = rectTransform.rectSize.x;
            if (_preferredHeight.Width != width)
            {
                _preferredHeight = (width, _layoutGenerator.GetPreferredHeight(_text, GetGenerationSettings(new Vector2(width, 0))));
            }
            return _preferredHeight.Height;
        }
    }

    public virtual float flexibleHeight => -1;

    public virtual int layoutPriority => 0;

    /// <summary>Called when glyphs have changed, or have moved on the font's texture.</summary>
    public void FontTextureChanged() => SetAllDirty();

    public TextGenerationSettings GetGenerationSettings(Vector2 extents) => new()
    {
        font = font!,
        color = color,
        fontSize = _fontSize,
        fontStyle = _fontStyle,
        lineSpacing = _lineSpacing,
        richText = _supportRichText,
        evenDigits = _evenDigits,
        textAnchor = _alignment,
        resizeTextForBestFit = _resizeTextForBestFit,
        resizeTextMinSize = _resizeTextMinSize,
        resizeTextMaxSize = _resizeTextMaxSize,
        horizontalOverflow = _horizontalOverflow,
        verticalOverflow = _verticalOverflow,
        generationExtents = extents,
        pivot = rectTransform.pivot,
    };

    /// <summary>The position of an anchor in a rectangle, 0 to 1.</summary>
    public static Vector2 GetTextAnchorPivot(TextAnchor anchor) => new((int)anchor % 3 * 0.5f, 1 - (int)anchor / 3 * 0.5f);

    public virtual void CalculateLayoutInputHorizontal()
    {
    }

    public virtual void CalculateLayoutInputVertical()
    {
    }

    internal bool IsRasterizedFor(float rasterScale) => MathF.Abs(rasterScale - _rasterScale) < 0.001f;

    /// <summary>Rasterizes the glyphs for the scale at which the text has come to rest.</summary>
    internal void RasterizeFor(float rasterScale)
    {
        if (!IsRasterizedFor(rasterScale))
        {
            _rasterScale = rasterScale;
            SetVerticesDirty();
        }
    }

    protected override void OnPopulateMesh(VertexHelper vh)
    {
        if (!cachedTextGenerator.Populate(_text, GetGenerationSettings(rectTransform.rectSize)))
        {
            return;
        }
        var scale = pixelsPerUnit * _rasterScale;
        if (ScriptSandbox.FindCreatingPlugin(this) is { } creator && !creator.TryCountVertices(GetGlyphCost(scale)))
        {
            return;
        }
        var shift = _alignByGeometry ? GetGeometryOffset(scale) : Vector2.zero;
        if (GetComponent<Outline>() is { isActiveAndEnabled: true } outline)
        {
            AddGlyphs(vh, scale, shift, outline);
        }
        AddGlyphs(vh, scale, shift, null);
    }

    /// <summary>The cost of the glyphs, as a number of vertices that take as long: each glyph may have to be rasterized first.</summary>
    private int GetGlyphCost(float scale)
    {
        const float MaxGlyphSize = 400;
        const float PixelsPerVertex = 64;
        var cost = 0f;
        foreach (ref readonly var placedGlyph in cachedTextGenerator.placedGlyphs)
        {
            var size = Math.Min(placedGlyph.size * scale, MaxGlyphSize);
            cost += size * size / PixelsPerVertex;
        }
        return (int)cost;
    }

    private void AddGlyphs(VertexHelper vh, float scale, Vector2 shift, Outline? outline)
    {
        var width = outline is null ? 0 : Math.Max(MathF.Abs(outline.effectDistance.x), MathF.Abs(outline.effectDistance.y));
        foreach (ref readonly var placedGlyph in cachedTextGenerator.placedGlyphs)
        {
            var (pen, subpixelOffset) = SnapToPixels(placedGlyph.position + shift, placedGlyph.size * scale, scale);
            var glyph = placedGlyph.fontGlyph.Rasterize(placedGlyph.size * scale, placedGlyph.style, width * scale, subpixelOffset);
            if (glyph.texture is not null)
            {
                vh.AddQuad(new Rect(pen + glyph.box.position / scale, glyph.box.size / scale), glyph.uv, outline is null ? placedGlyph.color
                    : outline.GetOutlineColor(placedGlyph.color));
            }
        }
    }

    /// <summary>Snaps a glyph horizontally to whole pixels; the remaining quarters of a pixel are rasterized into its image.</summary>
    private (Vector2 Pen, int Quarters) SnapToPixels(Vector2 pen, float pixelSize, float scale)
    {
        if (canvas is not { renderMode: not RenderMode.WorldSpace })
        {
            return (pen, 0);
        }
        var quarters = pixelSize > MaxSubpixelSize ? 4 * (int)MathF.Round(pen.x * scale) : (int)MathF.Round(pen.x * scale * 4);
        return (new Vector2((quarters >> 2) / scale, pen.y), quarters & 3);
    }

    /// <summary>The offset that aligns the visible parts of the glyphs.</summary>
    private Vector2 GetGeometryOffset(float scale)
    {
        var (min, max) = (Vector2.positiveInfinity, Vector2.negativeInfinity);
        foreach (ref readonly var placedGlyph in cachedTextGenerator.placedGlyphs)
        {
            var box = placedGlyph.fontGlyph.Rasterize(placedGlyph.size * scale, placedGlyph.style).box;
            min = Vector2.Min(min, placedGlyph.position + box.min / scale);
            max = Vector2.Max(max, placedGlyph.position + box.max / scale);
        }
        if (max.x < min.x)
        {
            return Vector2.zero;
        }
        var anchor = GetTextAnchorPivot(_alignment);
        var area = rectTransform.rect;
        return area.min + Vector2.Scale(area.size, anchor) - (min + Vector2.Scale(max - min, anchor));
    }

    private void Set<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            _preferredWidth = -1;
            _preferredHeight.Width = -1;
            SetLayoutDirty();
            SetVerticesDirty();
        }
    }
}
