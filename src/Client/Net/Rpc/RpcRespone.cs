using Client.Core;

namespace Client.Net;

/// <summary>The result of a request.</summary>
public sealed class RpcRespone
{
    /// <summary>The response; null if there was none.</summary>
    public Protocol? protocol { get; init; }

    /// <summary>There was no response in time, or no connection.</summary>
    public bool timeout { get; init; }

    public bool ok { get; init; }

    /// <summary>When the response arrived, in milliseconds. Once a callback gets it, this is how long the response took.</summary>
    public long timesend { get; set; } = Utils.GetTimestampMiliseconds();

    internal static RpcRespone CreateTimeout() => new() { timeout = true };
}
