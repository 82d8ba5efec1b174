namespace Wire;

/// <summary>The format of payloads on a TCP connection: a header with the length, then a body, which may be encrypted or compressed.</summary>
public abstract class FrameFormat
{
    public abstract int HeaderSize { get; }

    /// <summary>Whether payloads without content are delivered.</summary>
    public virtual bool DeliversEmpty => false;

    /// <summary>The number of bytes that follow this header; negative if it is invalid.</summary>
    public abstract int GetBodyLength(ReadOnlySpan<byte> header);

    /// <summary>The most bytes that a frame with a payload of this length can take; below 0 when such a payload can't be sent.</summary>
    public abstract int GetMaxFrameLength(int payloadLength);

    /// <summary>Writes header and body, and returns their length.</summary>
    public abstract int Write(ReadOnlySpan<byte> payload, Span<byte> frame);

    /// <summary>
    /// Decodes a body into its payload, in place or in a new array; false if it is damaged. The payload's array belongs to its receiver, who may give it to the
    /// <see cref="MemoryPool"/>.
    /// </summary>
    public abstract bool TryDecode(ReadOnlySpan<byte> header, ref Payload body);
}

/// <summary>A payload, or a body that isn't decoded yet: the first bytes of an array that may be longer.</summary>
public readonly record struct Payload(byte[] Bytes, int Length)
{
    public Span<byte> Span => Bytes.AsSpan(0, Length);
}
