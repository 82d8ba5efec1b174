using System.Diagnostics;
using Client.App;
using Client.Data;
using Client.MapEditor;
using Client.Maps;
using Client.Net;

/// <summary>Renders on two processor cores, which are about as slow as a weak graphics card. Skipped if there is no display.</summary>
internal static class WindowBench
{
    /// <summary>One window for all measurements: it takes seconds to open, and a second one couldn't use what the first has uploaded to the GPU.</summary>
    private static readonly Lazy<(double Hub, double Level, double Zoom)> s_frameTimes = new(static () => RunOnTwoCores(MeasureAll));

    [Bench("frame time, ordinary level, software rendering on 2 cores", 20, "ms", Runs = 1)]
    private static double Level() => s_frameTimes.Value.Level;

    [Bench("frame time, hub, software rendering on 2 cores", 20, "ms", Runs = 1)]
    private static double Hub() => s_frameTimes.Value.Hub;

    [Bench("frame time, zooming the largest map in the editor, software rendering on 2 cores", 130, "ms", Runs = 1)]
    private static double Zoom() => s_frameTimes.Value.Zoom;

    private static (double Hub, double Level, double Zoom) MeasureAll()
    {
        // Stays offline.
        ServerAddress.SessionOverride = "none";
        using var window = new WindowHost(new WindowOptions { width = 1280, height = 720 }, seed: 3);
        // At thirty frames a second, each frame includes one or two physics steps.
        Time.captureFramerate = 30;
        return (MeasureScene(window, "GameLogin"), MeasureScene(window, Startup.PrepareMatch(level: 12, onlyWatch: true)), MeasureZoom(window));
    }

    private static double MeasureZoom(WindowHost window)
    {
        Time.captureFramerate = 0;
        ResourcesMgr.EnsureLoaders();
        var map = Serializable.Map.FromJson(LevelBench.LargestLevelJson)!;
        // The editor allows 2000 decorations in a player's own map.
        string[] decor = ["11014", "11015", "11016", "11021", "11022", "11023"];
        for (var i = 0; i < 2000; i++)
        {
            var transform = new Serializable.Transform { position = new(0, i / 100 * 2 - 20, i % 100 - 50) };
            map.objects.Add(new() { prefab = decor[i % decor.Length], layerIndex = 21, transform = transform });
        }
        MapObjectRoot.record_json = map.ToJson();
        // Opens the editor with this map, as after test play.
        EditorCommands.Return();
        Measure.Milliseconds(30, () => window.RunFrame());
        EditorView.ins!.ShowEntireMap();
        var step = 0;
        var frameTime = Measure.Milliseconds(60, () =>
        {
            EditorView.ins!.Zoom(new Vector2(640, 360), step++ % 30 < 15 ? 0.95f : 1 / 0.95f);
            window.RunFrame();
        });
        EditedMap.Close();
        return frameTime;
    }

    private static double MeasureScene(WindowHost window, string scene)
    {
        SceneManager.LoadScene(scene);
        Measure.Milliseconds(150, () => window.RunFrame());
        var best = double.MaxValue;
        for (var i = 0; i < 5; i++)
        {
            best = Math.Min(best, Measure.Milliseconds(30, () => window.RunFrame()));
        }
        return best;
    }

    private static T RunOnTwoCores<T>(Func<T> measure)
    {
        if (!OperatingSystem.IsLinux())
        {
            return measure();
        }
        using var process = Process.GetCurrentProcess();
        var cores = process.ProcessorAffinity;
        // The first two cores that the process may use.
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
