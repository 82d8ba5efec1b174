using System.Buffers.Binary;
using System.Text;
using K4os.Compression.LZ4;

namespace Wire;

/// <summary>
/// The format of the gateway's messages: a length of three bytes, a flag, and an encrypted body, which is compressed if the flag is 1. Each connection has
/// an instance with its own keys. The cipher keeps nothing secret, since its first key is in every copy of the game.
/// </summary>
public sealed class RpcFrames : FrameFormat
{
    /// <summary>Payloads have to be shorter than this.</summary>
    public const int LengthLimit = 512 * 1024;

    public const int MaxBodyLength = LengthLimit - 5;

    private const int MaxDecodedLength = 1 << 20;
    private const int MinKeyTextLength = 16;

    private readonly int _compressionThreshold;
    private byte[] _sendKey = DefaultKey;
    private byte[] _receiveKey = DefaultKey;
    private byte[]? _nextReceiveKey;

    private RpcFrames(int compressionThreshold) => _compressionThreshold = compressionThreshold;

    /// <summary>The text of the first key; a server and its clients must have the same.</summary>
    public static string DefaultKeyText
    {
        get;
        set => (field, DefaultKey) = (value, Encoding.ASCII.GetBytes(value));
    } = "tumblecrowngateway2026";

    public override int HeaderSize => 4;

    private static byte[] DefaultKey { get; set; } = Encoding.ASCII.GetBytes(DefaultKeyText);

    /// <param name="compressionThreshold">Longer messages are compressed.</param>
    public static RpcFrames ForClient(int compressionThreshold = 1024) => new(compressionThreshold);

    public static RpcFrames ForServer() => new(int.MaxValue);

    /// <summary>From now on encrypts messages with a key made from this text, which the server has sent; false if the text is too short.</summary>
    public bool SetSendKey(string keyText) => DeriveKey(keyText) is { } key && (_sendKey = key) is not null;

    /// <summary>The client will switch to this text's key with one of its next messages.</summary>
    public void SetNextReceiveKey(string keyText) => Volatile.Write(ref _nextReceiveKey, DeriveKey(keyText));

    /// <summary>Adds to each of the first 15 bytes the byte that follows it. Null if the text is too short.</summary>
    public static byte[]? DeriveKey(string keyText)
    {
        var key = Encoding.ASCII.GetBytes(keyText);
        if (key.Length < MinKeyTextLength)
        {
            return null;
        }
        for (var i = 0; i < MinKeyTextLength - 1; i++)
        {
            key[i] += key[i + 1];
        }
        return key;
    }

    public override int GetBodyLength(ReadOnlySpan<byte> header) =>
        BinaryPrimitives.ReadInt32BigEndian(header) >> 8 is >= 1 and <= MaxBodyLength and var length ? length : -1;

    public override int GetMaxFrameLength(int payloadLength) =>
        payloadLength is > 0 and < LengthLimit ? HeaderSize + Math.Max(payloadLength, LZ4Codec.MaximumOutputSize(payloadLength)) + 8 : -1;

    public override int Write(ReadOnlySpan<byte> payload, Span<byte> frame)
    {
        var isCompressed = payload.Length > _compressionThreshold;
        if (isCompressed)
        {
            var compressed = new byte[LZ4Codec.MaximumOutputSize(payload.Length)];
            payload = compressed.AsSpan(0, LZ4Codec.Encode(payload, compressed));
        }
        var body = XXTEA.Encrypt(payload, _sendKey, 1);
        BinaryPrimitives.WriteInt32BigEndian(frame, body.Length << 8 | (isCompressed ? 1 : 0));
        body.CopyTo(frame[HeaderSize..]);
        return HeaderSize + body.Length;
    }

    public override bool TryDecode(ReadOnlySpan<byte> header, ref Payload body)
    {
        var decoded = XXTEA.Decrypt(body.Span, _receiveKey, 1);
        if (decoded is null && Volatile.Read(ref _nextReceiveKey) is { } next)
        {
            decoded = XXTEA.Decrypt(body.Span, next, 1);
            if (decoded is not null)
            {
                (_receiveKey, _nextReceiveKey) = (next, null);
            }
        }
        if (decoded is null)
        {
            return false;
        }
        var length = decoded.Length;
        if (header[3] == 1)
        {
            var compressed = decoded;
            decoded = new byte[Math.Min(MaxDecodedLength, compressed.Length * 255L + 64)];
            length = LZ4Codec.Decode(compressed, decoded);
        }
        body = new Payload(decoded, length);
        return length > 0;
    }
}
