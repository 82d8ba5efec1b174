using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;

namespace Server;

/// <summary>Each opens a door for an account until that logs in again, also after its line was lost.</summary>
internal sealed class LoginTokens
{
    private readonly ConcurrentDictionary<string, (long Uuid, TokenOwner Owner)> _tokens = new();

    public string New(Asker player)
    {
        foreach (var old in _tokens.Where(entry => entry.Value.Uuid == player.Uuid))
        {
            _tokens.TryRemove(old);
        }
        var token = RandomNumberGenerator.GetHexString(32, true);
        _tokens[token] = (player.Uuid, new TokenOwner(player.Address));
        return token;
    }

    /// <summary>For whom it opens the door; 0 for nobody.</summary>
    public long Open(string? token, IPAddress from) => token is not null && _tokens.TryGetValue(token, out var known) && known.Owner.Admits(from) ? known.Uuid : 0;
}
