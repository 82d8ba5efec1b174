using System.Net;
using System.Net.Sockets;

namespace Server;

/// <summary>Opens the server's ports. If one is taken and wasn't explicitly requested, a free one is used.</summary>
internal static class Ports
{
    public const string Tcp = "TCP";
    public const string Udp = "UDP";

    /// <param name="open">Gets the port to open; 0 for a free one.</param>
    public static T Open<T>(ServerOptions options, string kind, int port, Func<int, T> open)
    {
        try
        {
            return open(port);
        }
        catch (Exception e) when (port != 0 && e is SocketException or IOException { InnerException: not null })
        {
            return options.HasFixedPorts ? throw new PortException($"{kind} {port}", e.InnerException ?? e) : open(0);
        }
    }

    public static Socket OpenDatagrams(ServerOptions options, int port) =>
        Open(options, Udp, port, portToOpen => OpenDatagrams(new(options.Address, portToOpen)));

    /// <param name="sharesPort">True if another socket already listens on this port, for all addresses.</param>
    public static Socket OpenDatagrams(IPEndPoint endPoint, bool sharesPort = false)
    {
        var socket = new Socket(endPoint.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            if (sharesPort)
            {
                Share(socket);
            }
            socket.Bind(endPoint);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>
    /// Lets other sockets open the same port for single addresses. The first socket on a port may only call this after binding: otherwise a port taken by
    /// another program would seem free.
    /// </summary>
    public static void Share(Socket socket) => socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.ReuseAddress, true);
}
