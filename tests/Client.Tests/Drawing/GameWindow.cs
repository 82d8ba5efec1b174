using Client.App;

namespace Client.Tests.Drawing;

/// <summary>The game in a real window. It takes a moment to open, so all tests of a class share it.</summary>
public sealed class GameWindow : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("window-").FullName;
    private readonly WindowHost _host;

    public GameWindow()
    {
        (Application.systemLanguage, Application.persistentDataPath) = ("English", _folder);
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        Startup.ConnectParts();
        Debug.logMessageReceived += RecordError;
        _host = new WindowHost(new WindowOptions { width = 1136, height = 640, verticalSync = false });
        AudioListener.volume = 0;
        // However slowly the computer draws, little happens between two pictures.
        Time.captureFramerate = 60;
    }

    /// <summary>All errors logged so far, also those of shaders that don't compile.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>Loads a scene, and runs it until a condition is true. Images are decoded on other threads, so this has no limit in game time.</summary>
    public void Load(string scene, Func<bool> isReady)
    {
        SceneManager.LoadScene(scene);
        Run(0.1f);
        for (var since = System.Diagnostics.Stopwatch.StartNew(); !isReady() && since.Elapsed.TotalSeconds < 60;)
        {
            Run(0.1f);
        }
        Assert.True(isReady());
    }

    /// <summary>Runs the game without drawing, as fast as it can.</summary>
    public void Run(float seconds)
    {
        for (var time = 0f; time < seconds; time += HeadlessHost.FrameLength)
        {
            _host.engine.RunFrame(HeadlessHost.FrameLength);
        }
    }

    public Picture Draw()
    {
        Assert.True(_host.RunFrame());
        // Without the focus, the window doesn't draw each frame.
        _host.engine.DrawModules();
        return new Picture(Gl.ReadPixels(0, 0, 0, Screen.width, Screen.height));
    }

    public void Dispose()
    {
        Debug.logMessageReceived -= RecordError;
        _host.Dispose();
        Directory.Delete(_folder, true);
    }

    private void RecordError(string message, string trace, LogType type)
    {
        if (type is not (LogType.Log or LogType.Warning))
        {
            Errors.Add(message);
        }
    }
}
