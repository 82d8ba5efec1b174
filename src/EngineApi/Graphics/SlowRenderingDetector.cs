namespace EngineApi;

/// <summary>Distinguishes a computer that renders too slowly from one that is only busy for a moment.</summary>
internal sealed class SlowRenderingDetector
{
    /// <summary>Some screens show only 30 frames a second, which counts as fast enough.</summary>
    private const float SlowFrameSeconds = 0.036f;

    /// <summary>At least 3.6 seconds of slow frames.</summary>
    private const int MaxSlowFrames = 100;

    private int _slowFrames;

    /// <summary>Records the duration of a frame. True once too many were slow; the count then starts again.</summary>
    public bool RecordFrame(float seconds)
    {
        _slowFrames = seconds > SlowFrameSeconds ? _slowFrames + 1 : Math.Max(0, _slowFrames - 2);
        if (_slowFrames < MaxSlowFrames)
        {
            return false;
        }
        _slowFrames = 0;
        return true;
    }
}
