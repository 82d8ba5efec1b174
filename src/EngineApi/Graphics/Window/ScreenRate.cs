namespace EngineApi;

/// <summary>
/// Chooses the frame rate for a screen that shows more than <see cref="MinRate"/> frames a second: the screen's own or, on a slow computer, a half or a
/// third of it. If frames were late again and again, movements would stutter.
/// </summary>
internal sealed class ScreenRate(int refreshRate)
{
    public const int MinRate = 60;

    /// <summary>In frames. Any longer frame has missed a refresh of the screen.</summary>
    private const float MaxFrameLength = 1.4f;

    /// <summary>Ten frames in time make up for a late one: a few late ones are better than half the rate.</summary>
    private const float RecoveryPerFrame = 0.1f;

    /// <summary>In late frames. The rate doesn't rise again by itself: changing back and forth would be worse.</summary>
    private const float MaxLateness = 100;

    private int _divisor = 1;
    private float _lateness;

    public int refreshRate { get; } = refreshRate;

    /// <summary>Not rounded: with 82 frames a second on a screen with 165, each second one would be shown for longer.</summary>
    public float rate => Math.Max(MinRate, (float)refreshRate / _divisor);

    /// <summary>Records the time since the last frame.</summary>
    public void RecordFrame(float seconds)
    {
        _lateness = seconds * rate > MaxFrameLength ? _lateness + 1 : Math.Max(0, _lateness - RecoveryPerFrame);
        if (_lateness > MaxLateness)
        {
            (_divisor, _lateness) = (_divisor + 1, 0);
        }
    }
}
