/*
 * Pairs a start point with a direction that is normalized on construction and on assignment, so
 * GetPoint takes a true length; with a zero direction it returns the origin.
 */
namespace EngineApi;

/// <summary>A half-line from a point.</summary>
public struct Ray(Vector3 origin, Vector3 direction)
{
    private Vector3 _direction = direction.normalized;

    public Vector3 origin = origin;

    /// <summary>Of unit length, or zero.</summary>
    public Vector3 direction
    {
        readonly get => _direction;
        set => _direction = value.normalized;
    }

    public readonly Vector3 GetPoint(float distance) => origin + _direction * distance;

    public readonly override string ToString() => $"{origin} -> {_direction}";
}
