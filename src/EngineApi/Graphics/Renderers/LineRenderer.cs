/*
 * Draws a band through a list of points, blending width and color from start to end. Draw converts
 * the points to world space, pushes them into the shared Ribbon and then has it write the
 * triangles, which also empties it for the next line. Points are stored as given; useWorldSpace
 * takes effect only when bounds or Draw reads them.
 */
namespace EngineApi;

/// <summary>Draws a line through points: beams, rings, strings.</summary>
public sealed class LineRenderer : Renderer
{
    private static readonly Ribbon s_ribbon = new();

    public List<Vector3> positions { get; set; } = [];

    [NotCloned]
    public int positionCount
    {
        get => positions.Count;
        set
        {
            // With 5 points, a value of 3 removes two from index 3 on, while 8 removes none and
            // the loop below appends three zeros. A negative value throws.
            positions.RemoveRange(Math.Min(value, positions.Count), Math.Max(0, positions.Count - value));
            while (positions.Count < value)
            {
                positions.Add(Vector3.zero);
            }
        }
    }

    public bool useWorldSpace { get; set; } = true;

    /// <summary>Whether the last point is connected to the first.</summary>
    public bool loop { get; set; }

    public float startWidth { get; set; } = 0.1f;

    public float endWidth { get; set; } = 0.1f;

    public float widthMultiplier { get; set; } = 1;

    public Color startColor { get; set; } = Color.white;

    public Color endColor { get; set; } = Color.white;

    public bool roundEnds { get; set; } = true;

    public override Bounds bounds
    {
        get
        {
            if (positions.Count == 0)
            {
                return new Bounds(transform.position, Vector3.zero);
            }
            var result = new Bounds(GetWorldPosition(0), Vector3.zero);
            for (var i = 1; i < positions.Count; i++)
            {
                result.Encapsulate(GetWorldPosition(i));
            }
            result.Expand(MathF.Max(startWidth, endWidth) * widthMultiplier);
            return result;
        }
    }

    public Vector3 GetPosition(int index) => positions[index];

    public void SetPosition(int index, Vector3 position) => positions[index] = position;

    public void SetPositions(Vector3[] positions)
    {
        // Grows the list but never shrinks it: three new positions over five old ones leave the
        // last two in place.
        positionCount = Math.Max(positionCount, positions.Length);
        for (var i = 0; i < positions.Length; i++)
        {
            this.positions[i] = positions[i];
        }
    }

    internal override void Draw(DrawList list, in CameraView view)
    {
        for (var i = 0; i < positions.Count; i++)
        {
            // Goes by index, not distance: the middle one of three points gets half of each,
            // wherever it lies.
            var fraction = positions.Count > 1 ? (float)i / (positions.Count - 1) : 0;
            s_ribbon.Add(GetWorldPosition(i), Mathf.Lerp(startWidth, endWidth, fraction) * widthMultiplier, Tint(Color.Lerp(startColor, endColor, fraction)));
        }
        if (loop && positions.Count > 2)
        {
            // The ribbon expects a closed line to end on its first point; the start values make
            // the closing segment blend back without a step.
            s_ribbon.Add(GetWorldPosition(0), startWidth * widthMultiplier, Tint(startColor));
        }
        s_ribbon.Draw(list, view, sharedMaterial, roundEnds, loop && positions.Count > 2);
    }

    private Vector3 GetWorldPosition(int index) => useWorldSpace ? positions[index] : transform.worldMatrix.MultiplyPoint3x4(positions[index]);
}
