namespace Sounds;

internal enum Wave
{
    Sine,
    Triangle,
    Saw,
    Square,
}

internal static class Waves
{
    /// <summary>The wave at a phase from 0 to 1; edges are rounded so that high notes stay clean.</summary>
    /// <param name="step">How far the phase moves from one sample to the next.</param>
    public static double At(Wave wave, double phase, double step) => wave switch
    {
        Wave.Sine => Math.Sin(phase * Math.Tau),
        Wave.Triangle => 1 - 4 * Math.Abs(phase - 0.5),
        Wave.Saw => 2 * phase - 1 - GetEdgeCorrection(phase, step),
        _ => (phase < 0.5 ? 1 : -1) + GetEdgeCorrection(phase, step) - GetEdgeCorrection((phase + 0.5) % 1, step),
    };

    /// <summary>What has to be added to a wave that jumps from -1 to 1 at phase 0, so that the edge is rounded.</summary>
    private static double GetEdgeCorrection(double phase, double step)
    {
        if (phase < step)
        {
            var t = phase / step;
            return t + t - t * t - 1;
        }
        if (phase > 1 - step)
        {
            var t = (phase - 1) / step;
            return t * t + t + t + 1;
        }
        return 0;
    }
}
