/*
 * Draws three heads on square canvases in code and saves each as a PNG in its own folder under
 * content/Skin/Head. Paint makes the canvas, moves its origin to the center and hands it to a
 * lambda, which stacks shapes from back to front with DrawShaded and may add DrawCheeks last. The
 * output paths are relative, so the tool has to be started in the folder that holds content.
 */
#:package SkiaSharp
#:package SkiaSharp.NativeAssets.Linux.NoDependencies
#:property TreatWarningsAsErrors=false
#:property PublishAot=false
// Paints the flat heads that fighters wear like masks; the game adds their faces. To run it: dotnet run tools/paint/masks.cs
using SkiaSharp;

const int Size = 360;
var ink = SKColor.Parse("#2B1B3D");

Paint("sun", canvas =>
{
    var rays = new SKPath();
    for (var i = 0; i < 24; i++)
    {
        // Even corners lie at 168 and odd ones at 128, 15 degrees apart, which gives 12 points.
        // With half of the outline, the tips reach 175 of the 180 between center and border.
        var (angle, radius) = (i * MathF.Tau / 24, i % 2 == 0 ? 168f : 128f);
        var point = new SKPoint(MathF.Sin(angle) * radius, -MathF.Cos(angle) * radius);
        if (i == 0) rays.MoveTo(point); else rays.LineTo(point);
    }
    rays.Close();
    DrawShaded(canvas, rays, "#FF9D3B", 14);
    var disc = Circle(0, 0, 118);
    DrawShaded(canvas, disc, "#FFD24A", 0);
    DrawCheeks(canvas, 78, 34);
});
Paint("egg", canvas =>
{
    var white = new SKPath();
    white.MoveTo(-20, -160);
    white.CubicTo(70, -180, 110, -120, 150, -70);
    white.CubicTo(190, -10, 140, 50, 120, 95);
    white.CubicTo(90, 170, 10, 130, -50, 155);
    white.CubicTo(-130, 180, -170, 90, -160, 20);
    white.CubicTo(-150, -40, -150, -140, -20, -160);
    white.Close();
    DrawShaded(canvas, white, "#FFFDF6", 12);
    DrawShaded(canvas, Circle(0, 4, 104), "#FFC12E", 0);
    DrawCheeks(canvas, 70, 40);
});
Paint("donut", canvas =>
{
    var ring = Circle(0, 0, 158);
    DrawShaded(canvas, ring, "#E2A061", 12);
    var icing = new SKPath();
    // The last step repeats the first point. The waves go 7 and 3 times around, so the ends meet
    // without Close.
    for (var i = 0; i <= 72; i++)
    {
        var angle = i * MathF.Tau / 72;
        var radius = 134 + 9 * MathF.Sin(angle * 7) + 4 * MathF.Sin(angle * 3);
        var point = new SKPoint(MathF.Sin(angle) * radius, -MathF.Cos(angle) * radius);
        if (i == 0) icing.MoveTo(point); else icing.LineTo(point);
    }
    DrawShaded(canvas, icing, "#FF8FBF", 0);
    string[] colors = ["#FFF8EC", "#4DA3FF", "#FFD24A", "#5BD65B", "#7B5CFF"];
    for (var i = 0; i < 22; i++)
    {
        var angle = i * 2.4f;
        // The remainder is taken first, so the radius is 96 to 124: i = 1 gives 37 % 29 = 8, thus
        // 104.
        var radius = 96 + i * 37 % 29;
        canvas.Save();
        canvas.Translate(MathF.Sin(angle) * radius, -MathF.Cos(angle) * radius);
        canvas.RotateDegrees(i * 71);
        using var paint = new SKPaint { Color = SKColor.Parse(colors[i % 5]), IsAntialias = true };
        canvas.DrawRoundRect(-11, -4, 22, 8, 4, 4, paint);
        canvas.Restore();
    }
});

SKPath Circle(float x, float y, float radius)
{
    var path = new SKPath();
    path.AddCircle(x, y, radius);
    return path;
}

// One color in two soft shades, lit from the upper left. The edge is the width of the dark outline that all moving objects have; inner parts have none.
void DrawShaded(SKCanvas canvas, SKPath shape, string color, float edge)
{
    var light = SKColor.Parse(color);
    var shade = new SKColor((byte)(light.Red * 0.84f), (byte)(light.Green * 0.76f), (byte)(light.Blue * 0.88f));
    using var fill = new SKPaint { Color = shade, IsAntialias = true };
    canvas.DrawPath(shape, fill);
    canvas.Save();
    // The clip is set before the shift and stays in place, so the lighter copy leaves a crescent
    // of shade at the lower right.
    canvas.ClipPath(shape, antialias: true);
    canvas.Translate(-10, -16);
    fill.Color = light;
    canvas.DrawPath(shape, fill);
    canvas.Restore();
    // The outline comes after Restore, or the clip would cut off its outer half.
    if (edge > 0)
    {
        using var line = new SKPaint { Color = ink, IsAntialias = true, IsStroke = true, StrokeWidth = edge, StrokeJoin = SKStrokeJoin.Round };
        canvas.DrawPath(shape, line);
    }
}

void DrawCheeks(SKCanvas canvas, float x, float y)
{
    using var paint = new SKPaint { Color = SKColor.Parse("#FF7C5A").WithAlpha(130), IsAntialias = true };
    canvas.DrawOval(-x, y, 17, 11, paint);
    canvas.DrawOval(x, y, 17, 11, paint);
}

void Paint(string name, Action<SKCanvas> draw)
{
    using var surface = SKSurface.Create(new SKImageInfo(Size, Size));
    // The lambdas draw around (0, 0), so the origin has to be moved before they run.
    surface.Canvas.Translate(Size / 2f, Size / 2f);
    draw(surface.Canvas);
    Directory.CreateDirectory($"content/Skin/Head/{name}");
    using var file = File.Create($"content/Skin/Head/{name}/{name}.png");
    surface.Snapshot().Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
}
