namespace EngineApi;

/// <summary>
/// The times of the game. Within a physics step, time and deltaTime are those of the step. Points in time are doubles: after some days, a float
/// is too inexact for tenths of a second.
/// </summary>
public sealed class Time
{
    private static Clock Clock => Engine.current.clock;

    public static double time => Clock.inFixedStep ? Clock.fixedTime : Clock.time;
    /// <summary>Seconds since a scene last replaced all others.</summary>
    public static double timeSinceLevelLoad => Clock.time - Clock.sceneLoadedAt;
    public static float deltaTime => Clock.inFixedStep ? Clock.fixedDeltaTime : Clock.deltaTime;
    public static double fixedTime => Clock.fixedTime;
    public static double unscaledTime => Clock.unscaledTime;
    public static double fixedUnscaledTime => Clock.fixedUnscaledTime;
    public static float unscaledDeltaTime => Clock.inFixedStep ? fixedUnscaledDeltaTime : Clock.unscaledDeltaTime;
    public static float fixedUnscaledDeltaTime => Clock.timeScale > 0 ? Clock.fixedDeltaTime / Clock.timeScale : Clock.fixedDeltaTime;

    /// <summary>The position of this frame between the last two physics steps, 0 to 1.</summary>
    public static float blend => Clock.blend;

    public static float fixedDeltaTime
    {
        get => Clock.fixedDeltaTime;
        set => Clock.fixedDeltaTime = Math.Clamp(ValidateNumber(value), 0.001f, 1);
    }

    public static float maximumDeltaTime
    {
        get => Clock.maximumSteps * Clock.fixedDeltaTime;
        set => Clock.maximumSteps = Math.Max(1, (int)MathF.Round(value / Clock.fixedDeltaTime));
    }

    public static float smoothDeltaTime => Clock.smoothDeltaTime;

    /// <summary>The seconds of this frame in which the game didn't advance, because the frame took too long.</summary>
    public static float missedDeltaTime => Clock.missedSeconds;

    /// <summary>Has no effect; scripts can still set and read it.</summary>
    public static float maximumParticleDeltaTime
    {
        get => Clock.maximumParticleDeltaTime;
        set => Clock.maximumParticleDeltaTime = ValidateNumber(value);
    }

    /// <summary>The speed of the game: 1 is normal, 0 is paused.</summary>
    public static float timeScale
    {
        get => Clock.timeScale;
        set => Clock.timeScale = Math.Clamp(ValidateNumber(value), 0, 100);
    }

    public static int frameCount => Clock.frameCount;
    public static int renderedFrameCount => Clock.frameCount;

    /// <summary>Real seconds since the start, as of this frame.</summary>
    public static double realtimeSinceStartup => Clock.unscaledTime;

    /// <summary>When above 0, this many frames make up one second of the game, however long they took.</summary>
    public static int captureFramerate
    {
        get => Clock.captureFramerate;
        set => Clock.captureFramerate = Math.Max(0, value);
    }

    public static bool inFixedTimeStep => Clock.inFixedStep;

    // A single NaN from a script would stop the clock for good.
    private static float ValidateNumber(float value) => float.IsNaN(value) ? throw new ArgumentException("A time must be a number.") : value;
}
