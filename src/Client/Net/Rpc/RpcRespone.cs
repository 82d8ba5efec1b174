using Client.Core;

namespace Client.Net;

/// <summary>The result of a request.</summary>
public sealed class RpcRespone
{
    /// <summary>The answer; null when none came.</summary>
    public Protocol? protocol { get; init; }

    /// <summary>No answer came in time, or there was no connection.</summary>
    public bool timeout { get; init; }

    public bool ok { get; init; }

    /// <summary>When the answer came, in milliseconds; for the callback, how long it took.</summary>
    public long timesend { get; set; } = Utils.GetTimestampMiliseconds();

    internal static RpcRespone CreateTimeout() => new() { timeout = true };
}
