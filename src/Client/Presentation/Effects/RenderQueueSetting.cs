namespace Client.Presentation;

/// <summary>Draws a mesh before or after others. Only clothes have this component, so the game also finds a fighter's clothes by it.</summary>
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
