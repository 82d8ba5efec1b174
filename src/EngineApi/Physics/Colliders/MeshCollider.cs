using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace EngineApi;

/// <summary>
/// A surface of triangles, solid from the side on which a triangle's corners run clockwise. Meant for things that stand still:
/// it has no inside, so what gets below its surface isn't pushed out.
/// </summary>
public sealed class MeshCollider : Collider
{
    private Vector3[] _vertices = [];
    private int[] _triangles = [];

    public Vector3[] vertices
    {
        get => _vertices;
        set => Set(ref _vertices, value ?? []);
    }

    /// <summary>Three places in <see cref="vertices"/> for each triangle.</summary>
    public int[] triangles
    {
        get => _triangles;
        set => Set(ref _triangles, value ?? []);
    }

    private protected override void MakeShapes(Vector3 scale, Vector3 position, Quaternion rotation, List<RigidBodyShape> into)
    {
        var used = _triangles.AsSpan(0, _triangles.Length / 3 * 3);
        foreach (var place in used)
        {
            if ((uint)place >= _vertices.Length || !FiniteCheck.IsFinite(_vertices[place]))
            {
                return;
            }
        }
        if (used.IsEmpty)
        {
            return;
        }
        var placed = Array.ConvertAll(_vertices, vertex => (position + rotation * Vector3.Scale(vertex, scale)).ToJitter());
        var mesh = new TriangleMesh(new ReadOnlySpan<JVector>(placed), used, true);
        for (var i = 0; i < mesh.Indices.Length; i++)
        {
            into.Add(new MeshTriangle(this, mesh, i));
        }
    }
}
