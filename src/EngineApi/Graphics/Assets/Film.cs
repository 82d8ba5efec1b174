namespace EngineApi;

/// <summary>A moving picture (GIF), small enough to be kept in memory as a whole.</summary>
public sealed class Film
{
    /// <summary>A film takes no more.</summary>
    public const long MostBytes = 64 << 20;

    private readonly (byte[] Pixels, float Seconds)[] _frames;
    private readonly Texture2D _texture;

    private Film((byte[], float)[] frames, int width, int height)
    {
        _frames = frames;
        _texture = new Texture2D(width, height);
        Show(0);
    }

    /// <summary>Has the picture that was shown last.</summary>
    public Texture2D texture => _texture;

    public int count => _frames.Length;

    /// <summary>What it takes in memory.</summary>
    public long bytes => _frames.Sum(static frame => (long)frame.Pixels.Length);

    /// <summary>Decodes it on a thread of the pool; null when the file is none or too long. Called there, its texture is made with the result.</summary>
    public static async Task<Func<Film>?> Read(byte[] file, long mostBytes = MostBytes)
    {
        var most = Math.Min(mostBytes, MostBytes);
        var (frames, width, height) = await Task.Run(() => (PictureCodec.DecodeFilm(file, most, out var width, out var height), width, height)).ConfigureAwait(false);
        return frames is null ? null : () => new Film(frames, width, height);
    }

    /// <summary>Tells for how many seconds.</summary>
    public float Show(int frame)
    {
        _texture.SetPixels32(System.Runtime.InteropServices.MemoryMarshal.Cast<byte, Color32>(_frames[frame].Pixels));
        _texture.Apply();
        return _frames[frame].Seconds;
    }
}
