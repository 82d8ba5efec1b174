using System.Net.Sockets;

namespace Wire;

/// <summary>Errors of web requests that are caused by the network or the server, not by a bug.</summary>
public static class NetworkErrors
{
    /// <summary>If the server disconnects while the connection is being established, the SocketException isn't wrapped in another exception.</summary>
    public static bool IsNetworkError(Exception e) =>
        e is HttpRequestException or HttpIOException or OperationCanceledException or SocketException or IOException { InnerException: SocketException };
}
