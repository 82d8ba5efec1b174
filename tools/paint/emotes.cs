/*
 * Draws each picture through Face, which creates a surface, moves the origin to its centre, paints
 * a shaded ball and then calls back for the features. The callbacks use small helpers such as Arc,
 * Line and Fill, which draw on the shared canvas variable that Face sets. Coordinates are pixels
 * from the centre with Y pointing down, and angles are degrees that run clockwise from the right.
 * The results go to content/UI below the working directory, so the tool has to be started from the
 * right folder.
 */
#:package SkiaSharp
#:package SkiaSharp.NativeAssets.Linux.NoDependencies
#:property TreatWarningsAsErrors=false
#:property PublishAot=false
// Paints the emotes that fighters can show, the icons beside their names, and the game's icon: dotnet run tools/paint/emotes.cs
using SkiaSharp;

// The ball's radius of 70 and half its outline of 7 make 73.5 of the 80 pixels from centre to
// edge.
const int Size = 160;
var ink = SKColor.Parse("#2B1B3D");
var yellow = SKColor.Parse("#FFC53D");
// Empty until Face sets it, and its surface is disposed when Face returns, so the helpers work
// only inside a features callback.
var canvas = default(SKCanvas)!;

Face("Emotes/1", yellow, () => // laughs
{
    // From 200 degrees a sweep of 140 passes over the top and gives an arch. Starting at 20 it
    // passes through the bottom and gives a bowl, as in a smile.
    Arc(-26, -14, 15, 200, 140); Arc(26, -14, 15, 200, 140);
    // Later shapes cover earlier ones, so the tongue has to follow the mouth.
    OpenMouth(0, 8, 34, 0, 180, "#8E2440"); Tongue(0, 32, 17);
});
Face("Emotes/2", yellow, () => // in love
{
    Heart(-27, -16, 21); Heart(27, -16, 21);
    Arc(0, 6, 28, 20, 140);
});
Face("Emotes/3", yellow, () => // cool
{
    // The bridge overlaps both lenses by five pixels. They share one path, whose default fill rule
    // keeps overlaps filled.
    Fill("#2B1B3D", path => { path.AddRoundRect(new SKRect(-54, -32, -5, 2), 10, 10); path.AddRoundRect(new SKRect(5, -32, 54, 2), 10, 10); path.AddRect(new SKRect(-10, -28, 10, -20)); });
    Fill("#7FC0FF", path => path.AddRoundRect(new SKRect(-46, -26, -30, -20), 3, 3)); Fill("#7FC0FF", path => path.AddRoundRect(new SKRect(13, -26, 29, -20), 3, 3));
    Line(-14, 30, 22, 24);
});
Face("Emotes/4", yellow, () => // sticks out the tongue
{
    Eye(-26, -14); Line(16, -14, 36, -14);
    Arc(0, 0, 30, 20, 140); Fill("#FF5D73", path => path.AddRoundRect(new SKRect(2, 28, 26, 52), 11, 11));
});
Face("Emotes/5", SKColor.Parse("#8FD0FF"), () => // cries
{
    Arc(-26, -22, 13, 20, 140); Arc(26, -22, 13, 20, 140);
    Fill("#FFFFFF", path => { path.AddRoundRect(new SKRect(-34, -6, -20, 44), 7, 7); path.AddRoundRect(new SKRect(20, -6, 34, 44), 7, 7); });
    Arc(0, 44, 17, 200, 140);
});
Face("Emotes/6", SKColor.Parse("#FF6B5E"), () => // is angry
{
    // The brows run down towards the middle, from -32 at the outer ends to -20 at the inner ones.
    Eye(-24, -4); Eye(24, -4); Line(-42, -32, -14, -20); Line(42, -32, 14, -20);
    Arc(0, 44, 22, 205, 130);
});
Face("Emotes/7", yellow, () => // can't believe it
{
    Fill("#FFFFFF", path => { path.AddCircle(-25, -14, 18); path.AddCircle(25, -14, 18); });
    Fill("#2B1B3D", path => { path.AddCircle(-25, -14, 7); path.AddCircle(25, -14, 7); });
    Fill("#8E2440", path => path.AddOval(new SKRect(-14, 14, 14, 48)));
});
Face("Emotes/8", SKColor.Parse("#B9A6F0"), () => // sleeps
{
    Arc(-26, -16, 13, 20, 140); Arc(26, -16, 13, 20, 140);
    Fill("#6B4FA8", path => path.AddOval(new SKRect(-9, 20, 9, 36)));
    // Features aren't clipped to the ball, so the letters can float beside it.
    LetterZ(34, -52, 13); LetterZ(52, -70, 9);
});

Face("Icon", SKColor.Parse("#4DA3FF"), () => // the game itself, in a taskbar
{
    Arc(-24, 2, 13, 200, 140); Arc(24, 2, 13, 200, 140);
    OpenMouth(0, 18, 30, 0, 180, "#8E2440"); Tongue(0, 38, 14);
    // The points reach up to -22 - 50 = -72, just above the ball but inside the picture.
    Crown(0, -22, 50, 50);
});

