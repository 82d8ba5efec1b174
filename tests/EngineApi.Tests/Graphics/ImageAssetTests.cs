/*
 * Tests how pictures become textures, sprites and animated images, mostly from files in a
 * temporary folder. xUnit makes a new instance for each case, so the folder and the host are set
 * up by the field initializers, the constructor then makes the folder the content root, and
 * Dispose undoes this in reverse. A test writes a file there first and then asks Assets for it by
 * its name relative to that root.
 */
using System.Runtime.CompilerServices;

namespace EngineApi.Tests.Graphics;

public sealed class ImageAssetTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly HeadlessHost _host = new();

    public ImageAssetTests() => ContentFiles.SetRoots(_folder);

    /// <summary>
    /// The folder goes last, when the host has stopped and the content root no longer points to it.
    /// </summary>
    public void Dispose()
    {
        _host.Dispose();
        ContentFiles.SetRoots();
        Directory.Delete(_folder, true);
    }

    private static Texture2D CreateTwoRowTexture()
    {
        var texture = new Texture2D(1, 2);
        // The rows differ in color and the upper one is half transparent, so a copy that is
        // flipped or has lost its alpha can't pass.
        texture.SetPixel(0, 0, Color.red);
        texture.SetPixel(0, 1, new Color32(0, 0, 255, 128));
        return texture;
    }

    [Fact]
    public void PngKeepsColorsAlphaAndRowOrder()
    {
        var copy = new Texture2D(1, 1);
        Assert.True(copy.LoadImage(CreateTwoRowTexture().EncodeToPNG()));
        Assert.Equal([new Color32(255, 0, 0, 255), new Color32(0, 0, 255, 128)], copy.GetPixels32());
    }

    [Theory]
    [InlineData("broken")]
    [InlineData("cut short")]
    [InlineData("missing")]
    public void UnreadableImageIsLoggedOnceAndReplaced(string fault)
    {
        var file = new Texture2D(64, 64).EncodeToPNG();
        if (fault != "missing")
        {
            // "broken" is three bytes that are no picture, "cut short" is the first half of a
            // valid file, and for "missing" nothing is written.
            File.WriteAllBytes(Path.Combine(_folder, "hat.png"), fault == "broken" ? [1, 2, 3] : file[..(file.Length / 2)]);
        }
        var lines = new List<string>();
        Debug.logMessageReceived += (line, _, _) => lines.Add(line);

        var first = Assets.Load<Texture2D>("hat.png")!;
        var sprite = Assets.Load<Sprite>("hat.png")!;

        // The default color is fully transparent black, so the replacement has to show something
        // in its corner.
        Assert.NotEqual(default, first.GetPixel(0, 0));
        // The file was asked for twice, as a texture and as a sprite, yet a single line may be
        // logged.
        Assert.Contains("hat.png", Assert.Single(lines));
        Assert.True(first.width > 0 && sprite.texture == first);
    }

    [Fact]
    public void SpriteIsParsedFromText()
    {
        File.WriteAllBytes(Path.Combine(_folder, "panel.png"), new Texture2D(64, 32).EncodeToPNG());
        var sprite = Assets.Load<Sprite>("panel.png, rect 0 0 32 32, border 8 8 8 8, pivot 0.5 0, pixelsPerUnit 16")!;
        // 32 pixels at 16 per unit are 2 units. The pivot in the middle of the lower edge puts the
        // center 1 unit above the origin.
        Assert.Equal(new Bounds(new Vector3(0, 1, 0), new Vector3(2, 2, 0)), sprite.bounds);
        // The rect covers 32 of 64 pixels across and 32 of 32 upwards, hence 0.5 and 1.
        Assert.Equal(new Rect(0, 0, 0.5f, 1), sprite.uv);
        Assert.Equal(8, sprite.border.x);
    }

    [Fact]
    public void UnreferencedTexturesAreUnloaded()
    {
        File.WriteAllBytes(Path.Combine(_folder, "kept.png"), CreateTwoRowTexture().EncodeToPNG());
        File.WriteAllBytes(Path.Combine(_folder, "unused.png"), CreateTwoRowTexture().EncodeToPNG());
        var referenced = Assets.Load<Texture2D>("kept.png");
        var unreferenced = LoadWeakly("unused.png");
        Assets.UnloadUnused();
        Assert.False(unreferenced.IsAlive);
        // This use also keeps the texture reachable during UnloadUnused, and the same instance
        // shows that it was not loaded anew.
        Assert.Same(referenced, Assets.Load<Texture2D>("kept.png"));
    }

    /// <summary>
    /// The strong reference lives in this method's frame and is gone on return. Were the method
    /// inlined, the texture could stay reachable from the test and IsAlive would remain true.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference LoadWeakly(string path) => new(Assets.Load<Texture2D>(path));

    [Fact]
    public async Task AnimatedImageShowsFramesAndRefusesBadFiles()
    {
        var file = Convert.FromBase64String(
            "R0lGODlhBAACAPAAAP8AAAAAACH5BAAKAAAAIf8LTkVUU0NBUEUyLjADAQAAACwAAAAABAACAAACA4RvBQAh+QQACgAAACwAAAAABAACAIAAAP8AAAACA4RvBQA7");
        var createImage = await AnimatedImage.Read(file);
        var animatedImage = createImage!();

        Assert.Equal((2, 4, 2), (animatedImage.frameCount, animatedImage.texture.width, animatedImage.texture.height));
        Assert.Equal(Color.red, animatedImage.texture.GetPixel(0, 0));
        Assert.Equal(0.1f, animatedImage.Show(1), 0.001f);
        // Show has drawn the second frame into the same texture that was red before.
        Assert.Equal(Color.blue, animatedImage.texture.GetPixel(3, 1));
        Assert.Null(await AnimatedImage.Read([1, 2, 3]));
        Assert.Null(await AnimatedImage.Read(file, 4096));

        // Many tiny frames take as much memory as a few large ones.
        Assert.Null(await AnimatedImage.Read([.. file[..19], .. Enumerable.Repeat(file[19..^1], 20_000).SelectMany(static frames => frames), file[^1]]));
    }
}
