namespace EngineApi;

/// <summary>The mesh that the <see cref="MeshRenderer"/> on the same object shows.</summary>
public sealed class MeshFilter : Component
{
    public Mesh? sharedMesh { get; set; }

    [NotCloned]
    public Mesh? mesh
    {
        get => sharedMesh;
        set => sharedMesh = value;
    }
}
