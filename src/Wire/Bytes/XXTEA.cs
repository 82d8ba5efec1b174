using System.Buffers.Binary;

namespace Wire;

/// <summary>
/// A small block cipher over 32-bit words. It only keeps people from casually editing files or reading messages; it is no protection against attackers.
/// </summary>
public static class XXTEA
{
    private const uint Delta = 0x9E3779B9;

    /// <summary>Only the key's first 16 bytes are used; a shorter one is filled up with zeros.</summary>
    /// <param name="uncounted">How many words to leave out when the number of rounds is chosen; both ends have to agree.</param>
    public static byte[] Encrypt(ReadOnlySpan<byte> data, ReadOnlySpan<byte> key, int uncounted = 0)
    {
        if (data.IsEmpty)
        {
            return [];
        }
        var words = new uint[(data.Length + 3) / 4 + 1];
        ToWords(data, words);
        words[^1] = (uint)data.Length;
        Span<uint> k = stackalloc uint[4];
        ToWords(key.Length > 16 ? key[..16] : key, k);
        var last = words.Length - 1;
        var z = words[last];
        var sum = 0u;
        for (var rounds = 6 + 52 / (words.Length - uncounted); rounds > 0; rounds--)
        {
            sum += Delta;
            for (var p = 0; p <= last; p++)
            {
                z = words[p] += Mix(sum, words[p < last ? p + 1 : 0], z, p, k);
            }
        }
        return ToBytes(words, words.Length * 4);
    }

    /// <summary>Null if the data wasn't encrypted with this key.</summary>
    public static byte[]? Decrypt(ReadOnlySpan<byte> data, ReadOnlySpan<byte> key, int uncounted = 0)
    {
        if (data.IsEmpty)
        {
            return [];
        }
        if (data.Length < 8 || data.Length % 4 != 0)
        {
            return null;
        }
        var words = new uint[data.Length / 4];
        ToWords(data, words);
        Span<uint> k = stackalloc uint[4];
        ToWords(key.Length > 16 ? key[..16] : key, k);
        var last = words.Length - 1;
        var y = words[0];
        for (var sum = (uint)(6 + 52 / (words.Length - uncounted)) * Delta; sum != 0; sum -= Delta)
        {
            for (var p = last; p >= 0; p--)
            {
                y = words[p] -= Mix(sum, y, words[p > 0 ? p - 1 : last], p, k);
            }
        }
        var length = words[^1];
        return length <= last * 4 && length > last * 4 - 4 ? ToBytes(words, (int)length) : null;
    }

    private static uint Mix(uint sum, uint y, uint z, int p, ReadOnlySpan<uint> key) =>
        ((z >> 5 ^ y << 2) + (y >> 3 ^ z << 4)) ^ ((sum ^ y) + (key[p & 3 ^ (int)(sum >> 2 & 3)] ^ z));

    private static void ToWords(ReadOnlySpan<byte> bytes, Span<uint> words)
    {
        for (var i = 0; i < bytes.Length; i++)
        {
            words[i / 4] |= (uint)bytes[i] << i % 4 * 8;
        }
    }

    private static byte[] ToBytes(uint[] words, int length)
    {
        var bytes = new byte[words.Length * 4];
        for (var i = 0; i < words.Length; i++)
        {
            BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(i * 4), words[i]);
        }
        return bytes.Length == length ? bytes : bytes[..length];
    }
}
