using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Reflection;
using Wire.Battle;

namespace Server.Tests;

/// <summary>A client without a game: it sends what the test wants, and records what it receives.</summary>
public sealed class BattleClient : IDisposable
{
    private static readonly TimeSpan s_timeout = TimeSpan.FromSeconds(60);

    private readonly FramedSocket _stream;
    private readonly Socket _datagrams = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    private readonly BlockingCollection<byte[]> _received = [];
    private readonly IPEndPoint _server;
    private bool _isOpen = true;
    private int _level;

    /// <summary>What the client repeats on its TCP connection after the server's response to a test datagram; null before that.</summary>
    private UdpHello? _datagramConfirmation;

    /// <param name="from">The player's address. All that begin with 127 belong to this computer.</param>
    /// <param name="to">The server's address; it may have several.</param>
    public BattleClient(GameServer server, long uuid, string from = "127.0.0.1", string to = "127.0.0.1")
    {
        Uuid = uuid;
        _server = new IPEndPoint(IPAddress.Parse(to), server.Options.BattlePort);
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        var localEndPoint = new IPEndPoint(IPAddress.Parse(from), 0);
        socket.Bind(localEndPoint);
        _datagrams.Bind(localEndPoint);
        socket.Connect(_server);
        _stream = new FramedSocket(socket, BattleFrameFormat.ForClient, 4 << 20);
        _stream.Received += (_, payload) => Record(payload.Span.ToArray());
        _stream.Closed += (_, _) => Volatile.Write(ref _isOpen, false);
        _stream.Start();
    }

    public long Uuid { get; }

    public int Id { get; private set; }

    /// <summary>A hung client sends no pings while the test advances the clock.</summary>
    public bool IsHung { get; set; }

    public bool IsOpen => Volatile.Read(ref _isOpen);

    public void SendJoinRequest(ReservedRoom room, int? token = null, BattleEntryMode? mode = null) =>
        Send(new JoinRequest(
            room.Rid, Uuid, token ?? room.Seats.First(seat => seat.Uuid == Uuid).Token, (byte)(mode ?? room.Mode),
            BotMode: 0, Id: 0, SeasonScore: 0, PlayerLevel: 1, Color: 3, MapPool: 0));

    /// <summary>Joins the room, and waits until the server has let the player in.</summary>
    public JoinReply Enter(ReservedRoom room)
    {
        SendJoinRequest(room);
        var joinReply = Receive<JoinReply>();
        Id = joinReply.Id;
        return joinReply;
    }

    public void Send<T>(T message) => SendBytes(BattleMessage.Pack(message).Bytes);

    /// <summary>Reports that the client has loaded the latest level.</summary>
    public void SendLevelLoaded() => Send(new LevelLoaded(Volatile.Read(ref _level)));

    /// <summary>Sends values that the message types can't hold, by replacing bytes of the same length.</summary>
    public void SendWithReplacedValue<T>(T message, ReadOnlySpan<byte> from, ReadOnlySpan<byte> to) =>
        SendBytes(Change(BattleMessage.Pack(message).Bytes, from, to));

    public void SendWithReplacedValue<T>(T message, float from, float to) =>
        SendWithReplacedValue(message, BitConverter.GetBytes(from), BitConverter.GetBytes(to));

    public void SendBytes(ReadOnlySpan<byte> message) => _stream.Send(message);

    /// <summary>Waits for the next message of this kind, and skips those before it.</summary>
    public T Receive<T>()
    {
        var header = GetHeader<T>();
        while (_received.TryTake(out var bytes, s_timeout))
        {
            if (bytes.AsSpan().StartsWith(header))
            {
                return Read<T>(bytes);
            }
        }
        throw new TimeoutException($"Player {Id} has received no {typeof(T).Name}.");
    }

    /// <summary>Whether a message of this kind has arrived by now. Drops all received messages.</summary>
    public bool HasReceived<T>() => TakeReceived().Any(static bytes => bytes.AsSpan().StartsWith(GetHeader<T>()));

    /// <summary>All messages that have arrived by now, except responses to pings.</summary>
    public List<byte[]> TakeReceived()
    {
        PingAndWait();
        List<byte[]> received = [];
        while (_received.TryTake(out var bytes))
        {
            received.Add(bytes);
        }
        return received.FindAll(static bytes => !bytes.AsSpan().StartsWith(GetHeader<Ping>()));
    }

