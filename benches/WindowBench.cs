using System.Diagnostics;
using Client.App;
using Client.Data;
using Client.MapEditor;
using Client.Maps;
using Client.Net;

/// <summary>What drawing costs where two cores of the processor do it, as slowly as a weak graphics chip. Left out where there is no display.</summary>
internal static class WindowBench
{
    /// <summary>Each window costs seconds to open, and what shaders need is only compiled for the first.</summary>
    private static readonly Lazy<(double Town, double Level)> s_pictures = new(static () => OnTwoCores(MeasureBoth));

    [Bench("picture of an ordinary level in a window, drawn by two cores", 33, "ms", Runs = 1, NeedsWindow = true)]
    private static double Level() => s_pictures.Value.Level;

    [Bench("picture of the town in a window, drawn by two cores", 33, "ms", Runs = 1, NeedsWindow = true)]
    private static double Town() => s_pictures.Value.Town;

    [Bench("picture while one zooms the largest map in the editor, drawn by two cores", 66, "ms", Runs = 1, NeedsWindow = true)]
    private static double Zoom() => OnTwoCores(static () =>
    {
        ServerAddress.OfThisRun = "none";
        using var window = new WindowHost(new WindowOptions { width = 1280, height = 720 }, 3);
        ResourcesMgr.Ensure();
        var map = Serializable.Map.FromJson(LevelBench.Largest)!;
        // On one's own maps there may be so much decor, and this has the most parts.
        for (var i = 0; i < 2000; i++)
        {
            map.objects.Add(new() { prefab = "11023", layerIndex = 21, transform = new() { position = new(0, i / 100 * 2 - 20, i % 100 - 50) } });
        }
        MapObjectRoot.record_json = map.ToJson();
        EditorDoor.Return();
        Measure.Milliseconds(30, () => window.Frame());
        EditorView.ins!.ShowWhole();
        var step = 0;
        var picture = Measure.Milliseconds(60, () =>
        {
            EditorView.ins!.Zoom(new Vector2(640, 360), step++ % 30 < 15 ? 0.95f : 1 / 0.95f);
            window.Frame();
        });
        EditedMap.Close();
        return picture;
    });

    private static (double Town, double Level) MeasureBoth()
    {
        ServerAddress.OfThisRun = "none";
        using var window = new WindowHost(new WindowOptions { width = 1280, height = 720 }, 3);
        // Whoever has thirty pictures a second pays with each for two steps of the game.
        Time.captureFramerate = 30;
        return (Measured(window, "GameLogin"), Measured(window, Startup.SceneOfMatch(12, onlyWatch: true)));
    }

    private static double Measured(WindowHost window, string scene)
    {
        SceneManager.LoadScene(scene);
        Measure.Milliseconds(150, () => window.Frame());
        var best = double.MaxValue;
        for (var i = 0; i < 5; i++)
        {
            best = Math.Min(best, Measure.Milliseconds(30, () => window.Frame()));
        }
        return best;
    }

    private static T OnTwoCores<T>(Func<T> measure)
    {
        if (!OperatingSystem.IsLinux())
        {
            return measure();
        }
        using var process = Process.GetCurrentProcess();
        var cores = process.ProcessorAffinity;
        // The first two that it may have.
        var first = cores & -cores;
        process.ProcessorAffinity = first | cores & ~first & -(cores & ~first);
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
