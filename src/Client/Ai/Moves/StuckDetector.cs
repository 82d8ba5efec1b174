namespace Client.Ai;

/// <summary>Notices when a bot pushes to a side and gets no further.</summary>
public sealed class StuckDetector
{
    private const float MinDistance = 0.3f;
    private const float StuckTimeout = 0.4f;

    private float _lastPosition;
    private double _lastProgressTime;

    /// <param name="stick">Where the bot wants to go; 0 for nowhere.</param>
    public bool IsStuck(float z, int stick)
    {
        if (stick == 0 || Math.Abs(z - _lastPosition) > MinDistance)
        {
            (_lastPosition, _lastProgressTime) = (z, Time.time);
        }
        return Time.time - _lastProgressTime > StuckTimeout;
    }
}
