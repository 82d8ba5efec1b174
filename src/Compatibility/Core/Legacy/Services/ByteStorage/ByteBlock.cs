using System.Numerics;
using ViviZoz.Framework;

namespace ViviZoz.Service.ByteStorage;

/// <summary>A block of bytes, divided into regions without gaps.</summary>
public sealed class ByteBlock : C0
{
    private static readonly Color s_used = new(0.77f, 0, 0);
    private static readonly Color s_free = new(0, 0.65f, 0);

    public ByteBlock()
    {
        Buffer = new byte[BufferSize];
        header = new ByteArray(this, 0, BufferSize);
    }

    public static int BufferSize { get; set; } = ByteStorageInstaller.DEFAULT_BUFFER_SIZE * 1024;

    /// <summary>Empty after the block was disposed.</summary>
    public byte[] Buffer { get; private set; }

    /// <summary>The first region.</summary>
    public ByteArray? header { get; private set; }

    // The size of a picture of the regions, with one pixel for each smallest one. One side is at most twice as long as the other.
    internal int PictureWidth => 1 << (BitOperations.Log2((uint)UnitCount) + 1) / 2;

    internal int PictureHeight => (UnitCount + PictureWidth - 1) / PictureWidth;

    private static int UnitCount => BufferSize / ByteStorage.MinByteArraySize;

    public override void Dispose()
    {
        (Buffer, header) = ([], null);
        base.Dispose();
    }

    internal void Paint(Texture2D texture, int x, int y)
    {
        for (var region = header; region is not null; region = region.next)
        {
            var first = region.Offset / ByteStorage.MinByteArraySize;
            for (var i = first; i < first + region.total / ByteStorage.MinByteArraySize; i++)
            {
                texture.SetPixel(x + i % PictureWidth, y + i / PictureWidth, region.RefCount > 0 ? s_used : s_free);
            }
        }
    }
}
