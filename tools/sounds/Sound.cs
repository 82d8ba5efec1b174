namespace Sounds;

/// <summary>A mono sound in the making; each step changes it and hands it on.</summary>
internal sealed class Sound
{
    public const int Rate = 44100;

    private Sound(float[] samples) => Samples = samples;

    public float[] Samples { get; private set; }

    public double Seconds => (double)Samples.Length / Rate;

    /// <summary>One sample after the other, given the time.</summary>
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

    /// <summary>A tone whose pitch may change on the way.</summary>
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
        var chance = new Random(seed);
        return Make(seconds, _ => chance.NextDouble() * 2 - 1);
    }

    /// <summary>Lays another sound over this one, which grows if need be.</summary>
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

    public Sound Shape(Func<double, double> gain)
    {
        for (var i = 0; i < Samples.Length; i++)
        {
            Samples[i] *= (float)gain((double)i / Rate);
        }
        return this;
    }

    /// <summary>Rises in no time and dies away; after each "fall" a third is left.</summary>
    public Sound Pluck(double fall, double rise = 0.002) => Shape(time => Math.Min(1, time / rise) * Math.Exp(-time / fall)).FadeOut(0.01);

    /// <summary>Rises, stays, and falls at its end.</summary>
    public Sound Swell(double rise, double fall)
    {
        var end = Seconds;
        return Shape(time => Smooth(Math.Min(1, time / rise)) * Smooth(Math.Min(1, (end - time) / fall)));
    }

    public Sound Low(Func<double, double> hertz, double ring = 0.7) => Filter(hertz, ring, static (low, _, _) => low);

    public Sound Low(double hertz, double ring = 0.7) => Low(_ => hertz, ring);

    public Sound High(double hertz, double ring = 0.7) => Filter(_ => hertz, ring, static (_, _, high) => high);

    public Sound Band(Func<double, double> hertz, double ring = 2) => Filter(hertz, ring, static (_, band, _) => band);

    public Sound Band(double hertz, double ring = 2) => Band(_ => hertz, ring);

    /// <summary>Bends loud parts, which makes them thick and warm.</summary>
    public Sound Drive(double amount)
    {
        for (var i = 0; i < Samples.Length; i++)
        {
            Samples[i] = (float)(Math.Tanh(Samples[i] * amount) / Math.Tanh(amount));
        }
        return this;
    }

    /// <summary>A room around it.</summary>
    public Sound Room(double seconds, double amount)
    {
        var wet = new Reverb(seconds).Run(Samples, (int)(seconds * Rate));
        return Add(new Sound(wet), 0, amount);
    }

    public Sound FadeOut(double seconds)
    {
        var end = Seconds;
        return Shape(time => Math.Min(1, (end - time) / seconds));
    }

    public Sound Cut(double seconds)
    {
        Samples = Samples[..Math.Min(Samples.Length, (int)(seconds * Rate))];
        return this;
    }

    /// <summary>Takes off the silence at the end.</summary>
    public Sound TrimEnd()
    {
        var peak = Samples.Max(Math.Abs);
        var end = Array.FindLastIndex(Samples, sample => Math.Abs(sample) > peak * 0.003f) + 1;
        Samples = Samples[..end];
        return this;
    }

    /// <summary>Of a loop that was made twice over: the filters have swung in by then, so its end fits its beginning.</summary>
    public Sound SecondRound()
    {
        Samples = Samples[(Samples.Length / 2)..];
        return this;
    }

    /// <summary>Brings it to a loudness in decibels, as long as no peak gets too high.</summary>
    public Sound Level(double loudness)
    {
        var gain = Math.Min(Math.Pow(10, (loudness - Loudness.Measure(Samples, Rate)) / 20), 0.89 / Samples.Max(Math.Abs));
        return Shape(_ => gain);
    }

    private Sound Filter(Func<double, double> hertz, double ring, Func<double, double, double, double> choose)
    {
        double first = 0, second = 0;
        for (var i = 0; i < Samples.Length; i++)
        {
            var g = Math.Tan(Math.PI * Math.Clamp(hertz((double)i / Rate), 20, Rate * 0.45) / Rate);
            var high = (Samples[i] - (1 / ring + g) * first - second) / (1 + g / ring + g * g);
            var band = g * high + first;
            var low = g * band + second;
            first = g * high + band;
            second = g * band + low;
            Samples[i] = (float)choose(low, band / ring, high);
        }
        return this;
    }

    private static double Smooth(double t) => t * t * (3 - 2 * t);
}
