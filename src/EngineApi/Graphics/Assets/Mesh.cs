namespace EngineApi;

/// <summary>A surface made of triangles. The front is the side from which their corners run clockwise.</summary>
public sealed class Mesh : Object
{
    private Vector3[] _vertices = [];
    private Vector3[] _normals = [];
    private Vector2[] _uv = [];
    private Color32[] _colors = [];
    private int[] _triangles = [];
    private Bounds? _bounds;
    private Mesh? _frontHalf;

    ~Mesh()
    {
        if (buffer is { } released)
        {
            Gl.QueueDeletion(released.Dispose);
        }
    }

    public Vector3[] vertices
    {
        get => _vertices;
        set => Change(ref _vertices, value);
    }

    public Vector3[] normals
    {
        get => _normals;
        set => Change(ref _normals, value);
    }

    public Vector2[] uv
    {
        get => _uv;
        set => Change(ref _uv, value);
    }

    public Color32[] colors32
    {
        get => _colors;
        set => Change(ref _colors, value);
    }

    public int[] triangles
    {
        get => _triangles;
        set => Change(ref _triangles, value);
    }

    public int vertexCount => _vertices.Length;

    /// <summary>The bounding box of all vertices.</summary>
    public Bounds bounds
    {
        get => _bounds ??= CalculateBounds();
        set => _bounds = value;
    }

    internal MeshBuffer? buffer { get; set; }

    /// <summary>A mesh with fewer triangles that casts the same shadow, if there is one.</summary>
    internal Mesh? shadowMesh { get; set; }

    /// <summary>Of a closed shape, the part that can be seen from the side of -x. Its arrays must not change afterwards.</summary>
    internal Mesh frontHalf => _frontHalf ??= CreateFrontHalf();

    /// <summary>Increases when the arrays change, so that the graphics card gets them again.</summary>
    internal int version { get; private set; }

    public void Clear()
    {
        _vertices = [];
        _normals = [];
        _uv = [];
        _colors = [];
        _triangles = [];
        RecalculateBounds();
    }

    /// <summary>Call it after changes within the arrays: it also has them sent to the graphics card again.</summary>
    public void RecalculateBounds()
    {
        _bounds = null;
        version++;
    }

    /// <summary>Calculates smooth normals: vertices at the same position share theirs, which also keeps outlines closed.</summary>
    public void RecalculateNormals()
    {
        var sums = new Dictionary<Vector3, Vector3>();
        for (var i = 0; i + 2 < _triangles.Length; i += 3)
        {
            var (a, b, c) = (_vertices[_triangles[i]], _vertices[_triangles[i + 1]], _vertices[_triangles[i + 2]]);
            var normal = Vector3.Cross(b - a, c - a);
            foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c])
            {
                sums[corner] = sums.GetValueOrDefault(corner) + normal;
            }
        }
        normals = Array.ConvertAll(_vertices, vertex => sums.GetValueOrDefault(vertex).normalized);
    }

    protected override void OnDestroyed() => ReleaseBuffer();

    private void ReleaseBuffer()
    {
        buffer?.Dispose();
        buffer = null;
    }

    private void Change<T>(ref T[] field, T[]? value)
    {
        field = value ?? [];
        RecalculateBounds();
    }

    private Mesh CreateFrontHalf()
    {
        int[] corners = [.. _triangles.Chunk(3).Where(triangle => triangle.Any(corner => _normals[corner].x < -0.001f)).SelectMany(triangle => triangle)];
        int[] used = [.. corners.Distinct()];
        return new Mesh
        {
            name = name + " front",
            vertices = [.. used.Select(vertex => _vertices[vertex])],
            normals = [.. used.Select(vertex => _normals[vertex])],
            uv = [.. used.Select(vertex => _uv[vertex])],
            triangles = Array.ConvertAll(corners, corner => Array.IndexOf(used, corner)),
            shadowMesh = shadowMesh ?? this,
        };
    }

    private Bounds CalculateBounds()
    {
        if (_vertices.Length == 0)
        {
            return default;
        }
        var (min, max) = (_vertices[0], _vertices[0]);
        foreach (var vertex in _vertices)
        {
            (min, max) = (Vector3.Min(min, vertex), Vector3.Max(max, vertex));
        }
        var result = default(Bounds);
        result.SetMinMax(min, max);
        return result;
    }
}
