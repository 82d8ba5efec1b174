namespace EngineApi;

/// <summary>An axis-aligned box, stored as its center and half its size. Comparison is exact.</summary>
public struct Bounds(Vector3 center, Vector3 size) : IEquatable<Bounds>
{
    public Vector3 center = center;

    /// <summary>Half the size.</summary>
    public Vector3 extents = size * 0.5f;

    public Vector3 size
    {
        readonly get => extents * 2;
        set => extents = value * 0.5f;
    }

    /// <summary>Setting it leaves the opposite corner in place.</summary>
    public Vector3 min
    {
        readonly get => center - extents;
        set => SetMinMax(value, max);
    }

    /// <summary>Setting it leaves the opposite corner in place.</summary>
    public Vector3 max
    {
        readonly get => center + extents;
        set => SetMinMax(min, value);
    }

    public void SetMinMax(Vector3 min, Vector3 max)
    {
        extents = (max - min) * 0.5f;
        center = min + extents;
    }

    /// <summary>Grows to hold a point.</summary>
    public void Encapsulate(Vector3 point) => SetMinMax(Vector3.Min(min, point), Vector3.Max(max, point));

    /// <summary>Grows to hold another box.</summary>
    public void Encapsulate(Bounds bounds) => SetMinMax(Vector3.Min(min, bounds.min), Vector3.Max(max, bounds.max));

    /// <summary>Increases the size by an amount along each axis.</summary>
    public void Expand(float amount) => size += Vector3.one * amount;

    public readonly bool Contains(Vector3 point)
    {
        var off = point - center;
        return MathF.Abs(off.x) <= extents.x && MathF.Abs(off.y) <= extents.y && MathF.Abs(off.z) <= extents.z;
    }

    public readonly bool Intersects(Bounds bounds) => new Bounds(center, (extents + bounds.extents) * 2).Contains(bounds.center);

    public readonly Vector3 ClosestPoint(Vector3 point) => Vector3.Min(Vector3.Max(point, min), max);

    public readonly float SqrDistance(Vector3 point) => (point - ClosestPoint(point)).sqrMagnitude;

    public readonly bool IntersectRay(Ray ray) => IntersectRay(ray, out _);

    /// <summary>The distance along the ray to the box, 0 from inside it.</summary>
    public readonly bool IntersectRay(Ray ray, out float distance)
    {
        var (near, far) = (0f, float.PositiveInfinity);
        var (low, high) = (min, max);
        distance = 0;
        for (var axis = 0; axis < 3; axis++)
        {
            var (start, direction) = (ray.origin[axis], ray.direction[axis]);
            if (direction == 0)
            {
                if (start < low[axis] || start > high[axis]) return false;
                continue;
            }
            var (a, b) = ((low[axis] - start) / direction, (high[axis] - start) / direction);
            near = MathF.Max(near, MathF.Min(a, b));
            far = MathF.Min(far, MathF.Max(a, b));
        }
        if (near > far) return false;
        distance = near;
        return true;
    }

    public static bool operator ==(Bounds a, Bounds b) => a.Equals(b);
    public static bool operator !=(Bounds a, Bounds b) => !a.Equals(b);

    public readonly bool Equals(Bounds other) => center.Equals(other.center) && extents.Equals(other.extents);
    public readonly override bool Equals(object? obj) => obj is Bounds other && Equals(other);
    public readonly override int GetHashCode() => HashCode.Combine(center, extents);
    public readonly override string ToString() => $"(center: {center}, size: {size})";
}