// The position in this list becomes the number in the file name, so reordering it gives existing
// names other colours.
string[] colors = ["B8AFC4", "FFC424", "23EAFF", "92ED0F", "FF3552", "4471FF", "FF7C14", "DC65FF", "2EC4B6", "FF8FBF", "FFF8EC", "B57F55", "8E6FD1"];
for (var i = 0; i < colors.Length; i++)
{
    // Faces repeat every four colours: two eyes and a smile, a wink, an open mouth, a small smile.
    // team_5 gives 5 % 4 = 1 and winks.
    var mood = i % 4;
    Face($"Common/ImgHeads/team_{i}", SKColor.Parse("#" + colors[i]), () =>
    {
        Eye(-22, -10);
        if (mood == 1) Line(12, -10, 32, -10); else Eye(22, -10);
        if (mood == 2) OpenMouth(0, 12, 22, 0, 180, "#8E2440"); else Arc(0, mood == 3 ? 14 : 8, mood == 3 ? 14 : 24, 25, 130);
    });
}

void Face(string name, SKColor color, Action features)
{
    using var surface = SKSurface.Create(new SKImageInfo(Size, Size));
    canvas = surface.Canvas;
    canvas.Translate(Size / 2f, Size / 2f);
    // This darker shade stays visible only as a rim at the lower right, where the lighter disc
    // below, moved up and left, doesn't cover it.
    using var paint = new SKPaint { IsAntialias = true, Color = new SKColor((byte)(color.Red * 0.86f), (byte)(color.Green * 0.78f), (byte)(color.Blue * 0.9f)) };
    canvas.DrawCircle(0, 0, 70, paint);
    // The moved disc reaches to -6 - 68 = -74, beyond the ball's edge at -70, so it is clipped.
    // The clip has to end before the outline, whose outer half would be cut off.
    canvas.Save();
    using (var ball = new SKPath())
    {
        ball.AddCircle(0, 0, 70);
        canvas.ClipPath(ball, antialias: true);
    }
    paint.Color = color;
    canvas.DrawCircle(-6, -10, 68, paint);
    paint.Color = SKColors.White.WithAlpha(90);
    canvas.DrawOval(-30, -50, 20, 9, paint);
    canvas.Restore();
    (paint.Color, paint.IsStroke, paint.StrokeWidth) = (ink, true, 7);
    canvas.DrawCircle(0, 0, 70, paint);
    features();
    // Names contain folders, such as Common/ImgHeads, which may not exist yet.
    Directory.CreateDirectory(Path.GetDirectoryName("content/UI/" + name)!);
    using var file = File.Create($"content/UI/{name}.png");
    surface.Snapshot().Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
}

// Returns a new paint each time, which the caller disposes and may change, as LetterZ does with
// the width.
SKPaint Pen() => new() { Color = ink, IsAntialias = true, IsStroke = true, StrokeWidth = 7, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };

void Arc(float x, float y, float radius, float from, float sweep)
{
    using var pen = Pen();
    canvas.DrawArc(new SKRect(x - radius, y - radius, x + radius, y + radius), from, sweep, false, pen);
}

void Line(float x, float y, float toX, float toY)
{
    using var pen = Pen();
    canvas.DrawLine(x, y, toX, toY, pen);
}

void Fill(string color, Action<SKPath> shape)
{
    using var path = new SKPath();
    shape(path);
    using var paint = new SKPaint { Color = SKColor.Parse(color), IsAntialias = true };
    canvas.DrawPath(path, paint);
}

void Eye(float x, float y) => Fill("#2B1B3D", path => path.AddOval(new SKRect(x - 8, y - 11, x + 8, y + 11)));

// A sweep from 0 to 180 runs through the bottom, and closing the path adds a straight upper lip.
void OpenMouth(float x, float y, float radius, float from, float sweep, string color) => Fill(color, path =>
{
    path.AddArc(new SKRect(x - radius, y - radius, x + radius, y + radius), from, sweep);
    path.Close();
});

void Tongue(float x, float y, float radius) => Fill("#FF7C9C", path => path.AddOval(new SKRect(x - radius, y - 8, x + radius, y + 8)));

// The tip lies at y + size and the notch at y - 0.35 * size. The two curves mirror each other, so
// a change to one needs the same in the other.
void Heart(float x, float y, float size) => Fill("#FF3552", path =>
{
    path.MoveTo(x, y + size);
    path.CubicTo(x - size * 1.7f, y - size * 0.1f, x - size * 0.7f, y - size * 1.2f, x, y - size * 0.35f);
    path.CubicTo(x + size * 0.7f, y - size * 1.2f, x + size * 1.7f, y - size * 0.1f, x, y + size);
    path.Close();
});

// Here y is the lower edge and half is half the width between the outer points; the base is six
// pixels narrower on each side. The jewels have fixed offsets and don't scale with the crown.
void Crown(float x, float y, float half, float height)
{
    using var path = new SKPath();
    path.AddPoly([new(x - half + 6, y), new(x - half, y - height * 0.8f), new(x - half * 0.45f, y - height * 0.4f), new(x, y - height),
        new(x + half * 0.45f, y - height * 0.4f), new(x + half, y - height * 0.8f), new(x + half - 6, y)]);
    using var gold = new SKPaint { Color = yellow, IsAntialias = true };
    canvas.DrawPath(path, gold);
    using var pen = Pen();
    canvas.DrawPath(path, pen);
    Fill("#FF3552", path => path.AddCircle(x, y - 14, 6));
    Fill("#2EC4B6", path => { path.AddCircle(x - 24, y - 13, 5); path.AddCircle(x + 24, y - 13, 5); });
}

// x is the middle of the letter, but y is its top edge.
void LetterZ(float x, float y, float size)
{
    using var pen = Pen();
    pen.StrokeWidth = 5;
    using var path = new SKPath();
    path.MoveTo(x - size / 2, y);
    path.LineTo(x + size / 2, y);
    path.LineTo(x - size / 2, y + size);
    path.LineTo(x + size / 2, y + size);
    canvas.DrawPath(path, pen);
}
