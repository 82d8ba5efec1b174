using System.Net.Sockets;

namespace Wire;

/// <summary>What goes wrong with a question to a web server without anybody's fault here.</summary>
public static class LineFaults
{
    /// <summary>A server that hangs up while the connection is only just made leaves a bare exception of the socket.</summary>
    public static bool Include(Exception e) =>
        e is HttpRequestException or HttpIOException or OperationCanceledException or SocketException or IOException { InnerException: SocketException };
}
