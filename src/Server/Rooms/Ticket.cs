using System.Net;
using System.Security.Cryptography;

namespace Server;

/// <summary>Admits a player to a room, once and within a minute. It doesn't reserve a seat.</summary>
internal sealed class Ticket(Requester player, TimeSpan issuedAt)
{
    /// <summary>A client first loads the lobby, which mostly takes less than two seconds.</summary>
    public static readonly TimeSpan UsualArrivalTime = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan s_lifetime = TimeSpan.FromSeconds(60);

    private IPAddress? _usedFrom;

    public long Uuid => player.Uuid;

    public int Token { get; } = RandomNumberGenerator.GetInt32(1, int.MaxValue);

    /// <summary>Nobody has used the ticket yet, and the player still can.</summary>
    public bool IsOpen(TimeSpan time) => _usedFrom is null && !IsExpired(time);

    public bool IsExpired(TimeSpan time) => time >= issuedAt + s_lifetime;

    /// <summary>Others may have intercepted the token and used it first. It still admits the player afterwards.</summary>
    public bool TryUse(int token, IPAddress from, TimeSpan time)
    {
        var isValid = token == Token && !IsExpired(time) && (_usedFrom is null || IsFromPlayer(from) && !IsFromPlayer(_usedFrom));
        _usedFrom = isValid ? from : _usedFrom;
        return isValid;
    }

    /// <summary>A client at another address is let in later: the player may still be on the way, and a match mustn't begin without them.</summary>
    public TimeSpan GetEarliestAdmissionTime(IPAddress from) => IsFromPlayer(from) ? issuedAt : issuedAt + UsualArrivalTime;

    private bool IsFromPlayer(IPAddress from) => from.Equals(player.Address);
}
