using System.Net;
using Wire.Battle;

namespace Server;

/// <summary>A client's connection: a stream, and datagrams as long as the client confirms on the stream that they arrive.</summary>
internal sealed class PlayerConnection(IPlayerStream stream, DatagramListener? datagrams, TimeProvider clock)
{
    private const double HostMessagesPerSecond = 400;
    private const double PlayerMessagesPerSecond = 150;

    /// <summary>How much some messages count for the rate limit. See <see cref="MessageAttribute.CountsLessForRateLimit"/>.</summary>
    private const double ReducedMessageWeight = 0.1;
    private const double HostBytesPerSecond = 256 * 1024;
    private const double PlayerBytesPerSecond = 64 * 1024;

    /// <summary>
    /// How long a connection may be interrupted before it counts as lost. If it recovers, all delayed messages arrive at once, also from a client that was
    /// the host before: the limits have to allow that.
    /// </summary>
    private const double MaxInterruptionSeconds = 12;

    /// <summary>
    /// The maximum number of bytes from one other player that are queued while this client receives nothing. An honest client, even a host, sends less in
    /// half a minute, and no connection is interrupted for so long.
    /// </summary>
    private const int MaxQueuedBytesPerPlayer = 512 * 1024;

    /// <summary>
    /// More than the messages of all other players can fill, each of whom may have twice <see cref="MaxQueuedBytesPerPlayer"/> in the queue. The rest is for
    /// the server's own messages, so only the client itself can be at fault if it is exceeded.
    /// </summary>
    public const int MaxQueuedBytes = RoomReservation.MaxSeats * 2 * MaxQueuedBytesPerPlayer;

    private const int MaxInvalidMessages = 50;

    private static readonly TimeSpan s_datagramTimeout = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan s_streamTimeout = TimeSpan.FromSeconds(7);
    private static readonly TimeSpan s_sendTimeout = TimeSpan.FromSeconds(MaxInterruptionSeconds);

    private readonly ReceiveLimits _streamLimits = new(clock), _datagramLimits = new(clock);

    /// <summary>By seat: how many bytes of the player's messages are queued, and the position in the stream at which this count starts again.</summary>
    private readonly (long Until, int Bytes)[] _relayedBySeat = new (long, int)[RoomReservation.MaxSeats + 1];
    private int _invalidMessages;
    private (long Bytes, TimeSpan When) _lastProgress = (-1, default);
    private TimeSpan _datagramsConfirmedAt;

    public Room? Room { get; set; }

    public Seat? Seat { get; set; }

    public bool IsHost => Room is { } room && room.Host == Seat;

    /// <summary>The client's address for datagrams; null until it has confirmed one. Read by two threads.</summary>
    public DatagramEndpoint? DatagramEndpoint { get; private set; }

    /// <summary>The sender address of a test datagram, which may be forged. Read and written by two threads.</summary>
    public DatagramEndpoint? UnconfirmedEndpoint { get; set; }

    /// <summary>Identifies the connection in the client's test datagrams.</summary>
    public int Session { get; set; }

    /// <summary>Proves that a test datagram comes from this client.</summary>
    public int Token { get; set; }

    /// <summary>Null before <see cref="OpenDatagrams"/>.</summary>
    public DatagramAuthenticator? Authenticator { get; set; }

    /// <summary>The address that the <see cref="Token"/> was given to.</summary>
    public TokenAddress DatagramTokenAddress { get; } = new(stream.Address);

    public TimeSpan LastReceivedAt { get; set; }

    /// <summary>Whether the rooms have removed the connection. Messages that still arrive are then ignored.</summary>
    public bool IsClosed { get; set; }

    /// <summary>The client's address.</summary>
    public IPAddress Address => stream.Address;

    /// <summary>The server's address, as the client has used it.</summary>
    public IPAddress LocalAddress => stream.LocalAddress;

    /// <summary>Whether the client was told that its own fighter has an impossible status.</summary>
    public bool WasNotifiedOfPhysicsFailure { get; set; }

    /// <summary>False if the client sends too much. Called where messages arrive, on any thread.</summary>
    public bool TryAccept(int length, bool hasReducedWeight = false) => _streamLimits.TryAccept(length, hasReducedWeight ? ReducedMessageWeight : 1, IsHost);

    /// <summary>Counted apart from the stream, since others can send datagrams in the client's name.</summary>
    public bool TryAcceptDatagram(int length) => _datagramLimits.TryAccept(length, weight: 1, IsHost);

