namespace EngineApi.Tests;

internal static class Garbage
{
    /// <summary>The bytes that some frames of steady play allocate. Allocations of the runtime itself happen only once, those of frames repeatedly.</summary>
    public static long Of(Action play)
    {
        var least = long.MaxValue;
        for (var attempt = 0; attempt < 5 && least > 0; attempt++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            play();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
