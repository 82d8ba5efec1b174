namespace EngineApi.UI;

/// <summary>
/// Sprites for panels and controls that need no files: white, so that an image's color tints them, and all on one texture, so that
/// they share draw calls. Templates refer to them by name: <c>shape: button</c>.
/// <list type="table">
/// <item><term>round8, round12, round16, round24, round32</term><description>plain areas with corners of that radius</description></item>
/// <item><term>line16, line24</term><description>only their outline</description></item>
/// <item><term>button, button-down</term><description>a raised button with an ink outline, and the same pressed</description></item>
/// <item><term>panel, slot</term><description>a sheet with an ink outline; a sunken field for content</description></item>
/// <item><term>shadow</term><description>a soft area, 16 units wider on each side than what casts it</description></item>
/// <item><term>circle, ring, dot</term><description>round shapes; the dot is a slider's handle with an ink outline</description></item>
/// <item><term>tick, cross, arrow</term><description>symbols; the arrow points down</description></item>
/// <item><term>diamond</term><description>a square of 26 units on its corner; a rotated sprite would have jagged edges</description></item>
/// <item><term>star</term><description>a star to win, with an ink outline</description></item>
/// </list>
/// </summary>
public static class ShapeSprites
{
    /// <summary>The shapes are drawn larger than shown, so that they stay crisp in large windows.</summary>
    internal const int PixelsPerUnit = 2;

    private const int Width = 1024;
    private const int Height = 512;
    private const int Gap = 2;

    private const float InkWidth = 3;
    private const float EdgeHeight = 5;

    private static readonly Color s_ink = new Color32(43, 27, 61, 255);

    /// <summary>The side of a raised button: a warm shade of whatever tint it has.</summary>
    private static readonly Color s_edgeColor = new(0.9f, 0.74f, 0.72f);

    /// <summary>The shadow in a sunken field.</summary>
    private static readonly Color s_shade = new(0.87f, 0.81f, 0.89f);

    private static readonly Dictionary<string, Sprite> s_sprites = [];

    /// <summary>A plain white area.</summary>
    public static Sprite white => Get("white");

    public static Sprite Get(string name)
    {
        if (s_sprites.Count == 0)
        {
            Draw();
        }
        return s_sprites.GetValueOrDefault(name) ?? throw new FormatException($"unknown shape {name}");
    }

