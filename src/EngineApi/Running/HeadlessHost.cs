namespace EngineApi;

/// <summary>A game without a window, moved on by hand: the same steps give the same result every time. For tests and tools.</summary>
public sealed class HeadlessHost : IDisposable
{
    public const float FrameLength = 1 / 60f;

    private readonly string _dataPathBefore = Application.persistentDataPath;
    private readonly string? _ownFolder;

    /// <summary>The player's files are in a fresh folder that goes away with the host, unless another is given.</summary>
    public HeadlessHost(int seed = 1, string? dataPath = null)
    {
        Debug.Reset();
        Application.persistentDataPath = dataPath ?? (_ownFolder = Directory.CreateTempSubdirectory("headless-").FullName);
        engine = new Engine(seed);
        EngineSetup.AddModules(engine);
    }

    public Engine engine { get; }

    /// <summary>Press keys and move the mouse here; it takes effect in the next frame.</summary>
    public InputModule input => engine.Get<InputModule>();

    /// <summary>As if the game had run for so many days already.</summary>
    public void Age(float days) => engine.clock.Skip(days * 86400.0);

    /// <summary>Runs so many frames of a given length.</summary>
    public void Step(int frames = 1, float seconds = FrameLength)
    {
        for (var i = 0; i < frames; i++)
        {
            engine.Frame(seconds);
        }
    }

    /// <summary>Runs for so many seconds of game time.</summary>
    public void Run(float seconds) => Step((int)MathF.Ceiling(seconds / FrameLength - 0.001f));

    /// <summary>Loads a scene in place of all others; its objects have had their creation hooks afterwards.</summary>
    public void Load(string scene)
    {
        SceneManager.LoadScene(scene);
        Step();
    }

    public void Dispose()
    {
        engine.Dispose();
        Application.persistentDataPath = _dataPathBefore;
        Screen.SetSize(1136, 640);
        if (_ownFolder is not null && Directory.Exists(_ownFolder))
        {
            Directory.Delete(_ownFolder, true);
        }
    }
}
