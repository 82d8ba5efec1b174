namespace EngineApi;

/// <summary>Runs a game without a window, one frame at a time: the same steps always give the same result. For tests and tools.</summary>
public sealed class HeadlessHost : IDisposable
{
    public const float FrameLength = 1 / 60f;

    private readonly string _dataPathBefore = Application.persistentDataPath;
    private readonly string? _ownFolder;

    /// <summary>Unless another folder is given, the player's files are in a new one that is deleted with the host.</summary>
    public HeadlessHost(int seed = 1, string? dataPath = null)
    {
        Debug.Reset();
        Application.persistentDataPath = dataPath ?? (_ownFolder = Directory.CreateTempSubdirectory("headless-").FullName);
        engine = new Engine(seed);
        EngineSetup.AddModules(engine);
    }

    public Engine engine { get; }

    /// <summary>Use it to press keys and move the mouse, which takes effect in the next frame.</summary>
    public InputModule input => engine.Get<InputModule>();

    /// <summary>Advances the clocks as if the game had already run for a number of days.</summary>
    public void AdvanceClock(float days) => engine.clock.Advance(days * 86400.0);

    /// <summary>Runs a number of frames of a given length.</summary>
    public void RunFrames(int frames = 1, float secondsPerFrame = FrameLength)
    {
        for (var i = 0; i < frames; i++)
        {
            engine.RunFrame(secondsPerFrame);
        }
    }

    /// <summary>Runs the frames of a number of seconds, whatever the speed of the game.</summary>
    public void Run(float seconds) => RunFrames((int)MathF.Ceiling(seconds / FrameLength - 0.001f));

    /// <summary>Replaces all scenes with another one; when it returns, the Awake hooks of its objects have run.</summary>
    public void Load(string scene)
    {
        SceneManager.LoadScene(scene);
        RunFrames();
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
