using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>
/// Loose triangles (sprites, lines, canvases) in drawing order. Successive ones share a draw call if their texture, material, clip and depth
/// test are the same, so add such triangles one after another.
/// </summary>
public sealed class DrawList
{
    private readonly List<Run> _runs = [];
    private DrawVertex[] _vertices = new DrawVertex[4096];
    private int[] _triangles = new int[6144];
    private int _vertexCount;
    private int _indexCount;

    /// <summary>Successive triangles that share a draw call, as a range of <see cref="triangles"/>.</summary>
    internal readonly record struct Run(Texture? Texture, Material? Material, Rect? Clip, bool IsDepthTested, int Start, int End, int VertexEnd);

    /// <summary>
    /// Clips all triangles that are added from now on. In pixels of the target from its lower left corner, whatever the vertices' space; null for no clipping.
    /// </summary>
    public Rect? clip { get; set; }

    /// <summary>Whether meshes in front hide the triangles that are added from now on.</summary>
    public bool isDepthTested { get; set; }

    internal ReadOnlySpan<Run> runs => CollectionsMarshal.AsSpan(_runs);

    internal ReadOnlySpan<DrawVertex> vertices => _vertices.AsSpan(0, _vertexCount);

    internal ReadOnlySpan<int> triangles => _triangles.AsSpan(0, _indexCount);

    /// <summary>Adds triangles, as three indices of vertices each. Without a texture they have a plain color.</summary>
    public void Add(Texture? texture, ReadOnlySpan<DrawVertex> vertices, ReadOnlySpan<int> triangles, Material? material = null)
    {
        var first = _vertexCount;
        vertices.CopyTo(AddVertices(vertices.Length));
        var target = AddTriangles(texture, material, triangles.Length);
        for (var i = 0; i < triangles.Length; i++)
        {
            target[i] = first + triangles[i];
        }
    }

    /// <summary>Adds one rectangle by its lower left, upper left, upper right and lower right corner.</summary>
    public void AddQuad(Texture? texture, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Rect uv, Color32 color, Material? material = null)
    {
        var first = _vertexCount;
        var corners = AddVertices(4);
        corners[0] = new DrawVertex(a, new Vector2(uv.xMin, uv.yMin), color);
        corners[1] = new DrawVertex(b, new Vector2(uv.xMin, uv.yMax), color);
        corners[2] = new DrawVertex(c, new Vector2(uv.xMax, uv.yMax), color);
        corners[3] = new DrawVertex(d, new Vector2(uv.xMax, uv.yMin), color);
        var target = AddTriangles(texture, material, 6);
        (target[0], target[1], target[2]) = (first, first + 1, first + 2);
        (target[3], target[4], target[5]) = (first, first + 2, first + 3);
    }

    /// <summary>Adds all triangles of a canvas or similar object.</summary>
    internal void Add(ISortedDrawable item, bool isDepthTested)
    {
        (clip, this.isDepthTested) = (null, isDepthTested);
        item.Draw(this);
        clip = null;
    }

    /// <summary>Whether the run has a plain, nearly opaque rectangle that covers this share of the view.</summary>
    internal bool CoversView(int runIndex, in Matrix4x4 toClip, float minShare)
    {
        var run = _runs[runIndex];
        for (var i = run.Start; run.Material is null && run.Clip is null && i + 6 <= run.End; i += 6)
        {
            if (HasCoveringQuad(triangles.Slice(i, 6), run.Texture, toClip, minShare))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Adds everything that affects the appearance of a run to the hash. True if the run writes or tests stencil values.</summary>
    internal bool AddToHashAndCheckMasks(ref HashCode hash, int runIndex)
    {
        var run = _runs[runIndex];
        var first = runIndex > 0 ? _runs[runIndex - 1].VertexEnd : 0;
        hash.AddBytes(MemoryMarshal.AsBytes(vertices[first..run.VertexEnd]));
        foreach (var corner in triangles[run.Start..run.End])
        {
            hash.Add(corner - first);
        }
        hash.Add((run.Clip, run.IsDepthTested, run.End - run.Start));
        run.Texture?.AddToHash(ref hash);
        run.Material?.AddToHash(ref hash);
        return run.Material?.stencil is not null;
    }

    public void Clear()
    {
        _runs.Clear();
        _vertexCount = 0;
        _indexCount = 0;
        clip = null;
        isDepthTested = false;
    }

    /// <summary>Adds vertices, to be filled in by the caller.</summary>
    internal Span<DrawVertex> AddVertices(int count)
    {
        while (_vertexCount + count > _vertices.Length)
        {
            Array.Resize(ref _vertices, _vertices.Length * 2);
        }
        _vertexCount += count;
        return _vertices.AsSpan(_vertexCount - count, count);
    }

    private bool HasCoveringQuad(ReadOnlySpan<int> corners, Texture? texture, in Matrix4x4 toClip, float minShare)
    {
        const int NearlyOpaque = 230;
        var (low, high) = (Vector2.one, -Vector2.one);
        foreach (var corner in corners)
        {
            if (_vertices[corner].color.a < NearlyOpaque)
            {
                return false;
            }
            Vector2 vertex = toClip.MultiplyPoint3x4(_vertices[corner].position);
            (low, high) = (Vector2.Min(low, vertex), Vector2.Max(high, vertex));
        }
        var size = Vector2.Min(high, Vector2.one) - Vector2.Max(low, -Vector2.one);
        return size.x > 0 && size.y > 0 && size.x * size.y / 4 >= minShare
            && (texture is null || texture is Texture2D image && image.IsSolidColor(_vertices[corners[0]].uv, _vertices[corners[2]].uv));
    }

    internal int vertexCount => _vertexCount;

    internal Span<int> AddTriangles(Texture? texture, Material? material, int count)
    {
        while (_indexCount + count > _triangles.Length)
        {
            Array.Resize(ref _triangles, _triangles.Length * 2);
        }
        var start = _indexCount;
        _indexCount += count;
        var run = new Run(texture, material, clip, isDepthTested, start, _indexCount, _vertexCount);
        if (_runs.Count > 0 && _runs[^1] is var last && last with { Start = start, End = _indexCount, VertexEnd = _vertexCount } == run)
        {
            _runs[^1] = last with { End = _indexCount, VertexEnd = _vertexCount };
        }
        else
        {
            _runs.Add(run);
        }
        return _triangles.AsSpan(start, count);
    }
}
