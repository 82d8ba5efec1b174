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

    /// <summary>
    /// Nanoseconds of one call that takes next to nothing: the best of many short batches. A long one would also count what else the machine does, and
    /// the first ones run before the compiler has finished with them.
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
