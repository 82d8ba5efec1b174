using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;

namespace Server;

/// <summary>Tokens that log a player in to the server's other ports. Each is valid until the account logs in again, even if the connection is lost.</summary>
internal sealed class SessionTokens
{
    /// <summary>By token: the account, and the address that the token was given to.</summary>
    private readonly ConcurrentDictionary<string, (long Uuid, TokenAddress Address)> _tokens = new();

    public string Create(Requester player)
    {
        foreach (var old in _tokens.Where(entry => entry.Value.Uuid == player.Uuid))
        {
            _tokens.TryRemove(old);
        }
        var token = RandomNumberGenerator.GetHexString(32, true);
        _tokens[token] = (player.Uuid, new TokenAddress(player.Address));
        return token;
    }

    /// <summary>The account that the token belongs to; 0 if it isn't valid. This counts as a use of the token: see <see cref="TokenAddress"/>.</summary>
    public long FindAccount(string? token, IPAddress from) =>
        token is not null && _tokens.TryGetValue(token, out var known) && known.Address.TryUse(from) ? known.Uuid : 0;
}
