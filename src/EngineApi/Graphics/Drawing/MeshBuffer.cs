using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>A mesh in graphics memory.</summary>
internal sealed class MeshBuffer : IDisposable
{
    private readonly uint _vertices = Gl.api.GenBuffer();
    private readonly uint _triangles = Gl.api.GenBuffer();
    private int _version = -1;
    private int _mostCopies;

    [StructLayout(LayoutKind.Sequential)]
    private struct Corner
    {
        public Vector3 position;
        public Vector3 normal;
        public Vector2 uv;
        public Color32 color;
        public float copy;
    }

    /// <summary>How many things one draw call can show.</summary>
    public const int MostCopies = 128;

    private const int MostVertices = 8192;

    public uint Layout { get; } = Gl.api.GenVertexArray();

    public int IndexCount { get; private set; }

    /// <summary>How often the mesh lies in the buffer.</summary>
    public int Copies { get; private set; }

    /// <summary>Brings it up to date, with as many copies as that many things are worth.</summary>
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

    private unsafe void Upload(Mesh mesh)
    {
        _version = mesh.version;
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
        gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, Repeat(corners, static (corner, copy, _) => corner with { copy = copy }), BufferUsageARB.StaticDraw);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _triangles);
        gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, Repeat(triangles, static (corner, copy, count) => corner + copy * count, corners.Length), BufferUsageARB.StaticDraw);
        var size = (uint)sizeof(Corner);
        Attribute(0, 3, VertexAttribPointerType.Float, 0);
        Attribute(1, 3, VertexAttribPointerType.Float, 12);
        Attribute(2, 2, VertexAttribPointerType.Float, 24);
        Attribute(3, 4, VertexAttribPointerType.UnsignedByte, 32);
        Attribute(4, 1, VertexAttribPointerType.Float, 36);
        gl.BindVertexArray(0);

        void Attribute(uint place, int count, VertexAttribPointerType type, nint offset)
        {
            gl.EnableVertexAttribArray(place);
            gl.VertexAttribPointer(place, count, type, type == VertexAttribPointerType.UnsignedByte, size, (void*)offset);
        }
    }

    private T[] Repeat<T>(T[] items, Func<T, int, int, T> change, int argument = 0)
    {
        var result = new T[items.Length * Copies];
        for (var i = 0; i < result.Length; i++)
        {
            result[i] = change(items[i % items.Length], i / items.Length, argument);
        }
        return result;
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
