using Client.Core;

namespace Client.Net;

/// <summary>What became of a request.</summary>
public sealed class RpcRespone
{
    /// <summary>The answer; null when none came.</summary>
    public Protocol? protocol { get; init; }

    /// <summary>Nobody answered in time, or there was no link.</summary>
    public bool timeout { get; init; }

    public bool ok { get; init; }

    /// <summary>When it came, in milliseconds; for the asker how long it took.</summary>
    public long timesend { get; set; } = Utils.GetTimestampMiliseconds();

    internal static RpcRespone TimedOut() => new() { timeout = true };
}
