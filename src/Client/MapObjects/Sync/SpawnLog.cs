using Client.Multiplayer;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// The objects that were added to the level since it began, each with the host's message that has created it. Players who join late get these messages for
/// whatever is still there.
/// </summary>
public sealed class SpawnLog(MultiPlayerMgr room) : ISnapshotPart
{
    private readonly List<(GameObject Target, Func<MsgStream> CreateMessage)> _all = [];

    /// <summary>How many of them the last snapshot has covered.</summary>
    private int _described;

    /// <summary>Handles such messages. Others can't be sent in this way.</summary>
    public static MessageRouter<MultiPlayerMgr> Router { get; } = new(reportsUnhandled: true);

    /// <param name="word">Creates the message as it would have to be sent now: the object may have moved.</param>
    public void Note<T>(GameObject thing, Func<T> word)
    {
        _all.RemoveAll(static birth => birth.Target == null);
        _all.Add((thing, () => BattleMessage.Pack(word())));
    }

    public void Clear() => _all.Clear();

    /// <summary>Removes the objects at once, since the next ones get the same ids.</summary>
    public void TakeAway()
    {
        _all.ForEach(static birth => Object.DestroyImmediate(birth.Target));
        Clear();
    }

    /// <summary>Sends what didn't fit into the snapshot, right after it.</summary>
    public void SendRemaining()
    {
        while (_described < _all.Count)
        {
            using var words = new MMStream();
            WriteTo(words);
            IBattleConnection.Live.Send(new AdditionalSpawns(words.Written.ToArray()));
        }
    }

    public void ReadRemaining(AdditionalSpawns more)
    {
        using var words = new MMStream(more.Records, more.Records.Length);
        ReadFrom(words);
    }

    void ISnapshotPart.WriteTo(MMStream to)
    {
        _described = 0;
        WriteTo(to);
    }

    void ISnapshotPart.ReadFrom(MMStream from)
    {
        room.LateJoin.WhenLoaded(_ => TakeAway());
        ReadFrom(from);
    }

    /// <summary>Writes as many messages as fit.</summary>
    private void WriteTo(MMStream to)
    {
        for (var isFull = false; _described < _all.Count && !isFull; _described += isFull ? 0 : 1)
        {
            var (thing, word) = _all[_described];
            if (thing == null)
            {
                continue;
            }
            var message = word();
            isFull = to.Length + message.Bytes.Length >= Statistics.MaxLength;
            if (!isFull)
            {
                to.WriteByte((byte)message.Bytes.Length);
                to.WriteBytes(message.Bytes.ToArray());
            }
            MsgStreamPool.DeAlloc(message);
        }
    }

    private void ReadFrom(MMStream from)
    {
        while (from.ReadByte() is > 0 and var length && from.ReadBytes(length) is { } word)
        {
            room.LateJoin.WhenLoaded(_ =>
            {
                var message = MsgStream.Create(word, length);
                Router.Route(room, message);
                MsgStreamPool.DeAlloc(message);
            });
        }
    }
}
