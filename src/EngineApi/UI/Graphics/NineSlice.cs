namespace EngineApi.UI;

/// <summary>A nine-sliced sprite on a rectangle: where the three columns and rows begin and end, on the rectangle and on the texture.</summary>
internal readonly struct NineSlice
{
    /// <summary>With more tiles, the sprite is stretched instead: they would take too long to draw.</summary>
    private const int MaxTiles = 4096;

    private readonly Vector4 _xs;
    private readonly Vector4 _ys;
    private readonly Vector4 _us;
    private readonly Vector4 _vs;

    /// <summary>With 0 pixels per unit the sprite isn't sliced, but stretched as a whole.</summary>
    public NineSlice(Sprite sprite, Rect area, float pixelsPerUnit)
    {
        var border = pixelsPerUnit > 0 ? sprite.border : Vector4.zero;
        var uv = sprite.uv;
        var (texelX, texelY) = (1f / sprite.texture.width, 1f / sprite.texture.height);
        (_xs, _us) = SliceAxis(area.xMin, area.width, border.x, border.z, pixelsPerUnit, uv.xMin, uv.xMax, texelX);
        (_ys, _vs) = SliceAxis(area.yMin, area.height, border.y, border.w, pixelsPerUnit, uv.yMin, uv.yMax, texelY);
    }

    /// <param name="tile">The size of the tiles in the middle; zero if the middle is stretched.</param>
    public Vector2 ToTexture(Vector2 point, Vector2 tile) => new(Map(point.x, _xs, _us, tile.x), Map(point.y, _ys, _vs, tile.y));

    /// <summary>The natural size of the middle part.</summary>
    public Vector2 GetTileSize(Vector2 spriteSize) => new(
        spriteSize.x * (_us[2] - _us[1]) / (_us[3] - _us[0]),
        spriteSize.y * (_vs[2] - _vs[1]) / (_vs[3] - _vs[0]));

    /// <summary>
    /// Where the middle column (X) and the middle row (Y) begin and end, as fractions: the first two components on the area, the last two on the sprite.
    /// </summary>
    public (Vector4 X, Vector4 Y, Rect Uv) GetMiddleEdges(Rect area, Rect uv) => (
        new Vector4((_xs.y - area.xMin) / area.width, (_xs.z - area.xMin) / area.width, (_us.y - uv.xMin) / uv.width, (_us.z - uv.xMin) / uv.width),
        new Vector4((_ys.y - area.yMin) / area.height, (_ys.z - area.yMin) / area.height, (_vs.y - uv.yMin) / uv.height, (_vs.z - uv.yMin) / uv.height),
        uv);

    public void Fill(VertexHelper vh, Color32 color, bool fillCenter)
    {
        for (var x = 0; x < 3; x++)
        {
            for (var y = 0; y < 3; y++)
            {
                if (fillCenter || x != 1 || y != 1)
                {
                    Add(vh, color, _xs[x], _xs[x + 1], _ys[y], _ys[y + 1], _us[x], _us[x + 1], _vs[y], _vs[y + 1]);
                }
            }
        }
    }

    public void FillTiled(VertexHelper vh, Color32 color, bool fillCenter, Vector2 spriteSize)
    {
        var tile = GetTileSize(spriteSize);
        var (columns, rows) = (MathF.Ceiling((_xs[2] - _xs[1]) / tile.x), MathF.Ceiling((_ys[2] - _ys[1]) / tile.y));
        // The negated condition also catches NaN.
        if (!(tile.x > 0 && tile.y > 0 && Math.Max(columns, 1) * Math.Max(rows, 1) <= MaxTiles))
        {
            Fill(vh, color, fillCenter);
            return;
        }
        for (var x = 0; x < 3; x++)
        {
            for (var y = 0; y < 3; y++)
            {
                if (fillCenter || x != 1 || y != 1)
                {
                    AddTiles(vh, color, x, y, new Vector2(x == 1 ? tile.x : float.MaxValue, y == 1 ? tile.y : float.MaxValue),
                        x == 1 ? (int)columns : 1, y == 1 ? (int)rows : 1);
                }
            }
        }
    }

    private void AddTiles(VertexHelper vh, Color32 color, int column, int row, Vector2 tile, int columns, int rows)
    {
        for (var i = 0; i < columns; i++)
        {
            var x = _xs[column] + (i == 0 ? 0 : i * tile.x);
            var right = Math.Min(x + tile.x, _xs[column + 1]);
            var widthFraction = tile.x == float.MaxValue ? 1 : (right - x) / tile.x;
            for (var k = 0; k < rows; k++)
            {
                var y = _ys[row] + (k == 0 ? 0 : k * tile.y);
                var top = Math.Min(y + tile.y, _ys[row + 1]);
                var heightFraction = tile.y == float.MaxValue ? 1 : (top - y) / tile.y;
                Add(vh, color, x, right, y, top, _us[column], Mathf.Lerp(_us[column], _us[column + 1], widthFraction),
                    _vs[row], Mathf.Lerp(_vs[row], _vs[row + 1], heightFraction));
            }
        }
    }

    private static void Add(VertexHelper vh, Color32 color, float left, float right, float bottom, float top, float u0, float u1, float v0, float v1)
    {
        if (right > left && top > bottom)
        {
            vh.AddQuad(new Rect(left, bottom, right - left, top - bottom), new Rect(u0, v0, u1 - u0, v1 - v0), color);
        }
    }

    private static (Vector4 Positions, Vector4 Texture) SliceAxis(
        float start, float size, float before, float after, float pixelsPerUnit, float textureStart, float textureEnd, float texel)
    {
        var (low, high) = pixelsPerUnit > 0 ? (before / pixelsPerUnit, after / pixelsPerUnit) : (0, 0);
        if (low + high > size && low + high > 0)
        {
            // Too small for both borders: they are scaled down.
            var scale = Math.Max(size, 0) / (low + high);
            (low, high) = (low * scale, high * scale);
        }
        return (new Vector4(start, start + low, start + size - high, start + size),
            new Vector4(textureStart, textureStart + before * texel, textureEnd - after * texel, textureEnd));
    }

    private static float Map(float value, Vector4 from, Vector4 to, float tile)
    {
        var part = value < from.y ? 0 : value < from.z ? 1 : 2;
        if (part == 1 && tile > 0)
        {
            return Mathf.Lerp(to.y, to.z, Mathf.Repeat(value - from.y, tile) / tile);
        }
        return Mathf.Lerp(to[part], to[part + 1], Mathf.InverseLerp(from[part], from[part + 1], value));
    }
}
