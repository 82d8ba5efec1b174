using System.Buffers.Binary;

namespace Wire;

/// <summary>The format of battle messages: a length, then the scrambled message. Datagrams have a token in place of the length.</summary>
public sealed class BattleFrameFormat(byte[] encodingKey, byte[] decodingKey) : FrameFormat
{
    public const int MaxMessageLength = 3999;
    public const int MaxDatagramMessageLength = 1299;

    /// <summary>Writes what clients send, and reads what they receive. Servers have the keys the other way round.</summary>
    public static BattleFrameFormat ForClient { get; } = new([.. XOREncrypt.key_encode], [.. XOREncrypt.key_decode]);

    public static BattleFrameFormat ForServer { get; } = new([.. XOREncrypt.key_decode], [.. XOREncrypt.key_encode]);

    public override int HeaderSize => 4;

    public override int GetBodyLength(ReadOnlySpan<byte> header) =>
        BinaryPrimitives.ReadInt32LittleEndian(header) is >= 0 and <= MaxMessageLength and var length ? length : -1;

    public override int GetMaxFrameLength(int payloadLength) => payloadLength is > 0 and <= MaxMessageLength ? HeaderSize + payloadLength : -1;

    public override int Write(ReadOnlySpan<byte> payload, Span<byte> frame)
    {
        BinaryPrimitives.WriteInt32LittleEndian(frame, payload.Length);
        var body = frame.Slice(HeaderSize, payload.Length);
        payload.CopyTo(body);
        XOREncrypt.Scramble(body, encodingKey);
        return HeaderSize + payload.Length;
    }

    public override bool TryDecode(ReadOnlySpan<byte> header, ref Payload body)
    {
        XOREncrypt.Unscramble(body.Span, decodingKey);
        // A message begins with the number of its format.
        return body.Length == 0 || body.Bytes[0] == 1;
    }
}
