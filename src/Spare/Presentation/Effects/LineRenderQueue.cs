namespace Client.Presentation;

/// <summary>Puts a line before or behind other loose things.</summary>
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
