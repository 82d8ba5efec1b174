/*
 * Draws the MeshFilter's mesh with the object's own matrix, and draws nothing while there is no
 * filter or mesh.
 */
namespace EngineApi;

/// <summary>Shows the mesh of the <see cref="MeshFilter"/> on the same object.</summary>
public class MeshRenderer : LitRenderer
{
    private MeshFilter? _filter;

    public override Bounds bounds =>
        mesh is { } visibleMesh ? GetWorldBounds(transform.worldMatrix, visibleMesh.bounds) : new Bounds(transform.position, Vector3.zero);

    private Mesh? mesh
    {
        get
        {
            // Only the filter is remembered, so a mesh swapped on it shows at once, and a missing
            // filter is looked up again at each read.
            if (_filter == null)
            {
                _filter = GetComponent<MeshFilter>();
            }
            return _filter == null || _filter.sharedMesh == null ? null : _filter.sharedMesh;
        }
    }

    internal override void AddMeshes(MeshBatches meshes)
    {
        if (mesh is { } visibleMesh)
        {
            meshes.Add(visibleMesh, this, CreateInstance(transform.worldMatrix));
        }
    }
}
