/*
 * Draws layered scenery and encodes it as image files, below a folder that the first argument can
 * replace. For each theme, Painter.Sky and two calls of Painter.Row return bitmaps, which are
 * saved and then stacked into a thumbnail; the home pictures and the water follow. Within Painter,
 * Crest gives the height of a hill at any x: Hills uses it to place the props and Ridge to draw
 * the hill over their feet, so both need the same arguments. The random numbers are seeded from
 * the theme's Id, and the order in which they are taken shapes the picture: one more call to
 * random changes what is drawn after it.
 */
#:package SkiaSharp
#:package SkiaSharp.NativeAssets.Linux.NoDependencies
#:property TreatWarningsAsErrors=false
#:property PublishAot=false
// Paints the water, and the backgrounds of the levels and the town, in the style of a paper theater: for each theme a sky with the most distant
// objects, and two rows of scenery in front of it that move separately. Run it after a change: dotnet run tools/paint/paint.cs
using SkiaSharp;

// The argument moves only the themes and the water. The home pictures go to content/Home/Image in
// any case.
var root = args.Length > 0 ? args[0] : "content/Map/Image";
// Id names the output files and also seeds the random numbers and the hills, so a new Id gives a
// theme another landscape. Jagged is a share: 0.7 takes 70 percent of the sharp curve and 30
// percent of the soft one.
var themes = new Theme[]
{
    new(4, "meadow", "#A9DBFF", "#FFF1DC", "#C5E2DE", "#A6D3B4", "#84C08E", Prop.Tree, Prop.Windmill, Sun: "#FFF6CF"),
    new(5, "candy", "#B9A6F0", "#FFD9DF", "#C3ACEB", "#A98FDE", "#8E74CC", Prop.Lollipop, Prop.Mushroom, Sun: "#FFF0F4"),
    new(6, "ice", "#9CCFF2", "#F1FBFF", "#C7E4F5", "#A7D3EE", "#88BEE3", Prop.Pine, Prop.Iceberg, Sun: "#FFFFFF", Jagged: 1),
    new(7, "volcano", "#A1688F", "#FFCB9E", "#C98C93", "#A36E86", "#7F5475", Prop.DeadTree, Prop.Volcano, Sun: "#FFE7A8", Jagged: 0.7f),
    new(9, "factory", "#8DBDE6", "#FFDDB8", "#C3D3EA", "#A6BCDF", "#8CA5D0", Prop.Chimney, Prop.Gear, Sun: "#FFF3D0", Flat: true),
    new(10, "feast", "#2E2A68", "#8E66B8", "#574C97", "#443D80", "#342F69", Prop.House, Prop.Castle, Sun: "#FFF3CB", Night: true),
    new(12, "sea", "#8AC8F0", "#FFE3C2", "#A9D8E6", "#7DC0D8", "#58A6C8", Prop.Ship, Prop.Palm, Sun: "#FFF2C2", Flat: true),
};
// File.Create makes no folders, so each has to exist before something is saved in it.
// CreateDirectory does nothing if the folder is already there.
Directory.CreateDirectory($"{root}/theme_bg");
Directory.CreateDirectory($"{root}/theme");
foreach (var theme in themes)
{
    var sky = Painter.Sky(theme);
    Save(sky, $"{root}/theme_bg/{theme.Id}.jpg", SKEncodedImageFormat.Jpeg, 88);
    var far = Painter.Row(theme, false);
    var near = Painter.Row(theme, true);
    Directory.CreateDirectory($"{root}/{theme.Id}");
    Save(far, $"{root}/{theme.Id}/far.webp", SKEncodedImageFormat.Webp, 84);
    Save(near, $"{root}/{theme.Id}/near.webp", SKEncodedImageFormat.Webp, 84);

    // The thumbnail has the proportions of the sky, which therefore fills it: 800 * 1080 / 1920 =
    // 450.
    using var thumbnail = SKSurface.Create(new SKImageInfo(800, 450));
    // From back to front, as each picture covers the one before. A row becomes 800 * 640 / 2304 =
    // 222 high, so the near one, starting at 240, ends at 462, below the lower edge.
    foreach (var (picture, top) in new[] { (sky, 0f), (far, 200f), (near, 240f) })
    {
        using var image = SKImage.FromBitmap(picture);
        thumbnail.Canvas.DrawImage(image, new SKRect(0, top, 800, top + 800f * picture.Height / picture.Width), new SKSamplingOptions(SKCubicResampler.Mitchell));
    }
    using var file = File.Create($"{root}/theme/{theme.Id}.jpg");
    thumbnail.Snapshot().Encode(SKEncodedImageFormat.Jpeg, 85).SaveTo(file);
}

