using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace EngineApi;

/// <summary>A texture from a file or made by code.</summary>
public sealed class Texture2D : Texture
{
    private static int s_lastPreparedFrame;

    private readonly string? _path;

    /// <summary>For a file that hasn't been drawn yet: its premultiplied pixels, perhaps still being decoded.</summary>
    private Lazy<byte[]>? _loading;
    private Task? _decodeTask;
    private byte[]? _pixels;
    private uint _textureId;
    private bool _pixelsChanged = true;

    /// <summary>Whether it was uploaded with mipmaps.</summary>
    private bool _hasMipmaps;

    public Texture2D(int width, int height)
        : this(width, height, new byte[width * height * 4])
    {
    }

    private Texture2D(int width, int height, byte[]? pixels, string? path = null)
    {
        this.width = width;
        this.height = height;
        _pixels = pixels;
        _path = path;
    }

    ~Texture2D()
    {
        if (_textureId != 0)
        {
            Gl.QueueDeletion(() => Gl.DeleteTexture(ref _textureId));
        }
    }

    /// <summary>One white pixel.</summary>
    public static Texture2D whiteTexture { get; } = new(1, 1, [255, 255, 255, 255]) { name = "White" };

    private byte[] Pixels => _pixels ??= Reload();

    /// <summary>
    /// Loads a content file. If it is missing or broken, that is logged, and the texture is checkered. With a window, the file is decoded on another thread
    /// while the rest of a scene is loading; without one, only if its pixels are read.
    /// </summary>
    public static Texture2D FromFile(string path)
    {
        if (ContentFiles.ReadBytes(path) is not { } file)
        {
            return CreateCheckerboard();
        }
        if (ImageCodec.ReadSize(file) is not var (width, height))
        {
            LogUnreadable(path);
            return CreateCheckerboard();
        }
        var loading = new Lazy<byte[]>(() => Decode(path, file, width, height, premultiply: true));
        return new Texture2D(width, height, null, path) { _loading = loading, _decodeTask = Gl.isReady ? Task.Run(() => loading.Value) : null };
    }

    /// <summary>Replaces its pixels with those of a PNG, JPG, GIF or WebP file; false if the file is unusable, which changes nothing.</summary>
    public bool LoadImage(byte[] file) => LoadImage(file, int.MaxValue);

    /// <summary>Also rejects images with a side longer than this, before memory is allocated for them.</summary>
    public bool LoadImage(byte[] file, int maxSideLength)
    {
        if (ImageCodec.ReadSize(file) is not { } size || Math.Max(size.Width, size.Height) > maxSideLength || ImageCodec.Decode(file) is not { } decoded)
        {
            return false;
        }
        (_pixels, width, height) = (decoded.Pixels, decoded.Width, decoded.Height);
        Apply();
        return true;
    }

    public Color GetPixel(int x, int y) => GetRow(y)[Math.Clamp(x, 0, width - 1)];

    /// <summary>Becomes visible with <see cref="Apply"/>.</summary>
    public void SetPixel(int x, int y, Color color) => GetRow(y)[Math.Clamp(x, 0, width - 1)] = color;

    /// <summary>Row by row from the lower left corner.</summary>
    public Color32[] GetPixels32() => MemoryMarshal.Cast<byte, Color32>(Pixels).ToArray();

    public void SetPixels32(ReadOnlySpan<Color32> colors)
    {
        if (colors.Length != width * height)
        {
            throw new ArgumentException($"Expected {width * height} colors, got {colors.Length}.", nameof(colors));
        }
        MemoryMarshal.AsBytes(colors).CopyTo(Pixels);
    }

    /// <summary>Copies from <see cref="RenderTexture.active"/>, or from the window.</summary>
    public void ReadPixels(Rect source, int destX, int destY)
    {
        if (!Gl.isReady)
        {
            return;
        }
        var (x, y) = ((int)source.x, (int)source.y);
        var columns = Math.Min((int)source.width, width - destX);
        var rows = Math.Min((int)source.height, height - destY);
        if (columns <= 0 || rows <= 0 || destX < 0 || destY < 0)
        {
            throw new ArgumentException("The rectangle lies outside the texture.", nameof(source));
        }
        var read = MemoryMarshal.Cast<byte, Color32>(RenderTexture.ReadTarget(x, y, columns, rows));
        for (var row = 0; row < rows; row++)
        {
            read.Slice(row * columns, columns).CopyTo(GetRow(destY + row)[destX..]);
        }
    }

    /// <summary>Makes changed pixels visible.</summary>
    public void Apply()
    {
        _pixelsChanged = true;
        version++;
    }

