using System.Net;

namespace Server;

/// <summary>Carries whole messages to a player's machine, each of them and in order.</summary>
internal interface IPlayerStream
{
    /// <summary>Where the machine is.</summary>
    IPAddress Address { get; }

    /// <summary>Under which address it has found the server.</summary>
    IPAddress OwnAddress { get; }

    /// <summary>How many bytes it was given to carry...</summary>
    long Given { get; }

    /// <summary>...and how many of them the machine has taken, as far as one can see from here.</summary>
    long Taken { get; }

    void Send(ReadOnlySpan<byte> message);

    void Close(string why);
}

internal sealed class SocketStream(FramedSocket socket) : IPlayerStream
{
    public IPAddress Address { get; } = socket.Remote?.Address ?? IPAddress.None;

    public IPAddress OwnAddress { get; } = socket.Local?.Address ?? IPAddress.None;

    public long Given => socket.Given;

    public long Taken => socket.Taken;

    public void Send(ReadOnlySpan<byte> message) => socket.Send(message);

    public void Close(string why) => socket.Close(why);
}
