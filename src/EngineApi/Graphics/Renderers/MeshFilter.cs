namespace EngineApi;

/// <summary>Says which mesh the <see cref="MeshRenderer"/> beside it shows.</summary>
public sealed class MeshFilter : Component
{
    public Mesh? sharedMesh { get; set; }

    [NotCopied]
    public Mesh? mesh
    {
        get => sharedMesh;
        set => sharedMesh = value;
    }
}
