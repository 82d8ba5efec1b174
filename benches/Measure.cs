using System.Diagnostics;

/// <summary>Times and counts for the figures.</summary>
internal static class Measure
{
    /// <summary>Milliseconds of one call, as the mean of many.</summary>
    public static double Milliseconds(int times, Action action)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < times; i++)
        {
            action();
        }
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds / times;
    }

    /// <summary>Managed bytes that one call allocates on this thread, as the mean of many.</summary>
    public static double Bytes(int times, Action action)
    {
        // What earlier figures left behind goes first. Collected while this counts, it would cost the physics step some kilobytes once.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        action();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < times; i++)
        {
            action();
        }
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)times;
    }
}
