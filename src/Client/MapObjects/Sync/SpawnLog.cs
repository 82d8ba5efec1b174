using Client.Multiplayer;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// The pieces and snakes that were added to the level since it began, each with the host's message that creates it. Players who join late get these
/// messages for those that still exist.
/// </summary>
public sealed class SpawnLog(MultiPlayerMgr manager) : ISnapshotPart
{
    private readonly List<(GameObject Target, Func<MsgStream> CreateMessage)> _spawned = [];

    /// <summary>How many of the objects are in the last snapshot and the messages after it.</summary>
    private int _sentCount;

    /// <summary>Handles the recorded messages. Other types of messages can't be sent this way.</summary>
    public static MessageRouter<MultiPlayerMgr> ReplayRouter { get; } = new(reportsUnhandled: true);

    /// <param name="content">Called for each snapshot, so that the message can contain the object's current position.</param>
    public void Record<T>(GameObject obj, Func<T> content)
    {
        _spawned.RemoveAll(static entry => entry.Target == null);
        _spawned.Add((obj, () => BattleMessage.Pack(content())));
    }

    public void Clear() => _spawned.Clear();

    /// <summary>Destroys the objects immediately, not at the end of the frame: the next ones get the same ids.</summary>
    public void DestroyAll()
    {
        _spawned.ForEach(static entry => Object.DestroyImmediate(entry.Target));
        Clear();
    }

    /// <summary>Sends the messages that didn't fit into the snapshot, right after it.</summary>
    public void SendAdditional()
    {
        while (_sentCount < _spawned.Count)
        {
            using var stream = new MMStream();
            WriteMessages(stream);
            IBattleConnection.Live.Send(new AdditionalSpawns(stream.Written.ToArray()));
        }
    }

    public void ReadAdditional(AdditionalSpawns spawns)
    {
        using var stream = new MMStream(spawns.Records, spawns.Records.Length);
        ReadFrom(stream);
    }

    void ISnapshotPart.WriteTo(MMStream to)
    {
        _sentCount = 0;
        WriteMessages(to);
    }

    void ISnapshotPart.ReadFrom(MMStream from)
    {
        manager.LateJoin.RunWhenLoaded(_ => DestroyAll());
        ReadFrom(from);
    }

    /// <summary>Writes as many messages as fit.</summary>
    private void WriteMessages(MMStream to)
    {
        for (var isFull = false; _sentCount < _spawned.Count && !isFull; _sentCount += isFull ? 0 : 1)
        {
            var (obj, createMessage) = _spawned[_sentCount];
            if (obj == null)
            {
                continue;
            }
            var message = createMessage();
            isFull = to.Length + message.Bytes.Length >= HostSnapshot.MaxLength;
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
        while (from.ReadByte() is > 0 and var length && from.ReadBytes(length) is { } content)
        {
            manager.LateJoin.RunWhenLoaded(_ =>
            {
                var message = MsgStream.Create(content, length);
                ReplayRouter.Route(manager, message);
                MsgStreamPool.DeAlloc(message);
            });
        }
    }
}
