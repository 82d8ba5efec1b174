namespace Client.MapObjects;

/// <summary>
/// Legs that sink in where two pieces of ground meet would stay there, and trip whoever runs: each piece would push them into the other. So
/// something inside of both lies across the seam and lifts them out.
/// </summary>
internal static class Seams
{
    /// <summary>So near, two pieces meet.</summary>
    private const float Gap = 0.05f;

    /// <summary>How far it goes into each of them.</summary>
    private const float Reach = 0.35f;

    /// <summary>So far below the surface only what sinks in touches it.</summary>
    private const float Cover = 0.02f;
    private const float LeastHeight = 0.2f;

    /// <summary>For a level whose pieces have all been placed.</summary>
    public static void Close(Component level)
    {
        (BoxCollider Shape, Bounds Box)[] ground =
            [.. level.GetComponentsInChildren<BoxCollider>().Where(IsGround).Select(static shape => (shape, shape.bounds)).OrderBy(static piece => piece.bounds.min.z)];
        foreach (var (shape, box) in ground)
        {
            foreach (var (_, next) in ground)
            {
                if (next.min.z > box.max.z + Gap)
                {
                    break;
                }
                var low = new Vector3(Math.Max(box.min.x, next.min.x), Math.Max(box.min.y, next.min.y), Math.Max(box.min.z, next.min.z - Reach));
                var high = new Vector3(Math.Min(box.max.x, next.max.x), Math.Min(box.max.y, next.max.y) - Cover, Math.Min(next.max.z, box.max.z + Reach));
                if (next.min.z > box.max.z - Gap && high.x > low.x && high.y > low.y + LeastHeight)
                {
                    Fill(new Bounds((low + high) / 2, high - low), shape.transform);
                }
            }
        }
    }

    /// <summary>Turned pieces are left out: their boxes say little about where they are.</summary>
    private static bool IsGround(BoxCollider shape) =>
        shape.gameObject.isStatic && !shape.isTrigger && shape.transform.rotation == Quaternion.identity;

    /// <summary>On an object of its own: what the piece does to whoever touches it, this doesn't.</summary>
    private static void Fill(Bounds place, Transform piece)
    {
        var filling = new GameObject("seam") { layer = piece.gameObject.layer }.AddComponent<BoxCollider>();
        filling.transform.SetParent(piece, false);
        var scale = piece.lossyScale;
        filling.center = piece.InverseTransformPoint(place.center);
        filling.size = new Vector3(place.size.x / scale.x, place.size.y / scale.y, place.size.z / scale.z);
    }
}
