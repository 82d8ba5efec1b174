using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>
/// Makes a film of the window, with its sound, in the size that the window has at the start. Call <see cref="Capture"/> at the end of each frame.
/// The film keeps time: where the game is slow, pictures stay longer.
/// </summary>
public sealed class FilmRecorder
{
    private readonly int _width;
    private readonly int _height;
    private readonly FilmFile _file;
    private readonly Mixer _mixer = Engine.current.Get<AudioModule>().mixer;
    private RenderTarget _scaled;
    private bool _isOver;
    private volatile bool _rests;

    private FilmRecorder(FilmFile file, int width, int height)
    {
        (_file, _width, _height) = (file, width, height);
        _mixer.tap = Hear;
        isFilming = true;
    }

    /// <summary>Pictures are needed though nobody may look.</summary>
    internal static bool isFilming { get; private set; }

    public static bool isSupported => Screen.hasWindow && FilmTool.isThere;

    public bool isPaused { get; set; }

    /// <summary>Comes at <see cref="End"/>, or when the film can't go on.</summary>
    public Task<FilmEnd> ended => _file.ended;

    /// <summary>Null, and a line in the log, when the film can't be begun.</summary>
    public static FilmRecorder? Start(string path)
    {
        // The format wants even sizes.
        var (width, height) = (Math.Max(2, Screen.width & ~1), Math.Max(2, Screen.height & ~1));
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            return isSupported && FilmFile.Begin(path, width, height) is { } file ? new(file, width, height) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogError("No film: " + e.Message);
            return null;
        }
    }

    public void Capture()
    {
        // Nobody wants to see for how long a game has stood still.
        _rests = isPaused || Time.timeScale == 0;
        // A minimised window has no pictures.
        if (!_isOver && !_rests && !Application.isPaused && _file.TryBeginPicture() is { } picture)
        {
            Read(picture);
            _file.Add(picture);
        }
    }

    /// <summary>The film is finished on the side, even when the game ends now.</summary>
    public void End()
    {
        if (_isOver)
        {
            return;
        }
        _isOver = true;
        isFilming = false;
        _mixer.tap = null;
        _scaled.Delete();
        _file.End();
    }

    private void Hear(ReadOnlySpan<float> samples)
    {
        if (!_rests)
        {
            _file.Add(samples);
        }
    }

    private void Read(Span<byte> picture)
    {
        picture = picture[..(_width * _height * 4)];
        if ((Screen.width & ~1, Screen.height & ~1) == (_width, _height))
        {
            Gl.ReadPixels(0, 0, 0, _width, _height, picture);
            return;
        }
        // In the window's own shape, with black where the film's is another.
        var scale = Math.Min((float)_width / Screen.width, (float)_height / Screen.height);
        var (width, height) = ((int)(Screen.width * scale), (int)(Screen.height * scale));
        var (x, y) = ((_width - width) / 2, (_height - height) / 2);
        _scaled.Create(_width, _height, 1);
        var gl = Gl.api;
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, _scaled.Framebuffer);
        gl.ClearColor(0, 0, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.BlitFramebuffer(0, 0, Screen.width, Screen.height, x, y, x + width, y + height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);
        Gl.ReadPixels(_scaled.Framebuffer, 0, 0, _width, _height, picture);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
    }
}
