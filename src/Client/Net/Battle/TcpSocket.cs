using System.Net;

namespace Client.Net;

/// <summary>The TCP connection to a room. It carries all messages that have to arrive, and in order.</summary>
public sealed class TcpSocket : SocketClient
{
    /// <summary>What the match's host sends in some minutes, since a slow connection may need so long to recover.</summary>
    private const int MaxQueuedBytes = 2 << 20;

    private static readonly TimeSpan s_connectTimeout = TimeSpan.FromSeconds(8);

    private readonly Lock _gate = new();

    /// <summary>Messages that wait for the connection; null once it is established.</summary>
    private List<MsgStream>? _unsent = [];
    private FramedSocket? _socket;
    private volatile bool _isClosed;

    public override bool IsConnected => !_isClosed;

    /// <summary>Begins to connect, without waiting for it.</summary>
    public void Startup(string ip, int port)
    {
        // No host names: looking one up could take long, and servers send IP addresses.
        if (port == 0 || !IPAddress.TryParse(ip, out var address))
        {
            Terminal();
            return;
        }
        Debug.Log($"connect battle server {ip}:{port}");
        _ = Task.Run(() => Connect(address, port));
    }

    public override void AddSendMsg(MsgStream msg)
    {
        lock (_gate)
        {
            if (_unsent is not null && !_isClosed)
            {
                _unsent.Add(msg);
                return;
            }
        }
        _socket?.Send(msg.Bytes);
        MsgStreamPool.DeAlloc(msg);
    }

    public override void Terminal()
    {
        _isClosed = true;
        _socket?.Close("closed by this client");
    }

    private async Task Connect(IPAddress address, int port)
    {
        try
        {
            var connected = await FramedSocket.Connect(new IPEndPoint(address, port), s_connectTimeout).ConfigureAwait(false);
            var socket = new FramedSocket(connected, BattleFrameFormat.ForClient, MaxQueuedBytes, SimulatedConditions);
            socket.Received += (_, payload) => Receive(payload);
            socket.Closed += (_, reason) =>
            {
                _isClosed = true;
                Debug.Log("[NetWork]:Socket closed: " + reason);
            };
            socket.Start();
            lock (_gate)
            {
                _socket = socket;
                // If the player has cancelled meanwhile, the others don't see somebody come and go.
                foreach (var message in _isClosed ? [] : _unsent!)
                {
                    socket.Send(message.Bytes);
                    MsgStreamPool.DeAlloc(message);
                }
                _unsent = null;
            }
            if (_isClosed)
            {
                socket.Close("closed by this client");
            }
        }
        catch (Exception e)
        {
            // Catches all exceptions, since an invalid port is treated like one that doesn't respond.
            _isClosed = true;
            Debug.Log("Can't connect to the battle server: " + e.Message);
        }
    }
}
