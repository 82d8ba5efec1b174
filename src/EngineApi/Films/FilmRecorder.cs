using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Threading.Channels;

namespace EngineApi;

/// <summary>
/// Makes a film of the window, with its sound. Call <see cref="Capture"/> at the end of each frame. The film keeps time: where the game is
/// slow, pictures stay longer.
/// </summary>
public sealed class FilmRecorder : IDisposable
{
    private const int Rate = 30;
    private const int MostWaiting = 4;

    private readonly string _path;
    private readonly string _picturePath;
    private readonly string _soundPath;
    private readonly int _width = Screen.width;
    private readonly int _height = Screen.height;
    private readonly Process _pictures;
    private readonly FileStream _sound;
    private readonly Mixer _mixer = Engine.current.Get<AudioModule>().mixer;
    private readonly Channel<byte[]> _full = Channel.CreateUnbounded<byte[]>();
    private readonly Stack<byte[]> _empty = new();
    private readonly Task _writing;
    private readonly Lock _soundGate = new();
    private double _time;
    private long _taken;

    private FilmRecorder(string path)
    {
        _path = path;
        (_picturePath, _soundPath) = (path + ".pictures.mp4", path + ".sound");
        _pictures = FilmTool.TryStart("-f", "rawvideo", "-pix_fmt", "rgba", "-s", $"{_width}x{_height}", "-r", $"{Rate}", "-i", "-",
            // The lowest row comes first, and the format wants even sizes.
            "-vf", "vflip,crop=trunc(iw/2)*2:trunc(ih/2)*2", "-c:v", "libx264", "-preset", "veryfast", "-pix_fmt", "yuv420p", _picturePath)!;
        _sound = File.Create(_soundPath);
        for (var i = 0; i < MostWaiting; i++)
        {
            _empty.Push(new byte[_width * _height * 4]);
        }
        _writing = Task.Run(Write);
        _mixer.tap = Hear;
        isFilming = true;
    }

    /// <summary>Pictures are needed though nobody may look.</summary>
    internal static bool isFilming { get; private set; }

    public static bool isSupported => Screen.hasWindow && FilmTool.isThere;

    public bool isPaused { get; set; }

    /// <summary>Null, and a line in the log, when the film can't be begun.</summary>
    public static FilmRecorder? Start(string path)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            return isSupported ? new FilmRecorder(path) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogError("No film: " + e.Message);
            return null;
        }
    }

    public void Capture()
    {
        if (isPaused || (Screen.width, Screen.height) != (_width, _height))
        {
            return;
        }
        _time += Time.unscaledDeltaTime;
        var due = (long)(_time * Rate) - _taken;
        if (due <= 0 || !TryTake(out var picture))
        {
            return;
        }
        Gl.ReadPixels(0, 0, 0, _width, _height, picture);
        _taken += due;
        for (var i = 1; i < due; i++)
        {
            _full.Writer.TryWrite([]);
        }
        _full.Writer.TryWrite(picture);
    }

    /// <summary>Ends the film; the answer is whether there is one now.</summary>
    public async Task<bool> Finish()
    {
        StopHearing();
        _full.Writer.Complete();
        await _writing;
        _pictures.StandardInput.Close();
        await _pictures.WaitForExitAsync();
        using var joining = FilmTool.TryStart("-i", _picturePath, "-f", "f32le", "-ar", $"{Mixer.Rate}", "-ac", "2", "-i", _soundPath,
            "-c:v", "copy", "-c:a", "aac", "-movflags", "+faststart", _path)!;
        await joining.WaitForExitAsync();
        Dispose();
        return joining.ExitCode == 0;
    }

    /// <summary>Without <see cref="Finish"/> there is no film.</summary>
    public void Dispose()
    {
        StopHearing();
        _full.Writer.TryComplete();
        FilmTool.Stop(_pictures);
        File.Delete(_picturePath);
        File.Delete(_soundPath);
    }

    private bool TryTake(out byte[] picture)
    {
        lock (_empty)
        {
            return _empty.TryPop(out picture!);
        }
    }

    private async Task Write()
    {
        byte[]? last = null;
        try
        {
            await foreach (var picture in _full.Reader.ReadAllAsync())
            {
                if (picture.Length > 0)
                {
                    GiveBack(last);
                    last = picture;
                }
                // An empty one stands for the picture before.
                if (last is not null)
                {
                    await _pictures.StandardInput.BaseStream.WriteAsync(last);
                }
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // The film has been given up, or the disk is full: the end of it tells.
        }
    }

    private void GiveBack(byte[]? picture)
    {
        if (picture is not null)
        {
            lock (_empty)
            {
                _empty.Push(picture);
            }
        }
    }

    /// <summary>On the loudspeakers' thread, where there are any.</summary>
    private void Hear(ReadOnlySpan<float> samples)
    {
        lock (_soundGate)
        {
            if (!isPaused && _sound.CanWrite)
            {
                _sound.Write(MemoryMarshal.AsBytes(samples));
            }
        }
    }

    private void StopHearing()
    {
        isFilming = false;
        _mixer.tap = null;
        lock (_soundGate)
        {
            _sound.Dispose();
        }
    }
}
