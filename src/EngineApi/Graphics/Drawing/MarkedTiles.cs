namespace EngineApi;

/// <summary>A grid of square tiles over the window, some of which are marked.</summary>
internal sealed class MarkedTiles
{
    public const int TileSize = 32;

    private bool[] _marked = [];
    private (int Columns, int Rows) _gridSize;

    public int TileCount => _marked.Length;

    public int CountMarked() => _marked.AsSpan().Count(true);

    public bool this[int tile]
    {
        get => tile < _marked.Length && _marked[tile];
        set => _marked[tile] = value;
    }

    /// <summary>Clears all marks, and fits the grid to the size of the window.</summary>
    public void Clear(int width, int height)
    {
        _gridSize = ((width + TileSize - 1) / TileSize, (height + TileSize - 1) / TileSize);
        if (_marked.Length == _gridSize.Columns * _gridSize.Rows)
        {
            Array.Clear(_marked);
        }
        else
        {
            _marked = new bool[_gridSize.Columns * _gridSize.Rows];
        }
    }

    /// <summary>Marks all tiles that an area, in pixels, overlaps; it may reach beyond the window.</summary>
    public void Mark(Rect area)
    {
        var (left, right) = (GetColumnOrRow(area.xMin, _gridSize.Columns), GetColumnOrRow(area.xMax, _gridSize.Columns));
        var (bottom, top) = (GetColumnOrRow(area.yMin, _gridSize.Rows), GetColumnOrRow(area.yMax, _gridSize.Rows));
        if (area.xMax < 0 || area.yMax < 0 || area.xMin >= _gridSize.Columns * TileSize || area.yMin >= _gridSize.Rows * TileSize)
        {
            return;
        }
        for (var row = bottom; row <= top; row++)
        {
            _marked.AsSpan(row * _gridSize.Columns + left, right - left + 1).Fill(true);
        }
    }

    public void MarkAll() => Array.Fill(_marked, true);

    /// <summary>Finds the next strip of marked tiles in one row, in pixels.</summary>
    /// <param name="next">The first tile to search; set to the tile after the strip.</param>
    public bool TryFindStrip(ref int next, out (int X, int Y, int Width) strip)
    {
        strip = default;
        var start = next >= _marked.Length ? -1 : _marked.AsSpan(next).IndexOf(true);
        if (start < 0)
        {
            return false;
        }
        start += next;
        var length = _marked.AsSpan(start, _gridSize.Columns - start % _gridSize.Columns).IndexOf(false);
        next = start + (length < 0 ? _gridSize.Columns - start % _gridSize.Columns : length);
        strip = (start % _gridSize.Columns * TileSize, start / _gridSize.Columns * TileSize, (next - start) * TileSize);
        return true;
    }

    private static int GetColumnOrRow(float pixel, int count) => (int)Math.Clamp(pixel / TileSize, 0, count - 1);
}
