using System.Runtime.InteropServices;

namespace EngineApi.Lua;

/// <summary>How long this thread has worked. On a busy machine much more time goes by, and that is nobody's fault here.</summary>
public static class ThreadClock
{
    private const int OfThisThread = 3;

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Moment(long Seconds, long Nanoseconds);

    /// <summary>In nanoseconds.</summary>
    public static long now => Read(OfThisThread);

    /// <summary>For others to read the clock of this thread.</summary>
    public static Func<long> Lend()
    {
        _ = pthread_getcpuclockid(pthread_self(), out var clock);
        return () => Read(clock);
    }

    private static long Read(int clock)
    {
        _ = clock_gettime(clock, out var moment);
        return moment.Seconds * 1_000_000_000 + moment.Nanoseconds;
    }

    [DllImport("libc")]
    private static extern nint pthread_self();

    [DllImport("libc")]
    private static extern int pthread_getcpuclockid(nint thread, out int clock);

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, out Moment moment);
}
