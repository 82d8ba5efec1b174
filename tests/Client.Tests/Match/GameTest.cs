using Client.App;

namespace Client.Tests.Match;

/// <summary>Plays scenes of the real game without a window.</summary>
public abstract class GameTest : IDisposable
{
    protected GameTest()
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        ComponentTypes.Register(typeof(Startup).Assembly);
    }

    protected HeadlessHost Host { get; } = new();

    public void Dispose()
    {
        Host.Dispose();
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
}
