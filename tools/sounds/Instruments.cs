/*
 * Makes single notes and drum beats by layering tones and noise, which Effects arranges in time.
 * The pitched ones that take hertz and seconds fit the function that Effects.Jingle expects;
 * WoodBlock takes only a pitch and has to be wrapped. Where the length counts, a short release is
 * added to it, so a note lasts a little longer than asked. The noise has fixed seeds, so layers
 * with the same seed and length start from the same noise.
 */
namespace Sounds;

/// <summary>Notes of the instruments: pitch in hertz, length in seconds. Those of the marimba and the bell always have the same length.</summary>
internal static class Instruments
{
    /// <summary>Wooden bars: a short, warm sound.</summary>
    public static Sound Marimba(double hertz, double seconds) =>
        Sound.Tone(0.9, Wave.Sine, hertz).Decay(0.28)
            .Add(Sound.Tone(0.3, Wave.Sine, hertz * 3.93).Decay(0.06), 0, 0.35)
            .Add(Sound.Tone(0.1, Wave.Sine, hertz * 9.2).Decay(0.015), 0, 0.15)
            .Add(Sound.Noise(0.03, 7).BandPass(2500, 1).Decay(0.006), 0, 0.25);

    /// <summary>
    /// The overtones are no whole multiples of the pitch, and the higher ones die sooner, so the
    /// clang soon turns into a pure tone. The length is unused and only there to fit Jingle.
    /// </summary>
    public static Sound Bell(double hertz, double seconds) =>
        Sound.Tone(1.8, Wave.Sine, hertz).Decay(0.5)
            .Add(Sound.Tone(1.2, Wave.Sine, hertz * 2.76).Decay(0.22), 0, 0.3)
            .Add(Sound.Tone(0.5, Wave.Sine, hertz * 5.4).Decay(0.08), 0, 0.16);

    /// <summary>A plucked string: a burst of noise that circulates in a delay line and gets duller.</summary>
    public static Sound Guitar(double hertz, double seconds)
    {
        // Seeded by the pitch, so that the same note is plucked in the same way again.
        var random = new Random((int)hertz);
        // Averaging two samples below delays the string by another half sample, which is taken off
        // here to stay in tune. At 48000 samples a second, 440 hertz would need 109.09 - 0.5 =
        // 108.59, so 109 cells and a fraction of 0.59.
        var period = Sound.Rate / hertz - 0.5;
        var delayLine = new double[(int)period + 1];
        // The difference of two random numbers sounds softer than a single one.
        for (var i = 0; i < delayLine.Length; i++)
        {
            delayLine[i] = random.NextDouble() - random.NextDouble();
        }
        var mean = delayLine.Average();
        for (var i = 0; i < delayLine.Length; i++)
        {
            // A constant offset would pass the averaging unchanged and fade only by the factor
            // 0.994, so it is removed first.
            delayLine[i] -= mean;
        }
        var fraction = period - (int)period;
        var at = 0;
        var last = 0.0;
        // The function ignores the time and moves the string on by one sample per call, so it has
        // to run once per sample and in order.
        return Sound.Make(Math.Min(2, seconds + 0.25), _ =>
        {
            // This cell is one sample younger than the one at the current place. Both have to be
            // read before the current one is overwritten.
            var next = (at + 1) % delayLine.Length;
            // Interpolated, since the exact pitch lies between two lengths of the delay line.
            var here = delayLine[next] * (1 - fraction) + delayLine[at] * fraction;
            // The mean of neighbours weakens high tones more than low ones, so the string gets
            // duller with each round.
            var result = (here + last) * 0.5;
            last = here;
            delayLine[at] = result * 0.994;
            at = next;
            return result;
        }).LowPass(3800).ApplyEnvelope(time => Math.Min(1, Math.Max(0, (seconds + 0.25 - time) / 0.12)));
    }

    /// <summary>An electric piano: like soft bells, but fuller.</summary>
    public static Sound ElectricPiano(double hertz, double seconds)
    {
        var length = seconds + 0.4;
        return Sound.Make(length, time =>
        {
            // The hammer, 14 times as high as the note, is gone after a moment, while the
            // modulator fades slowly. Both bend the phase of the sine, so the note starts bright
            // and ends nearly pure.
            var hammer = Math.Sin(Math.Tau * hertz * 14 * time) * Math.Exp(-time / 0.05) * 0.25;
            var modulator = Math.Sin(Math.Tau * hertz * time) * Math.Exp(-time / 0.6) * 1.1;
            return Math.Sin(Math.Tau * hertz * time + modulator + hammer);
        }).ApplyEnvelope(time => Math.Min(1, time / 0.004) * Math.Exp(-time / 1.1) * Math.Min(1, Math.Max(0, (length - time) / 0.35)));
    }

    /// <summary>
    /// The filter closes on the saw from 1080 to 180 hertz. The sine is added after it, so the
    /// fundamental stays strong.
    /// </summary>
    public static Sound Bass(double hertz, double seconds) =>
        Sound.Tone(seconds + 0.06, Wave.Saw, hertz).LowPass(time => 180 + 900 * Math.Exp(-time / 0.09), 1.1)
            .Add(Sound.Tone(seconds + 0.06, Wave.Sine, hertz), 0, 0.7)
            .ApplyEnvelope(time => Math.Min(1, time / 0.005) * Math.Exp(-time / 0.7) * Math.Min(1, (seconds + 0.06 - time) / 0.05));

