using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace EngineApi;

/// <summary>One font of a font file: the metrics and outlines of its glyphs.</summary>
internal sealed class FontFace(SKTypeface typeface, string? file, int indexInFile = 0)
{
    private const float MeasuringSize = 1000;
    private const int NormalWeight = 400;

    /// <summary>How much thin fonts are emboldened, as a fraction of their size: they are shown together with bold round letters.</summary>
    private const float Emboldening = 0.02f;

    /// <summary>How far marks may be from their letter, as a fraction of its size. Many of them on one letter would cover the whole screen.</summary>
    private static readonly Vector2 s_maxMarkOffset = new(1.5f, 1);

    private static int s_lastId;

    private readonly SKFont _measuringFont = new(typeface, MeasuringSize) { Subpixel = true, Hinting = SKFontHinting.None };
    private readonly float _emboldening = typeface.FontWeight < NormalWeight ? Emboldening : 0;
    private readonly Lazy<HarfBuzzSharp.Font?> _shapingFont = new(() => file is null ? null : CreateShapingFont(file, indexInFile));

    public int Id { get; } = ++s_lastId;

    /// <summary>The heights above and below the baseline and between lines, for size 1.</summary>
    public (float Ascent, float Descent, float Leading) Metrics { get; } = ReadMetrics(typeface);

    public bool HasCharacter(int codepoint) => _measuringFont.GetGlyph(codepoint) != 0;

    /// <summary>The glyph of a single character.</summary>
    public FontGlyph GetFontGlyph(int codepoint)
    {
        var glyphIndex = _measuringFont.GetGlyph(codepoint);
        return new FontGlyph(this, glyphIndex, _measuringFont.GetGlyphWidths([glyphIndex])[0] / MeasuringSize, Vector2.zero);
    }

    /// <summary>The empty space at the left and the right of a glyph within its advance width, for size 1.</summary>
    public (float Left, float Right) GetSideBearings(int glyphIndex)
    {
        var (width, box) = (0f, default(SKRect));
        _measuringFont.GetGlyphWidths([(ushort)glyphIndex], new Span<float>(ref width), new Span<SKRect>(ref box));
        return (box.Left / MeasuringSize, (width - box.Right) / MeasuringSize);
    }

    /// <summary>The glyphs that the letters of a word form together, in reading order, each with the index of its first character.</summary>
    public IEnumerable<(FontGlyph Glyph, int CharacterIndex)> Shape(int[] codepoints)
    {
        if (_shapingFont.Value is not { } font)
        {
            return codepoints.Select((codepoint, characterIndex) => (GetFontGlyph(codepoint), characterIndex));
        }
        using var buffer = new Buffer();
        buffer.AddCodepoints(codepoints);
        buffer.GuessSegmentProperties();
        font.Shape(buffer);
        var glyphs = buffer.GlyphInfos.Zip(buffer.GlyphPositions, (info, position) =>
        {
            var shift = new Vector2(position.XOffset, position.YOffset) / MeasuringSize;
            shift = Vector2.Max(-s_maxMarkOffset, Vector2.Min(shift, s_maxMarkOffset));
            return (new FontGlyph(this, (int)info.Codepoint, position.XAdvance / MeasuringSize, shift), (int)info.Cluster);
        });
        return buffer.Direction == Direction.RightToLeft ? glyphs.Reverse() : glyphs;
    }

    /// <summary>Rasterizes a glyph: how much of each pixel it covers, the lowest row first. Empty for a blank.</summary>
    public (byte[] Coverage, int Width, int Height, int Left, int Bottom) Rasterize(int glyphIndex, float size, FontStyle style, float outline, float penX = 0)
    {
        using var font = new SKFont(typeface, size)
        {
            Hinting = SKFontHinting.None,
            Embolden = style.HasFlag(FontStyle.Bold),
            SkewX = style.HasFlag(FontStyle.Italic) ? -0.2f : 0,
        };
        using var path = font.GetGlyphPath((ushort)glyphIndex);
        if (path is null || path.IsEmpty)
        {
            return ([], 0, 0, 0, 0);
        }
        outline += _emboldening * size;
        var box = path.Bounds;
        box.Offset(penX, 0);
        box.Inflate(outline + 1, outline + 1);
        var (left, top) = ((int)MathF.Floor(box.Left), (int)MathF.Floor(box.Top));
        var (width, height) = ((int)MathF.Ceiling(box.Right) - left, (int)MathF.Ceiling(box.Bottom) - top);

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(penX - left, -top);
        canvas.DrawPath(path, paint);
        if (outline > 0)
        {
            // Drawn separately: together, glyph and outline would cancel each other out wherever their contours run in opposite directions.
            using var line = ContourFlattener.Flatten(path);
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = outline * 2;
            paint.StrokeJoin = SKStrokeJoin.Round;
            canvas.DrawPath(line, paint);
        }
        canvas.Flush();

        var coverage = new byte[width * height];
        var pixels = bitmap.GetPixelSpan();
        for (var row = 0; row < height; row++)
        {
            pixels.Slice((height - 1 - row) * bitmap.RowBytes, width).CopyTo(coverage.AsSpan(row * width));
        }
        return (coverage, width, height, left, -(top + height));
    }

    private static HarfBuzzSharp.Font CreateShapingFont(string file, int indexInFile)
    {
        using var blob = Blob.FromFile(file);
        using var face = new Face(blob, indexInFile);
        var font = new HarfBuzzSharp.Font(face);
        font.SetScale((int)MeasuringSize, (int)MeasuringSize);
        return font;
    }

    private static (float, float, float) ReadMetrics(SKTypeface typeface)
    {
        using var font = new SKFont(typeface, MeasuringSize);
        var metrics = font.Metrics;
        return (-metrics.Ascent / MeasuringSize, metrics.Descent / MeasuringSize, metrics.Leading / MeasuringSize);
    }
}
