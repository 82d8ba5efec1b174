using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace EngineApi;

/// <summary>One font file: the metrics and outlines of its glyphs.</summary>
internal sealed class FontFace(SKTypeface typeface, string? file, int index = 0)
{
    private const float MeasuredSize = 1000;
    private const int NormalWeight = 400;

    /// <summary>How much thin fonts are emboldened, as a fraction of their size: they are shown together with bold round letters.</summary>
    private const float Fattening = 0.02f;

    /// <summary>How far marks may be from their letter, as a fraction of its size. Many of them on one letter would cover the whole screen.</summary>
    private static readonly Vector2 s_farthestMark = new(1.5f, 1);

    private static int s_count;

    private readonly SKFont _measure = new(typeface, MeasuredSize) { Subpixel = true, Hinting = SKFontHinting.None };
    private readonly float _fattening = typeface.FontWeight < NormalWeight ? Fattening : 0;
    private readonly Lazy<HarfBuzzSharp.Font?> _shaping = new(() => file is null ? null : ForShaping(file, index));

    public int Id { get; } = ++s_count;

    /// <summary>The heights above and below the baseline and between lines, for size 1.</summary>
    public (float Ascent, float Descent, float Leading) Metrics { get; } = Measure(typeface);

    public bool Has(int codepoint) => _measure.GetGlyph(codepoint) != 0;

    /// <summary>The glyph of a single character.</summary>
    public ShapedGlyph ShapedGlyphOf(int codepoint)
    {
        var shape = _measure.GetGlyph(codepoint);
        return new ShapedGlyph(this, shape, _measure.GetGlyphWidths([shape])[0] / MeasuredSize, Vector2.zero);
    }

    /// <summary>The empty space at the left and the right of a glyph within its advance width, for size 1.</summary>
    public (float Left, float Right) Blanks(int shape)
    {
        var (width, box) = (0f, default(SKRect));
        _measure.GetGlyphWidths([(ushort)shape], new Span<float>(ref width), new Span<SKRect>(ref box));
        return (box.Left / MeasuredSize, (width - box.Right) / MeasuredSize);
    }

    /// <summary>The glyphs that the letters of a word form together, in reading order, each with the index of its first character.</summary>
    public IEnumerable<(ShapedGlyph Sign, int Letter)> Shape(int[] codepoints)
    {
        if (_shaping.Value is not { } font)
        {
            return codepoints.Select((codepoint, letter) => (ShapedGlyphOf(codepoint), letter));
        }
        using var buffer = new Buffer();
        buffer.AddCodepoints(codepoints);
        buffer.GuessSegmentProperties();
        font.Shape(buffer);
        var glyphs = buffer.GlyphInfos.Zip(buffer.GlyphPositions, (shape, place) =>
        {
            var shift = new Vector2(place.XOffset, place.YOffset) / MeasuredSize;
            shift = Vector2.Max(-s_farthestMark, Vector2.Min(shift, s_farthestMark));
            return (new ShapedGlyph(this, (int)shape.Codepoint, place.XAdvance / MeasuredSize, shift), (int)shape.Cluster);
        });
        return buffer.Direction == Direction.RightToLeft ? glyphs.Reverse() : glyphs;
    }

    /// <summary>Rasterizes a glyph: how much of each pixel it covers, the lowest row first. Empty for a blank.</summary>
    public (byte[] Coverage, int Width, int Height, int Left, int Bottom) Draw(int shape, float size, FontStyle style, float outline, float penX = 0)
    {
        using var font = new SKFont(typeface, size)
        {
            Hinting = SKFontHinting.None,
            Embolden = style.HasFlag(FontStyle.Bold),
            SkewX = style.HasFlag(FontStyle.Italic) ? -0.2f : 0,
        };
        using var path = font.GetGlyphPath((ushort)shape);
        if (path is null || path.IsEmpty)
        {
            return ([], 0, 0, 0, 0);
        }
        outline += _fattening * size;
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
            // Drawn separately: together, glyph and outline would cancel each other out where its contours run in the opposite direction.
            using var line = FlattenedOutline.Of(path);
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

    private static HarfBuzzSharp.Font ForShaping(string file, int index)
    {
        using var blob = Blob.FromFile(file);
        using var face = new Face(blob, index);
        var font = new HarfBuzzSharp.Font(face);
        font.SetScale((int)MeasuredSize, (int)MeasuredSize);
        return font;
    }

    private static (float, float, float) Measure(SKTypeface typeface)
    {
        using var font = new SKFont(typeface, MeasuredSize);
        var metrics = font.Metrics;
        return (-metrics.Ascent / MeasuredSize, metrics.Descent / MeasuredSize, metrics.Leading / MeasuredSize);
    }
}
