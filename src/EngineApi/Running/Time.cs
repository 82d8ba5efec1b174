namespace EngineApi;

/// <summary>
/// What time it is in the game. Within a physics step, time and deltaTime are those of the step. Points in time are doubles: after some days a float
/// knows no tenths of a second any more.
/// </summary>
public sealed class Time
{
    private static Clock Clock => Engine.current.clock;

    public static double time => Clock.inFixedStep ? Clock.fixedTime : Clock.time;
    public static double timeSinceLevelLoad => Clock.time - Clock.levelStart;
    public static float deltaTime => Clock.inFixedStep ? Clock.fixedDeltaTime : Clock.deltaTime;
    public static double fixedTime => Clock.fixedTime;
    public static double unscaledTime => Clock.unscaledTime;
    public static double fixedUnscaledTime => Clock.fixedUnscaledTime;
    public static float unscaledDeltaTime => Clock.inFixedStep ? fixedUnscaledDeltaTime : Clock.unscaledDeltaTime;
    public static float fixedUnscaledDeltaTime => Clock.timeScale > 0 ? Clock.fixedDeltaTime / Clock.timeScale : Clock.fixedDeltaTime;

    /// <summary>How far this frame's picture is between the last two physics steps, 0 to 1.</summary>
    public static float blend => Clock.blend;

    public static float fixedDeltaTime
    {
        get => Clock.fixedDeltaTime;
        set => Clock.fixedDeltaTime = Math.Clamp(Checked(value), 0.001f, 1);
    }

    public static float maximumDeltaTime
    {
        get => Clock.maximumSteps * Clock.fixedDeltaTime;
        set => Clock.maximumSteps = Math.Max(1, (int)MathF.Round(value / Clock.fixedDeltaTime));
    }

    public static float smoothDeltaTime => Clock.smoothDeltaTime;

    /// <summary>The seconds of this frame in which the game stood still, since the frame took too long.</summary>
    public static float missedDeltaTime => Clock.missed;

    public static float maximumParticleDeltaTime
    {
        get => Clock.maximumParticleDeltaTime;
        set => Clock.maximumParticleDeltaTime = Checked(value);
    }

    /// <summary>How fast the game runs: 1 is normal, 0 stands still.</summary>
    public static float timeScale
    {
        get => Clock.timeScale;
        set => Clock.timeScale = Math.Clamp(Checked(value), 0, 100);
    }

    public static int frameCount => Clock.frameCount;
    public static int renderedFrameCount => Clock.frameCount;

    /// <summary>Real seconds since the start, as of this frame.</summary>
    public static double realtimeSinceStartup => Clock.unscaledTime;

    /// <summary>When above 0, every frame counts as 1/n seconds, however long it took.</summary>
    public static int captureFramerate
    {
        get => Clock.captureFramerate;
        set => Clock.captureFramerate = Math.Max(0, value);
    }

    public static bool inFixedTimeStep => Clock.inFixedStep;

    // One such number from a script would stop the clock for good.
    private static float Checked(float value) => float.IsNaN(value) ? throw new ArgumentException("A time must be a number.") : value;
}
