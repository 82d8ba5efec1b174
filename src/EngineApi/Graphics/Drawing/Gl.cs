using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>OpenGL. It can't be used without a window.</summary>
internal static class Gl
{
    /// <summary>
    /// By default, graphics cards choose too small a mipmap for textures that are drawn smaller. This bias comes nearest to the mean of all pixels.
    /// </summary>
    private const float MipmapBias = -0.7f;

    private static readonly ConcurrentQueue<Action> s_pendingDeletions = [];

    private static GL? s_api;

    public static bool isReady => s_api is not null;

    public static GL api => s_api ?? throw new InvalidOperationException("OpenGL is unavailable without a window.");

    /// <summary>Whether the CPU renders, for lack of a graphics card.</summary>
    public static bool isSoftware { get; private set; }

    /// <summary>Whether the CPU renders, and can draw into textures whose top row comes first, as in the window.</summary>
    public static bool canFlipRows { get; private set; }

    /// <summary>The graphics card and its driver, as they call themselves.</summary>
    public static string device => $"{api.GetStringS(StringName.Renderer)}, {api.GetStringS(StringName.Version)}";

    /// <summary>Call it once the window is open.</summary>
    public static void Load()
    {
        s_api = GL.GetApi(Sdl.SDL_GL_GetProcAddress);
        var card = s_api.GetStringS(StringName.Renderer) ?? "";
        isSoftware = card.Contains("llvmpipe") || card.Contains("softpipe") || card.Contains("SwiftShader");
        canFlipRows = isSoftware && s_api.IsExtensionPresent("GL_MESA_framebuffer_flip_y");
    }

    public static void Unload() => s_api = null;

    /// <summary>
    /// Waits until the window accepts the next frame. With vertical sync, most drivers only block when the drawing of the next frame begins: by then the game
    /// has read its input, and the frame would show what the player pressed long ago.
    /// </summary>
    public static void WaitForPresent()
    {
        if (isSoftware)
        {
            return;
        }
        api.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        // Clears a single pixel: screenshots and recordings may still read the others before the next frame.
        api.Enable(EnableCap.ScissorTest);
        api.Scissor(0, 0, 1, 1);
        api.Clear(ClearBufferMask.ColorBufferBit);
        api.Disable(EnableCap.ScissorTest);
        // Some drivers work on a thread of their own: only a call with a result waits for it.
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
            UploadMipmaps(width, height, MemoryMarshal.Cast<byte, Color32>(pixels));
        }
        else if (mipmaps)
        {
            api.GenerateMipmap(TextureTarget.Texture2D);
        }
    }

    /// <summary>
    /// Uploads the mipmaps, each half the size of the one before. With software rendering, the driver would stop the game for a tenth of a second to make them.
    /// </summary>
    private static void UploadMipmaps(int width, int height, ReadOnlySpan<Color32> pixels)
    {
        for (var level = 1; width > 1 || height > 1; level++)
        {
            var (columns, rows) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            var half = new Color32[columns * rows];
            for (var i = 0; i < half.Length; i++)
            {
                var (x, y) = (i % columns * 2, i / columns * 2);
                var (right, above) = (Math.Min(x + 1, width - 1), Math.Min(y + 1, height - 1));
                half[i] = Average(pixels[y * width + x], pixels[y * width + right], pixels[above * width + x], pixels[above * width + right]);
            }
            api.TexImage2D<Color32>(TextureTarget.Texture2D, level, InternalFormat.Rgba8, (uint)columns, (uint)rows, 0,
                PixelFormat.Rgba, PixelType.UnsignedByte, half);
            (width, height) = (columns, rows);
            pixels = half;
        }
    }

    private static Color32 Average(Color32 a, Color32 b, Color32 c, Color32 d) => new(
        (byte)((a.r + b.r + c.r + d.r + 2) / 4), (byte)((a.g + b.g + c.g + d.g + 2) / 4),
        (byte)((a.b + b.b + c.b + d.b + 2) / 4), (byte)((a.a + b.a + c.a + d.a + 2) / 4));

    /// <summary>Creates a texture with one byte per pixel, which is read as white with this opacity.</summary>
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
        var magFilter = filter == FilterMode.Point ? GLEnum.Nearest : GLEnum.Linear;
        var minFilter = filter == FilterMode.Trilinear ? GLEnum.LinearMipmapLinear : magFilter;
        var edge = wrap switch
        {
            TextureWrapMode.Repeat => GLEnum.Repeat,
            TextureWrapMode.Mirror => GLEnum.MirroredRepeat,
            _ => GLEnum.ClampToEdge,
        };
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)magFilter);
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)minFilter);
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureLodBias, MipmapBias);
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)edge);
        api.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)edge);
    }

    /// <summary>Binds a texture to one of the slots that shaders read from.</summary>
    public static void Bind(int slot, Texture? texture)
    {
        // Preparing the texture may bind others, so the slot is selected first.
        api.ActiveTexture(TextureUnit.Texture0 + slot);
        api.BindTexture(TextureTarget.Texture2D, (texture is { isDestroyed: false } ? texture : Texture2D.whiteTexture).EnsureReady());
    }

    /// <summary>For finalizers, whose thread may not call OpenGL.</summary>
    public static void QueueDeletion(Action delete) => s_pendingDeletions.Enqueue(delete);

    public static void DeletePending()
    {
        while (isReady && s_pendingDeletions.TryDequeue(out var delete))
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

    public static void ReadPixels(uint framebuffer, int x, int y, int width, int height, Span<byte> destination)
    {
        api.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        api.PixelStore(PixelStoreParameter.PackAlignment, 1);
        api.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, destination);
    }
}
