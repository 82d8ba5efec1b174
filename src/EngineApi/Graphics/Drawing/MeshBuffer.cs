/*
 * Keeps one mesh in graphics memory, repeated several times in the same buffers with a copy number
 * in each vertex, so that one indexed draw call can show several instances. MeshPainter calls
 * Prepare before it draws, which uploads only if the mesh's version changed or more copies are
 * needed, and then reads VertexArray, IndexCount and MeshCopies. The scratch array is shared by
 * all buffers, so uploads must run one after another.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>A mesh in graphics memory.</summary>
internal sealed class MeshBuffer : IDisposable
{
    private static Vertex[] s_scratchVertices = new Vertex[1024];

    private readonly uint _vertices = Gl.api.GenBuffer();
    private readonly uint _triangles = Gl.api.GenBuffer();
    /// <summary>
    /// MeshCopies and _maxCopies both begin at 0, so only this mismatch makes the first Prepare
    /// upload; no mesh version may be -1.
    /// </summary>
    private int _version = -1;
    private int _maxCopies;
    private int[]? _uploadedTriangles;
    private int _uploadedCopies;
    private int _uploadedVertexCount;

    /// <summary>
    /// The offsets in UploadVertices (0, 12, 24, 32, 36) depend on this order and these sizes, so
    /// both must change together.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Vertex
    {
        public Vector3 position;
        public Vector3 normal;
        public Vector2 uv;
        public Color32 color;
        public float copy;
    }

    /// <summary>The most instances of a mesh that one draw call can show.</summary>
    public const int MaxInstances = 128;

    private const int MaxVerticesWithCopies = 8192;

    public uint VertexArray { get; } = Gl.api.GenVertexArray();

    /// <summary>The number of indices for one copy of the mesh.</summary>
    public int IndexCount { get; private set; }

    /// <summary>The number of copies of the mesh in the buffer, which is how many instances one draw call can show.</summary>
    public int MeshCopies { get; private set; }

    /// <summary>Uploads the mesh if it has changed or needs more copies: as many as are worthwhile for this number of instances.</summary>
    public void Prepare(Mesh mesh, int instanceCount)
    {
        if (_version == mesh.version && (MeshCopies >= instanceCount || MeshCopies == _maxCopies))
        {
            return;
        }
        // With 100 vertices at most 81 copies fit; with 24, 341 is cut to 128; with 10000, 0 is
        // raised to 1.
        _maxCopies = Math.Clamp(MaxVerticesWithCopies / Math.Max(1, mesh.vertexCount), 1, MaxInstances);
        // Rounding up lets a growing group upload only when it outgrows a power of two: 5
        // instances give 8 copies; 70 give 128, cut to 81 for 100 vertices.
        MeshCopies = Math.Min(_maxCopies, (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)instanceCount));
        Upload(mesh);
    }

    private void Upload(Mesh mesh)
    {
        _version = mesh.version;
        // The vertex array records the attributes and the index buffer that are set below, so it
        // has to be bound first.
        Gl.api.BindVertexArray(VertexArray);
        UploadVertices(mesh);
        // Meshes that are bent every frame keep their triangles.
        if (!ReferenceEquals(_uploadedTriangles, mesh.triangles) || _uploadedCopies != MeshCopies || _uploadedVertexCount != mesh.vertexCount)
        {
            (_uploadedTriangles, _uploadedCopies, _uploadedVertexCount) = (mesh.triangles, MeshCopies, mesh.vertexCount);
            UploadTriangles(mesh.triangles, mesh.vertexCount);
        }
        Gl.api.BindVertexArray(0);
    }

    private unsafe void UploadVertices(Mesh mesh)
    {
        var vertices = mesh.vertices;
        var normals = mesh.normals;
        var uv = mesh.uv;
        var colors = mesh.colors32;
        var count = vertices.Length;
        if (s_scratchVertices.Length < count * MeshCopies)
        {
            s_scratchVertices = new Vertex[count * MeshCopies * 2];
        }
        for (var i = 0; i < count; i++)
        {
            s_scratchVertices[i] = new Vertex
            {
                position = vertices[i],
                normal = i < normals.Length ? normals[i] : Vector3.up,
                uv = i < uv.Length ? uv[i] : default,
                color = i < colors.Length ? colors[i] : new Color32(255, 255, 255, 255),
            };
        }
        // With 4 vertices, i = 9 becomes vertex 1 of copy 2.
        for (var i = count; i < count * MeshCopies; i++)
        {
            s_scratchVertices[i] = s_scratchVertices[i % count] with { copy = i / count };
        }
        var gl = Gl.api;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        gl.BufferData<Vertex>(BufferTargetARB.ArrayBuffer, s_scratchVertices.AsSpan(0, count * MeshCopies), BufferUsageARB.StaticDraw);
        var size = (uint)sizeof(Vertex);
        Attribute(0, 3, VertexAttribPointerType.Float, 0);
        Attribute(1, 3, VertexAttribPointerType.Float, 12);
        Attribute(2, 2, VertexAttribPointerType.Float, 24);
        Attribute(3, 4, VertexAttribPointerType.UnsignedByte, 32);
        Attribute(4, 1, VertexAttribPointerType.Float, 36);

        void Attribute(uint location, int count, VertexAttribPointerType type, nint offset)
        {
            gl.EnableVertexAttribArray(location);
            gl.VertexAttribPointer(location, count, type, type == VertexAttribPointerType.UnsignedByte, size, (void*)offset);
        }
    }

    /// <summary>
    /// Repeats the indices once per copy. One bad index empties the whole list, so that nothing of
    /// the mesh is drawn; the cast to uint turns -1 into 4294967295 and so rejects negative ones,
    /// too.
    /// </summary>
    private void UploadTriangles(int[] triangles, int vertexCount)
    {
        // An invalid index would make the graphics card read memory outside the buffer.
        triangles = Array.TrueForAll(triangles, corner => (uint)corner < vertexCount) ? triangles : [];
        IndexCount = triangles.Length;
        var indices = new int[triangles.Length * MeshCopies];
        for (var i = 0; i < indices.Length; i++)
        {
            // Shifts each copy to its own vertices: with 3 indices and 4 vertices, i = 7 gives
            // triangles[1] + 8. Without triangles the loop does not run, so nothing is divided by
            // 0.
            indices[i] = triangles[i % triangles.Length] + i / triangles.Length * vertexCount;
        }
        Gl.api.BindBuffer(BufferTargetARB.ElementArrayBuffer, _triangles);
        Gl.api.BufferData<int>(BufferTargetARB.ElementArrayBuffer, indices, BufferUsageARB.StaticDraw);
    }

    public void Dispose()
    {
        if (Gl.isReady)
        {
            Gl.api.DeleteVertexArray(VertexArray);
            Gl.api.DeleteBuffer(_vertices);
            Gl.api.DeleteBuffer(_triangles);
        }
    }
}
