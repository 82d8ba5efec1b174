using System.Collections.Concurrent;

namespace EngineApi;

/// <summary>
/// Adds up all voices into stereo sound. Whoever needs sound asks for it; its clock is the number of frames that it gave, so starts and ends
/// fall on exact frames.
/// </summary>
internal sealed class Mixer
{
    public const int Rate = 44100;
    private const int ChunkFrames = 256;
    private const float Ceiling = 0.95f;

    /// <summary>How much of the way back to its full loudness it goes with each frame: a quarter of a second for most of it.</summary>
    private const float Recovery = 4f / Rate;

    /// <summary>The mean square that a crowd of sounds may have for longer than a moment: 16 decibels below the most that there is.</summary>
    private const float MostPower = 0.025f;

    /// <summary>Seconds until a crowd is noticed, so that each blow begins as hard as it is, and until it is forgotten.</summary>
    private const float TimeToNotice = 0.1f;
    private const float TimeToForget = 0.3f;

    private readonly ConcurrentQueue<Voice> _new = new();
    private readonly List<Voice> _voices = [];
    private readonly Lock _gate = new();
    private float _gain = 1;
    private float _power;
    private float _crowdGain = 1;
    private long _clock;

    /// <summary>Frames since the beginning.</summary>
    public long clock => Volatile.Read(ref _clock);

    /// <summary>Hears all that is played, left and right samples in turn, on the thread that asks for it.</summary>
    public Action<ReadOnlySpan<float>>? tap { get; set; }

    public void Add(Voice voice) => _new.Enqueue(voice);

    /// <summary>Fills a buffer with left and right samples in turn.</summary>
    public void Read(Span<float> output)
    {
        using var turn = _gate.EnterScope();
        output.Clear();
        for (; output.Length > 0; output = output[Math.Min(output.Length, ChunkFrames * 2)..])
        {
            var chunk = output[..Math.Min(output.Length, ChunkFrames * 2)];
            TakeNew();
            Mix(chunk, areSteady: false);
            TurnDownCrowd(chunk);
            Mix(chunk, areSteady: true);
            Limit(chunk);
            tap?.Invoke(chunk);
            Volatile.Write(ref _clock, _clock + chunk.Length / 2);
        }
    }

    /// <summary>Lets time pass while there are no loudspeakers. It waits for nobody who still reads.</summary>
    public void Pass(int frames)
    {
        if (!_gate.TryEnter())
        {
            return;
        }
        try
        {
            if (tap is null)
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

    private void Mix(Span<float> chunk, bool areSteady)
    {
        for (var i = _voices.Count - 1; i >= 0; i--)
        {
            if (_voices[i].isSteady == areSteady && !_voices[i].Mix(_clock, chunk))
            {
                Drop(i);
            }
        }
    }

    private void Skip(int frames)
    {
        TakeNew();
        for (var i = _voices.Count - 1; i >= 0; i--)
        {
            if (!_voices[i].Skip(_clock, frames))
            {
                Drop(i);
            }
        }
        Volatile.Write(ref _clock, _clock + frames);
    }

    private void TakeNew()
    {
        while (_new.TryDequeue(out var voice))
        {
            _voices.Add(voice);
        }
    }

    private void Drop(int index)
    {
        _voices[index] = _voices[^1];
        _voices.RemoveAt(_voices.Count - 1);
    }

    /// <summary>However many sounds there are, together they are only so loud: what is steady can still be heard, and nothing hurts.</summary>
    private void TurnDownCrowd(Span<float> samples)
    {
        var power = 0f;
        foreach (var sample in samples)
        {
            power += sample * sample;
        }
        // A broken recording may have samples that are no numbers. They must not stay.
        power = float.IsFinite(power) ? power / samples.Length : 0;
        _power += (power - _power) * Math.Min(1, samples.Length / 2f / Rate / (power > _power ? TimeToNotice : TimeToForget));
        var goal = Math.Min(1, MathF.Sqrt(MostPower / _power));
        var step = (goal - _crowdGain) / samples.Length;
        for (var i = 0; i < samples.Length; i++)
        {
            samples[i] *= _crowdGain += step;
        }
        _crowdGain = goal;
    }

    /// <summary>What would be too loud turns everything down for a moment, music too: no peak is cut, and one hears what was loud.</summary>
    private void Limit(Span<float> samples)
    {
        for (var i = 0; i < samples.Length; i += 2)
        {
            _gain += (1 - _gain) * Recovery;
            var peak = Math.Max(Math.Abs(samples[i]), Math.Abs(samples[i + 1]));
            if (peak * _gain > Ceiling)
            {
                _gain = Ceiling / peak;
            }
            samples[i] *= _gain;
            samples[i + 1] *= _gain;
        }
    }
}
