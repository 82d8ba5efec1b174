using SkiaSharp;

namespace EngineApi;

/// <summary>One font file: what its letters measure and how they look.</summary>
internal sealed class FontFace(SKTypeface typeface)
{
    private const float MeasuredSize = 1000;
    private const int NormalWeight = 400;

    /// <summary>What thin letters get all around, in parts of their size: they stand among bold round ones.</summary>
    private const float Fattening = 0.02f;

    private static int s_count;

    private readonly SKFont _measure = new(typeface, MeasuredSize) { Subpixel = true, Hinting = SKFontHinting.None };
    private readonly float _fattening = typeface.FontWeight < NormalWeight ? Fattening : 0;
    private readonly Dictionary<int, float> _advances = [];
    private readonly Dictionary<int, bool> _known = [];

    public int Id { get; } = ++s_count;

    /// <summary>Above and below the base line and between lines, for size 1.</summary>
    public (float Ascent, float Descent, float Leading) Metrics { get; } = Measure(typeface);

    public bool Has(int codepoint)
    {
        if (!_known.TryGetValue(codepoint, out var has))
        {
            _known[codepoint] = has = _measure.GetGlyph(codepoint) != 0;
        }
        return has;
    }

    /// <summary>For size 1.</summary>
    public float Advance(int codepoint)
    {
        if (!_advances.TryGetValue(codepoint, out var advance))
        {
            _advances[codepoint] = advance = _measure.GetGlyphWidths([_measure.GetGlyph(codepoint)])[0] / MeasuredSize;
        }
        return advance;
    }

    /// <summary>How much of each pixel the letter covers, the lowest row first. Empty for a blank.</summary>
    public (byte[] Coverage, int Width, int Height, int Left, int Bottom) Draw(int codepoint, float size, FontStyle style, float outline)
    {
        using var font = new SKFont(typeface, size)
        {
            Hinting = SKFontHinting.None,
            Embolden = style.HasFlag(FontStyle.Bold),
            SkewX = style.HasFlag(FontStyle.Italic) ? -0.2f : 0,
        };
        using var shape = font.GetGlyphPath(font.GetGlyph(codepoint));
        if (shape is null || shape.IsEmpty)
        {
            return ([], 0, 0, 0, 0);
        }
        outline += _fattening * size;
        var box = shape.Bounds;
        box.Inflate(outline + 1, outline + 1);
        var (left, top) = ((int)MathF.Floor(box.Left), (int)MathF.Floor(box.Top));
        var (width, height) = ((int)MathF.Ceiling(box.Right) - left, (int)MathF.Ceiling(box.Bottom) - top);

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(-left, -top);
        if (outline > 0)
        {
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = outline * 2;
            paint.StrokeJoin = SKStrokeJoin.Round;
        }
        canvas.DrawPath(shape, paint);
        canvas.Flush();

        var coverage = new byte[width * height];
        var pixels = bitmap.GetPixelSpan();
        for (var row = 0; row < height; row++)
        {
            pixels.Slice((height - 1 - row) * bitmap.RowBytes, width).CopyTo(coverage.AsSpan(row * width));
        }
        return (coverage, width, height, left, -(top + height));
    }

    private static (float, float, float) Measure(SKTypeface typeface)
    {
        using var font = new SKFont(typeface, MeasuredSize);
        var metrics = font.Metrics;
        return (-metrics.Ascent / MeasuredSize, metrics.Descent / MeasuredSize, metrics.Leading / MeasuredSize);
    }
}
