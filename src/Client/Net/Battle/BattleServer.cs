using System.Diagnostics;
using Client.Core;
using Server;
using Wire.Battle;

namespace Client.Net;

/// <summary>The line to the room of one battle. One in the scene.</summary>
public sealed class BattleServer : SceneSingleton<BattleServer>
{
    private static readonly TimeSpan s_pingPause = TimeSpan.FromSeconds(5);

    /// <summary>The server is as patient: a gap in the line of ten seconds is none in a match.</summary>
    private const int MostUnheard = 3;

    /// <summary>After a gap a stream repeats itself only when as much time has passed once more. Datagrams say sooner that the server is there again.</summary>
    private const int MostUnheardWithDatagrams = 6;
    private const float SideChannelPause = 0.5f;

    private SocketClient? _socket;
    private UdpSocket? _sideChannel;
    private UdpInfo? _door;
    private string _ip = "";

    /// <summary>By the machine's clock: the server doesn't know how slowly the game runs here.</summary>
    private long _lastPing;
    private float _sinceKnock;
    private bool _hasReported;
    private bool _isSideNext;

    /// <summary>What was said about the host's role last, also when nothing changed.</summary>
    public static event Action? HostChangeEvent;

    /// <summary>There is no line any more, whoever has ended it.</summary>
    public static event Action? Closed;

    /// <summary>The line has broken in the middle of a match; said once.</summary>
    public static event Action? Lost;

    /// <summary>The match is over: that the link ends now is no news.</summary>
    [NotCopied] public bool DoNotShowNetError { get; set; }

    public bool IsNetwork => _socket is not null;

    public bool IsAlone => _socket is null or PrivateSocket;

    public bool IsHost { get; private set; }

    internal SocketClient? Line => _socket;

    /// <summary>The round trip in milliseconds.</summary>
    public int Ping2 => _socket?.Ping ?? 0;

    /// <summary>Begins to connect and asks for the seat; the answer comes as a message.</summary>
    public void Connect(string ip, int port, JoinRequest request)
    {
        var socket = new TcpSocket();
        _ip = ip;
        Join(socket, request);
        socket.Startup(ip, port);
    }

    /// <summary>The room is in this program.</summary>
    public void Connect(PrivateRooms rooms, JoinRequest request) => Join(new PrivateSocket(rooms), request);

    private void Join(SocketClient socket, JoinRequest request)
    {
        CloseSockets();
        (_socket, _door, _hasReported, _lastPing) = (socket, null, false, Stopwatch.GetTimestamp());
        Send(request);
    }

    public void Send<T>(in T message) => Send(BattleMessage.Pack(message), BattleMessage.IsUnreliable<T>());

    /// <summary>For messages that scripts have filled.</summary>
    public void Broadcast(MsgStream message) => Send(message, false);

    /// <summary>By turns from both ways: when more has come than there is time for, fighters still have to move.</summary>
    public MsgStream? PickOneMsg()
    {
        _isSideNext = !_isSideNext;
        return _isSideNext
            ? _sideChannel?.PickOneMsg() ?? _socket?.PickOneMsg()
            : _socket?.PickOneMsg() ?? _sideChannel?.PickOneMsg();
    }

    public void SetHost(bool isHost)
    {
        IsHost = isHost;
        Guard.CallAll(HostChangeEvent);
    }

    /// <summary>The server has told where it takes datagrams.</summary>
    public void CheckUdpServer(UdpInfo door)
    {
        if (door.Session < 0 || door.Token < 0 || door.Port is <= 0 or > ushort.MaxValue || _socket is not { IsConnected: true })
        {
            return;
        }
        if (_sideChannel is null)
        {
            _sideChannel = new UdpSocket(new(door.Token));
            _sideChannel.Startup(_ip, door.Port);
        }
        _door = door;
        _sideChannel.AddSendMsg(BattleMessage.Pack(new UdpHello(door.Session, door.Token)));
    }

    /// <summary>Leaves the room. Does nothing when there is none.</summary>
    /// <param name="ignore_any_error">Nobody has to hear of it.</param>
    public static void TryDisconnected(bool ignore_any_error)
    {
        if (ins is { IsNetwork: true } link)
        {
            link.DisConnected(ignore_any_error);
        }
    }

    public void DisConnected(bool ignore_ui)
    {
        if (_socket is null)
        {
            return;
        }
        CloseSockets();
        Guard.CallAll(Closed);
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
        KeepSideChannel();
        if (Stopwatch.GetElapsedTime(_lastPing) >= s_pingPause)
        {
            _lastPing = Stopwatch.GetTimestamp();
            _socket.SendPingMsg();
        }
        if (!_socket.IsConnected || _socket.Unheard > (_sideChannel is { IsOpen: true } ? MostUnheardWithDatagrams : MostUnheard))
        {
            // What has come before the end still counts.
            _socket.Terminal();
            ReportLoss();
        }
    }

    protected override void OnDestroy()
    {
        DisConnected(true);
        base.OnDestroy();
    }

    private void Send(MsgStream message, bool isUnreliable)
    {
        if (_socket is { } socket)
        {
            // Some networks let no datagrams through, and nobody shall stand still for the others there.
            (isUnreliable && _sideChannel is { IsOpen: true } channel ? channel : socket).AddSendMsg(message);
        }
        else
        {
            MsgStreamPool.DeAlloc(message);
        }
    }

    /// <summary>
    /// Knocks all the time, and repeats on the stream what the server answers. So both ends know whether datagrams get through, also when that changes in
    /// the middle of a match.
    /// </summary>
    private void KeepSideChannel()
    {
        _sinceKnock += Time.unscaledDeltaTime;
        if (_sinceKnock > SideChannelPause)
        {
            _sinceKnock = 0;
            if (_door is { } door)
            {
                CheckUdpServer(door);
            }
        }
        if (_sideChannel?.TryTakeAnswer(out var number) == true)
        {
            _socket!.AddSendMsg(BattleMessage.Pack(new UdpHello(_door!.Value.Session, number)));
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
        if (_hasReported || DoNotShowNetError)
        {
            return;
        }
        _hasReported = true;
        Guard.CallAll(Lost);
    }
}
