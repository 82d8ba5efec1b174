using System.Net;

namespace Server;

/// <summary>
/// The address that a token was given to. Others may have intercepted the token: once it is used from the owner's address, it is refused from all others,
/// and the owner's connection replaces theirs. Until then it works from anywhere, since some players reach each port by another route.
/// </summary>
internal sealed class TokenAddress(IPAddress address)
{
    private volatile bool _usedByOwner;

    /// <summary>Whether the token is accepted from this address.</summary>
    public bool TryUse(IPAddress from) => from.Equals(address) ? _usedByOwner = true : !_usedByOwner;
}
