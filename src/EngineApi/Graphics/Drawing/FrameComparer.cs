using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Finds where a frame differs from the last one by comparing all pixels, which only software rendering has in main memory.</summary>
internal sealed class FrameComparer
{
    private const int BytesPerPixel = 4;

    private byte[] _current = [];
    private byte[] _previous = [];
    private int _width;

    /// <summary>Marks the tiles of the framebuffer that have changed since the last call; all at the first call and for a new size.</summary>
    public void MarkChangedTiles(uint framebuffer, int width, int height, MarkedTiles changed)
    {
        var size = width * height * BytesPerPixel;
        (_current, _previous) = (_previous.Length == size ? _previous : new byte[size], _width == width ? _current : []);
        _width = width;
        Gl.api.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        Gl.api.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Bgra, PixelType.UnsignedByte, _current.AsSpan());
        Compare(_current, _previous, width, changed);
    }

    internal static void Compare(ReadOnlySpan<byte> current, ReadOnlySpan<byte> previous, int width, MarkedTiles changed)
    {
        if (current.Length != previous.Length)
        {
            changed.MarkAll();
            return;
        }
        var (rowBytes, tileBytes) = (width * BytesPerPixel, MarkedTiles.TileSize * BytesPerPixel);
        for (var y = 0; y * rowBytes < current.Length; y++)
        {
            var currentRow = current.Slice(y * rowBytes, rowBytes);
            var previousRow = previous.Slice(y * rowBytes, rowBytes);
            // Equal pixels are skipped as fast as memory can be read.
            for (var x = currentRow.CommonPrefixLength(previousRow); x < rowBytes; x = (x / tileBytes + 1) * tileBytes)
            {
                x += currentRow[x..].CommonPrefixLength(previousRow[x..]);
                if (x < rowBytes)
                {
                    changed.Mark(x / tileBytes, y / MarkedTiles.TileSize);
                }
            }
        }
    }
}
