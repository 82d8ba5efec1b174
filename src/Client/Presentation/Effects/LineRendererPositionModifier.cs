namespace Client.Presentation;

/// <summary>Draws a line through the positions of other objects, and moves it along with them.</summary>
public sealed class LineRendererPositionModifier : ScriptBehaviour
{
    private LineRenderer? _line;

    public Transform[] transforms = [];

    public void SetColor(Color color)
    {
        // An inactive line gets its color before its Awake.
        if (GetComponent<LineRenderer>() is { } line)
        {
            line.startColor = line.endColor = color;
        }
    }

    protected override void Awake() => _line = GetComponent<LineRenderer>();

    protected override void Start() => Update();

    protected override void Update()
    {
        if (_line == null || transforms.Length == 0)
        {
            return;
        }
        _line.positionCount = transforms.Length;
        for (var i = 0; i < transforms.Length; i++)
        {
            if (transforms[i] != null)
            {
                _line.SetPosition(i, transforms[i].position);
            }
        }
    }
}
