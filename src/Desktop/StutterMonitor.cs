/*
 * Compares running totals of time, compilation, collection and allocation between successive calls
 * of Check, and prints the differences if a frame took over 30 ms.
 */
using System.Diagnostics;
using System.Runtime;
using EngineApi;

/// <summary>Reports frames that take so long that players notice it.</summary>
internal sealed class StutterMonitor
{
    private const double MinReportedMilliseconds = 30;

    /// <summary>
    /// Taken at construction, so the first check measures from there.
    /// </summary>
    private State _last = State.Now;

    private readonly record struct State(double Milliseconds, double CompilationMilliseconds, double CollectionMilliseconds, long AllocatedBytes)
    {
        /// <summary>
        /// Compilation and allocation count only for the calling thread, so Check belongs on the
        /// thread that runs the frames.
        /// </summary>
        public static State Now => new(Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency, JitInfo.GetCompilationTime(true).TotalMilliseconds,
            GC.GetTotalPauseDuration().TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread());
    }

    /// <summary>Call it after each frame.</summary>
    public void Check()
    {
        var (now, last) = (State.Now, _last);
        // Replaced even if nothing is reported, so that each check covers one frame.
        _last = now;
        if (now.Milliseconds - last.Milliseconds > MinReportedMilliseconds)
        {
            Console.WriteLine($"{Time.realtimeSinceStartup:0.00} s: {now.Milliseconds - last.Milliseconds:0} ms, JIT {now.CompilationMilliseconds - last.CompilationMilliseconds:0}, "
                + $"GC {now.CollectionMilliseconds - last.CollectionMilliseconds:0}, {(now.AllocatedBytes - last.AllocatedBytes) / 1024} KB allocated");
        }
    }
}
