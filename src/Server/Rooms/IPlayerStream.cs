using System.Net;

namespace Server;

/// <summary>Sends whole messages to a client, reliably and in order.</summary>
internal interface IPlayerStream
{
    /// <summary>The client's address.</summary>
    IPAddress Address { get; }

    /// <summary>The server's address, as the client has used it.</summary>
    IPAddress LocalAddress { get; }

    /// <summary>The number of bytes that <see cref="Send"/> has queued so far.</summary>
    long TotalQueuedBytes { get; }

    /// <summary>The number of bytes that the client has received so far, as far as the server can tell.</summary>
    long DeliveredBytes { get; }

    void Send(ReadOnlySpan<byte> message);

    void Close(string reason);
}

internal sealed class SocketStream(FramedSocket socket) : IPlayerStream
{
    public IPAddress Address { get; } = socket.Remote?.Address ?? IPAddress.None;

    public IPAddress LocalAddress { get; } = socket.Local?.Address ?? IPAddress.None;

    public long TotalQueuedBytes => socket.TotalQueuedBytes;

    // The system's send buffer is small: the client has received nearly all that the system has taken.
    public long DeliveredBytes => socket.SentBytes;

    public void Send(ReadOnlySpan<byte> message) => socket.Send(message);

    public void Close(string reason) => socket.Close(reason);
}
