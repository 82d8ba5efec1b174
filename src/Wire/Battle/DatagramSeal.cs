using System.Buffers.Binary;

namespace Wire;

/// <summary>
/// Anybody can write another one's address on a datagram. But only the two ends know the number that the server has told on the stream: it stands where a
/// stream has the length of its frame, which nobody reads in a datagram. Other programs write the length there, and are taken at their word until the
/// first seal has come.
/// </summary>
public sealed class DatagramSeal(int number)
{
    private volatile bool _isInUse;

    public void Put(Span<byte> datagram) => BinaryPrimitives.WriteInt32LittleEndian(datagram, number);

    /// <param name="isSure">It can't be a stranger's.</param>
    /// <returns>False for a stranger's.</returns>
    public bool Admits(ReadOnlySpan<byte> datagram, out bool isSure)
    {
        isSure = BinaryPrimitives.ReadInt32LittleEndian(datagram) == number;
        _isInUse |= isSure;
        return isSure || !_isInUse;
    }
}
