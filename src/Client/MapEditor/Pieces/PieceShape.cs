using Client.MapObjects;

namespace Client.MapEditor;

/// <summary>
/// What a piece covers in the picture: boxes in its own plane of height (y) and width (z). The editor needs no physics for its questions.
/// </summary>
/// <param name="turn">How the piece stands when it is new; that is upright too.</param>
public sealed class PieceShape(IReadOnlyList<Rect> boxes, Quaternion turn)
{
    private static readonly Rect s_cell = new(-0.5f, -0.5f, 1, 1);

    private readonly Quaternion _back = Quaternion.Inverse(turn);

    /// <summary>x stands for z here.</summary>
    public IReadOnlyList<Rect> Boxes { get; } = boxes.Count > 0 ? boxes : [new Rect(-0.25f, -0.25f, 0.5f, 0.5f)];

    /// <summary>Reads it off a new piece in the middle of the world.</summary>
    public static PieceShape Of(GameObject model) => new(
        model.GetComponent<GridCell>() != null ? [s_cell]
        : [.. model.GetComponentsInChildren<Renderer>(true)
            // Beams and sparks reach far beyond the thing itself, and letters are no part of it.
            .Where(static part => part is not (LineRenderer or ParticleSystem or TextMesh))
            .Select(static part => part.bounds)
            .Select(static box => new Rect(box.min.z, box.min.y, box.size.z, box.size.y))], model.transform.rotation);

    public bool Contains(Transform place, Vector3 point)
    {
        var own = ToBoxes(place, point);
        return Boxes.Any(box => box.Contains(own));
    }

    /// <summary>From a point to the nearest that it covers.</summary>
    public float DistanceTo(Transform place, Vector3 point)
    {
        var own = ToBoxes(place, point);
        return Boxes.Min(box =>
        {
            var nearest = ToWorld(place, Math.Clamp(own.x, box.xMin, box.xMax), Math.Clamp(own.y, box.yMin, box.yMax));
            return new Vector2(nearest.z - point.z, nearest.y - point.y).magnitude;
        });
    }

    /// <summary>The upright box around all of it where it stands.</summary>
    public Bounds BoundsAt(Transform place)
    {
        var bounds = default(Bounds?);
        foreach (var corner in Boxes.SelectMany(box => CornersOf(box, place)))
        {
            if (bounds is { } known)
            {
                known.Encapsulate(corner);
                bounds = known;
            }
            else
            {
                bounds = new Bounds(corner, Vector3.zero);
            }
        }
        return bounds!.Value;
    }

    /// <summary>Whether two pieces lie over each other; touching isn't enough.</summary>
    public static bool Overlap(PieceShape a, Transform placeOfA, PieceShape b, Transform placeOfB) =>
        a.Boxes.Any(one => b.Boxes.Any(other => Overlap(a.CornersOf(one, placeOfA), b.CornersOf(other, placeOfB))));

    private Vector2 ToBoxes(Transform place, Vector3 point)
    {
        var own = turn * place.InverseTransformPoint(new Vector3(place.position.x, point.y, point.z));
        return new Vector2(own.z, own.y);
    }

    private Vector3 ToWorld(Transform place, float x, float y) => place.TransformPoint(_back * new Vector3(0, y, x));

    private Vector3[] CornersOf(Rect box, Transform place) =>
        [ToWorld(place, box.xMin, box.yMin), ToWorld(place, box.xMin, box.yMax), ToWorld(place, box.xMax, box.yMax), ToWorld(place, box.xMax, box.yMin)];

    /// <summary>Two boxes are apart if one of their four sides has all of the other beyond it.</summary>
    private static bool Overlap(Vector3[] a, Vector3[] b)
    {
        const float Touch = 0.01f;
        foreach (var side in (ReadOnlySpan<Vector3>)[a[1] - a[0], a[2] - a[1], b[1] - b[0], b[2] - b[1]])
        {
            var axis = side.normalized;
            var (fromA, toA) = Reach(a, axis);
            var (fromB, toB) = Reach(b, axis);
            if (toA <= fromB + Touch || toB <= fromA + Touch)
            {
                return false;
            }
        }
        return true;
    }

    private static (float From, float To) Reach(Vector3[] corners, Vector3 axis) =>
        (corners.Min(corner => corner.y * axis.y + corner.z * axis.z), corners.Max(corner => corner.y * axis.y + corner.z * axis.z));
}
