namespace Client.Ai;

/// <summary>Notices when a bot pushes to a side and gets no further.</summary>
public sealed class StuckDetector
{
    private const float LeastWay = 0.3f;
    private const float Patience = 0.4f;

    private float _place;
    private double _since;

    /// <param name="stick">Where the bot wants to go; 0 for nowhere.</param>
    public bool Holds(float z, int stick)
    {
        if (stick == 0 || Math.Abs(z - _place) > LeastWay)
        {
            (_place, _since) = (z, Time.time);
        }
        return Time.time - _since > Patience;
    }
}
