namespace Client.Presentation;

/// <summary>Puts a mesh before or behind others. Every item of clothing carries one, which is how they are found again.</summary>
public sealed class RenderQueueSetting : ScriptBehaviour
{
    public bool needSet;
    public int renderQueue;

    protected override void Awake()
    {
        if (needSet && GetComponent<MeshRenderer>() is { } mesh)
        {
            mesh.material.renderQueue = renderQueue;
        }
    }
}
