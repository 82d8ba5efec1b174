using System.Diagnostics;

/// <summary>Measures times and allocations for the benchmarks.</summary>
internal static class Measure
{
    /// <summary>Milliseconds of one call, as the mean of <paramref name="times"/> calls.</summary>
    public static double Milliseconds(int times, Action action)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < times; i++)
        {
            action();
        }
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds / times;
    }

    /// <summary>
    /// Nanoseconds of a very short call: the best of many short batches. A long batch would include other work of the computer, and the code isn't optimized
    /// yet when the first ones run.
    /// </summary>
    public static double Nanoseconds(Action action)
    {
        const int Batches = 400;
        const int Times = 5_000;
        var best = double.MaxValue;
        for (var i = 0; i < Batches; i++)
        {
            best = Math.Min(best, Milliseconds(Times, action) * 1e6);
        }
        return best;
    }

    /// <summary>Managed bytes that one call allocates on this thread, as the mean of many.</summary>
    public static double Bytes(int times, Action action)
    {
        // A collection during the measurement would add some kilobytes to a physics step, so the garbage of earlier benchmarks is collected first.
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
