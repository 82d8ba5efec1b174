namespace Client.Player;

/// <summary>A text above a character. Where such texts would cover each other, the later one rises.</summary>
/// <remarks>It looks at them when all are where their fighters are in this frame: some fly fast.</remarks>
[ExecutionOrder(1)]
public abstract class HeadText : ScriptBehaviour
{
    private const float Gap = 0.2f;
    private const float Tolerance = 0.001f;

    /// <summary>Units in a second.</summary>
    private const float RisingSpeed = 6;

    private static readonly List<HeadText> s_shown = [];

    /// <summary>Above its usual place; null while it isn't shown.</summary>
    private float? _height;

    protected abstract TextMesh? Text { get; }

    /// <summary>With what stands beside the text.</summary>
    protected float Width { get; set; }

    protected override void OnEnable() => s_shown.Add(this);

    protected override void OnDisable()
    {
        s_shown.Remove(this);
        _height = null;
    }

    protected override void LateUpdate()
    {
        if (Text is not { } text || text == null)
        {
            return;
        }
        var before = _height;
        _height = FreeHeight();
        var place = text.transform.localPosition;
        // Nobody saw a new text anywhere else.
        place.y = before is null ? _height.Value : Mathf.MoveTowards(place.y, _height.Value, RisingSpeed * Time.deltaTime);
        text.transform.localPosition = place;
    }

    /// <summary>How far the text must rise above those that were there before.</summary>
    private float FreeHeight()
    {
        var height = 0f;
        // Each that is in the way lifts it, perhaps into another one.
        for (var i = 0; i < s_shown.Count && s_shown[i] != this; i++)
        {
            if (s_shown[i].Alive() is { _height: { } taken } other && Covers(other, height, taken) is var rise and > 0)
            {
                height += rise;
                i = -1;
            }
        }
        return height;
    }

    /// <summary>What is missing for the text to lie above another one; 0 when they don't meet.</summary>
    private float Covers(HeadText other, float height, float taken)
    {
        var needed = (Text!.Measure().height + other.Text!.Measure().height) / 2;
        var up = transform.position.y + height - other.transform.position.y - taken;
        return Math.Abs(transform.position.z - other.transform.position.z) < (Width + other.Width) / 2 + Gap && Math.Abs(up) < needed - Tolerance ? needed - up : 0;
    }
}
