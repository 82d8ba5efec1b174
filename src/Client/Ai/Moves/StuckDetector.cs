namespace Client.Ai;

/// <summary>Detects when a bot pushes to a side without moving.</summary>
public sealed class StuckDetector
{
    private const float MinDistance = 0.3f;
    private const float StuckTimeout = 0.4f;

    private float _lastProgressPosition;
    private double _lastProgressTime;

    /// <summary>Called once per frame.</summary>
    /// <param name="moveDirection">The direction in which the bot wants to move: -1 or 1; 0 if it wants to stay.</param>
    public bool IsStuck(float z, int moveDirection)
    {
        if (moveDirection == 0 || Math.Abs(z - _lastProgressPosition) > MinDistance)
        {
            (_lastProgressPosition, _lastProgressTime) = (z, Time.time);
        }
        return Time.time - _lastProgressTime > StuckTimeout;
    }
}