// This theme gets lower big props and no second row of near hills. It isn't in the list above, so
// it has no thumbnail.
var home = new Theme(1, "home", "#86C4F4", "#FFE2CB", "#D3C8EA", "#BBAEDF", "#A396D1", Prop.House, Prop.Castle, Sun: "#FFF3CB", BigSize: 150, Deep: false);
Directory.CreateDirectory("content/Home/Image");
Save(Painter.Sky(home), "content/Home/Image/sky.jpg", SKEncodedImageFormat.Jpeg, 88);
Save(Painter.Row(home, false), "content/Home/Image/far.webp", SKEncodedImageFormat.Webp, 84);
Save(Painter.Row(home, true), "content/Home/Image/near.webp", SKEncodedImageFormat.Webp, 84);

Directory.CreateDirectory($"{root}/common");
Save(Painter.Water(), $"{root}/common/water.png", SKEncodedImageFormat.Png, 100);

// Replaces a file that already exists. The folder of the path must exist.
static void Save(SKBitmap picture, string path, SKEncodedImageFormat format, int quality)
{
    using var file = File.Create(path);
    picture.Encode(file, format, quality);
}

/// <summary>
/// Each value needs its own case in Painter.Draw. The switch there has no default, so a value
/// without a case would draw nothing.
/// </summary>
enum Prop { Tree, Windmill, Lollipop, Mushroom, Pine, Iceberg, DeadTree, Volcano, Chimney, Gear, House, Castle, Palm, Ship }

// High and Low are the colors of the sky, Farthest, Far and Near those of the hills. Flat hills are gentle waves, jagged ones have sharp peaks.
// Deep themes have another row of near hills, at the lower edge of the view.
record Theme(int Id, string Name, string High, string Low, string Farthest, string Far, string Near, Prop Small, Prop Big,
    string Sun, float Jagged = 0, bool Flat = false, bool Night = false, float BigSize = 215, bool Deep = true);

/// <summary>
/// Coordinates are in pixels and y grows downwards, so a higher place has a smaller y. The public
/// methods each return a new bitmap.
/// </summary>
static class Painter
{
    // FlatMargin: at both ends of a row, the crest levels out over this width.
    const int Width = 1920, Height = 1080, RowWidth = 2304, RowHeight = 640, FlatMargin = 160;