    /// <summary>Waits until the server has handled all earlier messages, or has closed the connection.</summary>
    public void PingAndWait()
    {
        var number = System.Random.Shared.Next();
        var ping = BattleMessage.Pack(new Ping(number)).Bytes.ToArray();
        if (_datagramConfirmation is { } confirmation)
        {
            Send(confirmation);
        }
        SendBytes(ping);
        var until = DateTime.UtcNow + s_timeout;
        while (IsOpen && !_received.Any(bytes => bytes.AsSpan().SequenceEqual(ping)))
        {
            Assert.True(DateTime.UtcNow < until, $"Player {Id} gets no response.");
            Thread.Yield();
        }
    }

    public bool WaitForClose() => SpinWait.SpinUntil(() => !IsOpen, s_timeout);

    /// <summary>Sends a test datagram, so that datagrams can be used. Throws if there is no response.</summary>
    /// <param name="token">Only for a token that the server should refuse: the wait for the response is short then.</param>
    /// <param name="confirms">False for a client that doesn't repeat the server's number on its TCP connection.</param>
    public void OpenDatagrams(UdpInfo info, int? token = null, bool confirms = true)
    {
        SendDatagram(new UdpHello(info.Session, token ?? info.Token), info.Port);
        _datagrams.ReceiveTimeout = token is null ? (int)s_timeout.TotalMilliseconds : 50;
        // The field for the round trip contains the number that the client has to repeat.
        var number = ReceiveDatagram<Ping>().LastRoundTrip;
        if (confirms)
        {
            _datagramConfirmation = new(info.Session, number);
            PingAndWait();
        }
    }

    /// <param name="from">A number in the message that is replaced by <paramref name="to"/>, to send invalid values.</param>
    /// <param name="authenticator">Adds the token, which those who only forge the player's address don't know.</param>
    public void SendDatagram<T>(T message, int port, float from = 0, float to = 0, DatagramAuthenticator? authenticator = null)
    {
        var bytes = Change(BattleMessage.Pack(message).Bytes, BitConverter.GetBytes(from), BitConverter.GetBytes(to));
        var frame = new byte[bytes.Length + 4];
        BattleFrameFormat.ForClient.Write(bytes, frame);
        authenticator?.WriteToken(frame);
        _datagrams.Connect(_server.Address, port);
        _datagrams.Send(frame);
    }

    public T ReceiveDatagram<T>()
    {
        var buffer = new byte[1400];
        var body = new Payload(buffer[4..], _datagrams.Receive(buffer) - 4);
        buffer.AsSpan(4, body.Length).CopyTo(body.Span);
        Assert.True(BattleFrameFormat.ForClient.TryDecode(default, ref body));
        Assert.True(BattleMessage.TryUnpack<T>(MsgStream.Create(body.Bytes, body.Length), out var message));
        return message;
    }

    public void Dispose()
    {
        _stream.Dispose();
        _datagrams.Dispose();
    }

    private void Record(byte[] message)
    {
        if (message.AsSpan().StartsWith(GetHeader<LoadLevel>()))
        {
            Volatile.Write(ref _level, Read<LoadLevel>(message).LevelNumber);
        }
        _received.Add(message);
    }

    private static T Read<T>(byte[] bytes)
    {
        var stream = MsgStream.Create(bytes, bytes.Length);
        stream.Skip(GetHeader<T>().Length > 3 ? 2 : 0);
        Assert.True(BattleMessage.TryUnpack<T>(stream, out var message));
        return message;
    }

    private static byte[] GetHeader<T>()
    {
        var kind = typeof(T).GetCustomAttribute<MessageAttribute>()!;
        return kind.Type != MsgType.CUSTOM_CMD ? [1, (byte)kind.Type]
            : kind.Logic == MsgTypeGameLogic._invalid_ ? [1, 7, (byte)kind.Custom]
            : [1, 7, 2, (byte)kind.Logic, 0];
    }

    private static byte[] Change(ReadOnlySpan<byte> message, ReadOnlySpan<byte> from, ReadOnlySpan<byte> to)
    {
        var bytes = message.ToArray();
        for (int at, done = 0; !from.SequenceEqual(to) && (at = bytes.AsSpan(done).IndexOf(from)) >= 0; done += at + to.Length)
        {
            to.CopyTo(bytes.AsSpan(done + at));
        }
        return bytes;
    }
}
