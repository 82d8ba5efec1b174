namespace Client.Presentation;

/// <summary>Draws a mesh before or after others. Only objects on the head and parts of costumes have this component: the game also finds them by it.</summary>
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
