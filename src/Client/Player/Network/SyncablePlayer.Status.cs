using Client.Links;
using Client.Net;
using Wire.Battle;

namespace Client.Player;

/// <content>The status stream: one machine runs the fighter and tells what they do, and the others let their copies do the same.</content>
public sealed partial class SyncablePlayer
{
    internal const MotivationStatus Jumps = MotivationStatus.TerrainJump | MotivationStatus.VerticalTerrainJump;
    internal const MotivationStatus Ways = MotivationStatus.GoLSide | MotivationStatus.GoRSide;

    /// <summary>From a jump to the same one told again.</summary>
    internal const int AgainBits = 2;

    /// <summary>Seconds that a status takes even on the best line: it waits to be sent, and then for the next frame.</summary>
    private const float ShortestLag = 0.02f;
    private const float LongestLag = 0.15f;

    private StatusSender _sender = null!;
    private StatusFollower _follower = null!;

    /// <summary>
    /// So many seconds later than on their own machines others do everything here. Their lines aren't known, so they count as fast as this one.
    /// </summary>
    internal static float LagOfOthers => Math.Min(ShortestLag + (BattleServer.ins?.Ping2 ?? 0) / 1000f, LongestLag);

    internal float Lag => _fighter.IsRunHere ? 0 : LagOfOthers;

    internal Vector3 Mean
    {
        get
        {
            var sum = Vector3.zero;
            foreach (var body in _allRigidbody)
            {
                sum += body.position;
            }
            return sum / _allRigidbody.Length;
        }
    }

    private bool IsSentFromHere => _fighter.IsLocal || _fighter.IsAI && IBattleLink.Live.IsHost;

    /// <summary>The fighter is put somewhere else now.</summary>
    public void ResetPosition() => _follower.LeavePlace();

    /// <summary>Lets go of the last movements and the last place from the network.</summary>
    public void SetActive(bool act)
    {
        if (!act)
        {
            _follower.Rest();
        }
    }

    /// <summary>The machine that runs the fighter has sent news of them.</summary>
    public void SyncNewPlayerStstus(in PlayerStatus status)
    {
        if (!IsSentFromHere)
        {
            _follower.Hear(status);
        }
    }

    protected override void LateUpdate()
    {
        if (IBattleLink.Live.IsNetwork && IsSentFromHere)
        {
            _sender.EndFrame();
        }
    }

    protected override void FixedUpdate()
    {
        _sender.NoteStep();
        NoteWay();
        if (IBattleLink.Live.IsNetwork && !IsSentFromHere && !_fighter.hipRig.isKinematic)
        {
            _follower.Step();
        }
    }
}
