namespace EngineApi;

/// <summary>Shows a sprite, flat in the x-y plane of its object.</summary>
public sealed class SpriteRenderer : Renderer
{
    private const int MostTiles = 4096;

    private Vector2? _size;

    public Sprite? sprite { get; set; }

    public Color color { get; set; } = Color.white;

    public bool flipX { get; set; }

    public bool flipY { get; set; }

    public SpriteDrawMode drawMode { get; set; }

    /// <summary>In units, for sliced and tiled sprites; that of the sprite until it is set.</summary>
    public Vector2 size
    {
        get => _size ?? (sprite == null ? Vector2.zero : (Vector2)sprite.bounds.size);
        set => _size = value;
    }

    public override Bounds bounds => Around(transform.worldMatrix, new Bounds(Place.center, new Vector3(Place.width, Place.height, 0)));

    /// <summary>In the space of the object.</summary>
    private Rect Place
    {
        get
        {
            if (sprite == null)
            {
                return default;
            }
            var extent = drawMode == SpriteDrawMode.Simple ? (Vector2)sprite.bounds.size : size;
            return new Rect(-Vector2.Scale(extent, new(sprite.pivot.x / sprite.rect.width, sprite.pivot.y / sprite.rect.height)), extent);
        }
    }

    internal override void Draw(DrawList list, in CameraView view)
    {
        if (sprite == null || color.a <= 0)
        {
            return;
        }
        var (place, uv) = (this.Place, sprite.uv);
        switch (drawMode)
        {
            case SpriteDrawMode.Sliced when sprite.border != Vector4.zero:
                AddSlices(list, place, uv);
                break;
            case SpriteDrawMode.Tiled:
                AddTiles(list, place, uv);
                break;
            default:
                Add(list, place, uv);
                break;
        }
    }

    private void AddSlices(DrawList list, Rect place, Rect uv)
    {
        var (border, texture, scale) = (sprite!.border, sprite.texture, sprite.pixelsPerUnit);
        // Borders that are wider than the whole are scaled down together.
        var narrow = Math.Min(1, place.width * scale / Math.Max(1, border.x + border.z));
        var low = Math.Min(1, place.height * scale / Math.Max(1, border.y + border.w));
        ReadOnlySpan<float> x = [place.xMin, place.xMin + border.x / scale * narrow, place.xMax - border.z / scale * narrow, place.xMax];
        ReadOnlySpan<float> y = [place.yMin, place.yMin + border.y / scale * low, place.yMax - border.w / scale * low, place.yMax];
        ReadOnlySpan<float> u = [uv.xMin, uv.xMin + border.x / texture.width, uv.xMax - border.z / texture.width, uv.xMax];
        ReadOnlySpan<float> v = [uv.yMin, uv.yMin + border.y / texture.height, uv.yMax - border.w / texture.height, uv.yMax];
        for (var i = 0; i < 9; i++)
        {
            var (column, row) = (i % 3, i / 3);
            Add(list, Rect.MinMaxRect(x[column], y[row], x[column + 1], y[row + 1]), Rect.MinMaxRect(u[column], v[row], u[column + 1], v[row + 1]));
        }
    }

    private void AddTiles(DrawList list, Rect place, Rect uv)
    {
        var tile = (Vector2)sprite!.bounds.size;
        if (place.width / tile.x * (place.height / tile.y) > MostTiles)
        {
            Add(list, place, uv);
            return;
        }
        for (var y = place.yMin; y < place.yMax; y += tile.y)
        {
            for (var x = place.xMin; x < place.xMax; x += tile.x)
            {
                var part = new Vector2(Math.Min(1, (place.xMax - x) / tile.x), Math.Min(1, (place.yMax - y) / tile.y));
                Add(list, new Rect(new(x, y), Vector2.Scale(tile, part)), new Rect(uv.position, Vector2.Scale(uv.size, part)));
            }
        }
    }

    private void Add(DrawList list, Rect place, Rect uv)
    {
        ref readonly var matrix = ref transform.worldMatrix;
        var (x, y) = (flipX ? -1 : 1, flipY ? -1 : 1);
        list.AddQuad(sprite!.texture,
            matrix.MultiplyPoint3x4(new(place.xMin * x, place.yMin * y)), matrix.MultiplyPoint3x4(new(place.xMin * x, place.yMax * y)),
            matrix.MultiplyPoint3x4(new(place.xMax * x, place.yMax * y)), matrix.MultiplyPoint3x4(new(place.xMax * x, place.yMin * y)),
            uv, Tint(color), sharedMaterial);
    }
}
