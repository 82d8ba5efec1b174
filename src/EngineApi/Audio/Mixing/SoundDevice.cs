using System.Diagnostics;

namespace EngineApi;

/// <summary>
/// Plays what the mixer produces. A separate thread opens the sound device, feeds it, and looks for another one when it is lost. Only this thread
/// ever waits for the device: a sound server that has ended or hangs blocks nothing else.
/// </summary>
internal sealed class SoundDevice : IDisposable
{
    private const int ChunkFrames = 512;
    private const int ChunksBetweenChecks = 25;

    /// <summary>The latency from the mixer to the ear: short enough for a hit to be heard when it is seen.</summary>
    private static readonly TimeSpan s_latency = TimeSpan.FromSeconds(0.05);

    /// <summary>For computers so busy that the sound would have gaps otherwise.</summary>
    private static readonly TimeSpan s_highLatency = 2 * s_latency;

    /// <summary>
    /// After this many gaps the latency is increased. Those within the minimum interval count as one; after the maximum interval the count begins again.
    /// One or two happen when the game starts.
    /// </summary>
    private const int MaxGaps = 3;

    private static readonly TimeSpan s_minGapInterval = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan s_maxGapInterval = TimeSpan.FromSeconds(10);

    /// <summary>A device that has accepted nothing for so long doesn't work.</summary>
    private static readonly TimeSpan s_timeout = TimeSpan.FromSeconds(0.3);

    private readonly Mixer _mixer;
    private readonly TimeSpan _retryInterval;
    private readonly Func<TimeSpan, IAudioOutput?>[] _backends;
    private readonly ManualResetEventSlim _stopRequested = new();
    private readonly Thread _thread;
    private TimeSpan _latency = s_latency;
    private int _gapCount;
    private long _lastGap;
    private long _lastWrite;

    /// <param name="retryInterval">The time between two attempts to open a device.</param>
    /// <param name="backends">Functions that open a device with a given latency, the best kind first.</param>
    public SoundDevice(Mixer mixer, TimeSpan retryInterval, params Func<TimeSpan, IAudioOutput?>[] backends)
    {
        (_mixer, _retryInterval, _backends) = (mixer, retryInterval, backends);
        _thread = new Thread(Run) { IsBackground = true, Name = "Sound", Priority = ThreadPriority.Highest };
        _thread.Start();
    }

    /// <summary>Whether a device accepts sound, and so drives the mixer's clock.</summary>
    public bool isPlaying => Volatile.Read(ref _lastWrite) is var last and > 0 && Stopwatch.GetElapsedTime(last) < s_timeout;

    /// <summary>Waits only for a moment, since the device may hang.</summary>
    public void Dispose()
    {
        _stopRequested.Set();
        _thread.Join(s_timeout);
    }

    private void Run()
    {
        // Once the sound server has played, the card is never opened directly: the server couldn't get it back.
        var backends = _backends;
        for (var isFirst = true; !_stopRequested.IsSet; isFirst = false)
        {
            var latency = _latency;
            if (Array.Find(backends, backend => TryPlay(backend)) is { } found)
            {
                backends = [found];
            }
            else if (isFirst)
            {
                Debug.LogWarning($"{(AlsaOutput.isInstalled ? "No sound device found" : "ALSA isn't installed (libasound.so.2)")}: the game is silent.");
            }
            if (_latency == latency)
            {
                _stopRequested.Wait(_retryInterval);
            }
        }
    }

    /// <summary>True if the device has played and is gone or needs a longer latency, or if the game ends; false without a device, or after an error.</summary>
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
        using var output = open(_latency);
        if (output is null)
        {
            return false;
        }
        var chunk = new float[ChunkFrames * 2];
        var checkedAt = Stopwatch.GetTimestamp();
        for (var count = 1; !_stopRequested.IsSet; count++)
        {
            Volatile.Write(ref _lastWrite, Stopwatch.GetTimestamp());
            Fill(chunk);
            if (!output.Play(chunk) || IncreaseLatencyIfNeeded())
            {
                break;
            }
            if (count % ChunksBetweenChecks == 0)
            {
                WaitForRealTime(checkedAt);
                checkedAt = Stopwatch.GetTimestamp();
            }
        }
        return true;
    }

    /// <summary>
    /// Increases the latency if this thread feeds the device late too often; true if the latency has changed. It is late after 0.7 of the latency: even a card
    /// that was just fed has less in its buffer than the whole. A longer latency wouldn't help if the sound stops altogether, as it does when the game starts
    /// or the device is changed.
    /// </summary>
    private bool IncreaseLatencyIfNeeded()
    {
        var (elapsed, sinceLast) = (Stopwatch.GetElapsedTime(_lastWrite), Stopwatch.GetElapsedTime(_lastGap));
        if (_latency == s_highLatency || elapsed < 0.7 * _latency || elapsed > s_highLatency || sinceLast < s_minGapInterval)
        {
            return false;
        }
        _gapCount = sinceLast < s_maxGapInterval ? _gapCount + 1 : 1;
        _lastGap = Stopwatch.GetTimestamp();
        if (_gapCount < MaxGaps)
        {
            return false;
        }
        _latency = s_highLatency;
        return true;
    }

    /// <summary>A dummy device accepts everything at once. This keeps the mixer's clock from running ahead.</summary>
    private void WaitForRealTime(long since)
    {
        var length = TimeSpan.FromSeconds((double)ChunkFrames * ChunksBetweenChecks / Mixer.Rate);
        if (Stopwatch.GetElapsedTime(since) is var passed && passed < length / 2)
        {
            _stopRequested.Wait(length - passed);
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
