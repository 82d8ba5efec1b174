namespace Client.Presentation;

/// <summary>Draws a mesh before or after others. Each item of clothing has one, which is how they are found again.</summary>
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