    /// <summary>
    /// Uploads a large texture that will be visible soon, as drawing it at once would hold up the game. Call it once a frame until it returns true; only one
    /// texture is uploaded in a frame.
    /// </summary>
    public bool PrepareToDraw()
    {
        if (!Gl.isReady || !_pixelsChanged || isDestroyed)
        {
            return true;
        }
        if (_decodeTask is null or { IsCompleted: true } && s_lastPreparedFrame != Time.frameCount)
        {
            s_lastPreparedFrame = Time.frameCount;
            EnsureReady();
        }
        return false;
    }

    /// <summary>
    /// Whether the texture probably has a single opaque color between two corners: the area is small, and its middle is opaque. Plain rectangles use a
    /// few pixels of a texture that contains other shapes, too.
    /// </summary>
    internal bool IsSolidColor(Vector2 from, Vector2 to) =>
        Math.Abs(to.x - from.x) * width <= 8.5f && Math.Abs(to.y - from.y) * height <= 8.5f
        && _pixels is { Length: > 0 } && GetPixel((int)((from.x + to.x) / 2 * width), (int)((from.y + to.y) / 2 * height)).a >= 1;

    public byte[] EncodeToPNG() => ImageCodec.Encode(Pixels, width, height, SKEncodedImageFormat.Png, 100);

    public byte[] EncodeToJPG(int quality = 75) => ImageCodec.Encode(Pixels, width, height, SKEncodedImageFormat.Jpeg, quality);

    internal override uint EnsureReady()
    {
        if (_pixelsChanged || filterMode == FilterMode.Trilinear && !_hasMipmaps)
        {
            (_pixelsChanged, _hasMipmaps) = (false, filterMode == FilterMode.Trilinear);
            Gl.UploadTexture(ref _textureId, width, height, _pixels is null && _loading is not null ? _loading.Value : Premultiply(Pixels), _hasMipmaps);
            _loading = null;
            samplingChanged = true;
            if (_path is not null)
            {
                // The pixels can be read from the file again, though without changes that code has made.
                _pixels = null;
            }
        }
        if (samplingChanged)
        {
            samplingChanged = false;
            Gl.SetSampling(_textureId, filterMode, wrapMode);
        }
        return _textureId;
    }

    protected override void OnDestroyed()
    {
        _pixels = [];
        Gl.DeleteTexture(ref _textureId);
    }

    private static Texture2D CreateCheckerboard()
    {
        const int Side = 8;
        return new Texture2D(Side, Side, GetCheckerboardPixels(Side, Side)) { filterMode = FilterMode.Point };
    }

    private static byte[] GetCheckerboardPixels(int width, int height)
    {
        var pixels = new Color32[width * height];
        for (var i = 0; i < pixels.Length; i++)
        {
            var dark = (i / width / 2 + i % width / 2) % 2 == 0;
            pixels[i] = dark ? new Color32(43, 27, 61, 255) : new Color32(255, 138, 208, 255);
        }
        return MemoryMarshal.AsBytes(pixels.AsSpan()).ToArray();
    }

    // With premultiplied colors, filtering makes no dark rims around shapes. Optimized at once, since most of this happens while the game starts,
    // long before the JIT compiler would do it.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static byte[] Premultiply(byte[] straight)
    {
        const uint Opaque = 0xFF000000;
        if (!MemoryMarshal.Cast<byte, uint>(straight).ContainsAnyInRange(0u, Opaque - 1))
        {
            return straight;
        }
        var result = new byte[straight.Length];
        var from = MemoryMarshal.Cast<byte, Color32>(straight);
        var to = MemoryMarshal.Cast<byte, Color32>(result.AsSpan());
        for (var i = 0; i < from.Length; i++)
        {
            var c = from[i];
            to[i] = c.a switch
            {
                255 => c,
                0 => default,
                var a => new Color32((byte)(c.r * a / 255), (byte)(c.g * a / 255), (byte)(c.b * a / 255), a),
            };
        }
        return result;
    }

    private Span<Color32> GetRow(int y) => MemoryMarshal.Cast<byte, Color32>(Pixels.AsSpan()).Slice(Math.Clamp(y, 0, height - 1) * width, width);

    private byte[] Reload() =>
        ContentFiles.ReadBytes(_path!) is { } file ? Decode(_path!, file, width, height, premultiply: false) : GetCheckerboardPixels(width, height);

    private static byte[] Decode(string path, byte[] file, int width, int height, bool premultiply)
    {
        // The file may have changed since it was measured.
        if (ImageCodec.Decode(file, premultiply) is { } decoded && (decoded.Width, decoded.Height) == (width, height))
        {
            return decoded.Pixels;
        }
        LogUnreadable(path);
        return GetCheckerboardPixels(width, height);
    }

    private static void LogUnreadable(string path) => Debug.LogError($"{path}: unreadable image file.");
}
