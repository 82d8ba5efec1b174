/*
 * Frames battle messages as a four-byte little-endian length followed by the message, scrambled in
 * place. BodyLength and TryOpen undo on receipt what Write does, so one end's encode key must be
 * the other end's decode key, as OfPlayer and OfServer arrange.
 */
using System.Buffers.Binary;

namespace Wire;

/// <summary>The format of battle messages: a length, then the scrambled message. Datagrams have the same format.</summary>
public sealed class BattleFrames(byte[] encode, byte[] decode) : FrameFormat
{
    public const int LongestMessage = 3999;
    public const int LongestDatagramMessage = 1299;

    /// <summary>For clients; servers have the keys the other way round.</summary>
    public static BattleFrames OfPlayer { get; } = new([.. XOREncrypt.key_encode], [.. XOREncrypt.key_decode]);

    public static BattleFrames OfServer { get; } = new([.. XOREncrypt.key_decode], [.. XOREncrypt.key_encode]);

    public override int HeaderSize => 4;

    public override int BodyLength(ReadOnlySpan<byte> header) =>
        BinaryPrimitives.ReadInt32LittleEndian(header) is >= 0 and <= LongestMessage and var length ? length : -1;

    /// <summary>
    /// Stricter than BodyLength, which accepts 0: an empty payload gives -1, 3999 bytes give 4003,
    /// and 4000 give -1.
    /// </summary>
    public override int MostBytes(int payload) => payload is > 0 and <= LongestMessage ? HeaderSize + payload : -1;

    public override int Write(ReadOnlySpan<byte> payload, Span<byte> frame)
    {
        BinaryPrimitives.WriteInt32LittleEndian(frame, payload.Length);
        var body = frame.Slice(HeaderSize, payload.Length);
        payload.CopyTo(body);
        // Works on the copy inside the frame, so the caller's payload stays readable.
        XOREncrypt.Scramble(body, encode);
        return HeaderSize + payload.Length;
    }

    public override bool TryOpen(ReadOnlySpan<byte> header, ref Payload body)
    {
        XOREncrypt.Unscramble(body.Span, decode);
        // The first byte is meaningful only after unscrambling; an empty body has none and passes.
        return body.Length == 0 || body.Bytes[0] == 1;
    }
}
