/// <summary>
/// Measures what the main loop itself costs per frame, in time and in allocated bytes. Both
/// benchmarks go through MeasureWithComponents, which fills a new host with 1,000 components whose
/// Update only increments a counter, so nearly all of the figure is the loop's own work.
/// </summary>
internal static class MainLoopBench
{
    private sealed class Idle : ScriptBehaviour
    {
        private int _frames;

        protected override void Update() => _frames++;
    }

    [Bench("frame time, 1,000 empty components", 0.3, "ms")]
    private static double EmptyFrame() => MeasureWithComponents(host => Measure.Milliseconds(500, () => host.RunFrames()));

    [Bench("frame allocation, 1,000 empty components", 0, "bytes")]
    private static double SteadyFrameBytes() => MeasureWithComponents(host => Measure.Bytes(500, () => host.RunFrames()));

    private static double MeasureWithComponents(Func<HeadlessHost, double> measure)
    {
        using var host = new HeadlessHost();
        for (var i = 0; i < 1000; i++)
        {
            new GameObject().AddComponent<Idle>();
        }
        // The first frames also start the new components, which isn't part of a steady frame.
        host.RunFrames(10);
        return measure(host);
    }
}
