using System.Net;
using System.Net.Sockets;
using Wire.Battle;

namespace Client.Net;

/// <summary>The side channel for messages that are worthless when they arrive late: the fighters' states.</summary>
public sealed class UdpSocket(DatagramAuthenticator authenticator) : SocketClient
{
    /// <summary>Milliseconds after which the channel counts as blocked: enough for a few lost replies. The server waits a little longer.</summary>
    private const int ReplyTimeout = 1600;

    private readonly byte[] _frame = new byte[BattleFrameFormat.MaxDatagramMessageLength + 4];
    private readonly LatencySimulator? _latencySimulator = SimulatedConditions.IsPerfect ? null : new LatencySimulator(SimulatedConditions, isOrdered: false);
    private Socket? _socket;
    private volatile bool _isClosed;
    private int _replyNumber;
    private long _repliedAt;

    public override bool IsConnected => !_isClosed && _socket is not null;

    /// <summary>Whether datagrams get through in both directions: the server has replied just now.</summary>
    public bool IsOpen => _repliedAt != 0 && Environment.TickCount64 - _repliedAt < ReplyTimeout;

    /// <summary>Begins to connect, without waiting for it.</summary>
    public void Startup(string ip, int port)
    {
        try
        {
            var server = new IPEndPoint(IPAddress.Parse(ip), port);
            _socket = new Socket(server.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            // Doesn't block: with UDP it only sets the address of the other end.
            _socket.Connect(server);
            _ = Task.Run(() => ReceiveLoop(_socket));
        }
        catch (Exception e) when (e is SocketException or FormatException or ArgumentException)
        {
            _isClosed = true;
            Debug.Log("Can't open the UDP connection: " + e.Message);
        }
    }

    /// <summary>Takes the number in the server's last reply, to send it back by TCP (<see cref="UdpHello"/>). False if there is no new reply.</summary>
    public bool TryTakeReply(out int number)
    {
        number = Interlocked.Exchange(ref _replyNumber, 0);
        _repliedAt = number == 0 ? _repliedAt : Environment.TickCount64;
        return number != 0;
    }

    public override void AddSendMsg(MsgStream msg)
    {
        if (IsConnected && msg.Bytes.Length is > 0 and <= BattleFrameFormat.MaxDatagramMessageLength)
        {
            var length = BattleFrameFormat.ForClient.Write(msg.Bytes, _frame);
            authenticator.WriteToken(_frame);
            if (_latencySimulator is null)
            {
                Send(_frame.AsSpan(0, length));
            }
            else
            {
                var delayed = _frame[..length];
                _latencySimulator.Add(() => Send(delayed));
            }
        }
        MsgStreamPool.DeAlloc(msg);
    }

    public override void Terminal()
    {
        _isClosed = true;
        _latencySimulator?.Dispose();
        _socket?.Dispose();
        DropReceived();
    }

    protected override void OnPingReturned(MsgStream ping)
    {
        if (BattleMessage.TryUnpack<Ping>(ping, out var reply))
        {
            // In its replies to datagrams, the server uses this field for the number that the client has to send back.
            Volatile.Write(ref _replyNumber, reply.LastRoundTrip);
        }
    }

    private static bool IsReply(ReadOnlySpan<byte> message) => message is [_, (byte)MsgType.CUSTOM_CMD, (byte)CustomMsgType.ping, ..];

    private void Send(ReadOnlySpan<byte> datagram)
    {
        try
        {
            _socket!.Send(datagram);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The next state replaces a lost one. If the server is gone, the TCP connection reports that.
        }
    }

    private async Task ReceiveLoop(Socket socket)
    {
        var datagram = new byte[2048];
        while (!_isClosed)
        {
            try
            {
                var length = await socket.ReceiveAsync(datagram.AsMemory(), SocketFlags.None).ConfigureAwait(false) - 4;
                if (length <= 0 || !authenticator.IsAcceptable(datagram, out _))
                {
                    continue;
                }
                var payload = new Payload(MemoryPool.Alloc(length)!, length);
                datagram.AsSpan(4, length).CopyTo(payload.Span);
                if (BattleFrameFormat.ForClient.TryDecode(datagram.AsSpan(0, 4), ref payload)
                    && (BattleMessage.IsFighterStatus(payload.Span) || IsReply(payload.Span)))
                {
                    Receive(payload);
                    continue;
                }
                var bytes = payload.Bytes;
                MemoryPool.Recycle(ref bytes!);
            }
            catch (SocketException)
            {
                // The error only means that an earlier datagram wasn't delivered.
                await Task.Delay(100).ConfigureAwait(false);
            }
            catch (ObjectDisposedException)
            {
                return;
            }
        }
    }
}
