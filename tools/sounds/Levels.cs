namespace Sounds;

internal static class Levels
{
    /// <summary>The loudest tenth of a second (RMS), without the depths that ears and small speakers hardly take in.</summary>
    public static double Loudest(float[] samples)
    {
        const int Window = Sound.Rate / 10;
        var heard = new double[samples.Length + 1];
        double before = 0, last = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            // A gentle high pass at 150 Hz.
            last = 0.979 * (last + samples[i] - before);
            before = samples[i];
            heard[i + 1] = heard[i] + last * last;
        }
        var loudest = 0.0;
        for (var end = Math.Min(Window, samples.Length); end <= samples.Length; end += Sound.Rate / 100)
        {
            loudest = Math.Max(loudest, (heard[end] - heard[Math.Max(0, end - Window)]) / Window);
        }
        return Math.Sqrt(loudest);
    }
}
