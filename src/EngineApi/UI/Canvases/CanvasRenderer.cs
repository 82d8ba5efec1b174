using EngineApi.UI;

namespace EngineApi;

/// <summary>Holds the mesh of one graphic, which the canvas copies into its own.</summary>
[RequireComponent(typeof(RectTransform))]
public sealed class CanvasRenderer : Component
{
    /// <summary>Longer than a physics step: objects that move in physics steps stand still between them.</summary>
    private const double RestDelay = 0.05;

    /// <summary>Differences up to this, in units, come from rounding.</summary>
    private const float PositionTolerance = 0.001f;

    private UIVertex[] _vertices = [];
    private int[] _indices = [];
    private int _vertexCount;
    private int _indexCount;
    private Color _color = Color.white;
    private bool _cull;
    private Vector2 _position;
    private float _scaleAndRotation;
    private double _restStartAfterJump;
    private double _restStartAfterMoves;

    /// <summary>Excludes the graphic from drawing.</summary>
    [NotCloned]
    public bool cull
    {
        get => _cull;
        set
        {
            if (_cull != value)
            {
                _cull = value;
                MarkCanvasDirty();
            }
        }
    }

    /// <summary>Its index in the drawing order of its canvas at the last rebuild, even if transparent or clipped; -1 if no active canvas had it.</summary>
    public int absoluteDepth { get; internal set; } = -1;

    public bool hasRectClipping { get; private set; }

    internal Rect clipRect { get; private set; }

    internal ReadOnlySpan<UIVertex> vertices => _vertices.AsSpan(0, _vertexCount);

    internal ReadOnlySpan<int> indices => _indices.AsSpan(0, _indexCount);

    /// <summary>The bounding box of the mesh, in its own space.</summary>
    internal Rect bounds { get; private set; }

    /// <summary>The bounding box of the graphic in the space of the root canvas, as of the last rebuild.</summary>
    internal Rect box { get; set; }

    /// <summary>The graphic that fills the mesh.</summary>
    internal Graphic? graphic { get; set; }

    internal Material? material { get; private set; }

    internal Texture? texture { get; private set; }

    /// <summary>Multiplied into the mesh's colors: fades need no new mesh.</summary>
    public Color GetColor() => _color;

    public void SetColor(Color color)
    {
        if (!_color.Equals(color))
        {
            _color = color;
            MarkCanvasDirty();
        }
    }

    public float GetAlpha() => _color.a;

    public void SetAlpha(float alpha) => SetColor(new Color(_color.r, _color.g, _color.b, alpha));

    public Material? GetMaterial() => material;

    public void SetMaterial(Material? material, Texture? texture)
    {
        if (!ReferenceEquals(this.material, material) || !ReferenceEquals(this.texture, texture))
        {
            (this.material, this.texture) = (material, texture);
            MarkCanvasDirty();
        }
    }

    /// <summary>In the space of the root canvas.</summary>
    public void EnableRectClipping(Rect rect)
    {
        (hasRectClipping, clipRect) = (true, rect);
        MarkCanvasDirty();
    }

    public void DisableRectClipping()
    {
        hasRectClipping = false;
        MarkCanvasDirty();
    }

    public void Clear()
    {
        if (_indexCount > 0)
        {
            _vertexCount = _indexCount = 0;
            MarkCanvasDirty();
        }
    }

    /// <summary>
    /// Called with the present position at each rebuild. Returns the times from which the graphic counts as resting, unless it moves again. RestTimeAfterMoves
    /// is a short delay after its last move. RestTimeAfterJump has no such delay if the graphic was at rest before that move, which was then a single jump.
    /// </summary>
    /// <param name="scaleAndRotation">Any number that changes when the graphic is scaled or turned.</param>
    /// <param name="pixelsPerUnit">Screen pixels for each unit.</param>
    internal (double RestTimeAfterJump, double RestTimeAfterMoves) UpdateRestTimes(Vector2 position, float scaleAndRotation, float pixelsPerUnit)
    {
        // Moves by whole pixels don't count, or the texts of a list that is dragged slowly would be rebuilt all the time.
        var steps = (position - _position) * pixelsPerUnit;
        _position += new Vector2(MathF.Round(steps.x), MathF.Round(steps.y)) / pixelsPerUnit;
        if (_scaleAndRotation != scaleAndRotation || !((position - _position).sqrMagnitude < PositionTolerance * PositionTolerance))
        {
            var now = Time.unscaledTime;
            _restStartAfterJump = now < _restStartAfterMoves ? now + RestDelay : now;
            (_position, _scaleAndRotation, _restStartAfterMoves) = (position, scaleAndRotation, now + RestDelay);
        }
        return (_restStartAfterJump, _restStartAfterMoves);
    }

    internal void SetMesh(VertexHelper mesh)
    {
        (_vertexCount, _indexCount) = (mesh.currentVertCount, mesh.currentIndexCount);
        CopyTo(ref _vertices, mesh.vertices);
        CopyTo(ref _indices, mesh.indices);
        var (min, max) = (Vector2.positiveInfinity, Vector2.negativeInfinity);
        foreach (ref readonly var vertex in vertices)
        {
            min = new Vector2(Math.Min(min.x, vertex.position.x), Math.Min(min.y, vertex.position.y));
            max = new Vector2(Math.Max(max.x, vertex.position.x), Math.Max(max.y, vertex.position.y));
        }
        bounds = _vertexCount > 0 ? new Rect(min, max - min) : default;
        MarkCanvasDirty();
    }

    private static void CopyTo<T>(ref T[] buffer, ReadOnlySpan<T> source)
    {
        if (buffer.Length < source.Length)
        {
            buffer = new T[Math.Max(source.Length, buffer.Length * 2)];
        }
        source.CopyTo(buffer);
    }

    private void MarkCanvasDirty() => ((RectTransform)transform).canvas?.SetDirty();
}
