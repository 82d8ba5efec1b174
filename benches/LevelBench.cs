/*
 * Measures how fast levels load and run without a window. The JSON of the largest level is made
 * once, when the class is first used, so building it isn't part of a figure; the editor benchmarks
 * open the same text.
 */
using Client.Data;
using Client.MapObjects;
using Client.Maps;

internal static class LevelBench
{
    /// <summary>300 cells of ground, 50 crates and bushes, and 500 trees: about as much as a player may publish.</summary>
    public static readonly string LargestLevelJson = CreateLargestLevelJson();

    [Bench("largest level: parse and build", 100, "ms")]
    private static double BuildLargestLevel()
    {
        using var host = new HeadlessHost();
        ResourcesMgr.EnsureLoaders();
        return Measure.Milliseconds(1, () =>
        {
            LevelScenes.AddEmptyLevel().LoadFromJson(LargestLevelJson);
            host.RunFrames();
        });
    }

    [Bench("headless speed: playground", 20, "x real time", HigherIsBetter = true)]
    private static double Playground()
    {
        using var host = new HeadlessHost();
        host.Load("playground");
        host.Run(1);
        // Ten simulated seconds are 10,000 ms, so if they take 500 ms, the result is 20 times real
        // time.
        return 10_000 / Measure.Milliseconds(1, () => host.Run(10));
    }

    private static string CreateLargestLevelJson()
    {
        var map = new Serializable.Map { theme = 4, layers = [new() { layerIndex = 21 }] };
        for (var i = 0; i < 300; i++)
        {
            // Fills 10 rows of 30 cells. For example, i = 31 gives z = 1, y = 1 and variant 3.
            map.objects.Add(CreateObject("14004", i % 30, i / 30, i % 15 + 2));
        }
        for (var i = 0; i < 50; i++)
        {
            // Alternates two prefabs in a line at y = 12, above the top row of ground at y = 9.
            map.objects.Add(CreateObject(i % 2 == 0 ? "11001" : "11014", i * 0.6f, 12, 0));
        }
        for (var i = 0; i < 500; i++)
        {
            // Integer division puts 60 in a row, with rows 2 apart: z runs from -15 to 44, y from
            // -5 to 11.
            map.objects.Add(CreateObject("11015", i % 60 - 15, i / 60 * 2 - 5, 0));
        }
        return map.ToJson();
    }

    private static Serializable.MapObject CreateObject(string prefab, float z, float y, int variant) =>
        new() { prefab = prefab, layerIndex = 21, decorateIndex = variant, transform = new() { position = new(0, y, z) } };
}
