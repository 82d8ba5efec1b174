using ViviZoz.Framework;

namespace ViviZoz.Service.ByteStorage;

/// <summary>A region of a larger buffer.</summary>
public interface IByteArray
{
    /// <summary>The whole buffer, which others share.</summary>
    byte[] Buffer { get; }

    int Offset { get; }

    /// <summary>Closes it for writing.</summary>
    void Submit();

    void SetSize(int size);
}

/// <summary>A region of a <see cref="ByteBlock"/>.</summary>
public sealed class ByteArray(ByteBlock block, int offset, int total) : CRef<ByteArray>, IByteArray
{
    /// <summary>Whether users of the regions should write numbers in big-endian order.</summary>
    public static bool BigEndian { get; set; }

    public byte[] Buffer => block.Buffer;

    public int Offset => offset;

    /// <summary>The capacity in bytes.</summary>
    public int total { get; private set; } = total;

    /// <summary>The number of bytes in use.</summary>
    public int size { get; private set; }

    public int position { get; private set; }

    public bool readOnly { get; private set; }

    public ByteArray? prev { get; private set; }

    public ByteArray? next { get; private set; }

    public void SetSize(int size)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(size);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(size, total);
        this.size = size;
    }

    /// <summary>Closes it for writing; a large unused part becomes a new region.</summary>
    public void Submit()
    {
        (position, readOnly) = (0, true);
        SplitByteArray(size);
    }

    public void SplitByteArray(int size)
    {
        var kept = ByteStorage.GetProperSize(size);
        if (total / 2 < kept)
        {
            return;
        }
        var rest = new ByteArray(block, offset + kept, total - kept) { prev = this, next = next };
        if (next is not null)
        {
            next.prev = rest;
        }
        (next, total) = (rest, kept);
    }

    internal void _Reset() => (size, position, readOnly) = (0, 0, false);
}
