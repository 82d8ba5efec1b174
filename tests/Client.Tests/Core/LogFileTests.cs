/*
 * Tests the log file from start to end of a run, in a temporary folder that replaces the
 * persistent data path. Ordinary lines wait in memory and are written by a frame, by an error or
 * when the game ends, so the tests control when they look at the file. DebugHelper is used where
 * lines come through Debug, and LogFile directly where no running log is needed.
 */
using Client.Core;

namespace Client.Tests.Core;

public sealed class LogFileTests : GameTestWithLongFrames
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly string _originalPath = Application.persistentDataPath;

    public LogFileTests() => Application.persistentDataPath = _folder;

    public override void Dispose()
    {
        // The game has to end before the folder is deleted, because ending it can still write
        // waiting lines.
        base.Dispose();
        Application.persistentDataPath = _originalPath;
        Directory.Delete(_folder, true);
    }

    private string[] Lines(string file = "log.txt") => File.ReadAllLines(Path.Combine(_folder, file));

    [Fact]
    public void LinesAreInOrderAndErrorsAreWrittenAtOnce()
    {
        DebugHelper.KeepEarlyLines();
        Debug.Log("before the file");
        DebugHelper.instance.Init();
        // A second Init must change nothing; the startup line would otherwise appear twice and
        // shift the lines checked below.
        DebugHelper.instance.Init();
        Debug.Log("first");
        Debug.LogWarning("second");
        // The file holds just its header so far. The error below then forces out the waiting lines
        // together with itself.
        Assert.Single(Lines());

        Debug.LogError("third");
        Assert.Matches(@"^\[.+\] - \d{4}/\d\d/\d\d \d\d:\d\d:\d\d$", Lines()[0]);
        Assert.Matches(@"^\d\d:\d\d:\d\d\.\d\d-\[Log\]日志系统已启动$", Lines()[1]);
        Assert.EndsWith("-[Log]before the file", Lines()[2]);
        Assert.EndsWith("-[Log]first", Lines()[3]);
        Assert.EndsWith("-[Warning]second", Lines()[4]);
        Assert.Contains("-[Error]third==>", Lines()[5]);

        Debug.Log("last");
        Game.Dispose();
        Assert.EndsWith("-[Log]last", Lines()[^1]);
    }

    [Fact]
    public void OnlyLogOfPreviousRunIsKept()
    {
        File.WriteAllText(Path.Combine(_folder, "log.txt"), "previous");
        File.WriteAllText(Path.Combine(_folder, "log_old.txt"), "older");
        DebugHelper.instance.Init();
        Assert.Equal(["previous"], Lines("log_old.txt"));

        // If players have moved the log away, an older one mustn't take its place in their next bug report.
        File.Delete(Path.Combine(_folder, "log.txt"));
        // The constructor alone tidies the old file; nothing has to be written first.
        _ = new LogFile(_folder, "", default);
        Assert.False(File.Exists(Path.Combine(_folder, "log_old.txt")));
    }

    [Fact]
    public void WriteFailureIsLoggedOnceAndRetried()
    {
        DebugHelper.instance.Init();
        var file = Path.Combine(_folder, "log.txt");
        File.Delete(file);
        // A folder with the name of the log file makes writing fail. Five frames pass, but the
        // failure is reported once and the line is kept for a later try.
        Directory.CreateDirectory(file);
        Debug.Log("waits");
        Game.RunFrames(5);
        Assert.Single(Errors);

        Directory.Delete(file);
        Game.RunFrames();
        Assert.EndsWith("-[Log]waits", Lines()[^1]);
    }

    [Fact]
    public void LogSizeIsLimited()
    {
        var log = new LogFile(_folder, "", default);
        // About 100 MiB are offered, but the file must stay within 20 MiB and end with a notice
        // that it is full.
        for (var i = 0; i < 100; i++)
        {
            log.Add(new LogItem(new string('x', 1 << 20), "", LogType.Log, default));
            log.Write();
        }
        Assert.InRange(new FileInfo(log.Path).Length, 1 << 20, 20 << 20);
        Assert.Contains("full", Lines()[^1]);
    }
}
