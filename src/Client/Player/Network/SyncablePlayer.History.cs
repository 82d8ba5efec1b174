namespace Client.Player;

/// <content>The last part of the fighter's way, which others hadn't seen yet when they did what is reported now.</content>
public sealed partial class SyncablePlayer
{
    /// <summary>Physics steps, for twice the longest lag that counts.</summary>
    private const int HistoryLength = 15;

    private readonly Vector3[] _positionHistory = new Vector3[HistoryLength];
    private int _nextHistoryIndex;

    /// <summary>How far the fighter has moved since the position that the sender of a message arriving now has seen.</summary>
    internal Vector3 UnseenMovement
    {
        get
        {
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
