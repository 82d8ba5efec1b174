using System.Net;
using System.Net.Sockets;

namespace Server;

/// <summary>Lets links of one kind in. Who has too many of them, or says nothing at first, is turned away.</summary>
internal sealed class StreamDoor : IDisposable
{
    private static readonly TimeSpan TimeToFirstFrame = TimeSpan.FromSeconds(10);

    private readonly TcpListener _listener;
    private readonly Ration _places;
    private readonly TimeProvider _clock;
    private readonly Func<Socket, FramedSocket> _welcome;
    private volatile bool _isClosed;

    /// <param name="welcome">Makes the link and listens to it; it starts afterwards.</param>
    public StreamDoor(IPAddress address, int port, Ration places, TimeProvider clock, Func<Socket, FramedSocket> welcome)
    {
        (_places, _clock, _welcome) = (places, clock, welcome);
        _listener = Listen(address, port);
        _ = Task.Run(Accept);
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Those who are in are their owner's to send home.</summary>
    public void Dispose()
    {
        _isClosed = true;
        _listener.Dispose();
    }

    /// <summary>On another port when this one is taken.</summary>
    private static TcpListener Listen(IPAddress address, int port)
    {
        var listener = new TcpListener(address, port);
        try
        {
            listener.Start();
            return listener;
        }
        catch (SocketException) when (port != 0)
        {
            listener.Dispose();
            return Listen(address, 0);
        }
    }

    /// <summary>A machine that was put to sleep never hangs up, and its place would stay taken.</summary>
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
                    // One caller must not shut the door for all.
                    WireLog.Fault(e, "door");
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
                // A caller hung up before being let in, or there are no handles left for a moment.
                WireLog.Info(e.Message);
                await Task.Delay(10).ConfigureAwait(false);
            }
        }
    }

    private void Welcome(Socket socket)
    {
        AskForLife(socket);
        if (socket.RemoteEndPoint is not IPEndPoint { Address: var address } || !_places.TryTake(new(address)))
        {
            socket.Dispose();
            return;
        }
        var link = _welcome(socket);
        var patience = _clock.CreateTimer(static link => ((FramedSocket)link!).Close("it never said a word"), link, TimeToFirstFrame, Timeout.InfiniteTimeSpan);
        link.Received += (_, _) => patience.Dispose();
        link.Closed += (_, _) =>
        {
            patience.Dispose();
            _places.GiveBack(new(address));
        };
        link.Start();
        if (_isClosed)
        {
            // It came through just before, and nobody would send it home.
            link.Close("the server ends");
        }
    }
}
