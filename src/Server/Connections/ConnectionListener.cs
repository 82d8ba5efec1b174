using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Server;

/// <summary>Accepts connections of one kind. Peers that open too many of them, or send nothing at first, are disconnected.</summary>
internal sealed class ConnectionListener : IDisposable
{
    private static readonly TimeSpan TimeToFirstFrame = TimeSpan.FromSeconds(10);

    /// <summary>By then a game has logged in. Other connections may stay as long as there are free slots.</summary>
    private static readonly TimeSpan TimeToTellWhose = TimeSpan.FromSeconds(3);

    private readonly TcpListener _listener;
    private readonly Quota _places;
    private readonly TimeProvider _clock;
    private readonly Func<Socket, (FramedSocket Connection, Func<bool> IsLoggedIn)> _welcome;
    private readonly ConcurrentDictionary<FramedSocket, Visitor> _visitors = [];
    private volatile bool _isClosed;

    /// <param name="welcome">Creates the connection and subscribes to it; it is started afterwards. Also returns whether it belongs to a player by now.</param>
    public ConnectionListener(ServerOptions options, int port, Quota places, Func<Socket, (FramedSocket Connection, Func<bool> IsLoggedIn)> welcome)
    {
        (_places, _clock, _welcome) = (places, options.Clock, welcome);
        _listener = Ports.Open(options, Ports.Tcp, port, free => Listen(options.Address, free));
        _ = Task.Run(Accept);
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Closes all connections.</summary>
    public void Dispose()
    {
        _isClosed = true;
        _listener.Dispose();
        foreach (var link in _visitors.Keys)
        {
            Dismiss(link);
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

    private static void Dismiss(FramedSocket link) => link.Close("server shutting down");

    /// <summary>A machine that went to sleep never closes its connection, which would keep its slot for ever.</summary>
    private static void AskForLife(Socket socket)
    {
        socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, 60);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, 10);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, 4);
    }

    private async Task Accept()
    {
        while (true)
        {
            try
            {
                var socket = await _listener.AcceptSocketAsync().ConfigureAwait(false);
                try
                {
                    Welcome(socket);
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
                WireLog.InfoThrottled(e.Message);
                await Task.Delay(10).ConfigureAwait(false);
            }
        }
    }

    private void Welcome(Socket socket)
    {
        AskForLife(socket);
        var visitor = new Visitor(_clock);
        if (socket.RemoteEndPoint is not IPEndPoint { Address: var address } || !_places.TryTake(new(address), visitor))
        {
            socket.Dispose();
            return;
        }
        FramedSocket link;
        try
        {
            (link, visitor.IsSomebodys) = _welcome(socket);
        }
        catch
        {
            _places.GiveBack(visitor);
            throw;
        }
        visitor.Link = link;
        _visitors[link] = visitor;
        var patience = _clock.CreateTimer(static link => ((FramedSocket)link!).Close("no data within 10 s of connecting"), link, TimeToFirstFrame, Timeout.InfiniteTimeSpan);
        link.Received += (_, _) => patience.Dispose();
        link.Closed += (_, _) =>
        {
            patience.Dispose();
            _places.GiveBack(visitor);
            _visitors.TryRemove(link, out var _);
        };
        link.Start();
        if (_isClosed)
        {
            // It was accepted just before the listener closed.
            Dismiss(link);
        }
    }

    private sealed class Visitor(TimeProvider clock) : IQuotaHolder
    {
        private readonly long _since = clock.GetTimestamp();

        public FramedSocket? Link { get; set; }

        public Func<bool> IsSomebodys { get; set; } = static () => false;

        public Priority Priority => IsSomebodys() ? Priority.Stranger : clock.GetElapsedTime(_since) < TimeToTellWhose ? Priority.New : Priority.Unused;

        public void Evict() => Link?.Close("evicted: too many connections");
    }
}