    /// <summary>Brass of a toy band: bright at first, then softer, with a vibrato on long notes.</summary>
    public static Sound Brass(double hertz, double seconds)
    {
        // Starts 2 percent flat and slides up within a few hundredths of a second. The vibrato
        // needs 0.4 seconds to reach its full 0.4 percent, so short notes hardly have any. Two
        // saws slightly beside this pitch, 439.1 and 440.9 for 440 hertz, beat against each other.
        double Pitch(double time) => hertz * (1 - 0.02 * Math.Exp(-time / 0.025) + 0.004 * Math.Min(1, time / 0.4) * Math.Sin(time * Math.Tau * 5.5));
        return Sound.Tone(seconds + 0.08, Wave.Saw, time => Pitch(time) * 0.998)
            .Add(Sound.Tone(seconds + 0.08, Wave.Saw, time => Pitch(time) * 1.002))
            .LowPass(time => hertz * 1.5 + 2600 * Math.Min(1, time / 0.05) * (0.45 + 0.55 * Math.Exp(-time / 0.18)), 0.8)
            .FadeInOut(0.018, 0.08);
    }

    /// <summary>A person who whistles.</summary>
    public static Sound Whistle(double hertz, double seconds)
    {
        // The extra tenth of a second is the fade at the end, so the tone stays full for the
        // length asked.
        var length = seconds + 0.1;
        return Sound.Tone(length, Wave.Sine, time => hertz * (1 - 0.035 * Math.Exp(-time / 0.03) + 0.006 * Math.Min(1, time / 0.3) * Math.Sin(time * Math.Tau * 5)))
            .Add(Sound.Noise(length, 3).BandPass(hertz, 12), 0, 0.5)
            .FadeInOut(0.04, 0.1);
    }

    /// <summary>
    /// The pitch drops from 178 to 48 hertz, which gives the punch; the bit of noise is the beater.
    /// </summary>
    public static Sound Kick() =>
        Sound.Tone(0.35, Wave.Sine, time => 48 + 130 * Math.Exp(-time / 0.028)).Decay(0.12, 0.001)
            .Add(Sound.Noise(0.02, 1).LowPass(2500).Decay(0.004), 0, 0.3);

    /// <summary>
    /// The noise is the rattle of the wires, and the tone, falling from 235 to 175 hertz, the skin.
    /// </summary>
    public static Sound Snare() =>
        Sound.Noise(0.25, 2).BandPass(2300, 0.6).Decay(0.055, 0.001)
            .Add(Sound.Tone(0.15, Wave.Triangle, time => 175 + 60 * Math.Exp(-time / 0.02)).Decay(0.05), 0, 0.5);

    /// <summary>
    /// Starts at 1.6 times the given pitch and settles on it.
    /// </summary>
    public static Sound Tom(double hertz) =>
        Sound.Tone(0.4, Wave.Sine, time => hertz * (1 + 0.6 * Math.Exp(-time / 0.03))).Decay(0.13, 0.001)
            .Add(Sound.Noise(0.03, 9).LowPass(1800).Decay(0.008), 0, 0.3);

    public static Sound Clap()
    {
        var clap = Sound.Silence(0.2);
        foreach (var at in new[] { 0, 0.011, 0.021 })
        {
            // Three equal bursts about a hundredth of a second apart sound like several hands that
            // don't quite meet.
            clap.Add(Sound.Noise(0.02, 4).Decay(0.005, 0.0005), at);
        }
        // The band pass comes last, so that bursts and tail sound like one clap.
        return clap.Add(Sound.Noise(0.17, 5).Decay(0.045), 0.03, 0.8).BandPass(1300, 1.1);
    }

    /// <summary>
    /// Open and closed share the same noise and differ only in how long it rings.
    /// </summary>
    public static Sound Hat(bool open) => Sound.Noise(0.3, 6).HighPass(7500).Decay(open ? 0.09 : 0.022, 0.0008);

    /// <summary>A cymbal for the first beat of a part.</summary>
    public static Sound Crash() => Sound.Noise(1.4, 10).HighPass(4500).Decay(0.4, 0.002);

    /// <summary>
    /// Half a sine wave swells and fades with its peak at 0.045 seconds, as a shaker has no hard
    /// attack.
    /// </summary>
    public static Sound Shaker() => Sound.Noise(0.09, 8).BandPass(6500, 1).ApplyEnvelope(time => Math.Sin(Math.Min(1, time / 0.09) * Math.PI));

    /// <summary>
    /// One decay for both tones keeps them a single dry knock.
    /// </summary>
    public static Sound WoodBlock(double hertz) =>
        Sound.Tone(0.12, Wave.Sine, hertz).Add(Sound.Tone(0.12, Wave.Sine, hertz * 1.51), 0, 0.5).Decay(0.022, 0.0008);
}
