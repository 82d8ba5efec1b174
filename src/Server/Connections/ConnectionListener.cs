using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Logging;

namespace Server;

/// <summary>Accepts connections of one kind. Peers that open too many of them, or send nothing at first, are disconnected.</summary>
internal sealed class ConnectionListener : IDisposable
{
    private static readonly TimeSpan s_firstFrameTimeout = TimeSpan.FromSeconds(10);

    /// <summary>A player's client logs in within this time. After that, connections without a login are the first to be closed when a slot is needed.</summary>
    private static readonly TimeSpan s_loginGracePeriod = TimeSpan.FromSeconds(3);

    private readonly TcpListener _listener;
    private readonly Quota _quota;
    private readonly TimeProvider _clock;
    private readonly Func<Socket, (FramedSocket Connection, Func<bool> IsLoggedIn)> _createConnection;
    private readonly ConcurrentDictionary<FramedSocket, ConnectionSlot> _connectionSlots = [];
    private volatile bool _isClosed;

    /// <summary>Counted apart from all other events: those of thousands of addresses would hide them.</summary>
    private readonly ErrorLogThrottle _refusals = new();

    /// <param name="createConnection">
    /// Creates the connection and subscribes to it; it is started afterwards. Also returns a function that tells whether a player has logged in on it.
    /// </param>
    public ConnectionListener(ServerOptions options, int port, Quota quota, Func<Socket, (FramedSocket Connection, Func<bool> IsLoggedIn)> createConnection)
    {
        (_quota, _clock, _createConnection) = (quota, options.Clock, createConnection);
        _listener = Ports.Open(options, Ports.Tcp, port, portToOpen => Listen(options.Address, portToOpen));
        _ = Task.Run(AcceptConnections);
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Closes all connections.</summary>
    public void Dispose()
    {
        _isClosed = true;
        _listener.Dispose();
        foreach (var connection in _connectionSlots.Keys)
        {
            CloseForShutdown(connection);
        }
    }

    private static TcpListener Listen(IPAddress address, int port)
    {
        var listener = new TcpListener(address, port);
        try
        {
            listener.Start();
            return listener;
        }
        catch
        {
            listener.Dispose();
            throw;
        }
    }

    private static void CloseForShutdown(FramedSocket connection) => connection.Close("server shutting down");

    /// <summary>A computer that went to sleep never closes its connection, which would keep its slot for ever.</summary>
    private static void EnableKeepAlive(Socket socket)
    {
        socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, 60);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, 10);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, 4);
    }

    private async Task AcceptConnections()
    {
        while (true)
        {
            try
            {
                var socket = await _listener.AcceptSocketAsync().ConfigureAwait(false);
                try
                {
                    AddConnection(socket);
                }
                catch (Exception e) when (e is not SocketException)
                {
                    // An error with one connection must not stop the listener.
                    WireLog.LogException(e, "accepting a connection");
                    socket.Dispose();
                }
            }
            catch (Exception e)
                when (e is ObjectDisposedException or InvalidOperationException || e is SocketException { SocketErrorCode: SocketError.OperationAborted })
            {
                return;
            }
            catch (SocketException e)
            {
                // The peer has closed the connection before it was accepted, or the process has no file handles left for a moment.
                WireLog.InfoThrottled($"Can't accept a connection: {e.Message}");
                await Task.Delay(10).ConfigureAwait(false);
            }
        }
    }

    private void AddConnection(Socket socket)
    {
        EnableKeepAlive(socket);
        var connectionSlot = new ConnectionSlot(_clock);
        if (socket.RemoteEndPoint is not IPEndPoint { Address: var address } || !_quota.TryTake(new(address), connectionSlot))
        {
            if (_refusals.CountAndDescribe($"Too many connections, refused one from {(socket.RemoteEndPoint as IPEndPoint)?.Address}") is { } refusal)
            {
                WireLog.Info(refusal);
            }
            socket.Dispose();
            return;
        }
        FramedSocket connection;
        try
        {
            (connection, connectionSlot.IsLoggedIn) = _createConnection(socket);
        }
        catch
        {
            _quota.Release(connectionSlot);
            throw;
        }
        connectionSlot.Connection = connection;
        _connectionSlots[connection] = connectionSlot;
        var timeout = _clock.CreateTimer(static connection =>
            ((FramedSocket)connection!).Close("no data within 10 s of connecting"), connection, s_firstFrameTimeout, Timeout.InfiniteTimeSpan);
        connection.Received += (_, _) => timeout.Dispose();
        connection.Closed += (_, _) =>
        {
            timeout.Dispose();
            _quota.Release(connectionSlot);
            _connectionSlots.TryRemove(connection, out var _);
        };
        connection.Start();
        if (_isClosed)
        {
            // It was accepted just before the listener closed.
            CloseForShutdown(connection);
        }
    }

    private sealed class ConnectionSlot(TimeProvider clock) : IQuotaHolder
    {
        private readonly long _connectedAt = clock.GetTimestamp();

        public FramedSocket? Connection { get; set; }

        public Func<bool> IsLoggedIn { get; set; } = static () => false;

        /// <summary>The same for all players who have logged in, whether their accounts are new or not.</summary>
        public Priority Priority =>
            IsLoggedIn() ? Priority.NewAccount
            : clock.GetElapsedTime(_connectedAt) < s_loginGracePeriod ? Priority.Unidentified
            : Priority.Idle;

        public void Evict() => Connection?.Close("evicted: too many connections");
    }
}
