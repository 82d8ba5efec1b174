using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>A mesh in graphics memory.</summary>
internal sealed class MeshBuffer : IDisposable
{
    private static Corner[] s_corners = new Corner[1024];

    private readonly uint _vertices = Gl.api.GenBuffer();
    private readonly uint _triangles = Gl.api.GenBuffer();
    private int _version = -1;
    private int _mostCopies;
    private int[]? _uploaded;
    private int _uploadedCopies;
    private int _uploadedCorners;

    [StructLayout(LayoutKind.Sequential)]
    private struct Corner
    {
        public Vector3 position;
        public Vector3 normal;
        public Vector2 uv;
        public Color32 color;
        public float copy;
    }

    /// <summary>The most instances of a mesh that one draw call can show.</summary>
    public const int MostCopies = 128;

    private const int MostVertices = 8192;

    public uint Layout { get; } = Gl.api.GenVertexArray();

    public int IndexCount { get; private set; }

    /// <summary>The number of copies of the mesh in the buffer, one for each instance.</summary>
    public int Copies { get; private set; }

    /// <summary>Uploads a changed mesh, with as many copies as are worthwhile for this number of instances.</summary>
    public void Prepare(Mesh mesh, int things)
    {
        if (_version == mesh.version && (Copies >= things || Copies == _mostCopies))
        {
            return;
        }
        _mostCopies = Math.Clamp(MostVertices / Math.Max(1, mesh.vertexCount), 1, MostCopies);
        Copies = Math.Min(_mostCopies, (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)things));
        Upload(mesh);
    }

    private void Upload(Mesh mesh)
    {
        _version = mesh.version;
        Gl.api.BindVertexArray(Layout);
        UploadCorners(mesh);
        // Meshes that are bent every frame keep their triangles.
        if (!ReferenceEquals(_uploaded, mesh.triangles) || _uploadedCopies != Copies || _uploadedCorners != mesh.vertexCount)
        {
            (_uploaded, _uploadedCopies, _uploadedCorners) = (mesh.triangles, Copies, mesh.vertexCount);
            UploadTriangles(mesh.triangles, mesh.vertexCount);
        }
        Gl.api.BindVertexArray(0);
    }

    private unsafe void UploadCorners(Mesh mesh)
    {
        var (vertices, normals, uv, colors) = (mesh.vertices, mesh.normals, mesh.uv, mesh.colors32);
        var count = vertices.Length;
        if (s_corners.Length < count * Copies)
        {
            s_corners = new Corner[count * Copies * 2];
        }
        for (var i = 0; i < count; i++)
        {
            s_corners[i] = new Corner
            {
                position = vertices[i],
                normal = i < normals.Length ? normals[i] : Vector3.up,
                uv = i < uv.Length ? uv[i] : default,
                color = i < colors.Length ? colors[i] : new Color32(255, 255, 255, 255),
            };
        }
        for (var i = count; i < count * Copies; i++)
        {
            s_corners[i] = s_corners[i % count] with { copy = i / count };
        }
        var gl = Gl.api;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, s_corners.AsSpan(0, count * Copies), BufferUsageARB.StaticDraw);
        var size = (uint)sizeof(Corner);
        Attribute(0, 3, VertexAttribPointerType.Float, 0);
        Attribute(1, 3, VertexAttribPointerType.Float, 12);
        Attribute(2, 2, VertexAttribPointerType.Float, 24);
        Attribute(3, 4, VertexAttribPointerType.UnsignedByte, 32);
        Attribute(4, 1, VertexAttribPointerType.Float, 36);

        void Attribute(uint place, int count, VertexAttribPointerType type, nint offset)
        {
            gl.EnableVertexAttribArray(place);
            gl.VertexAttribPointer(place, count, type, type == VertexAttribPointerType.UnsignedByte, size, (void*)offset);
        }
    }

    private void UploadTriangles(int[] triangles, int corners)
    {
        // An invalid index would make the graphics card read foreign memory.
        triangles = Array.TrueForAll(triangles, corner => (uint)corner < corners) ? triangles : [];
        IndexCount = triangles.Length;
        var all = new int[triangles.Length * Copies];
        for (var i = 0; i < all.Length; i++)
        {
            all[i] = triangles[i % triangles.Length] + i / triangles.Length * corners;
        }
        Gl.api.BindBuffer(BufferTargetARB.ElementArrayBuffer, _triangles);
        Gl.api.BufferData<int>(BufferTargetARB.ElementArrayBuffer, all, BufferUsageARB.StaticDraw);
    }

    public void Dispose()
    {
        if (Gl.isReady)
        {
            Gl.api.DeleteVertexArray(Layout);
            Gl.api.DeleteBuffer(_vertices);
            Gl.api.DeleteBuffer(_triangles);
        }
    }
}
