using System.Buffers.Binary;

namespace Wire;

/// <summary>
/// Protects against datagrams with a forged sender address: only the two ends know the token that the server has sent over the TCP connection. It stands
/// where frames on a stream have their length, which isn't needed in a datagram. Clients that don't know it write the length there; such datagrams are
/// accepted until the first one with the token has arrived.
/// </summary>
public sealed class DatagramAuthenticator(int number)
{
    private volatile bool _isNumberInUse;

    public void Sign(Span<byte> datagram) => BinaryPrimitives.WriteInt32LittleEndian(datagram, number);

    /// <param name="isAuthentic">The datagram contains the token.</param>
    /// <returns>False if it must be forged.</returns>
    public bool Verify(ReadOnlySpan<byte> datagram, out bool isAuthentic)
    {
        isAuthentic = BinaryPrimitives.ReadInt32LittleEndian(datagram) == number;
        _isNumberInUse |= isAuthentic;
        return isAuthentic || !_isNumberInUse;
    }
}
