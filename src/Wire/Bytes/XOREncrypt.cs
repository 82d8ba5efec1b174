using System.Runtime.Intrinsics;

namespace Wire;

/// <summary>
/// Scrambles the payloads of battle frames in place: each byte is rotated and mixed with a key byte.
/// It hides the bytes from a casual look and is no protection.
/// </summary>
public static class XOREncrypt
{
    /// <summary>The key for data that is sent to the room server.</summary>
    public static ReadOnlySpan<byte> key_encode => [0x5B, 0xC7, 0x1E, 0x92, 0x6D, 0x38, 0xF4, 0xA1];

    /// <summary>The key for data that comes from the room server.</summary>
    public static ReadOnlySpan<byte> key_decode => [0xD3, 0x49, 0x86, 0x2F, 0xB0, 0x7C, 0x15, 0xEA];

    // Bytes are rotated by one to seven bits in turn. The factors are powers of two, repeated so that any eight in a row can be read.
    private static ReadOnlySpan<ushort> RotateLeftFactors => [2, 4, 8, 16, 32, 64, 128, 2, 4, 8, 16, 32, 64, 128];

    private static ReadOnlySpan<ushort> RotateRightFactors => [128, 64, 32, 16, 8, 4, 2, 128, 64, 32, 16, 8, 4, 2];

    /// <summary>Scrambles from the offset up to, but not including, the index <paramref name="end"/>.</summary>
    public static void Encrypt(byte[] data, int end, int offset)
    {
        if (offset < end)
        {
            Scramble(data.AsSpan(offset, end - offset), key_encode);
        }
    }

    /// <summary>Restores the same range of a payload that was scrambled with <see cref="key_decode"/>.</summary>
    public static void Decrypt(byte[] data, int end, int offset)
    {
        if (offset < end)
        {
            Unscramble(data.AsSpan(offset, end - offset), key_decode);
        }
    }

    /// <summary>Scrambles with a key of eight bytes. The room server uses the two keys the other way round.</summary>
    public static void Scramble(Span<byte> data, ReadOnlySpan<byte> key) => RotateAndXor(data, RotateLeftFactors, 0, BitConverter.ToUInt64(key));

    public static void Unscramble(Span<byte> data, ReadOnlySpan<byte> key) => RotateAndXor(data, RotateRightFactors, BitConverter.ToUInt64(key), 0);

    /// <summary>Processes eight bytes at a time. The key is applied before or after the rotation.</summary>
    private static void RotateAndXor(Span<byte> data, ReadOnlySpan<ushort> factors, ulong keyBefore, ulong keyAfter)
    {
        Span<byte> last = stackalloc byte[8];
        for (var i = 0; i < data.Length; i += 8)
        {
            var remaining = data[i..];
            var block = remaining.Length < 8 ? last : remaining;
            if (remaining.Length < 8)
            {
                remaining.CopyTo(last);
            }
            var bytes = Vector128.CreateScalarUnsafe(BitConverter.ToUInt64(block) ^ keyBefore).AsByte();
            // A rotation is a multiplication by a power of two: bits that overflow at the upper end come in again at the lower one.
            var rotated = Vector128.WidenLower(bytes) * Vector128.Create(factors[(i % 7)..]);
            rotated = (rotated | rotated >>> 8) & Vector128.Create((ushort)0xFF);
            BitConverter.TryWriteBytes(block, Vector128.Narrow(rotated, rotated).AsUInt64().ToScalar() ^ keyAfter);
            if (remaining.Length < 8)
            {
                last[..remaining.Length].CopyTo(remaining);
            }
        }
    }
}
