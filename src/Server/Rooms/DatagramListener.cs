using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Wire.Battle;

namespace Server;

/// <summary>
/// Sends and receives messages that are soon out of date as datagrams, as long as datagrams get through. To find out, clients keep sending test datagrams
/// (<see cref="UdpHello"/>) with their session and its token. The response has a number, which the client repeats on its TCP connection. Nobody else can
/// do that, even with an intercepted token or a forged sender address. Until then the server sends all messages by TCP, and accepts datagrams only from
/// the address of the client's TCP connection.
/// </summary>
internal sealed class DatagramListener : IDisposable
{
    private const int MaxDatagramBytes = 4 + BattleFrameFormat.MaxDatagramMessageLength;

    /// <summary>Bound to the address in the options, which may stand for all addresses of this computer.</summary>
    private readonly Socket _socket;

    /// <summary>Clients only accept responses from the address that they have sent to, so each address of this computer has a socket of its own.</summary>
    private readonly ConcurrentDictionary<IPAddress, Socket> _socketsByAddress = [];
    private readonly Action<ConnectionEvent> _onReceived;
    private readonly ConcurrentDictionary<SocketAddress, PlayerConnection> _connectionsByAddress = [];
    private readonly ConcurrentDictionary<int, PlayerConnection> _connectionsBySession = [];
    private readonly LatencySimulator? _latencySimulator;
    private readonly bool _listensOnAllAddresses;
    private int _lastSession;

    public DatagramListener(ServerOptions options, int port, Action<ConnectionEvent> receive)
    {
        (_onReceived, _listensOnAllAddresses) = (receive, options.Address.Equals(IPAddress.Any));
        _latencySimulator = options.SimulatedConditions.IsPerfect ? null : new LatencySimulator(options.SimulatedConditions, isOrdered: false);
        _socket = Ports.OpenDatagrams(options, port);
        Ports.Share(_socket);
        StartReceiving(_socket);
    }

    public int Port => ((IPEndPoint)_socket.LocalEndPoint!).Port;

    /// <summary>Returns what a client needs to send datagrams.</summary>
    public UdpInfo Register(PlayerConnection connection)
    {
        if (_listensOnAllAddresses)
        {
            ListenOn(connection.LocalAddress);
        }
        (connection.Session, connection.Token) = (Interlocked.Increment(ref _lastSession), RandomNumberGenerator.GetInt32(1, int.MaxValue));
        connection.Authenticator = new(connection.Token);
        _connectionsBySession[connection.Session] = connection;
        return new UdpInfo(connection.Session, connection.Token, Port);
    }

    public void Remove(PlayerConnection connection)
    {
        _connectionsBySession.TryRemove(connection.Session, out _);
        Move(connection, connection.DatagramEndpoint, null);
        Move(connection, connection.UnconfirmedEndpoint, null);
    }

    /// <summary>From now on datagrams from the new address belong to this connection, and those from the old one no longer do.</summary>
    public void Move(PlayerConnection connection, DatagramEndpoint? from, DatagramEndpoint? to)
    {
        if (from is not null)
        {
            _connectionsByAddress.TryRemove(KeyValuePair.Create(from.Address, connection));
        }
        if (to is not null)
        {
            _connectionsByAddress[to.Address] = connection;
        }
    }

    /// <param name="frame">Complete, with its header.</param>
    public void Send(DatagramEndpoint to, ReadOnlySpan<byte> frame)
    {
        if (_latencySimulator is null)
        {
            SendNow(to, frame);
        }
        else
        {
            SendDelayed(_latencySimulator, to, frame.ToArray());
        }
    }

    public void Dispose()
    {
        _latencySimulator?.Dispose();
        _socket.Dispose();
        foreach (var socket in _socketsByAddress.Values)
        {
            socket.Dispose();
        }
    }

    private static void SendDelayed(LatencySimulator simulator, DatagramEndpoint to, byte[] frame) => simulator.Add(() => SendNow(to, frame));

    private static void SendNow(DatagramEndpoint to, ReadOnlySpan<byte> frame)
    {
        try
        {
            to.Socket.SendTo(frame, SocketFlags.None, to.Address);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // Datagrams may get lost.
        }
    }

    private void ListenOn(IPAddress address)
    {
        try
        {
            if (!_socketsByAddress.ContainsKey(address))
            {
                StartReceiving(_socketsByAddress[address] = Ports.OpenDatagrams(new(address, Port), sharesPort: true));
            }
        }
        catch (SocketException e)
        {
            // The socket for all addresses still receives them.
            WireLog.InfoThrottled($"Can't receive datagrams on {address}: {e.Message}");
        }
    }

