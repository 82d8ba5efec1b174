using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Finds where a frame differs from the last one by comparing all pixels, which only software rendering has in main memory.</summary>
internal sealed class ChangedPixels
{
    private const int BytesOfPixel = 4;

    private byte[] _now = [];
    private byte[] _last = [];
    private int _width;

    /// <summary>Marks the tiles of the framebuffer that have changed since the last call; all at the first call and for a new size.</summary>
    public void Find(uint framebuffer, int width, int height, DirtyTiles changed)
    {
        var size = width * height * BytesOfPixel;
        (_now, _last) = (_last.Length == size ? _last : new byte[size], _width == width ? _now : []);
        _width = width;
        Gl.api.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        Gl.api.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, _now.AsSpan());
        Compare(_now, _last, width, changed);
    }

    internal static void Compare(ReadOnlySpan<byte> now, ReadOnlySpan<byte> last, int width, DirtyTiles changed)
    {
        if (now.Length != last.Length)
        {
            changed.TouchAll();
            return;
        }
        var (row, tile) = (width * BytesOfPixel, DirtyTiles.Side * BytesOfPixel);
        for (var y = 0; y * row < now.Length; y++)
        {
            var line = now.Slice(y * row, row);
            var before = last.Slice(y * row, row);
            // Equal pixels are skipped as fast as memory can be read.
            for (var x = line.CommonPrefixLength(before); x < row; x = (x / tile + 1) * tile)
            {
                x += line[x..].CommonPrefixLength(before[x..]);
                if (x < row)
                {
                    changed.Touch(x / tile, y / DirtyTiles.Side);
                }
            }
        }
    }
}
