namespace Sounds;

/// <summary>A mono sound. Each method changes it and returns it.</summary>
internal sealed class Sound
{
    public const int Rate = 44100;

    private Sound(float[] samples) => Samples = samples;

    public float[] Samples { get; private set; }

    public double Seconds => (double)Samples.Length / Rate;

    /// <summary>Computes each sample from its time in seconds.</summary>
    public static Sound Make(double seconds, Func<double, double> sample)
    {
        var samples = new float[(int)(seconds * Rate)];
        for (var i = 0; i < samples.Length; i++)
        {
            samples[i] = (float)sample((double)i / Rate);
        }
        return new Sound(samples);
    }

    public static Sound Silence(double seconds) => new(new float[(int)(seconds * Rate)]);

    /// <summary>A tone whose pitch may change over time.</summary>
    public static Sound Tone(double seconds, Wave wave, Func<double, double> hertz)
    {
        var phase = 0.0;
        return Make(seconds, time =>
        {
            var step = hertz(time) / Rate;
            phase = (phase + step) % 1;
            return Waves.At(wave, phase, step);
        });
    }

    public static Sound Tone(double seconds, Wave wave, double hertz) => Tone(seconds, wave, _ => hertz);

    public static Sound Noise(double seconds, int seed)
    {
        var random = new Random(seed);
        return Make(seconds, _ => random.NextDouble() * 2 - 1);
    }

    /// <summary>Mixes another sound into this one, which grows if necessary.</summary>
    public Sound Add(Sound other, double at = 0, double gain = 1)
    {
        var start = (int)(at * Rate);
        if (Samples.Length < start + other.Samples.Length)
        {
            var longer = new float[start + other.Samples.Length];
            Samples.CopyTo(longer, 0);
            Samples = longer;
        }
        for (var i = 0; i < other.Samples.Length; i++)
        {
            Samples[start + i] += other.Samples[i] * (float)gain;
        }
        return this;
    }

    public Sound ApplyEnvelope(Func<double, double> gain)
    {
        for (var i = 0; i < Samples.Length; i++)
        {
            Samples[i] *= (float)gain((double)i / Rate);
        }
        return this;
    }

    /// <summary>Rises quickly and fades: after each <paramref name="release"/> a third is left.</summary>
    public Sound Decay(double release, double attack = 0.002) => ApplyEnvelope(time => Math.Min(1, time / attack) * Math.Exp(-time / release)).FadeOut(0.01);

    /// <summary>Rises, stays, and falls at its end.</summary>
    public Sound FadeInOut(double attack, double release)
    {
        var end = Seconds;
        return ApplyEnvelope(time => Smooth(Math.Min(1, time / attack)) * Smooth(Math.Min(1, (end - time) / release)));
    }

    public Sound LowPass(Func<double, double> hertz, double resonance = 0.7) => Filter(hertz, resonance, static (low, _, _) => low);

    public Sound LowPass(double hertz, double resonance = 0.7) => LowPass(_ => hertz, resonance);

    public Sound HighPass(double hertz, double resonance = 0.7) => Filter(_ => hertz, resonance, static (_, _, high) => high);

    public Sound BandPass(Func<double, double> hertz, double resonance = 2) => Filter(hertz, resonance, static (_, band, _) => band);

    public Sound BandPass(double hertz, double resonance = 2) => BandPass(_ => hertz, resonance);

    /// <summary>Distorts loud parts softly, which makes the sound warmer.</summary>
    public Sound Saturate(double amount)
    {
        for (var i = 0; i < Samples.Length; i++)
        {
            Samples[i] = (float)(Math.Tanh(Samples[i] * amount) / Math.Tanh(amount));
        }
        return this;
    }

    public Sound AddReverb(double seconds, double amount)
    {
        var wet = new Reverb(seconds).Run(Samples, (int)(seconds * Rate));
        return Add(new Sound(wet), 0, amount);
    }

    public Sound FadeOut(double seconds)
    {
        var end = Seconds;
        return ApplyEnvelope(time => Math.Min(1, (end - time) / seconds));
    }

    public Sound Truncate(double seconds)
    {
        Samples = Samples[..Math.Min(Samples.Length, (int)(seconds * Rate))];
        return this;
    }

    /// <summary>Removes the silence at the end.</summary>
    public Sound TrimEnd()
    {
        var peak = Samples.Max(Math.Abs);
        var end = Array.FindLastIndex(Samples, sample => Math.Abs(sample) > peak * 0.003f) + 1;
        Samples = Samples[..end];
        return this;
    }

    /// <summary>For a loop that was made twice as long: in the second half the filters have settled, so its end fits its beginning.</summary>
    public Sound TakeSecondHalf()
    {
        Samples = Samples[(Samples.Length / 2)..];
        return this;
    }

    /// <summary>Changes the loudness to a value in decibels, or less if a peak would get too high.</summary>
    public Sound Normalize(double loudness)
    {
        var gain = Math.Min(Math.Pow(10, (loudness - Loudness.Measure(Samples, Rate)) / 20), 0.89 / Samples.Max(Math.Abs));
        return ApplyEnvelope(_ => gain);
    }

    private Sound Filter(Func<double, double> hertz, double resonance, Func<double, double, double, double> choose)
    {
        double first = 0, second = 0;
        for (var i = 0; i < Samples.Length; i++)
        {
            var g = Math.Tan(Math.PI * Math.Clamp(hertz((double)i / Rate), 20, Rate * 0.45) / Rate);
            var high = (Samples[i] - (1 / resonance + g) * first - second) / (1 + g / resonance + g * g);
            var band = g * high + first;
            var low = g * band + second;
            first = g * high + band;
            second = g * band + low;
            Samples[i] = (float)choose(low, band / resonance, high);
        }
        return this;
    }

    private static double Smooth(double t) => t * t * (3 - 2 * t);
}
