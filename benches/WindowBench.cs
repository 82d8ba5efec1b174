using System.Diagnostics;
using Client.App;
using Client.Net;

/// <summary>What drawing costs where two cores of the processor do it, as slowly as a weak graphics chip. Left out where there is no display.</summary>
internal static class WindowBench
{
    /// <summary>Each window costs seconds to open, and what shaders need is only compiled for the first.</summary>
    private static readonly Lazy<double> s_level = new(static () => OnTwoCores(MeasureLevel));

    [Bench("picture of an ordinary level in a window, drawn by two cores", 38, "ms", Runs = 1, NeedsWindow = true)]
    private static double Level() => s_level.Value;

    private static double MeasureLevel()
    {
        ServerAddress.OfThisRun = "none";
        using var window = new WindowHost(new WindowOptions { width = 1280, height = 720 }, 3);
        Time.captureFramerate = 60;
        SceneManager.LoadScene(Startup.SceneOfMatch(12, onlyWatch: true));
        Measure.Milliseconds(300, () => window.Frame());
        var best = double.MaxValue;
        for (var i = 0; i < 5; i++)
        {
            best = Math.Min(best, Measure.Milliseconds(60, () => window.Frame()));
        }
        return best;
    }

    private static double OnTwoCores(Func<double> measure)
    {
        if (!OperatingSystem.IsLinux())
        {
            return measure();
        }
        using var process = Process.GetCurrentProcess();
        var cores = process.ProcessorAffinity;
        process.ProcessorAffinity = 0b11;
        try
        {
            return measure();
        }
        finally
        {
            process.ProcessorAffinity = cores;
        }
    }
}
