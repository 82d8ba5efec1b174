namespace Sounds;

/// <summary>The loudness that each sound should have, and its measurement.</summary>
internal static class Loudness
{
    /// <summary>The loudness of music, which stays in the background.</summary>
    public const double Music = -20;

    /// <summary>The loudness that a sound should have, in decibels.</summary>
    public static double GetTarget(string sound) => sound switch
    {
        "ui_hover" => -35,
        "footstep_1" or "footstep_2" => -28,
        "ui_show_complete_hook_01" or "ui_bell" => -20,
        _ when sound.StartsWith("ui_", StringComparison.Ordinal) => -25,
        // The comeback is a fighter's revival.
        "jump" or "land" or "bomb_tick" or "whoosh" or "knock" or "bounce" or "comeback" => -23,
        "spring" or "crack" => -21,
        // The rubber ducks that a weapon shoots squeak at each bounce.
        "squeak" => -22,
        // Played with each punch, but quieter than a hit.
        "swing_1" or "swing_2" => -22,
        // The bolt of a rifle, which is quieter than any shot.
        "bolt" => -26,
        "explosion_1" or "explosion_2" => -13.5,
        "shotgun" or "sniper" => -15,
        // Long bursts, and there may be several at once.
        "rifle_loop" or "rifle_tail" => -20,
        // The boss shoots it all the time.
        "laser" => -20,
        _ => -18,
    };

    /// <summary>The loudness of the loudest 0.4 seconds, weighted like human hearing: low tones count little, high ones more.</summary>
    /// <param name="lowest">The lowest audible frequency in hertz: small speakers have a higher one than ears.</param>
    public static double Measure(float[] samples, int rate, double lowest = 38.135)
    {
        var window = rate * 2 / 5;
        var energy = new double[samples.Length + 1];
        var (highShelf, highPass) = (new Filter(rate, 1681.97, 0.7072, 3.9998), new Filter(rate, lowest, 0.5003, gain: null));
        for (var i = 0; i < samples.Length; i++)
        {
            var sample = highPass.Pass(highShelf.Pass(samples[i]));
            energy[i + 1] = energy[i] + sample * sample;
        }
        var loudest = 0.0;
        for (var end = Math.Min(window, samples.Length); end <= samples.Length; end += rate / 100)
        {
            loudest = Math.Max(loudest, (energy[end] - energy[Math.Max(0, end - window)]) / window);
        }
        return 10 * Math.Log10(Math.Max(loudest, 1e-12));
    }

    /// <summary>A high shelf that amplifies what lies above its frequency, or, without a gain, a high-pass filter.</summary>
    private sealed class Filter
    {
        private readonly double _b0, _b1, _b2, _a1, _a2;
        private double _first, _second;

        public Filter(int rate, double hertz, double q, double? gain)
        {
            var k = Math.Tan(Math.PI * hertz / rate);
            var a0 = 1 + k / q + k * k;
            var high = Math.Pow(10, (gain ?? 0) / 20);
            var (middle, low) = gain is null ? (0, 0) : (Math.Pow(high, 0.4997), 1);
            (_b0, _b1, _b2) = ((high + middle * k / q + low * k * k) / a0, 2 * (low * k * k - high) / a0, (high - middle * k / q + low * k * k) / a0);
            (_a1, _a2) = (2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
        }

        public double Pass(double sample)
        {
            var passed = _b0 * sample + _first;
            _first = _b1 * sample - _a1 * passed + _second;
            _second = _b2 * sample - _a2 * passed;
            return passed;
        }
    }
}
