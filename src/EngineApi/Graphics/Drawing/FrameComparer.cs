using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Finds where a frame differs from the last one by comparing all pixels, which only software rendering has in main memory.</summary>
internal sealed class FrameComparer
{
    private const int BytesPerPixel = 4;

    /// <summary>How far from a changed pixel antialiasing may give another result, in pixels.</summary>
    private const int Reach = 2;

    private byte[] _current = [];
    private byte[] _previous = [];
    private int _width;

    /// <summary>Marks the tiles with pixels in or next to them that have changed since the last call; all tiles at the first call and for a new size.</summary>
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
        var rowBytes = width * BytesPerPixel;
        for (var y = 0; y * rowBytes < current.Length; y++)
        {
            var currentRow = current.Slice(y * rowBytes, rowBytes);
            var previousRow = previous.Slice(y * rowBytes, rowBytes);
            for (var x = 0; x < width;)
            {
                // Equal pixels are skipped as fast as memory can be read.
                x += currentRow[(x * BytesPerPixel)..].CommonPrefixLength(previousRow[(x * BytesPerPixel)..]) / BytesPerPixel;
                if (x < width)
                {
                    changed.Mark(new Rect(x - Reach, y - Reach, 2 * Reach, 2 * Reach));
                    // The next pixel that could mark another tile.
                    x = ((x + Reach) / MarkedTiles.TileSize + 1) * MarkedTiles.TileSize - Reach;
                }
            }
        }
    }
}
