namespace EngineApi;

/// <summary>An infinite plane: the points p with <c>Dot(normal, p) + distance == 0</c>.</summary>
public struct Plane
{
    public Vector3 normal;
    public float distance;

    public Plane(Vector3 inNormal, Vector3 inPoint)
    {
        normal = inNormal.normalized;
        distance = -Vector3.Dot(normal, inPoint);
    }

    public Plane(Vector3 inNormal, float d)
    {
        normal = inNormal.normalized;
        distance = d;
    }

    /// <summary>A plane through three points, facing the side from which they are in clockwise order.</summary>
    public Plane(Vector3 a, Vector3 b, Vector3 c) : this(Vector3.Cross(b - a, c - a), a) { }

    /// <summary>The distance of a point in front of the plane, negative behind it.</summary>
    public readonly float GetDistanceToPoint(Vector3 point) => Vector3.Dot(normal, point) + distance;

    public readonly bool GetSide(Vector3 point) => GetDistanceToPoint(point) > 0;

    public readonly Vector3 ClosestPointOnPlane(Vector3 point) => point - normal * GetDistanceToPoint(point);

    /// <summary>Whether the ray hits the plane, and the distance to it: negative if the plane lies behind the ray's origin, 0 if both are parallel.</summary>
    public readonly bool Raycast(Ray ray, out float enter)
    {
        var approach = Vector3.Dot(ray.direction, normal);
        enter = MathF.Abs(approach) < 1e-6f ? 0 : -GetDistanceToPoint(ray.origin) / approach;
        return enter > 0;
    }

    public readonly override string ToString() => $"{normal} + {distance}";
}
