namespace Client.Player;

/// <content>The last part of the fighter's way, which others hadn't seen yet when they did what is reported now.</content>
public sealed partial class SyncablePlayer
{
    /// <summary>Physics steps, for twice the longest lag that counts.</summary>
    private const int LongestWay = 15;

    private readonly Vector3[] _way = new Vector3[LongestWay];
    private int _next;

    /// <summary>How far the fighter has moved since the position that the sender of a message arriving now has seen.</summary>
    internal Vector3 Unseen
    {
        get
        {
            var steps = Math.Clamp((int)MathF.Round((2 * LagOfOthers - Lag) / Time.fixedDeltaTime), 1, LongestWay);
            return _fighter.hipRig.position - _way[(_next + LongestWay - steps) % LongestWay];
        }
    }

    private void NoteWay()
    {
        _way[_next] = _fighter.hipRig.position;
        _next = (_next + 1) % LongestWay;
    }
}
