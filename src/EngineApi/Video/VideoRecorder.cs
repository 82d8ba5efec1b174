using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>
/// Records the window with its sound, in the size that the window has at the start. Call <see cref="Capture"/> at the end of each frame.
/// The video runs in real time: if the game is slow, frames are repeated.
/// </summary>
public sealed class VideoRecorder
{
    private readonly int _width;
    private readonly int _height;
    private readonly VideoWriter _writer;
    private readonly Mixer _mixer = Engine.current.Get<AudioModule>().mixer;
    private RenderTarget _scaled;
    private bool _isOver;
    private volatile bool _isSuspended;

    private VideoRecorder(VideoWriter writer, int width, int height)
    {
        (_writer, _width, _height) = (writer, width, height);
        _mixer.sampleReceiver = OnSamples;
        isRecording = true;
    }

    /// <summary>Whether there is a recording, for which all frames are drawn even while the game is idle.</summary>
    internal static bool isRecording { get; private set; }

    public static bool isSupported => Screen.hasWindow && Ffmpeg.isInstalled;

    public bool isPaused { get; set; }

    /// <summary>Completed after <see cref="End"/>, or when the recording fails.</summary>
    public Task<RecordingResult> ended => _writer.ended;

    /// <summary>Null if there can't be a recording.</summary>
    public static VideoRecorder? Start(string path)
    {
        // The video format requires even sizes.
        var (width, height) = (Math.Max(2, Screen.width & ~1), Math.Max(2, Screen.height & ~1));
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            return isSupported && VideoWriter.Start(path, width, height) is { } writer ? new(writer, width, height) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogError("Can't start recording: " + e.Message);
            return null;
        }
    }

    public void Capture()
    {
        // Pauses of the game aren't recorded.
        _isSuspended = isPaused || Time.timeScale == 0;
        // A minimized window isn't drawn.
        if (!_isOver && !_isSuspended && !Application.isPaused && _writer.TryRentFrame() is { } frame)
        {
            ReadFrame(frame);
            _writer.Add(frame);
        }
    }

    /// <summary>The video is finished in the background, even if the game ends now.</summary>
    public void End()
    {
        if (_isOver)
        {
            return;
        }
        _isOver = true;
        isRecording = false;
        _mixer.sampleReceiver = null;
        _scaled.Delete();
        _writer.End();
    }

    private void OnSamples(ReadOnlySpan<float> samples)
    {
        if (!_isSuspended)
        {
            _writer.Add(samples);
        }
    }

    private void ReadFrame(Span<byte> frame)
    {
        frame = frame[..(_width * _height * 4)];
        if ((Screen.width & ~1, Screen.height & ~1) == (_width, _height))
        {
            Gl.ReadPixels(0, 0, 0, _width, _height, frame);
            return;
        }
        // The window was resized: it is scaled to fit, with black bars if the video has another aspect ratio.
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
        Gl.ReadPixels(_scaled.Framebuffer, 0, 0, _width, _height, frame);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
    }
}
