using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>A mesh in graphics memory.</summary>
internal sealed class MeshBuffer : IDisposable
{
    private readonly uint _vertices = Gl.api.GenBuffer();
    private readonly uint _triangles = Gl.api.GenBuffer();

    [StructLayout(LayoutKind.Sequential)]
    private struct Corner
    {
        public Vector3 position;
        public Vector3 normal;
        public Vector2 uv;
        public Color32 color;
    }

    public uint Layout { get; } = Gl.api.GenVertexArray();

    public int IndexCount { get; private set; }

    /// <summary>The mesh version that was handed over last.</summary>
    public int Version { get; private set; } = -1;

    public unsafe void Upload(Mesh mesh)
    {
        Version = mesh.version;
        var corners = new Corner[mesh.vertexCount];
        var (normals, uv, colors) = (mesh.normals, mesh.uv, mesh.colors32);
        for (var i = 0; i < corners.Length; i++)
        {
            corners[i] = new Corner
            {
                position = mesh.vertices[i],
                normal = i < normals.Length ? normals[i] : Vector3.up,
                uv = i < uv.Length ? uv[i] : default,
                color = i < colors.Length ? colors[i] : new Color32(255, 255, 255, 255),
            };
        }
        // A wrong number would make the card read foreign memory.
        var triangles = Array.TrueForAll(mesh.triangles, corner => (uint)corner < corners.Length) ? mesh.triangles : [];
        IndexCount = triangles.Length;

        var gl = Gl.api;
        gl.BindVertexArray(Layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, corners, BufferUsageARB.StaticDraw);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _triangles);
        gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, triangles, BufferUsageARB.StaticDraw);
        var size = (uint)sizeof(Corner);
        Attribute(0, 3, VertexAttribPointerType.Float, 0);
        Attribute(1, 3, VertexAttribPointerType.Float, 12);
        Attribute(2, 2, VertexAttribPointerType.Float, 24);
        Attribute(3, 4, VertexAttribPointerType.UnsignedByte, 32);
        gl.BindVertexArray(0);

        void Attribute(uint place, int count, VertexAttribPointerType type, nint offset)
        {
            gl.EnableVertexAttribArray(place);
            gl.VertexAttribPointer(place, count, type, type == VertexAttribPointerType.UnsignedByte, size, (void*)offset);
        }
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
