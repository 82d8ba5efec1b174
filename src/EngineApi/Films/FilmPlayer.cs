/*
 * Play starts two decodings by ffmpeg: one task reads the whole sound into memory, another reads
 * frames into a bounded queue. Update creates the speaker once the sound is there, takes its
 * position as the clock and shows the newest frame that is due. Frame buffers go round between the
 * reader and Update through a bag. The film ends when the queue is completed and empty, or when
 * Leave cancels the reader, on a new Play or on destruction.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.InteropServices;
using EngineApi.UI;

namespace EngineApi;

/// <summary>Plays a video with its sound in the <see cref="RawImage"/> on its object, with black bars if the video has another aspect ratio.</summary>
public sealed class FilmPlayer : ScriptBehaviour
{
    private const int Width = 1280;
    private const int Height = 720;
    private const int Rate = 30;
    /// <summary>
    /// Frames decoded ahead. Each takes 1280 * 720 * 4 = 3,686,400 bytes, so a full queue holds
    /// about 29 MB; the reader then blocks until Update takes one.
    /// </summary>
    private const int MostWaiting = 8;

    private readonly ConcurrentBag<byte[]> _used = [];
    private readonly Texture2D _picture = new(Width, Height);
    private CancellationTokenSource _end = new();
    private BlockingCollection<byte[]> _pictures = new(MostWaiting);
    private Task<short[]>? _sound;
    private AudioSource? _speaker;
    private Process? _film;
    private float _time;
    /// <summary>
    /// Frames taken from the queue, including skipped ones, and so also the index of the next
    /// frame.
    /// </summary>
    private int _shown;
    private bool _hasStarted;

    /// <summary>The size of the frames.</summary>
    public static Vector2 Shape => new(Width, Height);

    public static bool isSupported => FilmTool.isThere;

    /// <summary>Raised when the first frame is shown.</summary>
    public event Action? Started;

    /// <summary>Raised at the end; false if there was nothing to show.</summary>
    public event Action<bool>? Ended;

    /// <summary>Ends the video that is playing, if any, and plays this one.</summary>
    public void Play(string path)
    {
        Leave();
        Destroy(_speaker);
        (_end, _pictures, _speaker, _time, _shown, _hasStarted) = (new(), new(MostWaiting), null, 0, 0, false);
        path = Path.GetFullPath(path);
        _sound = Task.Run(() => ReadSound(path));
        // The fixed output rate lets Update compute a frame's time from its index alone, and the
        // fixed size lets the reader cut the stream into frames.
        _film = FilmTool.TryStart("-i", path, "-vf", $"scale={Width}:{Height}:force_original_aspect_ratio=decrease,pad={Width}:{Height}:-1:-1,vflip",
            "-r", $"{Rate}", "-f", "rawvideo", "-pix_fmt", "rgba", "-");
        if (_film is { } film)
        {
            // The reader keeps the queue and token it began with, so one left over from an earlier
            // film can't add to the new queue.
            var (source, pictures, end) = (film.StandardOutput.BaseStream, _pictures, _end.Token);
            Task.Run(() => ReadPictures(source, pictures, end));
        }
        else
        {
            // An empty, completed queue makes the next Update raise Ended with false.
            _pictures.CompleteAdding();
        }
    }

    protected internal override void Update()
    {
        // No sound task means that nothing is playing.
        if (_sound is null)
        {
            return;
        }
        // The first frame is shown until the sound is decoded.
        if (_speaker == null && _sound.IsCompleted)
        {
            _speaker = gameObject.AddComponent<AudioSource>();
            _speaker.clip = new AudioClip("Film", new Lazy<short[]>(_sound.Result), _sound.Result.Length / 2, 2, Mixer.Rate);
            _speaker.Play();
        }
        else if (_speaker != null)
        {
            // When the speaker stops before the pictures do, real time carries the clock on.
            _time = _speaker.isPlaying ? _speaker.time : _time + Time.unscaledDeltaTime;
        }
        // Skips to the last frame that is due: a slow game must not fall behind the sound.
        byte[]? due = null;
        // At 0.5 seconds, frames up to index 15 are due: the loop leaves _shown at 16 and only the
        // last one taken is drawn. While the time is 0, just frame 0 is taken.
        for (; _shown <= _time * Rate && _pictures.TryTake(out var next); _shown++)
        {
            GiveBack(due);
            due = next;
        }
        if (due is not null)
        {
            Show(due);
        }
        if (_pictures.IsCompleted)
        {
            // Cleared before the event, so that a listener can call Play from it without its new
            // film being ended here.
            _sound = null;
            Leave();
            Guard.CallAll(Ended, _shown > 0);
        }
    }

    protected override void OnDestroy() => Leave();

    private void Show(byte[] next)
    {
        _picture.SetPixels32(MemoryMarshal.Cast<byte, Color32>(next.AsSpan()));
        _picture.Apply();
        GiveBack(next);
        if (!_hasStarted)
        {
            var image = GetComponent<RawImage>()!;
            (_hasStarted, image.texture, image.enabled) = (true, _picture, true);
            Guard.CallAll(Started);
        }
    }

    private void GiveBack(byte[]? picture)
    {
        if (picture is not null)
        {
            _used.Add(picture);
        }
    }

    private void Leave()
    {
        // Wakes a reader that is blocked on a full queue.
        _end.Cancel();
        FilmTool.Stop(_film);
        _film = null;
    }

    private static short[] ReadSound(string path)
    {
        using var film = FilmTool.TryStart("-i", path, "-vn", "-f", "s16le", "-ar", $"{Mixer.Rate}", "-ac", "2", "-");
        using var sound = new MemoryStream();
        film?.StandardOutput.BaseStream.CopyTo(sound);
        // The stream's buffer can be longer than what was written, hence the cut. Without ffmpeg
        // the result is empty.
        return MemoryMarshal.Cast<byte, short>(sound.GetBuffer().AsSpan(0, (int)sound.Length)).ToArray();
    }

    private void ReadPictures(Stream film, BlockingCollection<byte[]> pictures, CancellationToken end)
    {
        try
        {
            while (true)
            {
                var next = _used.TryTake(out var old) ? old : new byte[Width * Height * 4];
                // The normal end of the video also arrives as an exception here:
                // EndOfStreamException is an IOException, and its handler completes the queue. An
                // incomplete last frame is dropped.
                film.ReadExactly(next);
                pictures.Add(next, end);
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or OperationCanceledException)
        {
            pictures.CompleteAdding();
        }
    }
}
