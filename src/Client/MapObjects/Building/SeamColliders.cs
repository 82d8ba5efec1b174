namespace Client.MapObjects;

/// <summary>
/// Fills the seams between pieces of ground. Without a collider across the seam, a leg that sinks in there gets stuck and trips the fighter, since
/// each piece pushes the leg into the other.
/// </summary>
internal static class SeamColliders
{
    /// <summary>The largest gap between two pieces that count as adjoining.</summary>
    private const float MaxGap = 0.05f;

    /// <summary>How far the filling reaches into each of the two pieces.</summary>
    private const float Reach = 0.35f;

    /// <summary>How far the filling lies below the surface, so that only legs that sink in touch it.</summary>
    private const float SurfaceDepth = 0.02f;
    private const float MinHeight = 0.2f;

    /// <summary>Call it when all pieces of the level have been placed.</summary>
    public static void AddTo(Component level)
    {
        (BoxCollider Shape, Bounds Box)[] ground =
            [.. level.GetComponentsInChildren<BoxCollider>().Where(IsGround).Select(static shape => (shape, shape.bounds)).OrderBy(static piece => piece.bounds.min.z)];
        foreach (var (shape, box) in ground)
        {
            foreach (var (_, next) in ground)
            {
                if (next.min.z > box.max.z + MaxGap)
                {
                    break;
                }
                var low = new Vector3(Math.Max(box.min.x, next.min.x), Math.Max(box.min.y, next.min.y), Math.Max(box.min.z, next.min.z - Reach));
                var high = new Vector3(
                    Math.Min(box.max.x, next.max.x), Math.Min(box.max.y, next.max.y) - SurfaceDepth, Math.Min(next.max.z, box.max.z + Reach));
                if (next.min.z > box.max.z - MaxGap && high.x > low.x && high.y > low.y + MinHeight)
                {
                    Fill(new Bounds((low + high) / 2, high - low), shape.transform);
                }
            }
        }
    }

    /// <summary>Leaves out rotated pieces: their bounding boxes are larger than they are.</summary>
    private static bool IsGround(BoxCollider shape) =>
        shape.gameObject.isStatic && !shape.isTrigger && shape.transform.rotation == Quaternion.identity;

    /// <summary>Adds the filling as an object of its own, so that touching it doesn't have the effects of touching the piece.</summary>
    private static void Fill(Bounds seam, Transform piece)
    {
        var filling = new GameObject("seam") { layer = piece.gameObject.layer }.AddComponent<BoxCollider>();
        filling.transform.SetParent(piece, false);
        var scale = piece.lossyScale;
        filling.center = piece.InverseTransformPoint(seam.center);
        filling.size = new Vector3(seam.size.x / scale.x, seam.size.y / scale.y, seam.size.z / scale.z);
    }
}
