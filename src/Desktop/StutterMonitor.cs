using System.Diagnostics;
using System.Runtime;
using EngineApi;

/// <summary>Reports frames that take so long that players notice it.</summary>
internal sealed class StutterMonitor
{
    private const double Noticed = 30;

    private State _last = State.Now;

    private readonly record struct State(double Clock, double Compiling, double Collecting, long Allocated)
    {
        public static State Now => new(Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency, JitInfo.GetCompilationTime(true).TotalMilliseconds,
            GC.GetTotalPauseDuration().TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread());
    }

    /// <summary>After each frame.</summary>
    public void Check()
    {
        var (now, last) = (State.Now, _last);
        _last = now;
        if (now.Clock - last.Clock > Noticed)
        {
            Console.WriteLine($"{Time.realtimeSinceStartup:0.00} s: {now.Clock - last.Clock:0} ms, JIT {now.Compiling - last.Compiling:0}, "
                + $"GC {now.Collecting - last.Collecting:0}, {(now.Allocated - last.Allocated) / 1024} KB allocated");
        }
    }
}