    private void StartReceiving(Socket socket)
    {
        (socket.ReceiveBufferSize, socket.SendBufferSize) = (1 << 20, 1 << 20);
        new Thread(() => Receive(socket)) { Name = "Battle datagrams", IsBackground = true }.Start();
    }

    private void Receive(Socket socket)
    {
        var buffer = new byte[MaxDatagramBytes + 1];
        var from = new SocketAddress(socket.AddressFamily);
        while (true)
        {
            try
            {
                HandleDatagram(buffer.AsSpan(0, socket.ReceiveFrom(buffer, SocketFlags.None, from)), socket, from);
            }
            catch (SocketException e) when (e.SocketErrorCode is SocketError.ConnectionReset or SocketError.MessageSize or SocketError.ConnectionRefused)
            {
                // An earlier datagram couldn't be delivered, or this one is too long.
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                return;
            }
            catch (Exception e)
            {
                // An error in one datagram must not stop the thread.
                WireLog.LogException(e, "datagrams");
            }
        }
    }

    private void HandleDatagram(ReadOnlySpan<byte> datagram, Socket socket, SocketAddress from)
    {
        var length = datagram.Length - BattleFrameFormat.ForServer.HeaderSize;
        if (length is < 3 or > BattleFrameFormat.MaxDatagramMessageLength)
        {
            return;
        }
        var message = new Payload(MemoryPool.Alloc(length)!, length);
        datagram[^length..].CopyTo(message.Span);
        if (BattleFrameFormat.ForServer.TryDecode(default, ref message))
        {
            if (BattleMessage.IsFighterStatus(message.Span))
            {
                if (_connectionsByAddress.TryGetValue(from, out var connection) && connection.Authenticator!.IsAcceptable(datagram, out var isAuthentic)
                    && connection.TryAcceptDatagram(length))
                {
                    _onReceived(new(connection, message, !isAuthentic));
                    return;
                }
            }
            else if (message.Span is [_, (byte)MsgType.CUSTOM_CMD, (byte)CustomMsgType.udp_info, ..])
            {
                // A UdpHello has the same type as a UdpInfo.
                HandleHello(message, socket, from);
            }
        }
        var bytes = message.Bytes;
        MemoryPool.Recycle(ref bytes!);
    }

    private static IPAddress ToIPAddress(SocketAddress from) => ((IPEndPoint)new IPEndPoint(IPAddress.Any, 0).Create(from)).Address;

    private void HandleHello(Payload message, Socket socket, SocketAddress from)
    {
        var stream = MsgStream.Create(message.Bytes, message.Length);
        var isValid = BattleMessage.TryUnpack<UdpHello>(stream, out var hello);
        MsgStreamPool.DeAlloc(stream);
        if (!isValid || !_connectionsBySession.TryGetValue(hello.Session, out var connection) || connection.Token != hello.Token)
        {
            return;
        }
        var endpoint = from.Equals(connection.DatagramEndpoint?.Address) ? connection.DatagramEndpoint : from.Equals(connection.UnconfirmedEndpoint?.Address)
            ? connection.UnconfirmedEndpoint : null;
        if (endpoint is null)
        {
            // A stranger may have intercepted the token: once it has been used from the client's own address, no other address may use it.
            if (!connection.DatagramTokenAddress.TryUse(ToIPAddress(from)))
            {
                return;
            }
            var address = new SocketAddress(from.Family, from.Size);
            from.Buffer.Span[..from.Size].CopyTo(address.Buffer.Span);
            endpoint = new(socket, address, RandomNumberGenerator.GetInt32(1, int.MaxValue));
            Move(connection, connection.UnconfirmedEndpoint, connection.DatagramEndpoint is null && ToIPAddress(from).Equals(connection.Address) ? endpoint
                : null);
            connection.UnconfirmedEndpoint = endpoint;
        }
        // The client repeats this number on its TCP connection.
        var reply = BattleMessage.Pack(new Ping(endpoint.Number));
        Span<byte> frame = stackalloc byte[BattleFrameFormat.ForServer.GetMaxFrameLength(reply.Bytes.Length)];
        var length = BattleFrameFormat.ForServer.Write(reply.Bytes, frame);
        connection.Authenticator!.WriteToken(frame);
        Send(endpoint, frame[..length]);
        MsgStreamPool.DeAlloc(reply);
    }
}

/// <param name="Socket">The socket to which the client has sent its test datagram.</param>
/// <param name="Number">Only sent to this address, so a client that repeats it can receive datagrams there.</param>
internal sealed record DatagramEndpoint(Socket Socket, SocketAddress Address, int Number);
