namespace Client.Player;

/// <content>The fighter's last positions. When remote players acted, they hadn't seen the latest ones yet.</content>
public sealed partial class SyncablePlayer
{
    /// <summary>The number of physics steps during twice the longest lag that is compensated.</summary>
    private const int HistoryLength = 15;

    private readonly Vector3[] _positionHistory = new Vector3[HistoryLength];
    private int _nextHistoryIndex;

    /// <summary>How far the fighter has moved from the position that the sender of a message saw, if the message arrives now.</summary>
    internal Vector3 UnseenMovement
    {
        get
        {
            // The sender saw the fighter where it was two lags ago. A copy moves one lag late here, so it was there only one lag ago.
            // For own fighters, Lag is 0.
            var steps = Math.Clamp((int)MathF.Round((2 * RemoteLag - Lag) / Time.fixedDeltaTime), 1, HistoryLength);
            return _fighter.hipRig.position - _positionHistory[(_nextHistoryIndex + HistoryLength - steps) % HistoryLength];
        }
    }

    private void RecordPosition()
    {
        _positionHistory[_nextHistoryIndex] = _fighter.hipRig.position;
        _nextHistoryIndex = (_nextHistoryIndex + 1) % HistoryLength;
    }
}
