using System.Buffers.Binary;

namespace Wire;

/// <summary>
/// Protects against datagrams with a forged sender address: only the two ends know the token that the server has sent over the TCP connection. The token
/// stands where frames on a stream have their length, which isn't needed in a datagram. Clients that don't know the token write the length there; such
/// datagrams are accepted until the first one with the token has arrived.
/// </summary>
public sealed class DatagramAuthenticator(int token)
{
    private volatile bool _isTokenInUse;

    public void WriteToken(Span<byte> datagram) => BinaryPrimitives.WriteInt32LittleEndian(datagram, token);

    /// <param name="isAuthentic">The datagram contains the token.</param>
    /// <returns>False if the datagram is known to be forged.</returns>
    public bool IsAcceptable(ReadOnlySpan<byte> datagram, out bool isAuthentic)
    {
        isAuthentic = BinaryPrimitives.ReadInt32LittleEndian(datagram) == token;
        _isTokenInUse |= isAuthentic;
        return isAuthentic || !_isTokenInUse;
    }
}
