/*
 * Frames chat text as a four-byte little-endian length followed by the bytes as they are, with no
 * scrambling in either direction.
 */
using System.Buffers.Binary;

namespace Wire;

/// <summary>Chat: a length and a short text in UTF-8.</summary>
public sealed class ChatFrameFormat : FrameFormat
{
    /// <summary>
    /// Counts encoded bytes, not characters, so text outside ASCII reaches the limit sooner.
    /// </summary>
    public const int MaxTextLength = 2047;

    public static ChatFrameFormat Instance { get; } = new();

    public override int HeaderSize => 4;

    public override bool DeliversEmpty => true;

    public override int GetBodyLength(ReadOnlySpan<byte> header) =>
        BinaryPrimitives.ReadInt32LittleEndian(header) is >= 0 and <= MaxTextLength and var length ? length : -1;

    /// <summary>
    /// Zero is allowed, matching DeliversEmpty: an empty text becomes a frame of just the four
    /// header bytes.
    /// </summary>
    public override int GetMaxFrameLength(int payloadLength) => payloadLength is >= 0 and <= MaxTextLength ? HeaderSize + payloadLength : -1;

    public override int Write(ReadOnlySpan<byte> payload, Span<byte> frame)
    {
        BinaryPrimitives.WriteInt32LittleEndian(frame, payload.Length);
        payload.CopyTo(frame[HeaderSize..]);
        return HeaderSize + payload.Length;
    }

    public override bool TryDecode(ReadOnlySpan<byte> header, ref Payload body) => true;
}
