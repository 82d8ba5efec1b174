namespace EngineApi;

/// <summary>The game's time. It doesn't run by itself: <see cref="BeginFrame"/> and <see cref="Advance"/> advance it.</summary>
internal sealed class Clock
{
    /// <summary>The maximum number of seconds by which the game advances in one frame on a slow computer.</summary>
    public const float MaxFrameSeconds = 0.25f;

    private double _unsimulatedSeconds;

    public double time { get; private set; }
    public double unscaledTime { get; private set; }

    /// <summary>Real time that stands still while a frame hangs. It continues while the game is paused.</summary>
    public double shownTime { get; private set; }

    public double fixedTime { get; private set; }
    public double fixedUnscaledTime { get; private set; }
    public double sceneLoadedAt { get; set; }
    public float deltaTime { get; private set; }
    public float unscaledDeltaTime { get; private set; }
    public float smoothDeltaTime { get; private set; }

    /// <summary>The seconds of this frame by which the game didn't advance, because the frame took too long.</summary>
    public float missedSeconds { get; private set; }

    public float fixedDeltaTime { get; set; } = 0.02f;
    public float maximumParticleDeltaTime { get; set; } = 0.03f;
    public int maximumSteps { get; set; } = 5;
    public float timeScale { get; set; } = 1;
    public int frameCount { get; private set; }
    public int captureFramerate { get; set; }
    public bool inFixedStep { get; private set; }

    /// <summary>The position of this frame between the last two physics steps, 0 to 1.</summary>
    public float blend => (float)Math.Clamp(_unsimulatedSeconds / fixedDeltaTime, 0, 1);

    public void BeginFrame(float seconds)
    {
        if (captureFramerate > 0)
        {
            seconds = 1f / captureFramerate;
        }
        // A long pause (a debugger, a slow disk) must not become one giant frame. But if every frame takes long, the computer just renders slowly: the game
        // has to advance, or other players would wait for it.
        var maxSeconds = Math.Max(maximumSteps * fixedDeltaTime, Math.Min(unscaledDeltaTime, MaxFrameSeconds));
        missedSeconds = Math.Max(0, seconds - maxSeconds);
        unscaledDeltaTime = seconds;
        var shownSeconds = Math.Min(seconds, maxSeconds);
        deltaTime = shownSeconds * timeScale;
        smoothDeltaTime = frameCount == 0 ? deltaTime : smoothDeltaTime + (deltaTime - smoothDeltaTime) * 0.2f;
        unscaledTime += seconds;
        shownTime += shownSeconds;
        time += deltaTime;
        _unsimulatedSeconds += deltaTime;
        frameCount++;
    }

    /// <summary>True while a physics step is due; begins it.</summary>
    public bool TryBeginStep()
    {
        // If frames are exactly as long as steps, rounding errors must not cause frames with none or two.
        if (_unsimulatedSeconds < fixedDeltaTime - 1e-6)
        {
            return false;
        }
        _unsimulatedSeconds = Math.Max(0, _unsimulatedSeconds - fixedDeltaTime);
        fixedTime += fixedDeltaTime;
        fixedUnscaledTime = unscaledTime;
        inFixedStep = true;
        return true;
    }

    public void EndStep() => inFixedStep = false;

    /// <summary>Advances all times except <see cref="shownTime"/>, without running any frames.</summary>
    public void Advance(double seconds)
    {
        time += seconds;
        unscaledTime += seconds;
        fixedTime += seconds;
        fixedUnscaledTime += seconds;
    }
}
