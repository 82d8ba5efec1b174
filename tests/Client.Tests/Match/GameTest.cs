using Client.App;

namespace Client.Tests.Match;

/// <summary>Plays scenes of the real game without a window.</summary>
public abstract class GameTest : IDisposable
{
    protected GameTest()
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        Startup.Register();
        Debug.logMessageReceived += Note;
    }

    /// <summary>What went wrong so far.</summary>
    protected List<string> Errors { get; } = [];

    protected HeadlessHost Host { get; } = new();

    public void Dispose()
    {
        Host.Dispose();
        Debug.logMessageReceived -= Note;
        GC.SuppressFinalize(this);
    }

    /// <summary>Runs on until something is true, at most for so many seconds.</summary>
    protected void Until(Func<bool> isTrue, float seconds = 10)
    {
        for (var time = 0f; time < seconds && !isTrue(); time += HeadlessHost.FrameLength)
        {
            Host.Step();
        }
        Assert.True(isTrue());
    }

    private void Note(string message, string trace, LogType type)
    {
        if (type is not (LogType.Log or LogType.Warning))
        {
            Errors.Add(message + trace);
        }
    }
}
