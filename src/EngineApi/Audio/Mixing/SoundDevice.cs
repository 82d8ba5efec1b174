using System.Diagnostics;

namespace EngineApi;

/// <summary>
/// Plays what the mixer makes. A thread of its own opens the sound device, feeds it, and looks for another one when it is gone. Only this thread
/// ever waits for the device: a sound server that has ended or hangs blocks nothing else.
/// </summary>
internal sealed class SoundDevice : IDisposable
{
    private const int ChunkFrames = 512;
    private const int ChunksBetweenChecks = 25;

    /// <summary>The latency from the mixer to the ear: short enough for a hit to be heard when it is seen.</summary>
    private static readonly TimeSpan s_delay = TimeSpan.FromSeconds(0.05);

    /// <summary>For machines so busy that the sound would have gaps otherwise.</summary>
    private static readonly TimeSpan s_longDelay = 2 * s_delay;

    /// <summary>After so many gaps, each soon after the last one, the latency is increased. One or two happen when the game starts.</summary>
    private const int TooManyHoles = 3;

    private static readonly TimeSpan s_moment = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan s_soon = TimeSpan.FromSeconds(10);

    /// <summary>A device that has accepted nothing for so long doesn't work.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(0.3);

    private readonly Mixer _mixer;
    private readonly TimeSpan _pause;
    private readonly Func<TimeSpan, IAudioOutput?>[] _kinds;
    private readonly ManualResetEventSlim _isOver = new();
    private readonly Thread _thread;
    private TimeSpan _delay = s_delay;
    private int _holes;
    private long _lastHole;
    private long _taken;

    /// <param name="pause">The time between two attempts to open a device.</param>
    /// <param name="kinds">Functions that open a device with a given latency, the best kind first.</param>
    public SoundDevice(Mixer mixer, TimeSpan pause, params Func<TimeSpan, IAudioOutput?>[] kinds)
    {
        (_mixer, _pause, _kinds) = (mixer, pause, kinds);
        _thread = new Thread(Run) { IsBackground = true, Name = "Sound", Priority = ThreadPriority.Highest };
        _thread.Start();
    }

    /// <summary>Whether a device accepts sound, and so sets the pace.</summary>
    public bool isPlaying => Volatile.Read(ref _taken) is var last and > 0 && Stopwatch.GetElapsedTime(last) < s_patience;

    /// <summary>Doesn't wait for a device that hangs.</summary>
    public void Dispose()
    {
        _isOver.Set();
        _thread.Join(s_patience);
    }

    private void Run()
    {
        // Once the sound server has played, the card is never opened directly: the server couldn't get it back.
        var kinds = _kinds;
        for (var isFirst = true; !_isOver.IsSet; isFirst = false)
        {
            var delay = _delay;
            if (Array.Find(kinds, kind => TryPlay(kind)) is { } found)
            {
                kinds = [found];
            }
            else if (isFirst)
            {
                Debug.LogWarning("No sound device found: the game is silent.");
            }
            if (_delay == delay)
            {
                _isOver.Wait(_pause);
            }
        }
    }

    /// <summary>False if there is no device; true if it has played and is gone or needs a longer latency, or if the game is over.</summary>
    private bool TryPlay(Func<TimeSpan, IAudioOutput?> open)
    {
        try
        {
            return Play(open);
        }
        catch (Exception e)
        {
            // Nothing else would catch it, and a game without sound is better than none.
            Debug.LogException(e);
            return false;
        }
    }

    private bool Play(Func<TimeSpan, IAudioOutput?> open)
    {
        using var output = open(_delay);
        if (output is null)
        {
            return false;
        }
        var chunk = new float[ChunkFrames * 2];
        var checkedAt = Stopwatch.GetTimestamp();
        for (var count = 1; !_isOver.IsSet; count++)
        {
            Volatile.Write(ref _taken, Stopwatch.GetTimestamp());
            Fill(chunk);
            if (!output.Play(chunk) || IsTooBusy())
            {
                break;
            }
            if (count % ChunksBetweenChecks == 0)
            {
                KeepPace(checkedAt);
                checkedAt = Stopwatch.GetTimestamp();
            }
        }
        return true;
    }

    /// <summary>
    /// Whether this thread is late too often. Even a card that was just fed has less in its buffer than the whole latency. A longer latency
    /// wouldn't help if the sound stops altogether, as it does when the game starts or the device is changed.
    /// </summary>
    private bool IsTooBusy()
    {
        var (late, sinceLast) = (Stopwatch.GetElapsedTime(_taken), Stopwatch.GetElapsedTime(_lastHole));
        if (_delay == s_longDelay || late < 0.7 * _delay || late > s_longDelay || sinceLast < s_moment)
        {
            return false;
        }
        _holes = sinceLast < s_soon ? _holes + 1 : 1;
        _lastHole = Stopwatch.GetTimestamp();
        if (_holes < TooManyHoles)
        {
            return false;
        }
        _delay = s_longDelay;
        return true;
    }

    /// <summary>A dummy device accepts everything at once. This keeps the mixer's clock from running ahead.</summary>
    private void KeepPace(long since)
    {
        var length = TimeSpan.FromSeconds((double)ChunkFrames * ChunksBetweenChecks / Mixer.Rate);
        if (Stopwatch.GetElapsedTime(since) is var passed && passed < length / 2)
        {
            _isOver.Wait(length - passed);
        }
    }

    private void Fill(float[] chunk)
    {
        try
        {
            _mixer.Read(chunk);
        }
        catch (Exception e)
        {
            Array.Clear(chunk);
            Debug.LogException(e);
        }
    }
}
