namespace Client.Presentation;

/// <summary>Draws a line through objects that move: the soft limbs of a character, a rope.</summary>
public sealed class LineRendererPositionModifier : ScriptBehaviour
{
    private LineRenderer? line;

    public Transform[] transforms = [];

    public void SetColor(Color color)
    {
        line ??= GetComponent<LineRenderer>();
        if (line != null)
        {
            line.startColor = line.endColor = color;
        }
    }

    protected override void Awake() => line ??= GetComponent<LineRenderer>();

    protected override void Start() => Update();

    protected override void Update()
    {
        if (line == null || transforms.Length == 0)
        {
            return;
        }
        line.positionCount = transforms.Length;
        for (var i = 0; i < transforms.Length; i++)
        {
            if (transforms[i] != null)
            {
                line.SetPosition(i, transforms[i].position);
            }
        }
    }
}