    /// <summary>
    /// Paints from back to front: gradient, glow, rays, sun or moon, stars, clouds and last the
    /// most distant hills, which cover the lower part of the rest.
    /// </summary>
    public static SKBitmap Sky(Theme theme)
    {
        var picture = new SKBitmap(Width, Height);
        using var canvas = new SKCanvas(picture);
        var random = new Random(theme.Id);
        var (high, low) = (SKColor.Parse(theme.High), SKColor.Parse(theme.Low));
        // Blue and peach would mix to gray, so the middle of the sky is lighter by day.
        var between = Mix(Mix(high, low, 0.55f), SKColors.White, theme.Night ? 0 : 0.4f);
        // The lowest color is reached at 0.86 of the height, about y = 929. Clamp continues it
        // from there to the lower edge.
        using (var paint = new SKPaint { Shader = SKShader.CreateLinearGradient(new(0, 0), new(0, Height * 0.86f), [high, between, low], [0, 0.5f, 1], SKShaderTileMode.Clamp) })
            canvas.DrawRect(0, 0, Width, Height, paint);

        var sun = new SKPoint(theme.Night ? 1480 : 520, theme.Night ? 250 : 330);
        var glow = SKColor.Parse(theme.Sun);
        // Each circle fades to nothing at its own radius, so none has a visible rim. Where they
        // overlap, their light adds up towards the center.
        foreach (var (radius, strength) in new[] { (620f, 0.10f), (420f, 0.14f), (260f, 0.22f) })
        {
            using var paint = new SKPaint { Shader = SKShader.CreateRadialGradient(sun, radius, [glow.WithAlpha((byte)(255 * strength)), glow.WithAlpha(0)], SKShaderTileMode.Clamp) };
            canvas.DrawCircle(sun, radius, paint);
        }
        // Rays of paper, as on a painted stage.
        using (var paint = new SKPaint { Color = glow.WithAlpha(theme.Night ? (byte)10 : (byte)26), IsAntialias = true })
        {
            for (var i = 0; i < 14; i++)
            {
                // No ray has a horizontal edge, which would look like a crack in the sky.
                var middle = (i + 0.5f) * MathF.Tau / 14;
                // The middles are 0.449 apart and start at 0.224, so the edge nearest to the
                // horizontal is still 0.124 away from it, about 7 degrees.
                var (a, b) = (middle - 0.1f, middle + 0.1f);
                // The far corner of the picture is less than 1700 away from the sun or moon, so at
                // 2400 the outer ends of the rays are out of sight.
                using var ray = Shape([sun, sun + Polar(a, 2400), sun + Polar(b, 2400)]);
                canvas.DrawPath(ray, paint);
            }
        }
        // Drawn after the rays, so that the disc hides the point where they all meet.
        using (var paint = new SKPaint { Color = glow.WithAlpha(235), IsAntialias = true })
            canvas.DrawCircle(sun, 92, paint);
        // At night the sun is a moon with craters, among stars.
        if (theme.Night)
        {
            using var crater = new SKPaint { Color = Mix(high, glow, 0.82f), IsAntialias = true };
            // Offsets from the center of the moon. Each crater ends within 62 of it, well inside
            // the disc of 92.
            foreach (var (x, y, r) in new[] { (-30f, -22f, 17f), (26f, 20f, 24f), (-18f, 40f, 11f), (40f, -34f, 9f) })
                canvas.DrawCircle(sun.X + x, sun.Y + y, r, crater);
            using var star = new SKPaint { IsAntialias = true };
            // A star takes four random numbers: opacity, x, y and size. Another count of stars
            // would therefore also change the clouds, which use the same random.
            for (var i = 0; i < 120; i++)
            {
                star.Color = new SKColor(255, 246, 222, (byte)random.Next(60, 220));
                canvas.DrawCircle(random.Next(Width), random.Next(640), 0.8f + random.NextSingle() * 2.4f, star);
            }
        }
        var clouds = theme.Night ? 5 : 8;
        for (var i = 0; i < clouds; i++)
        {
            // The width is split into equal slots, and each cloud lies between 20 and 80 percent
            // of its own. By day a slot is 240 wide, so neighbors are at least 96 apart.
            var at = new SKPoint((i + 0.2f + 0.6f * random.NextSingle()) * Width / clouds, 90 + random.Next(430));
            // Keeps clouds off the disc: one above its center goes up by 40, any other goes to 290
            // below the center. By day, a cloud near the sun at y = 400 ends up at 620.
            if (SKPoint.Distance(at, sun) < 270)
                at.Y = at.Y < sun.Y ? at.Y - 40 : sun.Y + 290;
            Cloud(canvas, random, at.X, at.Y, 0.7f + random.NextSingle() * 0.9f, Mix(SKColors.White, high, theme.Night ? 0.62f : 0.12f).WithAlpha(theme.Night ? (byte)90 : (byte)170));
        }

        // The haze is the low color of the sky, so the hills fade into the horizon.
        Ridge(canvas, theme, SKColor.Parse(theme.Farthest), Width, Height, Height * 0.60f, 95, 31 + theme.Id, low);
        return picture;
    }

