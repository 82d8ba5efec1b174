namespace EngineApi.Tests;

internal static class Allocations
{
    /// <summary>The bytes that some frames of steady play allocate. Allocations of the runtime itself happen only once, those of frames repeatedly.</summary>
    public static long Measure(Action play)
    {
        var min = long.MaxValue;
        for (var attempt = 0; attempt < 5 && min > 0; attempt++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            play();
            min = Math.Min(min, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return min;
    }
}
