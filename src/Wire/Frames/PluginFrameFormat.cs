using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Wire;

/// <summary>
/// The format of texts between plug-ins and their servers. The header has 30 bits for the length of the body, one for compression and one for encryption.
/// Each end chooses whether it compresses and encrypts what it sends, and accepts all combinations.
/// </summary>
public sealed class PluginFrameFormat : FrameFormat
{
    public const int MaxBodyLength = 4 << 20;

    /// <summary>The key that the game and its server use.</summary>
    public const string DefaultKey = "crown_of_feathers";

    /// <summary>The limit for decompressed bodies.</summary>
    private const int MaxTextLength = 8 << 20;

    private const uint EncryptedFlag = 1u << 31;
    private const uint CompressedFlag = 1u << 30;

    private readonly byte[] _key;
    private readonly int _maxBodyLength;

    /// <param name="key">The same at both ends; its first 8 characters count. It only obscures the texts, and is no protection.</param>
    /// <param name="maxLength">The longest body that this end accepts.</param>
    public PluginFrameFormat(string key, int maxLength = MaxBodyLength)
    {
        _key = new byte[8];
        Encoding.ASCII.GetBytes(key.AsSpan(0, Math.Min(key.Length, _key.Length)), _key);
        _maxBodyLength = maxLength;
    }

    /// <summary>Plug-ins may change this and <see cref="SendsEncrypted"/> at any time.</summary>
    public bool SendsCompressed { get; set; }

    public bool SendsEncrypted { get; set; } = true;

    /// <summary>For servers: responses are compressed and encrypted like the last received text.</summary>
    public bool RepliesInReceivedFormat { get; init; }

    public override int HeaderSize => 4;

    public override int GetBodyLength(ReadOnlySpan<byte> header) =>
        (int)(BinaryPrimitives.ReadUInt32BigEndian(header) & ~(EncryptedFlag | CompressedFlag)) is var length && length <= _maxBodyLength ? length : -1;

    /// <summary>Texts that can't be compressed grow a little; encryption adds up to 8 bytes.</summary>
    public override int GetMaxFrameLength(int payloadLength) => payloadLength <= MaxBodyLength ? HeaderSize + payloadLength + payloadLength / 1000 + 64 : -1;

    public override int Write(ReadOnlySpan<byte> payload, Span<byte> frame)
    {
        var encoded = Encode(payload);
        encoded.CopyTo(frame);
        return encoded.Length;
    }

    /// <summary>Header and body as they are sent. The length of the body isn't checked.</summary>
    public byte[] Encode(ReadOnlySpan<byte> payload)
    {
        var flags = 0u;
        if (SendsCompressed)
        {
            payload = Compress(payload);
            flags |= CompressedFlag;
        }
        if (SendsEncrypted)
        {
            payload = Encrypt(payload, _key);
            flags |= EncryptedFlag;
        }
        var frame = new byte[HeaderSize + payload.Length];
        BinaryPrimitives.WriteUInt32BigEndian(frame, (uint)payload.Length | flags);
        payload.CopyTo(frame.AsSpan(HeaderSize));
        return frame;
    }

    public override bool TryDecode(ReadOnlySpan<byte> header, ref Payload body)
    {
        var flags = BinaryPrimitives.ReadUInt32BigEndian(header);
        if (RepliesInReceivedFormat)
        {
            (SendsEncrypted, SendsCompressed) = ((flags & EncryptedFlag) != 0, (flags & CompressedFlag) != 0);
        }
        try
        {
            if ((flags & EncryptedFlag) != 0)
            {
                var plain = Decrypt(body.Span, _key);
                body = new Payload(plain, plain.Length);
            }
            if ((flags & CompressedFlag) != 0)
            {
                var text = Decompress(body.Span, MaxTextLength);
                body = new Payload(text, text.Length);
            }
            return true;
        }
        catch (Exception e) when (e is CryptographicException or InvalidDataException)
        {
            return false;
        }
    }

    public static byte[] Compress(ReadOnlySpan<byte> bytes)
    {
        using var compressed = new MemoryStream();
        using (var compressor = new ZLibStream(compressed, CompressionLevel.Fastest, leaveOpen: true))
        {
            compressor.Write(bytes);
        }
        return compressed.ToArray();
    }

    /// <summary>Throws <see cref="InvalidDataException"/> if the data is damaged or too long.</summary>
    public static byte[] Decompress(ReadOnlySpan<byte> bytes, int maxLength)
    {
        using var source = new MemoryStream(bytes.ToArray());
        using var decompressor = new ZLibStream(source, CompressionMode.Decompress);
        using var text = new MemoryStream();
        var chunk = new byte[8192];
        while (decompressor.Read(chunk) is > 0 and var count)
        {
            if (text.Length + count > maxLength)
            {
                throw new InvalidDataException("the text is too long");
            }
            text.Write(chunk, 0, count);
        }
        return text.ToArray();
    }

#pragma warning disable CA5351 // The protocol requires it; nothing relies on its security.
    /// <summary>The key also serves as the initialization vector.</summary>
    public static byte[] Encrypt(ReadOnlySpan<byte> bytes, byte[] key)
    {
        using var des = DES.Create();
        des.Key = key;
        return des.EncryptCbc(bytes, key);
    }

    public static byte[] Decrypt(ReadOnlySpan<byte> bytes, byte[] key)
    {
        using var des = DES.Create();
        des.Key = key;
        return des.DecryptCbc(bytes, key);
    }
#pragma warning restore CA5351
}
