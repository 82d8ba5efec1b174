using System.Net;

namespace Server;

/// <summary>Carries whole messages to a player's machine, each of them and in order.</summary>
internal interface IPlayerStream
{
    /// <summary>It is on this machine.</summary>
    bool IsLocal { get; }

    /// <summary>How many bytes it was given to carry...</summary>
    long Given { get; }

    /// <summary>...and how many of them the machine has taken, as far as one can see from here.</summary>
    long Taken { get; }

    void Send(ReadOnlySpan<byte> message);

    void Close(string why);
}

internal sealed class SocketStream(FramedSocket socket) : IPlayerStream
{
    public bool IsLocal { get; } = socket.Remote is { } remote && IPAddress.IsLoopback(remote.Address);

    public long Given => socket.Given;

    public long Taken => socket.Taken;

    public void Send(ReadOnlySpan<byte> message) => socket.Send(message);

    public void Close(string why) => socket.Close(why);
}