    /// <summary>
    /// Whether nothing has arrived for too long. That shows sooner with datagrams, which a client sends all the time during a match; on the stream, a lost
    /// packet holds up all that follow.
    /// </summary>
    /// <param name="since">Silence before this time doesn't count.</param>
    public bool IsSilent(TimeSpan now, TimeSpan since = default) =>
        now - (since > LastReceivedAt ? since : LastReceivedAt) > (ReceivesDatagrams(LastReceivedAt) ? s_datagramTimeout : s_streamTimeout);

    /// <summary>Returns what the client needs to send datagrams. Connections within this process have none.</summary>
    public UdpInfo OpenDatagrams() => datagrams?.Register(this) ?? default;

    /// <summary>The client has received the response to its test datagram.</summary>
    public void ConfirmDatagrams(int number, TimeSpan now)
    {
        if (UnconfirmedEndpoint is { } endpoint && endpoint.Number == number)
        {
            datagrams?.Move(this, DatagramEndpoint, endpoint);
            (DatagramEndpoint, UnconfirmedEndpoint) = (endpoint, null);
        }
        if (DatagramEndpoint?.Number == number)
        {
            _datagramsConfirmedAt = now;
        }
    }

    public void Send<T>(in T message)
    {
        var packed = BattleMessage.Pack(message);
        Send(packed.Bytes);
        MsgStreamPool.DeAlloc(packed);
    }

    public void Send(ReadOnlySpan<byte> message) => stream.Send(message);

    /// <summary>Relays another player's message. If that player sends more than this client can receive, only their messages are dropped.</summary>
    public void Relay(Seat from, ReadOnlySpan<byte> message)
    {
        ref var share = ref _relayedBySeat[from.Id];
        if (stream.DeliveredBytes >= share.Until)
        {
            share = (stream.TotalQueuedBytes + message.Length, 0);
        }
        if (share.Bytes + message.Length <= MaxQueuedBytesPerPlayer)
        {
            share.Bytes += message.Length;
            Send(message);
        }
    }

    /// <summary>Whether the client has received nothing for long although messages are waiting. Call it repeatedly.</summary>
    public bool IsStuck(TimeSpan now)
    {
        var delivered = stream.DeliveredBytes;
        if (delivered != _lastProgress.Bytes || delivered == stream.TotalQueuedBytes)
        {
            _lastProgress = (delivered, now);
        }
        return now - _lastProgress.When > s_sendTimeout;
    }

    /// <summary>Relays a fighter's status, as a datagram if these get through.</summary>
    public void RelayStatus(Seat from, ReadOnlySpan<byte> message, Span<byte> datagram, TimeSpan now)
    {
        if (ReceivesDatagrams(now))
        {
            Authenticator!.WriteToken(datagram);
            datagrams?.Send(DatagramEndpoint!, datagram);
        }
        else
        {
            Relay(from, message);
        }
    }

    /// <summary>
    /// Counts an invalid message, and closes the connection after too many. A single one may come from a fighter whose physics went wrong; many mean a
    /// dishonest client.
    /// </summary>
    public void CountInvalid()
    {
        if (++_invalidMessages > MaxInvalidMessages)
        {
            Close("too many invalid messages");
        }
    }

    public void Close(string reason) => stream.Close(reason);

    private bool ReceivesDatagrams(TimeSpan time) => DatagramEndpoint is not null && time - _datagramsConfirmedAt <= s_datagramTimeout;

    /// <summary>Limits what a client may send, by stream or by datagram. The host may send more than others.</summary>
    private sealed class ReceiveLimits(TimeProvider clock)
    {
        private readonly RateLimiter _messages = new(HostMessagesPerSecond, HostMessagesPerSecond * MaxInterruptionSeconds, clock);
        private readonly RateLimiter _bytes = new(HostBytesPerSecond, HostBytesPerSecond * MaxInterruptionSeconds, clock);
        private readonly Lock _gate = new();

        public bool TryAccept(int length, double weight, bool isHost)
        {
            lock (_gate)
            {
                return _messages.TryTake(weight * (isHost ? 1 : HostMessagesPerSecond / PlayerMessagesPerSecond)) & _bytes.TryTake(
                    length * (isHost ? 1 : HostBytesPerSecond / PlayerBytesPerSecond));
            }
        }
    }
}
