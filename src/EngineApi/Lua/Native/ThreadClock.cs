using System.Runtime.InteropServices;

namespace EngineApi.Lua;

/// <summary>The processor time of this thread. On a busy computer, real time passes much faster, which isn't the scripts' fault.</summary>
internal static class ThreadClock
{
    private const int ThreadCpuTime = 3;

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Moment(long Seconds, long Nanoseconds);

    /// <summary>In nanoseconds.</summary>
    public static long now
    {
        get
        {
            _ = clock_gettime(ThreadCpuTime, out var moment);
            return moment.Seconds * 1_000_000_000 + moment.Nanoseconds;
        }
    }

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, out Moment moment);
}