    public static SKBitmap Row(Theme theme, bool near)
    {
        // The picture needs an alpha channel, because the area above the hills stays transparent
        // and shows what lies behind the row.
        var picture = new SKBitmap(new SKImageInfo(RowWidth, RowHeight, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(picture);
        canvas.Clear(SKColors.Transparent);
        // The factor 7 plus 0 or 1 gives the two rows of a theme different seeds, so their props
        // don't stand alike.
        var random = new Random(theme.Id * 7 + (near ? 1 : 0));
        if (!near)
        {
            Hills(canvas, theme, random, theme.Far, count: 9, size: 70, middleY: 345, rise: 88, seed: theme.Id * 3 + 2);
            return picture;
        }
        Hills(canvas, theme, random, theme.Near, count: 13, size: 100, middleY: 330, rise: 62, seed: theme.Id * 3 + 5);
        if (theme.Deep)
        {
            // Drawn last and 140 lower, so these hills cover the foot of the row before. They
            // continue with the same random, and their size above 100 makes Hills darken the
            // props.
            Hills(canvas, theme, random, theme.Near, count: 5, size: 150, middleY: 470, rise: 40, seed: theme.Id * 3 + 11);
        }
        return picture;
    }

    static void Hills(SKCanvas canvas, Theme theme, Random random, string fill, int count, float size, float middleY, float rise, int seed)
    {
        var color = SKColor.Parse(fill);
        var haze = Mix(SKColor.Parse(theme.Farthest), SKColors.White, theme.Night ? 0 : 0.35f);
        // Props stand behind the crest, so that their feet are hidden.
        for (var i = 0; i < count; i++)
        {
            // One prop per slot, placed between 15 and 85 percent of it. With 9 props a slot is
            // 256 wide, so prop 2 starts between 550 and 730.
            var x = (i + 0.15f + 0.7f * random.NextSingle()) * RowWidth / count;
            // The far row is recognized by its color, compared as text. A theme with the same text
            // for Far and Near would get big props in its near rows too.
            var big = fill == theme.Far && i is 2 or 6;
            // A big prop moves to the highest crest nearby: of 31 places in steps of 10, up to 150
            // to each side, MinBy takes the one with the smallest y.
            if (big)
                x = Enumerable.Range(-15, 31).Select(step => x + step * 10).MinBy(at => Crest(theme, at, RowWidth, middleY, rise, seed));
            // The foot lies below the crest by this much, and the hill drawn afterwards hides it.
            var ground = Crest(theme, x, RowWidth, middleY, rise, seed) + (big ? 26 : 14);
            // Keeps props from being cut at the ends, where the mirror image follows. A skipped
            // prop takes no random number for its height, so changing this limit also changes the
            // props after it.
            if (x is < 170 or > RowWidth - 170)
                continue;
            // Small props vary from 0.75 to 1.3 times the size, for example 52 to 91 for a size of
            // 70. Big ones all have the same size.
            var tall = big ? theme.BigSize : size * (0.75f + 0.55f * random.NextSingle());
            // Props keep close to the color of their hill, so they look like silhouettes. In the
            // lowest row they are slightly darker; elsewhere they lean towards the haze, the big
            // ones more.
            var shade = size > 100 ? Mix(color, new SKColor(62, 40, 92), 0.07f) : Mix(color, haze, big ? 0.16f : 0.05f);
            Draw(canvas, big ? theme.Big : theme.Small, x, ground, tall, shade, theme, random);
        }
        // Has to come after all props, with the same middleY, rise and seed as above, or they
        // would float or sink.
        Ridge(canvas, theme, color, RowWidth, RowHeight, middleY, rise, seed, haze);
    }

    /// <summary>White waves, which the game tints.</summary>
    public static SKBitmap Water()
    {
        // A wave is 82 wide and 1640 is exactly 20 waves, so the right end continues at the left
        // one when the picture is repeated.
        var picture = new SKBitmap(new SKImageInfo(1640, 260, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(picture);
        canvas.Clear(SKColors.Transparent);
        var points = new List<SKPoint>();
        // The waves have pointed tops at y = 26, at multiples of 82, and hollows at 39. The shape
        // begins at -92 because the copies below move right by up to 82, and its left side must
        // stay outside the picture even then.
        for (var x = -92; x <= 1650; x += 2)
            points.Add(new(x, 26 + 13 * MathF.Abs(MathF.Sin(x * MathF.PI / 82))));
        points.Add(new(1650, 270));
        points.Add(new(-92, 270));
        using var path = Shape(points);
        using var fill = new SKPaint { IsAntialias = true, Shader = SKShader.CreateLinearGradient(new(0, 20), new(0, 260), [SKColors.White.WithAlpha(205), SKColors.White.WithAlpha(250)], SKShaderTileMode.Clamp) };
        canvas.DrawPath(path, fill);
        // Cuts the foam line to its inner half, 6 wide. The clip doesn't move with the
        // translations below, so the copies stay inside the first wave shape.
        canvas.ClipPath(path, antialias: true);
        using var foam = new SKPaint { IsAntialias = true, Color = SKColors.White, Style = SKPaintStyle.Stroke, StrokeWidth = 12 };
        canvas.DrawPath(path, foam);
        // Nearer waves are darker: deep water isn't one flat blue.
        using var deep = new SKPaint { IsAntialias = true, Color = new SKColor(0, 0, 40, 14) };
        foam.Color = SKColors.White.WithAlpha(70);
        for (var i = 1; i <= 2; i++)
        {
            // The translations add up: the copies lie 62 and 124 lower. Half a wave to the side
            // puts the tops of each under the hollows of the one before, and the lowest area is
            // darkened twice.
            canvas.Translate(41, 62);
            canvas.DrawPath(path, deep);
            canvas.DrawPath(path, foam);
        }
        return picture;
    }

    /// <summary>
    /// Returns the y of the hill's edge at x. It depends on nothing but its arguments, so repeated
    /// calls agree. An x outside the row counts as its nearest end, which Ridge relies on when it
    /// draws past both.
    /// </summary>
    static float Crest(Theme theme, float x, int width, float middleY, float rise, int seed)
    {
        // In levels, each row is followed by its mirror image, so the crest levels out towards both ends (FlatMargin), or there would be a kink.
        x = Math.Clamp(x, 0, width);
        var end = Math.Min(x, width - x);
        if (end < FlatMargin)
        {
            // Maps the distances 0, 80 and 160 from the end to 80, 100 and 160. The slope of this
            // curve is 0 at the end and 1 at the margin, so the crest is level at the border and
            // joins the rest without a bend.
            end = (FlatMargin + end * end / FlatMargin) / 2;
            x = x < FlatMargin ? end : width - end;
        }
        var t = x / width * MathF.Tau;
        // Flat hills ignore rise and Jagged. They stay within 23 of middleY.
        if (theme.Flat)
            return middleY + 16 * MathF.Sin(t * 5 + seed) + 7 * MathF.Sin(t * 13 + seed * 2);
        // The shares add up to 1, so soft stays between -1 and 1 and rise is the greatest distance
        // from middleY.
        var soft = 0.55f * MathF.Sin(t * 3 + seed) + 0.3f * MathF.Sin(t * 5 + seed * 1.7f) + 0.15f * MathF.Sin(t * 11 + seed * 0.3f);
        var sharp = 0f;
        foreach (var (waves, share) in new[] { (4, 0.62f), (9, 0.3f), (17, 0.12f) })
        {
            // The fraction of the phase becomes a zigzag: 0 gives 1, 0.25 gives 0 and 0.5 gives
            // -1, the top of a peak, as y grows downwards.
            var phase = (t * waves + seed * waves * 0.37f) / MathF.Tau;
            sharp += share * (MathF.Abs(phase - MathF.Floor(phase) - 0.5f) * 4 - 1);
        }
        return middleY + rise * (soft * (1 - theme.Jagged) + sharp * theme.Jagged);
    }

    /// <summary>
    /// Layers a hill as shadow, body, light rim and folds, each covering part of the one before. At
    /// its lower edge the body turns partly into the haze color.
    /// </summary>
    static void Ridge(SKCanvas canvas, Theme theme, SKColor color, int width, int height, float middleY, float rise, int seed, SKColor haze)
    {
        var points = new List<SKPoint>();
        // The shape goes 40 beyond both sides, so that the rim and the blurred shadow along its
        // vertical sides fall outside the picture.
        for (var x = -40; x <= width + 40; x += 4)
            points.Add(new(x, Crest(theme, x, width, middleY, rise, seed)));
        points.Add(new(width + 40, height));
        points.Add(new(-40, height));
        using var path = Shape(points);
        using (var shadow = new SKPaint { Color = new SKColor(60, 36, 88, theme.Night ? (byte)80 : (byte)46), MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 13), IsAntialias = true })
        {
            canvas.Save();
            // Moved up, the shadow shows above the crest and falls on the props and hills behind.
            // The body then covers the rest of it.
            canvas.Translate(0, -7);
            canvas.DrawPath(path, shadow);
            canvas.Restore();
        }
        using (var fill = new SKPaint
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(new(0, middleY - rise), new(0, middleY + 300), [color, Mix(color, haze, 0.45f)], SKShaderTileMode.Clamp),
        })
            canvas.DrawPath(path, fill);
        canvas.Save();
        // Only the inner half of the rim remains, 5.5 wide, so the hill doesn't grow beyond its
        // crest.
        canvas.ClipPath(path, antialias: true);
        using (var rim = new SKPaint { Color = Mix(color, SKColors.White, theme.Night ? 0.22f : 0.42f), Style = SKPaintStyle.Stroke, StrokeWidth = 11, IsAntialias = true })
            canvas.DrawPath(path, rim);
        // Soft folds, like brushed paper.
        using (var fold = new SKPaint { Color = Mix(color, SKColors.White, 0.3f).WithAlpha(60), Style = SKPaintStyle.Stroke, StrokeWidth = 5, IsAntialias = true, StrokeCap = SKStrokeCap.Round })
        {
            for (var k = 1; k <= 3; k++)
            {
                using var line = new SKPathBuilder();
                for (var x = -40; x <= width + 40; x += 8)
                {
                    // The folds follow the crest 46, 92 and 138 lower, with 80, 60 and 40 percent
                    // of the rise, so they calm down with depth. The small sine keeps them from
                    // being exact copies.
                    var y = Crest(theme, x, width, middleY, rise * (1 - k * 0.2f), seed) + k * 46 + 6 * MathF.Sin(x * 0.011f * k);
                    if (x == -40) line.MoveTo(x, y); else line.LineTo(x, y);
                }
                using var drawn = line.Detach();
                canvas.DrawPath(drawn, fold);
            }
        }
        canvas.Restore();
    }

    /// <summary>
    /// Builds a cloud from 4 to 6 circles in a row with a flat base at about y. The number and the
    /// radii come from random, so the caller's later numbers depend on them.
    /// </summary>
    static void Cloud(SKCanvas canvas, Random random, float x, float y, float size, SKColor color)
    {
        using var paint = new SKPaint { Color = color, IsAntialias = true };
        using var builder = new SKPathBuilder();
        var puffs = 4 + random.Next(3);
        for (var i = 0; i < puffs; i++)
        {
            // The sine makes the middle puffs the largest. Of four, the first has a radius of
            // about 40 and the second 51, plus up to 7 by chance, all times size.
            var r = (26 + 26 * MathF.Sin((i + 0.7f) / puffs * MathF.PI) + random.Next(8)) * size;
            builder.AddCircle(x + (i - puffs / 2f) * 40 * size, y - r * 0.45f, r);
        }
        using var path = builder.Detach();
        canvas.Save();
        // Each circle reaches more than 16 times size below y, so this cut at 12 gives all of them
        // one straight base.
        canvas.ClipRect(new SKRect(0, 0, Width, y + 12 * size));
        using (var layer = new SKPaint { Color = SKColors.White.WithAlpha(color.Alpha) })
        {
            // The puffs are painted opaque into a layer, and the first Restore lays it on the sky
            // with the alpha of the given color. The second Restore removes the clip.
            canvas.SaveLayer(layer);
            paint.Color = color.WithAlpha(255);
            canvas.DrawPath(path, paint);
            canvas.Restore();
        }
        canvas.Restore();
    }

    /// <summary>
    /// Props are drawn in units of size / 100 around their foot at (0, 0), with negative y upwards.
    /// At size 215, the volcano's rim at -80 is 172 pixels above the ground. Parts with positive y
    /// reach into the hill that is drawn later.
    /// </summary>
    static void Draw(SKCanvas canvas, Prop prop, float x, float ground, float size, SKColor color, Theme theme, Random random)
    {
        canvas.Save();
        canvas.Translate(x, ground);
        canvas.Scale(size / 100, size / 100);
        var light = Mix(color, SKColors.White, theme.Night ? 0.16f : 0.3f);
        var dark = Mix(color, new SKColor(62, 40, 92), 0.16f);
        var lamp = new SKColor(255, 218, 140);
        using var p = new SKPaint { IsAntialias = true, Color = color };
        using var l = new SKPaint { IsAntialias = true, Color = light };
        using var d = new SKPaint { IsAntialias = true, Color = dark };
        // Some cases change the width or color of this paint. That is harmless to other props, as
        // each call makes its own paints.
        using var line = new SKPaint { IsAntialias = true, Color = dark, Style = SKPaintStyle.Stroke, StrokeWidth = 7, StrokeCap = SKStrokeCap.Round };
        switch (prop)
        {
            case Prop.Tree:
                canvas.DrawRoundRect(-5, -50, 10, 60, 5, 5, d);
                canvas.DrawCircle(-18, -62, 24, p);
                canvas.DrawCircle(18, -66, 25, p);
                canvas.DrawCircle(0, -84, 29, p);
                canvas.DrawCircle(-8, -90, 14, l);
                break;
            case Prop.Pine:
                canvas.DrawRect(-5, -20, 10, 30, d);
                // Each tier is 24 higher and 7 narrower on both sides than the one below, and its
                // base at -39 or -63 overlaps the tip there. The top one is light.
                for (var i = 0; i < 3; i++)
                    Fill(canvas, i == 2 ? l : p, (-30 + i * 7, -15 - i * 24), (30 - i * 7, -15 - i * 24), (0, -62 - i * 24));
                break;
            case Prop.DeadTree:
                canvas.DrawLine(0, 10, 2, -66, line);
                line.StrokeWidth = 5;
                canvas.DrawLine(1, -36, 24, -62, line);
                canvas.DrawLine(1, -48, -20, -76, line);
                canvas.DrawLine(2, -64, 12, -88, line);
                break;
            case Prop.Lollipop:
                canvas.DrawRoundRect(-4, -70, 8, 80, 4, 4, l);
                canvas.DrawCircle(0, -78, 28, p);
                line.Color = light;
                line.StrokeWidth = 6;
                using (var spiral = new SKPathBuilder())
                {
                    // The spiral grows by 1.55 per radian to about 23. With half the line it
                    // reaches 26, inside the candy's 28.
                    for (var a = 0f; a < 15; a += 0.2f)
                    {
                        var at = new SKPoint(MathF.Cos(a) * a * 1.55f, -78 + MathF.Sin(a) * a * 1.55f);
                        if (a == 0) spiral.MoveTo(at); else spiral.LineTo(at);
                    }
                    using var drawn = spiral.Detach();
                    canvas.DrawPath(drawn, line);
                }
                break;
            case Prop.Mushroom:
                canvas.DrawRoundRect(-14, -52, 28, 64, 12, 12, d);
                canvas.Save();
                // Cuts the oval just below its middle, which leaves a cap with a flat base.
                canvas.ClipRect(new SKRect(-80, -120, 80, -44));
                canvas.DrawOval(0, -46, 54, 50, p);
                canvas.DrawCircle(-24, -64, 8, l);
                canvas.DrawCircle(8, -78, 11, l);
                canvas.DrawCircle(32, -58, 6, l);
                canvas.Restore();
                break;
            case Prop.Windmill:
                Fill(canvas, p, (-20, 10), (20, 10), (13, -66), (-13, -66));
                Fill(canvas, d, (-17, -64), (17, -64), (0, -84));
                canvas.DrawRoundRect(-5, -14, 10, 24, 5, 5, d);
                for (var i = 0; i < 4; i++)
                {
                    canvas.Save();
                    // Turns each sail around the hub at (0, -68). The extra 24 degrees keep the
                    // cross from standing upright.
                    canvas.RotateDegrees(24 + i * 90, 0, -68);
                    canvas.DrawRoundRect(-2, -116, 4, 48, 2, 2, d);
                    canvas.DrawRoundRect(0, -114, 12, 38, 3, 3, l);
                    canvas.Restore();
                }
                break;
            case Prop.Iceberg:
                Fill(canvas, p, (-70, 44), (76, 44), (34, -52), (18, -46), (-6, -96), (-32, -40));
                Fill(canvas, l, (-70, 44), (-6, -96), (-2, -30), (-26, 44));
                break;
            case Prop.Volcano:
                Fill(canvas, p, (-112, 54), (114, 54), (24, -80), (10, -74), (-4, -80), (-20, -74));
                using (var hot = new SKPaint { IsAntialias = true, Color = new SKColor(255, 148, 96, 210) })
                    Fill(canvas, hot, (-20, -75), (-4, -81), (10, -75), (24, -81), (18, -58), (10, -66), (4, -40), (-4, -62), (-12, -50));
                using (var smoke = new SKPaint { IsAntialias = true, Color = light.WithAlpha(120) })
                    foreach (var (sx, sy, r) in new[] { (2f, -93f, 10f), (13f, -105f, 13f), (29f, -114f, 17f), (50f, -120f, 20f) })
                        canvas.DrawCircle(sx, sy, r, smoke);
                break;
            case Prop.Chimney:
                // No other prop takes a number from random. Swapping this one for another
                // therefore also changes the places and heights of the props after it.
                var tall = random.Next(60, 110);
                canvas.DrawRect(-26, -34, 52, 48, p);
                Fill(canvas, d, (8, 10), (24, 10), (21, -tall), (11, -tall));
                canvas.DrawRoundRect(8, -tall - 6, 16, 9, 3, 3, l);
                for (var i = 0; i < 3; i++)
                    canvas.DrawRoundRect(-20 + i * 11, -24, 7, 10, 2, 2, l);
                break;
            case Prop.Gear:
                using (var teeth = new SKPathBuilder())
                {
                    for (var i = 0; i < 48; i++)
                    {
                        // Two points outside and two inside make one tooth, so 48 points give 12
                        // teeth.
                        var at = Polar(i * MathF.Tau / 48, i % 4 < 2 ? 62 : 50);
                        if (i == 0) teeth.MoveTo(at.X, at.Y - 44); else teeth.LineTo(at.X, at.Y - 44);
                    }
                    teeth.Close();
                    using var gear = teeth.Detach();
                    canvas.DrawPath(gear, p);
                }
                canvas.DrawCircle(0, -44, 34, l);
                canvas.DrawCircle(0, -44, 24, p);
                canvas.DrawCircle(0, -44, 9, d);
                break;
            case Prop.House:
                canvas.DrawRect(-24, -44, 48, 58, p);
                Fill(canvas, d, (-31, -42), (31, -42), (0, -76));
                using (var window = new SKPaint { IsAntialias = true, Color = lamp.WithAlpha(220) })
                {
                    canvas.DrawRoundRect(-15, -34, 11, 13, 3, 3, window);
                    canvas.DrawRoundRect(5, -34, 11, 13, 3, 3, window);
                }
                break;
            case Prop.Castle:
                canvas.DrawRect(-58, -46, 116, 60, p);
                foreach (var (tx, th) in new[] { (-58f, 84f), (0f, 112f), (58f, 84f) })
                {
                    // Towers of any height end at y = 14, level with the base of the wall.
                    canvas.DrawRect(tx - 13, -th, 26, th + 14, p);
                    Fill(canvas, d, (tx - 18, -th), (tx + 18, -th), (tx, -th - 34));
                    Fill(canvas, l, (tx, -th - 34), (tx, -th - 52), (tx + 16, -th - 45), (tx, -th - 39));
                }
                using (var window = new SKPaint { IsAntialias = true, Color = lamp.WithAlpha(230) })
                    foreach (var (wx, wy) in new[] { (-58f, -66f), (0f, -92f), (58f, -66f), (-30f, -32f), (30f, -32f), (0f, -62f) })
                        canvas.DrawRoundRect(wx - 4, wy, 8, 13, 4, 4, window);
                break;
            case Prop.Palm:
                canvas.DrawOval(4, 12, 62, 26, l);
                line.StrokeWidth = 6;
                using (var trunk = new SKPathBuilder())
                {
                    trunk.MoveTo(0, 12);
                    trunk.QuadTo(2, -34, 18, -70);
                    using var drawn = trunk.Detach();
                    canvas.DrawPath(drawn, line);
                }
                for (var i = 0; i < 6; i++)
                {
                    // The leaves fan out from -2.9 to -0.15 radians, which is the upper half from
                    // left to right. Each goes out along one curve and returns along a lower one.
                    var a = -2.9f + i * 0.55f;
                    using var leaf = new SKPathBuilder();
                    leaf.MoveTo(18, -72);
                    leaf.QuadTo(18 + MathF.Cos(a) * 28, -72 + MathF.Sin(a) * 34 - 10, 18 + MathF.Cos(a) * 44, -72 + MathF.Sin(a) * 22 + 14);
                    leaf.QuadTo(18 + MathF.Cos(a) * 20, -72 + MathF.Sin(a) * 20, 18, -72);
                    using var drawn = leaf.Detach();
                    canvas.DrawPath(drawn, i % 2 == 0 ? p : l);
                }
                break;
            case Prop.Ship:
                Fill(canvas, d, (-58, -22), (62, -22), (44, 14), (-42, 14));
                canvas.DrawRect(-3, -112, 6, 92, d);
                Fill(canvas, l, (6, -106), (6, -34), (52, -36), (44, -76));
                Fill(canvas, p, (-8, -100), (-8, -34), (-46, -36), (-34, -70));
                Fill(canvas, p, (0, -112), (0, -126), (20, -119));
                break;
        }
        canvas.Restore();
    }

    /// <summary>
    /// Needs at least one point, as Shape starts with the first. The stroke adds 2 units on all
    /// sides, which grow with the scale of the prop.
    /// </summary>
    static void Fill(SKCanvas canvas, SKPaint paint, params (float X, float Y)[] points)
    {
        using var path = Shape([.. points.Select(point => new SKPoint(point.X, point.Y))]);
        // A stroke with round joins rounds the corners.
        using var pen = paint.Clone();
        // The style is changed on the copy, so the caller can go on using its paint for plain
        // fills.
        pen.Style = SKPaintStyle.StrokeAndFill;
        pen.StrokeWidth = 4;
        pen.StrokeJoin = SKStrokeJoin.Round;
        canvas.DrawPath(path, pen);
    }

    /// <summary>
    /// Joins the points in order and closes the outline. The caller owns the path and disposes it;
    /// an empty list fails at the first index.
    /// </summary>
    static SKPath Shape(IReadOnlyList<SKPoint> points)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(points[0]);
        foreach (var point in points.Skip(1))
            builder.LineTo(point);
        builder.Close();
        return builder.Detach();
    }

    /// <summary>
    /// Angle 0 points right and larger angles turn clockwise, because y grows downwards.
    /// </summary>
    static SKPoint Polar(float angle, float length) => new(MathF.Cos(angle) * length, MathF.Sin(angle) * length);

    /// <summary>
    /// Share 0 gives a and 1 gives b; red 100 and 200 with 0.25 give 125. The result is opaque
    /// whatever the alpha of both, so callers set the alpha afterwards. The share must stay between
    /// 0 and 1 to keep the bytes in range.
    /// </summary>
    static SKColor Mix(SKColor a, SKColor b, float share) => new(
        (byte)(a.Red + (b.Red - a.Red) * share), (byte)(a.Green + (b.Green - a.Green) * share), (byte)(a.Blue + (b.Blue - a.Blue) * share));
}
