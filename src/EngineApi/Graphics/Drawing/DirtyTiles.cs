namespace EngineApi;

/// <summary>A grid of square tiles over the window, some of which are marked.</summary>
internal sealed class DirtyTiles
{
    public const int Side = 32;

    private bool[] _touched = [];
    private (int Columns, int Rows) _count;

    public int Count => _touched.Length;

    public int CountTouched() => _touched.AsSpan().Count(true);

    public bool this[int tile]
    {
        get => tile < _touched.Length && _touched[tile];
        set => _touched[tile] = value;
    }

    /// <summary>Clears all marks and takes over the size of the window.</summary>
    public void Clear(int width, int height)
    {
        _count = ((width + Side - 1) / Side, (height + Side - 1) / Side);
        if (_touched.Length == _count.Columns * _count.Rows)
        {
            Array.Clear(_touched);
        }
        else
        {
            _touched = new bool[_count.Columns * _count.Rows];
        }
    }

    /// <summary>Marks all tiles that an area, in pixels, overlaps; it may reach beyond the window.</summary>
    public void Touch(Rect area)
    {
        var (left, right) = (Tile(area.xMin, _count.Columns), Tile(area.xMax, _count.Columns));
        var (bottom, top) = (Tile(area.yMin, _count.Rows), Tile(area.yMax, _count.Rows));
        if (area.xMax < 0 || area.yMax < 0 || area.xMin >= _count.Columns * Side || area.yMin >= _count.Rows * Side)
        {
            return;
        }
        for (var row = bottom; row <= top; row++)
        {
            _touched.AsSpan(row * _count.Columns + left, right - left + 1).Fill(true);
        }
    }

    public void Touch(int column, int row) => _touched[row * _count.Columns + column] = true;

    public void TouchAll() => Array.Fill(_touched, true);

    /// <summary>Whether the tile or one beside it is marked.</summary>
    public bool IsNear(int tile)
    {
        var (column, row) = (tile % _count.Columns, tile / _count.Columns);
        for (var y = Math.Max(row - 1, 0); y <= Math.Min(row + 1, _count.Rows - 1); y++)
        {
            for (var x = Math.Max(column - 1, 0); x <= Math.Min(column + 1, _count.Columns - 1); x++)
            {
                if (_touched[y * _count.Columns + x])
                {
                    return true;
                }
            }
        }
        return false;
    }

    /// <summary>Finds the next row of marked tiles, from the tile <paramref name="next"/> on, which is set to the one behind them.</summary>
    public bool TryTake(ref int next, out (int X, int Y, int Width) row)
    {
        row = default;
        var start = next >= _touched.Length ? -1 : _touched.AsSpan(next).IndexOf(true);
        if (start < 0)
        {
            return false;
        }
        start += next;
        var length = _touched.AsSpan(start, _count.Columns - start % _count.Columns).IndexOf(false);
        next = start + (length < 0 ? _count.Columns - start % _count.Columns : length);
        row = (start % _count.Columns * Side, start / _count.Columns * Side, (next - start) * Side);
        return true;
    }

    private static int Tile(float pixel, int count) => (int)Math.Clamp(pixel / Side, 0, count - 1);
}
