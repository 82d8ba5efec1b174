using System.Net;

namespace Server;

/// <summary>
/// Rooms for the players of this process, without sockets and threads: the owner lets them work, by a clock of its own. So a game alone follows the
/// same rules as one with friends, starts at once, can be paused and played faster than it would be watched.
/// </summary>
public sealed class PrivateRooms(ServerOptions options)
{
    private readonly List<Arrival> _arrivals = [];

    public BattleRooms Rooms { get; } = new(options);

    public PrivateLink Connect() => new(this, options.Clock);

    /// <summary>Deals with all that was said since, and with what is due.</summary>
    public void Work()
    {
        Rooms.Work(_arrivals, isTick: true);
        _arrivals.Clear();
    }

    internal void Add(PlayerLink link, Payload? message) => _arrivals.Add(new Arrival(link, message));
}

/// <summary>A player's way into <see cref="PrivateRooms"/>.</summary>
public sealed class PrivateLink : IPlayerStream
{
    private readonly PrivateRooms _rooms;
    private readonly PlayerLink _link;
    private readonly Queue<MsgStream> _heard = new();

    internal PrivateLink(PrivateRooms rooms, TimeProvider clock) => (_rooms, _link) = (rooms, new PlayerLink(this, null, clock));

    public bool IsOpen { get; private set; } = true;

    IPAddress IPlayerStream.Address => IPAddress.Loopback;

    IPAddress IPlayerStream.OwnAddress => IPAddress.Loopback;

    public long Given { get; private set; }

    /// <summary>There is no line that could be slow.</summary>
    long IPlayerStream.Taken => Given;

    /// <summary>To the room. The bytes are copied.</summary>
    public void Say(ReadOnlySpan<byte> message)
    {
        if (IsOpen)
        {
            _rooms.Add(_link, Copy(message));
        }
    }

    /// <summary>The oldest message from the room, the caller's to give back.</summary>
    public MsgStream? Hear() => _heard.TryDequeue(out var message) ? message : null;

    public void Close(string why)
    {
        if (IsOpen)
        {
            IsOpen = false;
            WireLog.Note($"A private link has ended: {why}.");
            _rooms.Add(_link, null);
        }
    }

    void IPlayerStream.Send(ReadOnlySpan<byte> message)
    {
        Given += message.Length;
        var copy = Copy(message);
        _heard.Enqueue(MsgStream.Create(copy.Bytes, copy.Length, ownsBuffer: true));
    }

    private static Payload Copy(ReadOnlySpan<byte> message)
    {
        var copy = new Payload(MemoryPool.Alloc(message.Length)!, message.Length);
        message.CopyTo(copy.Span);
        return copy;
    }
}
