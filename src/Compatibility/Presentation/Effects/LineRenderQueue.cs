namespace Client.Presentation;

/// <summary>Sets whether a line is drawn before or after other transparent objects.</summary>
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
