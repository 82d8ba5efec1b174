namespace EngineApi;

/// <summary>
/// Decides how far the game advances with each frame. With vertical sync all frames are shown for equally long, however long one took to draw: the game
/// has to advance as evenly, or movements would stutter.
/// </summary>
internal sealed class FramePacer
{
    /// <summary>
    /// In seconds: just enough for screens with 48 frames a second. A computer that usually needs more time shows many frames twice, and steps of equal
    /// length wouldn't match that.
    /// </summary>
    private const float MaxSteadyFrameTime = 0.021f;

    /// <summary>In seconds: presenting a frame takes less than this, unless it has to wait for the screen.</summary>
    private const float MaxPresentTime = 0.001f;

    /// <summary>In seconds: a few long frames must not change the average much.</summary>
    private const float MaxCountedDeviation = 0.002f;

    private float _averageFrameTime = 1 / 60f;

    /// <summary>The seconds by which the game is behind.</summary>
    private float _lag;

    /// <summary>The share of recent frames that had to wait for the screen, 0 to 1.</summary>
    private float _syncedShare;

    /// <summary>Returns the seconds by which the game should advance in this frame.</summary>
    /// <param name="frameTime">The seconds since the last frame.</param>
    /// <param name="presentWait">How many of these were spent waiting for the screen.</param>
    public float GetTimeStep(float frameTime, double presentWait)
    {
        _syncedShare += ((presentWait > MaxPresentTime ? 1 : 0) - _syncedShare) * 0.01f;
        _averageFrameTime += Math.Clamp(frameTime - _averageFrameTime, -MaxCountedDeviation, MaxCountedDeviation) * 0.01f;
        var steadyTime = _syncedShare > 0.1f && _averageFrameTime < MaxSteadyFrameTime ? _averageFrameTime : frameTime;
        _lag += frameTime - steadyTime;
        // Only the lag beyond two frames is caught up at once. Catching up with all of it would cause repeated jumps while the frame rate is halved.
        var maxLag = 2 * _averageFrameTime;
        var excess = _lag - Math.Clamp(_lag, -maxLag, maxLag);
        // The rest is caught up gradually.
        var step = Math.Max(frameTime / 2, steadyTime + excess + (_lag - excess) * 0.03f);
        _lag -= step - steadyTime;
        return step;
    }
}
