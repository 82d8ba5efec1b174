/*
 * Draws the shapes once, when the class is initialized, as white pixels whose alpha holds the
 * shape, which leaves the color to each particle. A look's enum value is its tile index, both in
 * GetCenter for drawing and in GetRect for lookup, so Count and the order of ParticleLook must fit
 * together.
 */
using SkiaSharp;

namespace EngineApi;

/// <summary>The built-in flat looks of particles, side by side on one texture, so that particle systems with different looks share draw calls.</summary>
internal static class ParticleAtlas
{
    /// <summary>In pixels: about the size of the ring around a hit, in a typical window.</summary>
    private const int TileSize = 128;
    private const int Count = 5;

    public static Texture2D texture { get; } = Draw();

    /// <summary>
    /// Star has the value 3, so its strip runs from 0.6 to 0.8. Picture and the looks after it have
    /// no tile: their strips would begin at 1 or beyond.
    /// </summary>
    public static Rect GetRect(ParticleLook look) => new((float)look / Count, 0, 1f / Count, 1);

    private static Texture2D Draw()
    {
        using var bitmap = new SKBitmap(TileSize * Count, TileSize, SKColorType.Alpha8, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.Clear(SKColors.Transparent);
        // Textures begin with the lowest row.
        canvas.Scale(1, -1, 0, TileSize / 2f);

        using (var soft = SKShader.CreateRadialGradient(GetCenter(ParticleLook.Glow), TileSize * 0.48f,
            [SKColors.White, new(255, 255, 255, 110), new(255, 255, 255, 0)], [0, 0.4f, 1], SKShaderTileMode.Clamp))
        {
            paint.Shader = soft;
            canvas.DrawCircle(GetCenter(ParticleLook.Glow), TileSize * 0.48f, paint);
            // Otherwise the following shapes would be filled from the glow's gradient instead of
            // plain white.
            paint.Shader = null;
        }
        canvas.DrawCircle(GetCenter(ParticleLook.Disc), TileSize * 0.47f, paint);
        canvas.DrawPath(CreateStarPath(GetCenter(ParticleLook.Star)), paint);
        canvas.DrawOval(GetCenter(ParticleLook.Spark), new SKSize(TileSize * 0.47f, TileSize / 10f), paint);
        (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, TileSize / 10f);
        // The stroke is centered on the radius: 64 - 12.8 = 51.2, plus half of 12.8, puts the
        // outer edge at 57.6, within the half tile of 64.
        canvas.DrawCircle(GetCenter(ParticleLook.Ring), TileSize / 2 - TileSize / 10f, paint);
        canvas.Flush();

        var texture = new Texture2D(bitmap.Width, bitmap.Height) { name = "Particles", filterMode = FilterMode.Trilinear };
        // Alpha8 stores one byte per pixel, so each byte becomes one white pixel of that opacity.
        texture.SetPixels32(Array.ConvertAll(bitmap.Bytes, static opacity => new Color32(255, 255, 255, opacity)));
        return texture;
    }

    private static SKPoint GetCenter(ParticleLook look) => new(TileSize * ((int)look + 0.5f), TileSize / 2f);

    /// <summary>
    /// Places ten points 36 degrees apart, alternately at the outer and inner radius, beginning
    /// with the upper tip.
    /// </summary>
    private static SKPath CreateStarPath(SKPoint center)
    {
        var path = new SKPathBuilder();
        for (var i = 0; i < 10; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 5);
            var radius = (i % 2 == 0 ? 0.48f : 0.24f) * TileSize;
            var point = new SKPoint(center.X + sin * radius, center.Y - cos * radius);
            if (i == 0)
            {
                path.MoveTo(point);
            }
            else
            {
                path.LineTo(point);
            }
        }
        path.Close();
        return path.Detach();
    }
}
