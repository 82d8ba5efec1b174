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
    /// <summary>A package has to be shorter.</summary>
    public const int LengthLimit = 512 * 1024;

    public const int LongestBody = LengthLimit - 5;

    private const int LongestOpened = 1 << 20;
    private const int ShortestTrust = 16;

    private readonly int _longestUnpacked;
    private byte[] _sendKey = DefaultKey;
    private byte[] _receiveKey = DefaultKey;
    private byte[]? _nextReceiveKey;

    private RpcFrames(int longestUnpacked) => _longestUnpacked = longestUnpacked;

    /// <summary>The text of the first key; a server and its clients must have the same.</summary>
    public static string DefaultKeyText
    {
        get;
        set => (field, DefaultKey) = (value, Encoding.ASCII.GetBytes(value));
    } = "tumblecrowngateway2026";

    public override int HeaderSize => 4;

    private static byte[] DefaultKey { get; set; } = Encoding.ASCII.GetBytes(DefaultKeyText);

    /// <param name="longestUnpacked">Longer messages are compressed.</param>
    public static RpcFrames OfPlayer(int longestUnpacked = 1024) => new(longestUnpacked);

    public static RpcFrames OfServer() => new(int.MaxValue);

    /// <summary>Encrypts the client's messages with a key made from the server's text from now on; false if the text is too short.</summary>
    public bool SendWith(string trust) => KeyOf(trust) is { } key && (_sendKey = key) is not null;

    /// <summary>The client will switch to this text's key with one of its next messages.</summary>
    public void ExpectKey(string trust) => Volatile.Write(ref _nextReceiveKey, KeyOf(trust));

    /// <summary>Each byte but the last is added to the one that follows it.</summary>
    public static byte[]? KeyOf(string trust)
    {
        var key = Encoding.ASCII.GetBytes(trust);
        if (key.Length < ShortestTrust)
        {
            return null;
        }
        for (var i = 0; i < ShortestTrust - 1; i++)
        {
            key[i] += key[i + 1];
        }
        return key;
    }

    public override int BodyLength(ReadOnlySpan<byte> header) =>
        BinaryPrimitives.ReadInt32BigEndian(header) >> 8 is >= 1 and <= LongestBody and var length ? length : -1;

    public override int MostBytes(int payload) =>
        payload is > 0 and < LengthLimit ? HeaderSize + Math.Max(payload, LZ4Codec.MaximumOutputSize(payload)) + 8 : -1;

    public override int Write(ReadOnlySpan<byte> payload, Span<byte> frame)
    {
        var isPacked = payload.Length > _longestUnpacked;
        if (isPacked)
        {
            var packed = new byte[LZ4Codec.MaximumOutputSize(payload.Length)];
            payload = packed.AsSpan(0, LZ4Codec.Encode(payload, packed));
        }
        var body = XXTEA.Encrypt(payload, _sendKey, 1);
        BinaryPrimitives.WriteInt32BigEndian(frame, body.Length << 8 | (isPacked ? 1 : 0));
        body.CopyTo(frame[HeaderSize..]);
        return HeaderSize + body.Length;
    }

    public override bool TryOpen(ReadOnlySpan<byte> header, ref Payload body)
    {
        var opened = XXTEA.Decrypt(body.Span, _receiveKey, 1);
        if (opened is null && Volatile.Read(ref _nextReceiveKey) is { } next)
        {
            opened = XXTEA.Decrypt(body.Span, next, 1);
            if (opened is not null)
            {
                (_receiveKey, _nextReceiveKey) = (next, null);
            }
        }
        if (opened is null)
        {
            return false;
        }
        var length = opened.Length;
        if (header[3] == 1)
        {
            var packed = opened;
            opened = new byte[Math.Min(LongestOpened, packed.Length * 255L + 64)];
            length = LZ4Codec.Decode(packed, opened);
        }
        body = new Payload(opened, length);
        return length > 0;
    }
}
