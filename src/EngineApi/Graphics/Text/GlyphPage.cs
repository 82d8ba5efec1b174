namespace EngineApi;

/// <summary>A texture that is filled with glyphs, row by row.</summary>
internal sealed class GlyphPage : Texture
{
    private const int Side = 4096;
    private const int Gap = 1;

    private readonly byte[] _coverage = new byte[Side * Side];
    private uint _gpu;
    private (int X, int Y, int Height) _row;
    private (int From, int To) _changed;

    public GlyphPage() => width = height = Side;

    public bool TryAdd(byte[] coverage, int width, int height, out Rect uv)
    {
        uv = default;
        if (_row.X + width > Side)
        {
            _row = (0, _row.Y + _row.Height + Gap, 0);
        }
        if (width > Side || _row.Y + height > Side)
        {
            return false;
        }
        for (var y = 0; y < height; y++)
        {
            coverage.AsSpan(y * width, width).CopyTo(_coverage.AsSpan((_row.Y + y) * Side + _row.X));
        }
        uv = new Rect((float)_row.X / Side, (float)_row.Y / Side, (float)width / Side, (float)height / Side);
        _changed = _changed.To == 0 ? (_row.Y, _row.Y + height) : (Math.Min(_changed.From, _row.Y), Math.Max(_changed.To, _row.Y + height));
        _row = (_row.X + width + Gap, _row.Y, Math.Max(_row.Height, height));
        version++;
        return true;
    }

    internal override uint Ready()
    {
        if (_gpu == 0)
        {
            _gpu = Gl.CreateCoverageTexture(Side, Side);
        }
        if (_changed.To > 0)
        {
            Gl.UpdateCoverage(_gpu, Side, _changed.From, _coverage.AsSpan(_changed.From * Side, (_changed.To - _changed.From) * Side));
            _changed = default;
        }
        return _gpu;
    }

    protected override void OnDestroyed() => Gl.DeleteTexture(ref _gpu);
}
