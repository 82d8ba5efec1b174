using System.Runtime.InteropServices;

namespace EngineApi.UI;

/// <summary>The mesh of a graphic while it is built: vertices, and triangles as indices.</summary>
public sealed class VertexHelper
{
    /// <summary>Combined effects multiply the copies of a graphic. Copies beyond this limit are left out.</summary>
    private const int MaxVerticesWithCopies = 1 << 17;

    private readonly List<UIVertex> _vertices = [];
    private readonly List<int> _indices = [];

    public int currentVertCount => _vertices.Count;

    public int currentIndexCount => _indices.Count;

    internal Span<UIVertex> vertices => CollectionsMarshal.AsSpan(_vertices);

    internal Span<int> indices => CollectionsMarshal.AsSpan(_indices);

    public void Clear()
    {
        _vertices.Clear();
        _indices.Clear();
    }

    public void AddVert(UIVertex vertex) => _vertices.Add(vertex);

    public void AddVert(Vector3 position, Color32 color, Vector2 uv0) =>
        _vertices.Add(new UIVertex { position = position, color = color, uv0 = uv0 });

    public void AddTriangle(int idx0, int idx1, int idx2)
    {
        _indices.Add(idx0);
        _indices.Add(idx1);
        _indices.Add(idx2);
    }

    /// <summary>Takes the corners in their order around the quad.</summary>
    public void AddUIVertexQuad(ReadOnlySpan<UIVertex> corners)
    {
        var first = _vertices.Count;
        _vertices.AddRange(corners[..4]);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    public UIVertex GetUIVertex(int index) => _vertices[index];

    public void SetUIVertex(UIVertex vertex, int index) => _vertices[index] = vertex;

    /// <summary>Adds an axis-aligned rectangle with a part of a texture.</summary>
    internal void AddQuad(Rect rect, Rect uv, Color32 color)
    {
        var first = _vertices.Count;
        AddVert(new Vector3(rect.xMin, rect.yMin), color, new Vector2(uv.xMin, uv.yMin));
        AddVert(new Vector3(rect.xMin, rect.yMax), color, new Vector2(uv.xMin, uv.yMax));
        AddVert(new Vector3(rect.xMax, rect.yMax), color, new Vector2(uv.xMax, uv.yMax));
        AddVert(new Vector3(rect.xMax, rect.yMin), color, new Vector2(uv.xMax, uv.yMin));
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    /// <summary>
    /// Adds a shifted copy of the mesh behind it. The triangles before <paramref name="start"/> are earlier copies, which aren't copied again.
    /// </summary>
    internal void AddBehind(int start, Vector2 offset, Color32 color, bool useGraphicAlpha)
    {
        if (start == _indices.Count)
        {
            return;
        }
        var (first, end, count) = (int.MaxValue, 0, _indices.Count - start);
        foreach (var index in indices[start..])
        {
            (first, end) = (Math.Min(first, index), Math.Max(end, index + 1));
        }
        if (_vertices.Count + end - first > MaxVerticesWithCopies)
        {
            return;
        }
        var indexShift = _vertices.Count - first;
        for (var i = first; i < end; i++)
        {
            var vertex = _vertices[i];
            vertex.position += new Vector3(offset.x, offset.y);
            vertex.color = useGraphicAlpha ? color with { a = (byte)(color.a * vertex.color.a / 255) } : color;
            _vertices.Add(vertex);
        }
        // Triangles that come first in the list are drawn below.
        for (var i = start; i < start + count; i++)
        {
            _indices.Add(_indices[i]);
            _indices[i] += indexShift;
        }
    }

    public void FillMesh(Mesh mesh)
    {
        mesh.Clear();
        mesh.vertices = [.. _vertices.Select(vertex => vertex.position)];
        mesh.colors32 = [.. _vertices.Select(vertex => vertex.color)];
        mesh.uv = [.. _vertices.Select(vertex => vertex.uv0)];
        mesh.triangles = [.. _indices];
    }

    internal void ReadFrom(Mesh mesh)
    {
        Clear();
        for (var i = 0; i < mesh.vertexCount; i++)
        {
            AddVert(mesh.vertices[i], i < mesh.colors32.Length ? mesh.colors32[i] : UIVertex.simpleVert.color, i < mesh.uv.Length ? mesh.uv[i] : default);
        }
        _indices.AddRange(mesh.triangles);
    }
}
