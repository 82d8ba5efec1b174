using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Wire;

/// <summary>
/// The format of texts between plug-ins and their servers: 30 bits for the length, one for compression and one for encryption. Each end chooses these for
/// what it sends, and reads whatever comes.
/// </summary>
public sealed class PluginFrames : FrameFormat
{
    public const int LongestBody = 4 << 20;

    /// <summary>Used unless another key was set.</summary>
    public const string DefaultKey = "crown_of_feathers";

    /// <summary>The limit for decompressed bodies.</summary>
    private const int LongestText = 8 << 20;

    private const uint Ciphered = 1u << 31;
    private const uint Packed = 1u << 30;

    private readonly byte[] _key;
    private readonly int _longest;

    /// <param name="key">The same at both ends; its first 8 characters count. It only obscures the texts, and is no protection.</param>
    /// <param name="longest">The longest body that this end accepts.</param>
    public PluginFrames(string key, int longest = LongestBody)
    {
        _key = new byte[8];
        Encoding.ASCII.GetBytes(key.AsSpan(0, Math.Min(key.Length, _key.Length)), _key);
        _longest = longest;
    }

    /// <summary>Plug-ins may change both at any time.</summary>
    public bool SendsPacked { get; set; }

    public bool SendsCiphered { get; set; } = true;

    /// <summary>For servers: answers are compressed and encrypted like the last received text.</summary>
    public bool Echoes { get; init; }

    public override int HeaderSize => 4;

    public override int BodyLength(ReadOnlySpan<byte> header) =>
        (int)(BinaryPrimitives.ReadUInt32BigEndian(header) & ~(Ciphered | Packed)) is var length && length <= _longest ? length : -1;

    /// <summary>Texts that can't be compressed grow a little; encryption adds up to 8 bytes.</summary>
    public override int MostBytes(int payload) => payload <= LongestBody ? HeaderSize + payload + payload / 1000 + 64 : -1;

    public override int Write(ReadOnlySpan<byte> payload, Span<byte> frame)
    {
        var whole = Frame(payload);
        whole.CopyTo(frame);
        return whole.Length;
    }

    /// <summary>Header and body as they are sent; the body may be too long.</summary>
    public byte[] Frame(ReadOnlySpan<byte> payload)
    {
        var flags = 0u;
        if (SendsPacked)
        {
            payload = Pack(payload);
            flags |= Packed;
        }
        if (SendsCiphered)
        {
            payload = Cipher(payload, _key);
            flags |= Ciphered;
        }
        var frame = new byte[HeaderSize + payload.Length];
        BinaryPrimitives.WriteUInt32BigEndian(frame, (uint)payload.Length | flags);
        payload.CopyTo(frame.AsSpan(HeaderSize));
        return frame;
    }

    public override bool TryOpen(ReadOnlySpan<byte> header, ref Payload body)
    {
        var flags = BinaryPrimitives.ReadUInt32BigEndian(header);
        if (Echoes)
        {
            (SendsCiphered, SendsPacked) = ((flags & Ciphered) != 0, (flags & Packed) != 0);
        }
        try
        {
            if ((flags & Ciphered) != 0)
            {
                var plain = Decipher(body.Span, _key);
                body = new Payload(plain, plain.Length);
            }
            if ((flags & Packed) != 0)
            {
                var text = Unpack(body.Span, LongestText);
                body = new Payload(text, text.Length);
            }
            return true;
        }
        catch (Exception e) when (e is CryptographicException or InvalidDataException)
        {
            return false;
        }
    }

    public static byte[] Pack(ReadOnlySpan<byte> bytes)
    {
        using var packed = new MemoryStream();
        using (var packer = new ZLibStream(packed, CompressionLevel.Fastest, true))
        {
            packer.Write(bytes);
        }
        return packed.ToArray();
    }

    /// <summary>Throws <see cref="InvalidDataException"/> for what is damaged or too long.</summary>
    public static byte[] Unpack(ReadOnlySpan<byte> bytes, int longest)
    {
        using var source = new MemoryStream(bytes.ToArray());
        using var unpacker = new ZLibStream(source, CompressionMode.Decompress);
        using var text = new MemoryStream();
        var chunk = new byte[8192];
        while (unpacker.Read(chunk) is > 0 and var count)
        {
            if (text.Length + count > longest)
            {
                throw new InvalidDataException("the text is too long");
            }
            text.Write(chunk, 0, count);
        }
        return text.ToArray();
    }

#pragma warning disable CA5351 // Old machines speak it; nobody relies on it.
    /// <summary>The key is the initialization vector, too.</summary>
    public static byte[] Cipher(ReadOnlySpan<byte> bytes, byte[] key)
    {
        using var des = DES.Create();
        des.Key = key;
        return des.EncryptCbc(bytes, key);
    }

    public static byte[] Decipher(ReadOnlySpan<byte> bytes, byte[] key)
    {
        using var des = DES.Create();
        des.Key = key;
        return des.DecryptCbc(bytes, key);
    }
#pragma warning restore CA5351
}
