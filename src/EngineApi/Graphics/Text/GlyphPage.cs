/*
 * Packs glyph bitmaps into a byte array and copies it to a GPU texture on demand. TryAdd writes
 * only to the array and widens a range of changed lines; EnsureReady creates the texture at its
 * first call and uploads that range.
 */
namespace EngineApi;

/// <summary>A texture that is filled with glyphs, row by row.</summary>
internal sealed class GlyphPage : Texture
{
    private const int PageSize = 4096;
    private const int Spacing = 1;

    private readonly byte[] _coverage = new byte[PageSize * PageSize];
    private uint _textureId;
    private (int X, int Y, int Height) _row;
    /// <summary>
    /// To is exclusive; 0 means that nothing awaits upload.
    /// </summary>
    private (int From, int To) _changedY;

    public GlyphPage() => width = height = PageSize;

    public bool TryAdd(byte[] coverage, int width, int height, out Rect uv)
    {
        uv = default;
        if (_row.X + width > PageSize)
        {
            // The tallest glyph sets the row's height: after a row at y 0 with height 30, the next
            // starts at y 31.
            _row = (0, _row.Y + _row.Height + Spacing, 0);
        }
        if (width > PageSize || _row.Y + height > PageSize)
        {
            return false;
        }
        for (var y = 0; y < height; y++)
        {
            coverage.AsSpan(y * width, width).CopyTo(_coverage.AsSpan((_row.Y + y) * PageSize + _row.X));
        }
        uv = new Rect((float)_row.X / PageSize, (float)_row.Y / PageSize, (float)width / PageSize, (float)height / PageSize);
        _changedY = _changedY.To == 0 ? (_row.Y, _row.Y + height) : (Math.Min(_changedY.From, _row.Y), Math.Max(_changedY.To, _row.Y + height));
        _row = (_row.X + width + Spacing, _row.Y, Math.Max(_row.Height, height));
        version++;
        return true;
    }

    internal override uint EnsureReady()
    {
        if (_textureId == 0)
        {
            _textureId = Gl.CreateCoverageTexture(PageSize, PageSize);
        }
        if (_changedY.To > 0)
        {
            // Whole lines are sent, from edge to edge, because only these are contiguous in the
            // array.
            Gl.UpdateCoverage(
                _textureId, PageSize, _changedY.From, _coverage.AsSpan(_changedY.From * PageSize, (_changedY.To - _changedY.From) * PageSize));
            _changedY = default;
        }
        return _textureId;
    }

    protected override void OnDestroyed() => Gl.DeleteTexture(ref _textureId);
}
