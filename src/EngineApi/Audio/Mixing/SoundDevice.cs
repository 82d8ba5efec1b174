using System.Diagnostics;

namespace EngineApi;

/// <summary>
/// The loudspeakers. A thread of its own opens them, gives them what the mixer has, and looks for others when they are gone. Only this thread
/// ever waits for them: a sound server that has ended or stands still stops nothing else.
/// </summary>
internal sealed class SoundDevice : IDisposable
{
    private const int ChunkFrames = 512;
    private const int ChunksBetweenChecks = 25;

    /// <summary>From the mixer to the ear: short enough for a blow to be heard when it is seen.</summary>
    private static readonly TimeSpan s_delay = TimeSpan.FromSeconds(0.05);

    /// <summary>For machines so busy that there are holes in the sound otherwise.</summary>
    private static readonly TimeSpan s_longDelay = 2 * s_delay;

    /// <summary>So many bad moments are too many when each comes soon after the last. One or two come with the start of the game.</summary>
    private const int TooManyHoles = 3;

    private static readonly TimeSpan s_moment = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan s_soon = TimeSpan.FromSeconds(10);

    /// <summary>Loudspeakers that have taken nothing for so long play nothing.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(0.3);

    private readonly Mixer _mixer;
    private readonly TimeSpan _pause;
    private readonly Func<TimeSpan, ISoundCard?>[] _kinds;
    private readonly ManualResetEventSlim _isOver = new();
    private readonly Thread _thread;
    private TimeSpan _delay = s_delay;
    private int _holes;
    private long _lastHole;
    private long _taken;

    /// <param name="pause">The time between two looks for loudspeakers.</param>
    /// <param name="kinds">The ways to loudspeakers, the best one first, for a time from the mixer to the ear.</param>
    public SoundDevice(Mixer mixer, TimeSpan pause, params Func<TimeSpan, ISoundCard?>[] kinds)
    {
        (_mixer, _pause, _kinds) = (mixer, pause, kinds);
        _thread = new Thread(Run) { IsBackground = true, Name = "Sound", Priority = ThreadPriority.Highest };
        _thread.Start();
    }

    /// <summary>They take sound, and so they set the pace.</summary>
    public bool isPlaying => Volatile.Read(ref _taken) is var last and > 0 && Stopwatch.GetElapsedTime(last) < s_patience;

    /// <summary>Loudspeakers that stand still are left behind.</summary>
    public void Dispose()
    {
        _isOver.Set();
        _thread.Join(s_patience);
    }

    private void Run()
    {
        // Past a server that has played before, nothing goes straight to the card: the server couldn't have it back.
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
                Debug.LogWarning("There is no sound device: the game is silent.");
            }
            if (_delay == delay)
            {
                _isOver.Wait(_pause);
            }
        }
    }

    /// <summary>False when there are no loudspeakers; true when they have played and are gone or want a longer delay, or the game is over.</summary>
    private bool TryPlay(Func<TimeSpan, ISoundCard?> open)
    {
        try
        {
            return Play(open);
        }
        catch (Exception e)
        {
            // Nobody else would catch it, and a game without sound is better than none.
            Debug.LogException(e);
            return false;
        }
    }

    private bool Play(Func<TimeSpan, ISoundCard?> open)
    {
        using var card = open(_delay);
        if (card is null)
        {
            return false;
        }
        var chunk = new float[ChunkFrames * 2];
        var checkedAt = Stopwatch.GetTimestamp();
        for (var count = 1; !_isOver.IsSet; count++)
        {
            Volatile.Write(ref _taken, Stopwatch.GetTimestamp());
            Fill(chunk);
            if (!card.Play(chunk) || IsTooBusy())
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
    /// Whether this thread comes too late too often. Even a card that has just been served has less than the whole delay. A longer one
    /// wouldn't help where the sound stands still, as it does when the game starts or the loudspeakers are changed.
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

    /// <summary>A card that only pretends to play takes everything at once. The mixer's clock must not run away with it.</summary>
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
