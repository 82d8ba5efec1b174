namespace EngineApi;

/// <summary>An animated image (GIF or WebP), small enough to be kept in memory as a whole.</summary>
public sealed class AnimatedImage
{
    /// <summary>The maximum memory for one image.</summary>
    public const long MaxBytes = 64 << 20;

    private readonly (byte[] Pixels, float Seconds)[] _frames;
    private readonly Texture2D _texture;

    private AnimatedImage((byte[], float)[] frames, int width, int height)
    {
        _frames = frames;
        _texture = new Texture2D(width, height);
        Show(0);
    }

    /// <summary>Contains the frame that was shown last.</summary>
    public Texture2D texture => _texture;

    public int frameCount => _frames.Length;

    /// <summary>Its size in memory.</summary>
    public long bytes => _frames.Sum(static frame => (long)frame.Pixels.Length);

    /// <summary>
    /// Decodes a file on a pool thread; null if it is no image or too large. The returned function creates the texture, and must be called on the game's
    /// thread.
    /// </summary>
    public static async Task<Func<AnimatedImage>?> Read(byte[] file, long maxBytes = MaxBytes)
    {
        var max = Math.Min(maxBytes, MaxBytes);
        var (frames, width, height) = await Task.Run(() => (ImageCodec.DecodeAnimation(file, max, out var width, out var height), width, height))
            .ConfigureAwait(false);
        return frames is null ? null : () => new AnimatedImage(frames, width, height);
    }

    /// <summary>Shows a frame and returns its duration in seconds.</summary>
    public float Show(int frame)
    {
        _texture.SetPixels32(System.Runtime.InteropServices.MemoryMarshal.Cast<byte, Color32>(_frames[frame].Pixels));
        _texture.Apply();
        return _frames[frame].Seconds;
    }
}