    private static void Draw()
    {
        var texture = new Texture2D(Width, Height) { name = "Shapes" };
        var pixels = new Color32[Width * Height];
        var (x, y, rowHeight) = (Gap, Gap, 0);

        Add("white", 6, 6, default, static _ => Color.white);
        // Only the middle: stretched over a screen, its edges would blend with neighbors on the texture.
        s_sprites["white"] = Sprite.Create(texture, new Rect(Gap + 4, Gap + 4, 4, 4), new Vector2(0.5f, 0.5f));
        foreach (var radius in (ReadOnlySpan<int>)[8, 12, 16, 24, 32])
        {
            AddPlain($"round{radius}", radius, point => DistanceField.Box(point, new Vector2(radius + 2, radius + 2), radius));
        }
        foreach (var radius in (ReadOnlySpan<int>)[16, 24])
        {
            AddPlain($"line{radius}", radius, point => MathF.Abs(DistanceField.Box(point, new Vector2(radius + 0.5f, radius + 0.5f), radius - 1.5f)) - 1.5f);
        }
        Add("button", 56, 62, new Vector4(26, 31, 26, 26), static point => GetButtonColor(point, EdgeHeight));
        Add("button-down", 56, 62, new Vector4(26, 31, 26, 26), static point => GetButtonColor(point, 1));
        Add("panel", 64, 64, new Vector4(30, 30, 30, 30), static point => WithOutline(point, new Vector2(32, 32), 28, 0));
        Add("slot", 40, 40, new Vector4(18, 18, 18, 18), static point => WithOutline(point, new Vector2(20, 20), 16, 4));
        Add("shadow", 80, 80, new Vector4(39, 39, 39, 39), static point => WithCoverage(DistanceField.Box(point, new Vector2(24, 24), 20), 32));
        Add("circle", 64, 64, default, static point => WithCoverage(DistanceField.Circle(point, 32)));
        Add("ring", 64, 64, default, static point => WithCoverage(MathF.Abs(DistanceField.Circle(point, 29)) - 3));
        Add("dot", 36, 40, default, static point => WithOutline(point, new Vector2(18, 20), 18, -4));
        Add("star", 44, 44, default, static point => DistanceField.Blend(
            new Color(s_ink.r, s_ink.g, s_ink.b, DistanceField.GetCoverage(DistanceField.Star(point, 16) - 5)), Color.white,
            DistanceField.GetCoverage(DistanceField.Star(point, 16) - 2)));
        Add("tick", 32, 32, default, static point => WithCoverage(Math.Min(
            DistanceField.Stroke(point, new Vector2(-9, 0), new Vector2(-3, -7), 7),
            DistanceField.Stroke(point, new Vector2(-3, -7), new Vector2(10, 8), 7))));
        Add("cross", 32, 32, default, static point => WithCoverage(Math.Min(
            DistanceField.Stroke(point, new Vector2(-8, -8), new Vector2(8, 8), 7),
            DistanceField.Stroke(point, new Vector2(-8, 8), new Vector2(8, -8), 7))));
        Add("arrow", 32, 32, default, static point => WithCoverage(Math.Min(
            DistanceField.Stroke(point, new Vector2(-9, 5), new Vector2(0, -5), 7),
            DistanceField.Stroke(point, new Vector2(0, -5), new Vector2(9, 5), 7))));
        Add("diamond", 40, 40, default, static point =>
            WithCoverage(DistanceField.Box(new Vector2(point.x + point.y, point.x - point.y) / MathF.Sqrt(2), new Vector2(13, 13), 0)));
        texture.SetPixels32(pixels);
        texture.Apply();

        void AddPlain(string name, int radius, Func<Vector2, float> distance) =>
            Add(name, 2 * radius + 4, 2 * radius + 4, new Vector4(radius + 1, radius + 1, radius + 1, radius + 1), point => WithCoverage(distance(point)));

        void Add(string name, int width, int height, Vector4 border, Func<Vector2, Color> getColor)
        {
            var (columns, rows) = (width * PixelsPerUnit, height * PixelsPerUnit);
            if (x + columns + Gap > Width)
            {
                (x, y, rowHeight) = (Gap, y + rowHeight + Gap, 0);
            }
            for (var i = 0; i < rows; i++)
            {
                for (var j = 0; j < columns; j++)
                {
                    var point = new Vector2((j + 0.5f) / PixelsPerUnit - width / 2f, (i + 0.5f) / PixelsPerUnit - height / 2f);
                    pixels[(y + i) * Width + x + j] = getColor(point);
                }
            }
            s_sprites[name] = Sprite.Create(texture, new Rect(x, y, columns, rows), new Vector2(0.5f, 0.5f), 100 * PixelsPerUnit, border * PixelsPerUnit);
            s_sprites[name].name = name;
            (x, rowHeight) = (x + columns + Gap, Math.Max(rowHeight, rows));
        }
    }

    private static Color WithCoverage(float distance, float softness = 1f / PixelsPerUnit) => new(1, 1, 1, DistanceField.GetCoverage(distance, softness));

    /// <summary>The color of a point on a button of 56 by 62 units whose face is raised by <paramref name="elevation"/>.</summary>
    private static Color GetButtonColor(Vector2 point, float elevation)
    {
        var pressDepth = EdgeHeight - elevation;
        var outline = DistanceField.Box(point + new Vector2(0, pressDepth / 2), new Vector2(28, 31 - pressDepth / 2), 24);
        var bottomEdge = DistanceField.Box(point + new Vector2(0, pressDepth / 2), new Vector2(28 - InkWidth, 31 - InkWidth - pressDepth / 2), 24 - InkWidth);
        var face = DistanceField.Box(
            point - new Vector2(0, elevation / 2 - pressDepth / 2), new Vector2(28 - InkWidth, 31 - InkWidth - elevation / 2 - pressDepth / 2), 24 - InkWidth);
        var result = new Color(s_ink.r, s_ink.g, s_ink.b, DistanceField.GetCoverage(outline));
        result = DistanceField.Blend(result, s_edgeColor, DistanceField.GetCoverage(bottomEdge));
        return DistanceField.Blend(result, Color.white, DistanceField.GetCoverage(face));
    }

    /// <summary>White with an ink outline. Sunken shapes are shaded below the upper edge, raised ones (with a recess below 0) above the lower one.</summary>
    private static Color WithOutline(Vector2 point, Vector2 half, float radius, float recess)
    {
        var inner = half - new Vector2(InkWidth, InkWidth);
        var shift = new Vector2(0, MathF.Abs(recess) / 2 * -MathF.Sign(recess));
        var result = new Color(s_ink.r, s_ink.g, s_ink.b, DistanceField.GetCoverage(DistanceField.Box(point, half, radius)));
        result = DistanceField.Blend(result, recess > 0 ? s_shade : s_edgeColor, DistanceField.GetCoverage(DistanceField.Box(point, inner, radius - InkWidth)));
        return DistanceField.Blend(result, Color.white,
            DistanceField.GetCoverage(DistanceField.Box(point - shift, inner - new Vector2(0, MathF.Abs(recess) / 2), radius - InkWidth)));
    }
}
