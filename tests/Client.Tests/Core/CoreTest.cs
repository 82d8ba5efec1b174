namespace Client.Tests.Core;

/// <summary>A running engine without a window, and the errors that were logged.</summary>
public abstract class CoreTest : IDisposable
{
    protected HeadlessHost Host { get; } = new();

    protected List<string> Errors { get; } = [];

    protected CoreTest()
    {
        Debug.logMessageReceived += (message, _, type) =>
        {
            if (type is LogType.Error or LogType.Exception)
            {
                Errors.Add(message);
            }
        };
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        // Some tests count in quarters of a second.
        Time.maximumDeltaTime = 1;
    }

    public virtual void Dispose() => Host.Dispose();
}
