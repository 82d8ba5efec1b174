using System.Diagnostics;
using Client.Core;
using Server;
using Wire.Battle;

namespace Client.Net;

/// <summary>The connection to the room of a match.</summary>
public sealed class BattleServer : SceneSingleton<BattleServer>
{
    private static readonly TimeSpan s_pingInterval = TimeSpan.FromSeconds(5);

    /// <summary>With more pings since the last message, the connection counts as lost. Matches survive gaps of 10 seconds, on the server, too.</summary>
    private const int MaxPingsWithoutMessage = 3;

    /// <summary>The limit while datagrams get through: they arrive right after an outage, but TCP may take as long as the outage until it resends.</summary>
    private const int MaxPingsWhileDatagramsArrive = 6;
    private const float TestDatagramInterval = 0.5f;

    private SocketClient? _socket;
    private UdpSocket? _sideChannel;
    private UdpInfo? _udpInfo;
    private string _ip = "";

    /// <summary>The real time of the last ping: the server expects pings even if the game runs slowly here.</summary>
    private long _lastPingAt;
    private float _sinceTestDatagram;
    private bool _hasReportedLoss;
    private bool _startsWithSideChannel;

    /// <summary>Raised each time <see cref="IsHost"/> is set, even if it stays the same.</summary>
    public static event Action? HostChangeEvent;

    /// <summary>This client has left the room. A lost connection alone only raises <see cref="Lost"/>.</summary>
    public static event Action? Closed;

    /// <summary>The connection was lost, or closed because of an error, before the match was over. Raised once for each connection.</summary>
    public static event Action? Lost;

    /// <summary>Set when the match is over, so that the end of the connection isn't reported.</summary>
    [NotCloned] public bool DoNotShowNetError { get; set; }

    /// <summary>Whether this client is in a room, even one in this process. After a lost connection it still is, until it leaves.</summary>
    public bool IsNetwork => _socket is not null;

    /// <summary>Whether no other client can take part.</summary>
    public bool IsAlone => _socket is null or InProcessSocket;

    public bool IsHost { get; private set; }

    internal SocketClient? Connection => _socket;

    /// <summary>The round trip in milliseconds.</summary>
    public int Ping2 => _socket?.Ping ?? 0;

    /// <summary>Starts to connect, and requests a seat; the reply arrives as a message.</summary>
    public void Connect(string ip, int port, JoinRequest request)
    {
        var socket = new TcpSocket();
        _ip = ip;
        Join(socket, request);
        socket.Startup(ip, port);
    }

    /// <summary>Joins a room in this process.</summary>
    public void Connect(InProcessRooms rooms, JoinRequest request) => Join(new InProcessSocket(rooms), request);

    private void Join(SocketClient socket, JoinRequest request)
    {
        CloseSockets();
        _socket = socket;
        _udpInfo = null;
        _hasReportedLoss = false;
        _lastPingAt = Stopwatch.GetTimestamp();
        Send(request);
    }

    public void Send<T>(in T message) => Send(BattleMessage.Pack(message), BattleMessage.IsUnreliable<T>());

    /// <summary>Sends a message that is already packed.</summary>
    public void Broadcast(MsgStream message) => Send(message, isUnreliable: false);

    /// <summary>Alternates between TCP and UDP, so that fighters keep moving even when more messages arrive than a frame can handle.</summary>
    public MsgStream? PickOneMsg()
    {
        _startsWithSideChannel = !_startsWithSideChannel;
        return _startsWithSideChannel
            ? _sideChannel?.PickOneMsg() ?? _socket?.PickOneMsg()
            : _socket?.PickOneMsg() ?? _sideChannel?.PickOneMsg();
    }

    public void SetHost(bool isHost)
    {
        IsHost = isHost;
        SafeInvoker.CallAll(HostChangeEvent);
    }

    /// <summary>Opens the side channel to the server's UDP port, if there is none, and sends a test datagram.</summary>
    public void CheckUdpServer(UdpInfo udpInfo)
    {
        if (udpInfo.Session < 0 || udpInfo.Token < 0 || udpInfo.Port is <= 0 or > ushort.MaxValue || _socket is not { IsConnected: true })
        {
            return;
        }
        if (_sideChannel is null)
        {
            _sideChannel = new UdpSocket(new(udpInfo.Token));
            _sideChannel.Startup(_ip, udpInfo.Port);
        }
        _udpInfo = udpInfo;
        _sideChannel.AddSendMsg(BattleMessage.Pack(new UdpHello(udpInfo.Session, udpInfo.Token)));
    }

    /// <summary>Leaves the room. Does nothing when there is none.</summary>
    /// <param name="ignore_any_error">Don't report it as a lost connection.</param>
    public static void TryDisconnected(bool ignore_any_error)
    {
        if (ins is { IsNetwork: true } server)
        {
            server.DisConnected(ignore_any_error);
        }
    }

    /// <summary>Leaves the room.</summary>
    /// <param name="ignore_ui">Don't report it as a lost connection.</param>
    public void DisConnected(bool ignore_ui)
    {
        if (_socket is null)
        {
            return;
        }
        CloseSockets();
        SafeInvoker.CallAll(Closed);
        SetHost(false);
        if (!ignore_ui)
        {
            ReportLoss();
        }
    }

    protected override void Update()
    {
        if (_socket is null)
        {
            return;
        }
        _socket.Run();
        UpdateSideChannel();
        if (Stopwatch.GetElapsedTime(_lastPingAt) >= s_pingInterval)
        {
            _lastPingAt = Stopwatch.GetTimestamp();
            _socket.SendPingMsg();
        }
        if (!_socket.IsConnected || _socket.PingsSinceLastMessage > (_sideChannel is { IsOpen: true } ? MaxPingsWhileDatagramsArrive : MaxPingsWithoutMessage))
        {
            // Messages that have arrived before are still handled.
            _socket.Terminal();
            ReportLoss();
        }
    }

    protected override void OnDestroy()
    {
        DisConnected(ignore_ui: true);
        base.OnDestroy();
    }

    private void Send(MsgStream message, bool isUnreliable)
    {
        if (_socket is { } socket)
        {
            // Some networks block UDP. There the fighters' states go over TCP, so that no fighter freezes for the others.
            (isUnreliable && _sideChannel is { IsOpen: true } channel ? channel : socket).AddSendMsg(message);
        }
        else
        {
            MsgStreamPool.DeAlloc(message);
        }
    }

    /// <summary>
    /// Keeps sending test datagrams. The server answers with datagrams, too, and gets the numbers in them back over TCP. So both ends know whether
    /// datagrams get through, also when that changes during a match.
    /// </summary>
    private void UpdateSideChannel()
    {
        _sinceTestDatagram += Time.unscaledDeltaTime;
        if (_sinceTestDatagram > TestDatagramInterval)
        {
            _sinceTestDatagram = 0;
            if (_udpInfo is { } udpInfo)
            {
                CheckUdpServer(udpInfo);
            }
        }
        if (_sideChannel?.TryTakeReply(out var replyNumber) == true)
        {
            _socket!.AddSendMsg(BattleMessage.Pack(new UdpHello(_udpInfo!.Value.Session, replyNumber)));
        }
    }

    private void CloseSockets()
    {
        _sideChannel?.Terminal();
        _socket?.Terminal();
        (_socket, _sideChannel) = (null, null);
    }

    private void ReportLoss()
    {
        if (_hasReportedLoss || DoNotShowNetError)
        {
            return;
        }
        _hasReportedLoss = true;
        SafeInvoker.CallAll(Lost);
    }
}
