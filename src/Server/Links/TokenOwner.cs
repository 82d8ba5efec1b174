using System.Net;

namespace Server;

/// <summary>
/// Whom a token was given to. Others may have overheard it, so whoever brings it from the owner's address takes the place from anybody who has used it
/// from elsewhere, and from then on it opens nothing there. Until then it does: some players reach each door by another way.
/// </summary>
internal sealed class TokenOwner(IPAddress address)
{
    private volatile bool _hasCome;

    /// <summary>Each door asks it for whoever brings the token.</summary>
    public bool Admits(IPAddress from) => from.Equals(address) ? _hasCome = true : !_hasCome;
}
