using System.Net.Sockets;

namespace Wire;

/// <summary>Errors of web requests that are caused by the network or the server, not by a bug.</summary>
public static class NetworkErrors
{
    /// <summary>A SocketException comes alone if the server disconnects while the connection is being established.</summary>
    public static bool IsNetworkError(Exception e) =>
        e is HttpRequestException or HttpIOException or OperationCanceledException or SocketException or IOException { InnerException: SocketException };
}
