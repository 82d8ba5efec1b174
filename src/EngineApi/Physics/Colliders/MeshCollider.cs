using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace EngineApi;

/// <summary>
/// The surface of a mesh, solid from the front of its triangles. Meant for static objects: it has no inside, so anything that gets
/// below its surface isn't pushed out.
/// </summary>
public sealed class MeshCollider : Collider
{
    private Mesh? _sharedMesh;

    /// <summary>Set it again after a change of the mesh.</summary>
    public Mesh? sharedMesh
    {
        get => _sharedMesh;
        set => Set(ref _sharedMesh, value);
    }

    private protected override void CreateShapes(Vector3 scale, Vector3 position, Quaternion rotation, List<RigidBodyShape> into)
    {
        if (_sharedMesh == null)
        {
            return;
        }
        var vertices = _sharedMesh.vertices;
        var indices = _sharedMesh.triangles.AsSpan(0, _sharedMesh.triangles.Length / 3 * 3);
        foreach (var index in indices)
        {
            if ((uint)index >= vertices.Length || !FiniteCheck.IsFinite(vertices[index]))
            {
                Debug.LogError("Physics: mesh collider ignored, because its triangles are invalid.", this);
                return;
            }
        }
        if (indices.IsEmpty)
        {
            return;
        }
        var placed = Array.ConvertAll(vertices, vertex => (position + rotation * Vector3.Scale(vertex, scale)).ToJitter());
        var surface = new TriangleMesh(new ReadOnlySpan<JVector>(placed), indices, true);
        for (var i = 0; i < surface.Indices.Length; i++)
        {
            into.Add(new MeshTriangle(this, surface, i));
        }
    }
}
