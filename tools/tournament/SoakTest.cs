/*
 * Keeps one headless host alive through a long run, so that whatever is not released adds up and
 * shows in successive report lines. Play and Restart yield these lines lazily, and both take their
 * figures from DescribeResources, which OnlineSoakTest also uses, as it does Modes.
 */
using Client.App;
using Client.Data;
using Client.Script;
using Wire;
using Process = System.Diagnostics.Process;

namespace Tournament;

/// <summary>Simulates hours of play, or many restarts, and reports the use of resources, which must not grow.</summary>
public static class SoakTest
{
    private const float FrameLength = 0.02f;
    private const float MaxMatchSeconds = 1200;
    private const int RestartsPerReport = 10;

    public static BattleEntryMode[] Modes { get; } = [.. Server.GameModes.Offered.Select(static mode => mode.RoomKind)];

    /// <summary>Matches of all modes in turn, with the hub in between.</summary>
    public static IEnumerable<string> Play(float hours)
    {
        StaticData.splash_has_play = true;
        using var host = new HeadlessHost();
        // The limit is in simulated time and checked only between matches, so the last one may run
        // past it. With three modes, match 4 would play Modes[1].
        for (var match = 0; Time.time < hours * 3600; match++)
        {
            var report = FullMatch.Play(host, Modes[match % Modes.Length], match, MaxMatchSeconds);
            host.Load("GameLogin");
            // Ten simulated seconds in the hub before the measurement.
            host.RunFrames(500, FrameLength);
            yield return $"{Time.time / 3600:0.00} h, mode {report.Mode}: {report.Levels} levels in {report.Seconds:0} s{(report.IsFinished ? "" : " without an end")}; {DescribeResources()}";
        }
    }

    public static IEnumerable<string> Restart(int times)
    {
        StaticData.splash_has_play = true;
        using var host = new HeadlessHost();
        host.Load("FirstScene");
        host.RunFrames(50);
        for (var i = 1; i <= times; i++)
        {
            RestartHandler.RestartForHotUpdate();
            host.RunFrames(50);
            // With 25 restarts, reports follow the 10th and 20th only.
            if (i % RestartsPerReport == 0)
            {
                yield return $"{i} restarts; {DescribeResources()}";
            }
        }
    }

    public static string DescribeResources()
    {
        var lua = LuaMgr.ins?.luaState;
        // Garbage is collected before measuring, so that the figures show what is still held
        // rather than what awaits collection.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        lua?.CollectGarbage();
        using var process = Process.GetCurrentProcess();
        // Pool threads are subtracted because their number varies with load. Open files are
        // counted through /proc, so this needs Linux.
        return $"managed memory {GC.GetTotalMemory(true) / 1e6:0.0} MB, process {process.WorkingSet64 / 1e6:0} MB, scripts {lua?.MemoryInUse / 1e6:0.00} MB with {lua?.HostObjectCount} objects, "
            + $"{Object.FindObjectsOfType<GameObject>(true).Length} game objects, {process.Threads.Count - ThreadPool.ThreadCount} threads, {Directory.GetFiles("/proc/self/fd").Length} files, {Debug.errorCount} errors";
    }
}
