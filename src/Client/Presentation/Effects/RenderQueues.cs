namespace Client.Presentation;

/// <summary>Puts a line before or behind other loose things.</summary>
[Spare]
public sealed class LineRenderQueue : ScriptBehaviour
{
    public int render;

    protected override void Awake()
    {
        if (GetComponent<LineRenderer>() is { } line)
        {
            line.material.renderQueue = render;
        }
    }
}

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
