using System.Collections.Concurrent;

namespace EngineApi;

/// <summary>
/// Mixes all voices into stereo sound, when the sound device or a recording requests it. A frame is one left and one right sample. The clock counts the
/// frames that have been produced or, without a device, skipped, so sounds start and end on exact frames.
/// </summary>
internal sealed class Mixer
{
    public const int Rate = 44100;
    private const int ChunkFrames = 256;
    private const float MaxPeak = 0.95f;

    /// <summary>The fraction by which the gain returns to full volume in each frame: most of it within a quarter of a second.</summary>
    private const float GainRecovery = 4f / Rate;

    /// <summary>The mean square that many sounds at once may have for longer than a moment: 16 decibels below the maximum.</summary>
    private const float MaxPower = 0.025f;

    /// <summary>Seconds until many sounds at once are turned down, so that each hit begins at full volume, and until they are turned up again.</summary>
    private const float AttackSeconds = 0.1f;
    private const float ReleaseSeconds = 0.3f;

    private readonly ConcurrentQueue<Voice> _newVoices = new();
    private readonly List<Voice> _voices = [];
    private readonly Lock _gate = new();
    private float _peakGain = 1;
    private float _power;
    private float _loudnessGain = 1;
    private long _clock;

    /// <summary>The number of frames since the beginning.</summary>
    public long clock => Volatile.Read(ref _clock);

    /// <summary>Receives everything that is played, as interleaved left and right samples, on the thread that calls <see cref="Read"/>.</summary>
    public Action<ReadOnlySpan<float>>? sampleReceiver { get; set; }

    public void Add(Voice voice) => _newVoices.Enqueue(voice);

    /// <summary>Fills a buffer with interleaved left and right samples.</summary>
    public void Read(Span<float> output)
    {
        using var scope = _gate.EnterScope();
        output.Clear();
        for (; output.Length > 0; output = output[Math.Min(output.Length, ChunkFrames * 2)..])
        {
            var chunk = output[..Math.Min(output.Length, ChunkFrames * 2)];
            AddNewVoices();
            Mix(chunk, ignoringLoudnessLimit: false);
            LimitLoudness(chunk);
            Mix(chunk, ignoringLoudnessLimit: true);
            LimitPeaks(chunk);
            sampleReceiver?.Invoke(chunk);
            Volatile.Write(ref _clock, _clock + chunk.Length / 2);
        }
    }

    /// <summary>Advances the clock while there is no sound device. Doesn't wait for a thread that is still in <see cref="Read"/>.</summary>
    public void AdvanceClock(int frames)
    {
        if (!_gate.TryEnter())
        {
            return;
        }
        try
        {
            if (sampleReceiver is null)
            {
                Skip(frames);
            }
            else
            {
                Read(new float[frames * 2]);
            }
        }
        finally
        {
            _gate.Exit();
        }
    }

    /// <param name="ignoringLoudnessLimit">Whether to mix the voices that keep their loudness, or all others.</param>
    private void Mix(Span<float> chunk, bool ignoringLoudnessLimit)
    {
        for (var i = _voices.Count - 1; i >= 0; i--)
        {
            if (_voices[i].ignoresLoudnessLimit == ignoringLoudnessLimit && !_voices[i].Mix(_clock, chunk))
            {
                RemoveVoice(i);
            }
        }
    }

    private void Skip(int frames)
    {
        AddNewVoices();
        for (var i = _voices.Count - 1; i >= 0; i--)
        {
            if (!_voices[i].Skip(_clock, frames))
            {
                RemoveVoice(i);
            }
        }
        Volatile.Write(ref _clock, _clock + frames);
    }

    private void AddNewVoices()
    {
        while (_newVoices.TryDequeue(out var voice))
        {
            _voices.Add(voice);
        }
    }

    private void RemoveVoice(int index)
    {
        _voices[index] = _voices[^1];
        _voices.RemoveAt(_voices.Count - 1);
    }

    /// <summary>Limits the loudness of the sounds mixed so far, however many there are, so that music can still be heard.</summary>
    private void LimitLoudness(Span<float> samples)
    {
        var power = 0f;
        foreach (var sample in samples)
        {
            power += sample * sample;
        }
        // An impossible pitch or resonance gives NaN, which would stay in the average.
        power = float.IsFinite(power) ? power / samples.Length : 0;
        _power += (power - _power) * Math.Min(1, samples.Length / 2f / Rate / (power > _power ? AttackSeconds : ReleaseSeconds));
        var targetGain = Math.Min(1, MathF.Sqrt(MaxPower / _power));
        var step = (targetGain - _loudnessGain) / samples.Length;
        for (var i = 0; i < samples.Length; i++)
        {
            samples[i] *= _loudnessGain += step;
        }
        _loudnessGain = targetGain;
    }

    /// <summary>Turns everything down for a moment, music too, if it is too loud: peaks aren't clipped, and loud sounds still stand out.</summary>
    private void LimitPeaks(Span<float> samples)
    {
        for (var i = 0; i < samples.Length; i += 2)
        {
            _peakGain += (1 - _peakGain) * GainRecovery;
            var peak = Math.Max(Math.Abs(samples[i]), Math.Abs(samples[i + 1]));
            if (peak * _peakGain > MaxPeak)
            {
                _peakGain = MaxPeak / peak;
            }
            samples[i] *= _peakGain;
            samples[i + 1] *= _peakGain;
        }
    }
}
