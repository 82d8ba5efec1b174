namespace Wire;

/// <summary>
/// Scrambles the payloads of battle frames in place: each byte is rotated and mixed with a key byte.
/// It hides the bytes from a casual look and is no protection.
/// </summary>
public static class XOREncrypt
{
    /// <summary>Mixed into what goes to the room server.</summary>
    public static ReadOnlySpan<byte> key_encode => [0x5B, 0xC7, 0x1E, 0x92, 0x6D, 0x38, 0xF4, 0xA1];

    /// <summary>Mixed into what comes from the room server.</summary>
    public static ReadOnlySpan<byte> key_decode => [0xD3, 0x49, 0x86, 0x2F, 0xB0, 0x7C, 0x15, 0xEA];

    /// <summary>Scrambles from the offset up to, but not including, the index <paramref name="size"/>.</summary>
    public static void Encrypt(byte[] data, int size, int offset)
    {
        if (offset < size)
        {
            Scramble(data.AsSpan(offset, size - offset), key_encode);
        }
    }

    /// <summary>Restores the same range of a payload that was scrambled with <see cref="key_decode"/>.</summary>
    public static void Decrypt(byte[] data, int size, int offset)
    {
        if (offset < size)
        {
            Unscramble(data.AsSpan(offset, size - offset), key_decode);
        }
    }

    /// <summary>Scrambles with a key of eight bytes: the room server's side has the two keys the other way round.</summary>
    public static void Scramble(Span<byte> data, ReadOnlySpan<byte> key)
    {
        var turn = 0;
        for (var i = 0; i < data.Length; i++)
        {
            turn = turn == 7 ? 1 : turn + 1;
            int b = data[i];
            data[i] = (byte)((b << turn | b >> (8 - turn)) ^ key[i & 7]);
        }
    }

    public static void Unscramble(Span<byte> data, ReadOnlySpan<byte> key)
    {
        var turn = 0;
        for (var i = 0; i < data.Length; i++)
        {
            turn = turn == 7 ? 1 : turn + 1;
            var b = data[i] ^ key[i & 7];
            data[i] = (byte)(b >> turn | b << (8 - turn));
        }
    }
}
