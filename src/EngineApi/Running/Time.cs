namespace EngineApi;

/// <summary>What time it is in the game. Within a physics step, time and deltaTime are those of the step.</summary>
public sealed class Time
{
    private static Clock clock => Engine.current.clock;

    public static float time => (float)preciseTime;
    public static float timeSinceLevelLoad => (float)(clock.time - clock.levelStart);
    public static float deltaTime => clock.inFixedStep ? clock.fixedDeltaTime : clock.deltaTime;
    public static float fixedTime => (float)clock.fixedTime;
    public static float unscaledTime => (float)clock.unscaledTime;
    public static float fixedUnscaledTime => (float)clock.fixedUnscaledTime;
    public static float unscaledDeltaTime => clock.inFixedStep ? fixedUnscaledDeltaTime : clock.unscaledDeltaTime;
    public static float fixedUnscaledDeltaTime => clock.timeScale > 0 ? clock.fixedDeltaTime / clock.timeScale : clock.fixedDeltaTime;

    public static float fixedDeltaTime
    {
        get => clock.fixedDeltaTime;
        set => clock.fixedDeltaTime = Math.Clamp(Checked(value), 0.001f, 1);
    }

    public static float maximumDeltaTime
    {
        get => clock.maximumSteps * clock.fixedDeltaTime;
        set => clock.maximumSteps = Math.Max(1, (int)MathF.Round(value / clock.fixedDeltaTime));
    }

    public static float smoothDeltaTime => clock.smoothDeltaTime;

    public static float maximumParticleDeltaTime
    {
        get => clock.maximumParticleDeltaTime;
        set => clock.maximumParticleDeltaTime = Checked(value);
    }

    /// <summary>How fast the game runs: 1 is normal, 0 stands still.</summary>
    public static float timeScale
    {
        get => clock.timeScale;
        set => clock.timeScale = Math.Clamp(Checked(value), 0, 100);
    }

    public static int frameCount => clock.frameCount;
    public static int renderedFrameCount => clock.frameCount;

    /// <summary>Real seconds since the start, as of this frame.</summary>
    public static float realtimeSinceStartup => (float)clock.unscaledTime;

    /// <summary>When above 0, every frame counts as 1/n seconds, however long it took.</summary>
    public static int captureFramerate
    {
        get => clock.captureFramerate;
        set => clock.captureFramerate = Math.Max(0, value);
    }

    public static bool inFixedTimeStep => clock.inFixedStep;

    /// <summary>Scaled time without the coarseness of a float; for deadlines.</summary>
    public static double preciseTime => clock.inFixedStep ? clock.fixedTime : clock.time;

    /// <summary>Real time without the coarseness of a float.</summary>
    public static double preciseUnscaledTime => clock.unscaledTime;

    // One such number from a script would stop the clock for good.
    private static float Checked(float value) => float.IsNaN(value) ? throw new ArgumentException("A time must be a number.") : value;
}
