/*
 * Decodes a video with two ffmpeg processes, one for the whole sound and one for raw frames, and
 * shows the frames in step with the sound. Play starts a background task for each; ReadFrames
 * fills the bounded _frames queue, and Update takes out what is due. Buffers go round from the
 * reader through the queue to Show, and back through _freeBuffers. _sound is null while nothing
 * plays, which turns Update off. Ended is raised once the queue is completed and empty.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.InteropServices;
using EngineApi.UI;

namespace EngineApi;

/// <summary>Plays a video with its sound in the <see cref="RawImage"/> on its object, with black bars if the video has another aspect ratio.</summary>
public sealed class VideoPlayer : ScriptBehaviour
{
    private const int Width = 1280;
    private const int Height = 720;
    private const int FrameRate = 30;
    /// <summary>
    /// Each frame takes 1280 * 720 * 4 = 3,686,400 bytes, so at most about 29 MB are waiting; a
    /// full queue makes the reader wait.
    /// </summary>
    private const int MaxPendingFrames = 8;

    private readonly ConcurrentBag<byte[]> _freeBuffers = [];
    private readonly Texture2D _texture = new(Width, Height);
    private CancellationTokenSource _cancellation = new();
    private BlockingCollection<byte[]> _frames = new(MaxPendingFrames);
    private Task<short[]>? _sound;
    private AudioSource? _audioSource;
    private Process? _ffmpeg;
    private float _time;
    private int _takenFrames;
    private bool _hasStarted;

    /// <summary>The size of the frames.</summary>
    public static Vector2 FrameSize => new(Width, Height);

    public static bool isSupported => Ffmpeg.isInstalled;

    /// <summary>Raised when the first frame is shown.</summary>
    public event Action? Started;

    /// <summary>Raised at the end; false if there was nothing to show.</summary>
    public event Action<bool>? Ended;

    /// <summary>Ends the video that is playing, if any, and plays this one.</summary>
    public void Play(string path)
    {
        StopReading();
        Destroy(_audioSource);
        _cancellation = new();
        _frames = new(MaxPendingFrames);
        _audioSource = null;
        _time = 0;
        _takenFrames = 0;
        _hasStarted = false;
        path = Path.GetFullPath(path);
        _sound = Task.Run(() => ReadSound(path));
        // ReadFrames relies on all frames having the same size in bytes. A video of 1440 x 1080 is
        // scaled to 960 x 720 and gets bars 160 wide on both sides.
        _ffmpeg = Ffmpeg.TryStart("-i", path, "-vf", $"scale={Width}:{Height}:force_original_aspect_ratio=decrease,pad={Width}:{Height}:-1:-1,vflip",
            "-r", $"{FrameRate}", "-f", "rawvideo", "-pix_fmt", "rgba", "-");
        if (_ffmpeg is { } ffmpeg)
        {
            // Kept in locals, since the next Play replaces the fields: an old reader can then only
            // add to and complete its own queue.
            var (source, frames, cancellation) = (ffmpeg.StandardOutput.BaseStream, _frames, _cancellation.Token);
            Task.Run(() => ReadFrames(source, frames, cancellation));
        }
        else
        {
            // The next Update finds the queue completed and raises Ended with false.
            _frames.CompleteAdding();
        }
    }

    protected internal override void Update()
    {
        if (_sound is null)
        {
            return;
        }
        // The first frame is shown until the sound is decoded.
        if (_audioSource == null && _sound.IsCompleted)
        {
            _audioSource = gameObject.AddComponent<AudioSource>();
            _audioSource.clip = new AudioClip("Video", new Lazy<short[]>(_sound.Result), _sound.Result.Length / 2, channels: 2, Mixer.Rate);
            _audioSource.Play();
        }
        else if (_audioSource != null)
        {
            // If the sound is shorter than the video, its clock stops, and the frame time carries
            // on from there.
            _time = _audioSource.isPlaying ? _audioSource.time : _time + Time.unscaledDeltaTime;
        }
        // Skips to the last frame that is due: a slow game must not fall behind the sound.
        byte[]? due = null;
        // While _time is still 0, just one frame is taken. At 0.5 s with 10 frames taken, those
        // with index 10 to 15 come out, and only the last is shown.
        for (; _takenFrames <= _time * FrameRate && _frames.TryTake(out var next); _takenFrames++)
        {
            ReturnBuffer(due);
            due = next;
        }
        if (due is not null)
        {
            Show(due);
        }
        if (_frames.IsCompleted)
        {
            // Cleared before Ended is raised: a handler may call Play, whose new state must not be
            // wiped or stopped afterwards.
            _sound = null;
            StopReading();
            SafeInvoker.CallAll(Ended, _takenFrames > 0);
        }
    }

    protected override void OnDestroy() => StopReading();

    private void Show(byte[] next)
    {
        _texture.SetPixels32(MemoryMarshal.Cast<byte, Color32>(next.AsSpan()));
        _texture.Apply();
        ReturnBuffer(next);
        if (!_hasStarted)
        {
            var image = GetComponent<RawImage>()!;
            (_hasStarted, image.texture, image.enabled) = (true, _texture, true);
            SafeInvoker.CallAll(Started);
        }
    }

    private void ReturnBuffer(byte[]? frame)
    {
        if (frame is not null)
        {
            _freeBuffers.Add(frame);
        }
    }

    private void StopReading()
    {
        // Both steps are needed: cancelling wakes a reader that waits at a full queue, and ending
        // the process wakes one that waits for data.
        _cancellation.Cancel();
        Ffmpeg.Stop(_ffmpeg);
        _ffmpeg = null;
    }

    private static short[] ReadSound(string path)
    {
        using var ffmpeg = Ffmpeg.TryStart("-i", path, "-vn", "-f", "s16le", "-ar", $"{Mixer.Rate}", "-ac", "2", "-");
        using var sound = new MemoryStream();
        ffmpeg?.StandardOutput.BaseStream.CopyTo(sound);
        return MemoryMarshal.Cast<byte, short>(sound.GetBuffer().AsSpan(0, (int)sound.Length)).ToArray();
    }

    private void ReadFrames(Stream ffmpeg, BlockingCollection<byte[]> frames, CancellationToken cancellation)
    {
        try
        {
            while (true)
            {
                var next = _freeBuffers.TryTake(out var buffer) ? buffer : new byte[Width * Height * 4];
                // At the end of the video this throws EndOfStreamException, an IOException, which
                // is the normal way out of the loop; an incomplete last frame is dropped.
                ffmpeg.ReadExactly(next);
                frames.Add(next, cancellation);
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or OperationCanceledException)
        {
            frames.CompleteAdding();
        }
    }
}
