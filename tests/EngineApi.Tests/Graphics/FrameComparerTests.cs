/*
 * Compares a changed picture with an empty one and checks which tiles FrameComparer marks, written
 * row by row as 3 + 3 digits.
 */
namespace EngineApi.Tests.Graphics;

public sealed class FrameComparerTests
{
    private const int Width = 70;
    private const int Height = 40;

    /// <summary>The window's size is no multiple of the tile size, and several pixels of a row may differ.</summary>
    [Theory]
    [InlineData(new int[0], "000 000")]
    [InlineData(new[] { 40 + 35 * Width }, "000 010")]
    [InlineData(new[] { 5, 31 }, "110 000")]
    [InlineData(new[] { 32 + 31 * Width }, "110 110")]
    [InlineData(new[] { 69, 0 + 39 * Width }, "001 100")]
    public void OnlyTilesNearChangedPixelsAreMarked(int[] pixels, string marked)
    {
        var (current, tiles) = (new byte[Width * Height * 4], new MarkedTiles());
        foreach (var pixel in pixels)
        {
            // Sets only the last of the pixel's four bytes, so a difference in any channel
            // position up to the end must be noticed. Pixel 32 + 31 * Width is at (32, 31), close
            // to tile borders, and therefore also marks the neighbors to the left and below.
            current[pixel * 4 + 3] = 1;
        }
        tiles.Clear(Width, Height);
        FrameComparer.Compare(current, new byte[current.Length], Width, tiles);
        Assert.Equal(marked, string.Concat(Enumerable.Range(0, tiles.TileCount).Select(i => (i == 3 ? " " : "") + (tiles[i] ? 1 : 0))));
    }
}
