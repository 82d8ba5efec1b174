using System.Net;

namespace Server;

/// <summary>
/// Rooms for the players of this process, without sockets or threads: the owner calls <see cref="Update"/>, by a clock of its own. So a game played alone
/// follows the same rules as one with friends, but starts at once, can be paused, and can be simulated faster than real time.
/// </summary>
public sealed class InProcessRooms(ServerOptions options)
{
    private readonly List<ConnectionEvent> _connectionEvents = [];

    public BattleRooms Rooms { get; } = new(options);

    public InProcessConnection Connect() => new(this, options.Clock);

    /// <summary>Handles all messages since the last call, and everything that depends on time.</summary>
    public void Update()
    {
        Rooms.Update(_connectionEvents, isTick: true);
        _connectionEvents.Clear();
    }

    internal void Add(PlayerConnection connection, Payload? message) => _connectionEvents.Add(new ConnectionEvent(connection, message));
}

/// <summary>A player's connection to <see cref="InProcessRooms"/>.</summary>
public sealed class InProcessConnection : IPlayerStream
{
    private readonly InProcessRooms _rooms;
    private readonly PlayerConnection _connection;
    private readonly Queue<MsgStream> _received = new();

    internal InProcessConnection(InProcessRooms rooms, TimeProvider clock) => (_rooms, _connection) = (rooms, new PlayerConnection(this, null, clock));

    public bool IsOpen { get; private set; } = true;

    IPAddress IPlayerStream.Address => IPAddress.Loopback;

    IPAddress IPlayerStream.LocalAddress => IPAddress.Loopback;

    public long TotalQueuedBytes { get; private set; }

    /// <summary>There is no network that could delay anything.</summary>
    long IPlayerStream.DeliveredBytes => TotalQueuedBytes;

    /// <summary>Sends a message to the room. The bytes are copied.</summary>
    public void SendToRoom(ReadOnlySpan<byte> message)
    {
        if (IsOpen)
        {
            _rooms.Add(_connection, Copy(message));
        }
    }

    /// <summary>The oldest message from the room; null if there is none. The caller has to return it to its pool.</summary>
    public MsgStream? Receive() => _received.TryDequeue(out var message) ? message : null;

    public void Close(string reason)
    {
        if (IsOpen)
        {
            IsOpen = false;
            WireLog.InfoThrottled($"In-process connection closed: {reason}.");
            _rooms.Add(_connection, null);
        }
    }

    void IPlayerStream.Send(ReadOnlySpan<byte> message)
    {
        TotalQueuedBytes += message.Length;
        var copy = Copy(message);
        _received.Enqueue(MsgStream.Create(copy.Bytes, copy.Length, ownsBuffer: true));
    }

    private static Payload Copy(ReadOnlySpan<byte> message)
    {
        var copy = new Payload(MemoryPool.Alloc(message.Length)!, message.Length);
        message.CopyTo(copy.Span);
        return copy;
    }
}
