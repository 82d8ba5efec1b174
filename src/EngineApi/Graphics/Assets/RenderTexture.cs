namespace EngineApi;

/// <summary>A texture that cameras draw into.</summary>
public sealed class RenderTexture : Texture
{
    private readonly int _samplesPerPixel;
    private RenderTarget _target;

    /// <param name="depth">Ignored, but scripts pass it; there always is a depth buffer.</param>
    public RenderTexture(int width, int height, int depth = 24, int antiAliasing = 4)
    {
        if (width <= 0 || height <= 0)
        {
            throw new ArgumentException($"Invalid texture size: {width} x {height}.");
        }
        (this.width, this.height, _samplesPerPixel) = (width, height, Math.Clamp(antiAliasing, 1, 8));
    }

    ~RenderTexture()
    {
        if (_target.Texture != 0)
        {
            Gl.QueueDeletion(_target.Delete);
        }
    }

    /// <summary>Where <see cref="Texture2D.ReadPixels"/> reads from; null for the window.</summary>
    public static RenderTexture? active { get; set; }

    /// <summary>Frees the graphics memory, which is allocated again when the texture is next used.</summary>
    public void Release() => _target.Delete();

    internal override uint EnsureReady()
    {
        _target.Create(width, height, _samplesPerPixel);
        if (samplingChanged)
        {
            samplingChanged = false;
            Gl.SetSampling(_target.Texture, filterMode, wrapMode);
        }
        return _target.Texture;
    }

    internal void BeginDrawing()
    {
        EnsureReady();
        _target.BeginDrawing();
    }

    internal void EndDrawing()
    {
        _target.Resolve();
        version++;
    }

    /// <summary>Reads pixels of the active target, the lowest row first.</summary>
    internal static byte[] ReadTarget(int x, int y, int width, int height)
    {
        if (active is { isDestroyed: false } from)
        {
            from.EnsureReady();
            return Gl.ReadPixels(from._target.Framebuffer, x, y, width, height);
        }
        return Gl.ReadPixels(0, x, y, width, height);
    }

    protected override void OnDestroyed() => Release();
}
