using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>The graphics card, through the functions that Raylib has looked up for its window. Without a window nothing here may be asked.</summary>
internal static class Gl
{
    /// <summary>
    /// Which of its smaller versions a shrunk picture is taken from: by itself a card takes too small ones. This comes nearest to the mean of all pixels.
    /// </summary>
    private const float Sharpening = -0.7f;

    private static readonly ConcurrentQueue<Action> s_forgotten = [];

    private static GL? s_api;

    public static bool isReady => s_api is not null;

    public static GL api => s_api ?? throw new InvalidOperationException("There is no window to draw in.");

    /// <summary>Whether the processor has to do the drawing.</summary>
    public static bool isSoftware { get; private set; }

    /// <summary>Call it once the window is open.</summary>
    public static void Load()
    {
        var raylib = NativeLibrary.Load("raylib", typeof(Raylib_cs.Raylib).Assembly, null);
        s_api = GL.GetApi(name => NativeLibrary.TryGetExport(raylib, "glad_" + name, out var slot) ? Marshal.ReadIntPtr(slot) : 0);
        var card = s_api.GetStringS(StringName.Renderer) ?? "";
        isSoftware = card.Contains("llvmpipe") || card.Contains("softpipe") || card.Contains("SwiftShader");
    }

    public static void Unload() => s_api = null;

    /// <summary>
    /// Waits until the window has room for the next picture. Most drivers show pictures at the screen's pace, but only stop whoever begins the next one:
    /// by then the game has read the keys, and its picture would show what somebody pressed long ago.
    /// </summary>
    public static void AwaitWindow()
    {
        if (isSoftware)
        {
            return;
        }
        api.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        // A single pixel: a photo or a film may still want the rest before there is another picture.
        api.Enable(EnableCap.ScissorTest);
        api.Scissor(0, 0, 1, 1);
        api.Clear(ClearBufferMask.ColorBufferBit);
        api.Disable(EnableCap.ScissorTest);
        // Some do their work on a thread of their own, and only an answer shows that it is done.
        api.GetError();
    }

    public static void UploadTexture(ref uint texture, int width, int height, ReadOnlySpan<byte> pixels, bool mipmaps)
    {
        if (texture == 0)
        {
            texture = api.GenTexture();
        }
        api.BindTexture(TextureTarget.Texture2D, texture);
        api.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        api.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        if (mipmaps && isSoftware)
        {
            UploadSmaller(width, height, MemoryMarshal.Cast<byte, Color32>(pixels));
        }
        else if (mipmaps)
        {
            api.GenerateMipmap(TextureTarget.Texture2D);
        }
    }

    /// <summary>
    /// The same picture in half the size, and so on. Where the processor draws, letting the driver do it stops the game for a tenth of a second.
    /// </summary>
    private static void UploadSmaller(int width, int height, ReadOnlySpan<Color32> pixels)
    {
        for (var level = 1; width > 1 || height > 1; level++)
        {
            var (columns, rows) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            var half = new Color32[columns * rows];
            for (var i = 0; i < half.Length; i++)
            {
                var (x, y) = (i % columns * 2, i / columns * 2);
                var (right, above) = (Math.Min(x + 1, width - 1), Math.Min(y + 1, height - 1));
                half[i] = Mean(pixels[y * width + x], pixels[y * width + right], pixels[above * width + x], pixels[above * width + right]);
            }
            api.TexImage2D<Color32>(TextureTarget.Texture2D, level, InternalFormat.Rgba8, (uint)columns, (uint)rows, 0,
                PixelFormat.Rgba, PixelType.UnsignedByte, half);
            (width, height) = (columns, rows);
            pixels = half;
        }
    }

    private static Color32 Mean(Color32 a, Color32 b, Color32 c, Color32 d) => new(
        (byte)((a.r + b.r + c.r + d.r + 2) / 4), (byte)((a.g + b.g + c.g + d.g + 2) / 4),
        (byte)((a.b + b.b + c.b + d.b + 2) / 4), (byte)((a.a + b.a + c.a + d.a + 2) / 4));

    /// <summary>One byte a pixel, read as white that covers so much.</summary>
    public static uint CreateCoverageTexture(int width, int height)
    {
        var texture = api.GenTexture();
        api.BindTexture(TextureTarget.Texture2D, texture);
        api.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.R8, (uint)width, (uint)height, 0,
            PixelFormat.Red, PixelType.UnsignedByte, ReadOnlySpan<byte>.Empty);
        ReadOnlySpan<int> everyChannelIsRed = [(int)GLEnum.Red, (int)GLEnum.Red, (int)GLEnum.Red, (int)GLEnum.Red];
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleRgba, everyChannelIsRed);
        SetSampling(texture, FilterMode.Bilinear, TextureWrapMode.Clamp);
        return texture;
    }

    public static void UpdateCoverage(uint texture, int width, int fromRow, ReadOnlySpan<byte> rows)
    {
        api.BindTexture(TextureTarget.Texture2D, texture);
        api.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        api.TexSubImage2D(TextureTarget.Texture2D, 0, 0, fromRow, (uint)width, (uint)(rows.Length / width), PixelFormat.Red, PixelType.UnsignedByte, rows);
    }

    public static void SetSampling(uint texture, FilterMode filter, TextureWrapMode wrap)
    {
        api.BindTexture(TextureTarget.Texture2D, texture);
        var near = filter == FilterMode.Point ? GLEnum.Nearest : GLEnum.Linear;
        var far = filter == FilterMode.Trilinear ? GLEnum.LinearMipmapLinear : near;
        var edge = wrap switch
        {
            TextureWrapMode.Repeat => GLEnum.Repeat,
            TextureWrapMode.Mirror => GLEnum.MirroredRepeat,
            _ => GLEnum.ClampToEdge,
        };
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)near);
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)far);
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureLodBias, Sharpening);
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)edge);
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)edge);
    }

    /// <summary>Makes a picture readable by shaders at one of their texture places.</summary>
    public static void Bind(int slot, Texture? texture)
    {
        // Getting it ready may bind it too, so the place is chosen first.
        api.ActiveTexture(TextureUnit.Texture0 + slot);
        api.BindTexture(TextureTarget.Texture2D, (texture is { isDestroyed: false } ? texture : Texture2D.whiteTexture).Ready());
    }

    /// <summary>For finalizers, which run on a thread that may not speak to the card.</summary>
    public static void Forget(Action delete) => s_forgotten.Enqueue(delete);

    public static void DeleteForgotten()
    {
        while (isReady && s_forgotten.TryDequeue(out var delete))
        {
            delete();
        }
    }

    public static void DeleteTexture(ref uint texture)
    {
        if (texture != 0)
        {
            s_api?.DeleteTexture(texture);
            texture = 0;
        }
    }

    /// <summary>RGBA, the lowest row first.</summary>
    public static byte[] ReadPixels(uint framebuffer, int x, int y, int width, int height)
    {
        var pixels = new byte[width * height * 4];
        ReadPixels(framebuffer, x, y, width, height, pixels);
        return pixels;
    }

    public static void ReadPixels(uint framebuffer, int x, int y, int width, int height, Span<byte> into)
    {
        api.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        api.PixelStore(PixelStoreParameter.PackAlignment, 1);
        api.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, into);
    }
}
