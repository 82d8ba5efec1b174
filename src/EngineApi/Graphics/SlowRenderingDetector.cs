namespace EngineApi;

/// <summary>Tells a machine that draws too slowly from one that is only busy for a moment.</summary>
internal sealed class SlowRenderingDetector
{
    /// <summary>In seconds. Some screens show only 30 frames a second, which counts as fast enough.</summary>
    private const float Slow = 0.036f;

    /// <summary>The slow frames of about four seconds.</summary>
    private const int Many = 100;

    private int _slow;

    public bool IsTooSlow(float seconds)
    {
        _slow = seconds > Slow ? _slow + 1 : Math.Max(0, _slow - 2);
        if (_slow < Many)
        {
            return false;
        }
        _slow = 0;
        return true;
    }
}
