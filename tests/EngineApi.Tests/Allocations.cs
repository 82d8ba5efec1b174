namespace EngineApi.Tests;

internal static class Allocations
{
    /// <summary>The bytes that an action allocates each time: the minimum of several runs, since the runtime itself allocates now and then.</summary>
    public static long Measure(Action action)
    {
        var min = long.MaxValue;
        for (var attempt = 0; attempt < 5 && min > 0; attempt++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            action();
            min = Math.Min(min, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return min;
    }
}
