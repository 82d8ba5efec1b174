/*
 * Draws a sprite as one or more textured quads in world space. Draw takes the target rectangle
 * from LocalRect and the texture area from the sprite, then lets the draw mode choose between a
 * single quad, nine slices and a grid of tiles. Each of these paths ends in Add, which alone
 * applies flipping, the object's matrix and the tint. The helpers use the sprite without a null
 * check, so they may only run after the check in Draw.
 */
namespace EngineApi;

/// <summary>Shows a sprite, flat in the x-y plane of its object.</summary>
public sealed class SpriteRenderer : Renderer
{
    private const int MaxTiles = 4096;

    private Vector2? _size;

    public Sprite? sprite { get; set; }

    public Color color { get; set; } = Color.white;

    public bool flipX { get; set; }

    public bool flipY { get; set; }

    public SpriteDrawMode drawMode { get; set; }

    /// <summary>In units, for sliced and tiled sprites; the sprite's own size until it is set.</summary>
    public Vector2 size
    {
        get => _size ?? (sprite == null ? Vector2.zero : (Vector2)sprite.bounds.size);
        set => _size = value;
    }

    public override Bounds bounds => GetWorldBounds(transform.worldMatrix, new Bounds(LocalRect.center, new Vector3(LocalRect.width, LocalRect.height, 0)));

    /// <summary>In the space of the object.</summary>
    private Rect LocalRect
    {
        get
        {
            if (sprite == null)
            {
                return default;
            }
            var extent = drawMode == SpriteDrawMode.Simple ? (Vector2)sprite.bounds.size : size;
            // The pivot, as a fraction of the sprite's rect, lands on the object's origin. With a
            // pivot of (16, 0) in a 32 x 32 rect, an extent of 2 x 2 reaches from (-1, 0) to (1,
            // 2).
            return new Rect(-Vector2.Scale(extent, new(sprite.pivot.x / sprite.rect.width, sprite.pivot.y / sprite.rect.height)), extent);
        }
    }

    internal override void Draw(DrawList list, in CameraView view)
    {
        if (sprite == null || color.a <= 0)
        {
            return;
        }
        var (area, uv) = (this.LocalRect, sprite.uv);
        switch (drawMode)
        {
            // Without a border there is nothing to keep, so the sprite falls through to one
            // stretched quad.
            case SpriteDrawMode.Sliced when sprite.border != Vector4.zero:
                AddSlices(list, area, uv);
                break;
            case SpriteDrawMode.Tiled:
                AddTiles(list, area, uv);
                break;
            default:
                Add(list, area, uv);
                break;
        }
    }

    private void AddSlices(DrawList list, Rect area, Rect uv)
    {
        var (border, texture, scale) = (sprite!.border, sprite.texture, sprite.pixelsPerUnit);
        // Borders that are wider than the whole are scaled down together.
        var borderScaleX = Math.Min(1, area.width * scale / Math.Max(1, border.x + border.z));
        // Max avoids dividing by zero without borders. Borders of 30 + 30 pixels at 100 pixels per
        // unit, in a height of 0.3, get 0.3 * 100 / 60 = 0.5: each shrinks to 0.15 and the middle
        // vanishes.
        var borderScaleY = Math.Min(1, area.height * scale / Math.Max(1, border.y + border.w));
        ReadOnlySpan<float> x = [area.xMin, area.xMin + border.x / scale * borderScaleX, area.xMax - border.z / scale * borderScaleX, area.xMax];
        ReadOnlySpan<float> y = [area.yMin, area.yMin + border.y / scale * borderScaleY, area.yMax - border.w / scale * borderScaleY, area.yMax];
        ReadOnlySpan<float> u = [uv.xMin, uv.xMin + border.x / texture.width, uv.xMax - border.z / texture.width, uv.xMax];
        ReadOnlySpan<float> v = [uv.yMin, uv.yMin + border.y / texture.height, uv.yMax - border.w / texture.height, uv.yMax];
        for (var i = 0; i < 9; i++)
        {
            var (column, row) = (i % 3, i / 3);
            Add(list, Rect.MinMaxRect(x[column], y[row], x[column + 1], y[row + 1]), Rect.MinMaxRect(u[column], v[row], u[column + 1], v[row + 1]));
        }
    }

    private void AddTiles(DrawList list, Rect area, Rect uv)
    {
        var tile = (Vector2)sprite!.bounds.size;
        // Limits the quads for one sprite; beyond that, a single one is stretched over the area.
        if (area.width / tile.x * (area.height / tile.y) > MaxTiles)
        {
            Add(list, area, uv);
            return;
        }
        for (var y = area.yMin; y < area.yMax; y += tile.y)
        {
            for (var x = area.xMin; x < area.xMax; x += tile.x)
            {
                // Tiles at the far edges are cut, not squeezed: across 2.5 tiles, the third has
                // part 0.5 and shows half of the texture area.
                var part = new Vector2(Math.Min(1, (area.xMax - x) / tile.x), Math.Min(1, (area.yMax - y) / tile.y));
                Add(list, new Rect(new(x, y), Vector2.Scale(tile, part)), new Rect(uv.position, Vector2.Scale(uv.size, part)));
            }
        }
    }

    private void Add(DrawList list, Rect area, Rect uv)
    {
        ref readonly var matrix = ref transform.worldMatrix;
        // Negated coordinates mirror around the pivot, while the uv stays the same.
        var (x, y) = (flipX ? -1 : 1, flipY ? -1 : 1);
        list.AddQuad(sprite!.texture,
            matrix.MultiplyPoint3x4(new(area.xMin * x, area.yMin * y)), matrix.MultiplyPoint3x4(new(area.xMin * x, area.yMax * y)),
            matrix.MultiplyPoint3x4(new(area.xMax * x, area.yMax * y)), matrix.MultiplyPoint3x4(new(area.xMax * x, area.yMin * y)),
            uv, Tint(color), sharedMaterial);
    }
}
