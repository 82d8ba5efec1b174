namespace Wire;

/// <summary>How payloads lie on a stream socket: a header that tells the length, then a body that may be ciphered or packed. One for each kind of door.</summary>
public abstract class FrameFormat
{
    public abstract int HeaderSize { get; }

    /// <summary>Whether an empty body says something.</summary>
    public virtual bool DeliversEmpty => false;

    /// <summary>The bytes that follow this header; below 0 when no honest machine would send it.</summary>
    public abstract int BodyLength(ReadOnlySpan<byte> header);

    /// <summary>The most bytes that a frame with this payload can take; below 0 when it is too long to be sent at all.</summary>
    public abstract int MostBytes(int payload);

    /// <summary>Writes header and body, and returns their length.</summary>
    public abstract int Write(ReadOnlySpan<byte> payload, Span<byte> frame);

    /// <summary>
    /// Makes the payload out of a body, in place or in a new array; false when it is damaged. The body's array comes from <see cref="MemoryPool"/>
    /// and belongs to whoever gets the payload.
    /// </summary>
    public abstract bool TryOpen(ReadOnlySpan<byte> header, ref Payload body);
}

/// <summary>The first bytes of an array.</summary>
public readonly record struct Payload(byte[] Bytes, int Length)
{
    public Span<byte> Span => Bytes.AsSpan(0, Length);
}
