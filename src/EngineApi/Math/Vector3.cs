using System.Globalization;

namespace EngineApi;

/// <summary>Three numbers: a point or direction in space. <c>==</c> forgives rounding, <c>Equals</c> does not.</summary>
public struct Vector3 : IEquatable<Vector3>
{
    public float x;
    public float y;
    public float z;

    /// <summary>Points closer than this count as equal for <c>==</c>.</summary>
    public const float epsilon = 0.00001f;

    /// <summary>Squared length up to which a vector has no direction and normalizes to zero.</summary>
    public const float epsilonNormalSqr = 1e-15f;

    public Vector3(float x, float y) : this(x, y, 0) { }

    public Vector3(float x, float y, float z)
    {
        this.x = x;
        this.y = y;
        this.z = z;
    }

    public static Vector3 zero => default;
    public static Vector3 one => new(1, 1, 1);
    public static Vector3 forward => new(0, 0, 1);
    public static Vector3 back => new(0, 0, -1);
    public static Vector3 up => new(0, 1, 0);
    public static Vector3 down => new(0, -1, 0);
    public static Vector3 left => new(-1, 0, 0);
    public static Vector3 right => new(1, 0, 0);
    public static Vector3 positiveInfinity => new(float.PositiveInfinity, float.PositiveInfinity, float.PositiveInfinity);
    public static Vector3 negativeInfinity => new(float.NegativeInfinity, float.NegativeInfinity, float.NegativeInfinity);

    public readonly Vector3 normalized
    {
        get
        {
            var sqr = sqrMagnitude;
            return sqr > epsilonNormalSqr ? this / MathF.Sqrt(sqr) : default;
        }
    }

    public readonly float magnitude => MathF.Sqrt(sqrMagnitude);
    public readonly float sqrMagnitude => x * x + y * y + z * z;

    public float this[int index]
    {
        readonly get => index switch { 0 => x, 1 => y, 2 => z, _ => throw BadIndex(index) };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                case 2: z = value; break;
                default: throw BadIndex(index);
            }
        }
    }

    /// <summary>Without cost: both types have the same layout.</summary>
    public static implicit operator System.Numerics.Vector3(Vector3 v) => v.ToNumerics();

    public static implicit operator Vector3(System.Numerics.Vector3 v) => v.ToEngine();

    public void Set(float newX, float newY, float newZ) => this = new(newX, newY, newZ);

    /// <summary>Multiplies each component by that of <paramref name="scale"/>.</summary>
    public void Scale(Vector3 scale) => this = Scale(this, scale);

    public void Normalize() => this = normalized;

    /// <summary>Rotates from one direction to the other at constant speed, while the length changes evenly.</summary>
    public static Vector3 Slerp(Vector3 a, Vector3 b, float t) => SlerpUnclamped(a, b, Mathf.Clamp01(t));

    public static Vector3 SlerpUnclamped(Vector3 a, Vector3 b, float t)
    {
        var length = a.magnitude;
        var (from, to) = (a.normalized, b.normalized);
        if (from.Equals(default) || to.Equals(default)) return LerpUnclamped(a, b, t);
        return Turn(from, to, AngleRadians(from, to) * t) * (length + (b.magnitude - length) * t);
    }

    /// <summary>Normalizes the vectors and makes them orthogonal, keeping the first one's direction.</summary>
    public static void OrthoNormalize(ref Vector3 normal, ref Vector3 tangent, ref Vector3 binormal)
    {
        OrthoNormalize(ref normal, ref tangent);
        var third = Cross(normal, tangent);
        binormal = Dot(binormal, third) < 0 ? -third : third;
    }

    public static void OrthoNormalize(ref Vector3 normal, ref Vector3 tangent)
    {
        normal = normal.normalized;
        if (normal.Equals(default)) normal = right;
        var flat = ProjectOnPlane(tangent.normalized, normal);
        tangent = flat.sqrMagnitude > 1e-10f ? flat.normalized : AnyPerpendicular(normal);
    }

    /// <summary>Turns toward the target by at most an angle in radians, and changes length by at most a step.</summary>
    public static Vector3 RotateTowards(Vector3 current, Vector3 target, float maxRadiansDelta, float maxMagnitudeDelta)
    {
        var (from, to) = (current.normalized, target.normalized);
        if (from.Equals(default) || to.Equals(default)) return MoveTowards(current, target, maxMagnitudeDelta);
        var length = Mathf.MoveTowards(current.magnitude, target.magnitude, maxMagnitudeDelta);
        var angle = AngleRadians(from, to);
        if (angle <= maxRadiansDelta) return to * length;
        return Turn(from, to, MathF.Max(maxRadiansDelta, angle - MathF.PI)) * length;
    }

    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => LerpUnclamped(a, b, Mathf.Clamp01(t));

    public static Vector3 LerpUnclamped(Vector3 a, Vector3 b, float t) => a + (b - a) * t;

    /// <summary>Steps straight toward the target, never past it; a negative step leads away.</summary>
    public static Vector3 MoveTowards(Vector3 current, Vector3 target, float maxDistanceDelta)
    {
        var difference = target - current;
        var distance = difference.magnitude;
        return distance == 0 || distance <= maxDistanceDelta ? target : current + difference * (maxDistanceDelta / distance);
    }

    /// <summary>Follows a target like a damped spring; keep <paramref name="currentVelocity"/> between calls.</summary>
    public static Vector3 SmoothDamp(Vector3 current, Vector3 target, ref Vector3 currentVelocity, float smoothTime, float maxSpeed, float deltaTime)
    {
        if (deltaTime <= 0) return current;
        smoothTime = MathF.Max(smoothTime, 0.0001f);

        // A critically damped spring; the polynomial stands in for exp(-omega * deltaTime) and stays stable for any step.
        var omega = 2 / smoothTime;
        var step = omega * deltaTime;
        var decay = 1 / (1 + step + 0.48f * step * step + 0.235f * step * step * step);

        var lag = ClampMagnitude(current - target, maxSpeed * smoothTime);
        var reachable = current - lag;
        var drift = (currentVelocity + lag * omega) * deltaTime;
        var next = reachable + (lag + drift) * decay;

        if (Dot(target - current, next - target) > 0)
        {
            currentVelocity = default;
            return target;
        }
        currentVelocity = (currentVelocity - drift * omega) * decay;
        return next;
    }

    public static Vector3 SmoothDamp(Vector3 current, Vector3 target, ref Vector3 currentVelocity, float smoothTime, float maxSpeed) =>
        SmoothDamp(current, target, ref currentVelocity, smoothTime, maxSpeed, Time.deltaTime);

    public static Vector3 SmoothDamp(Vector3 current, Vector3 target, ref Vector3 currentVelocity, float smoothTime) =>
        SmoothDamp(current, target, ref currentVelocity, smoothTime, Mathf.Infinity);

    public static Vector3 Scale(Vector3 a, Vector3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);

    /// <summary>Perpendicular to both; right = Cross(up, forward).</summary>
    public static Vector3 Cross(Vector3 a, Vector3 b) =>
        new(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x);

    public static Vector3 Reflect(Vector3 inDirection, Vector3 inNormal) =>
        inDirection - inNormal * (2 * Dot(inDirection, inNormal));

    public static Vector3 Normalize(Vector3 value) => value.normalized;

    public static float Dot(Vector3 a, Vector3 b) => a.x * b.x + a.y * b.y + a.z * b.z;

    public static Vector3 Project(Vector3 vector, Vector3 onNormal)
    {
        var sqr = onNormal.sqrMagnitude;
        return sqr > epsilonNormalSqr ? onNormal * (Dot(vector, onNormal) / sqr) : default;
    }

    public static Vector3 ProjectOnPlane(Vector3 vector, Vector3 planeNormal) => vector - Project(vector, planeNormal);

    /// <summary>Degrees between two directions, 0..180.</summary>
    public static float Angle(Vector3 from, Vector3 to) => AngleRadians(from, to) * Mathf.Rad2Deg;

    /// <summary>Degrees from one direction to another, positive where <c>AngleAxis</c> about the axis turns that way.</summary>
    public static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) =>
        Dot(axis, Cross(from, to)) < 0 ? -Angle(from, to) : Angle(from, to);

    public static float Distance(Vector3 a, Vector3 b) => (a - b).magnitude;

    public static Vector3 ClampMagnitude(Vector3 vector, float maxLength)
    {
        var sqr = vector.sqrMagnitude;
        return sqr > maxLength * maxLength ? vector * (maxLength / MathF.Sqrt(sqr)) : vector;
    }

    public static float Magnitude(Vector3 vector) => vector.magnitude;

    public static float SqrMagnitude(Vector3 vector) => vector.sqrMagnitude;

    public static Vector3 Min(Vector3 a, Vector3 b) => new(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y), MathF.Min(a.z, b.z));

    public static Vector3 Max(Vector3 a, Vector3 b) => new(MathF.Max(a.x, b.x), MathF.Max(a.y, b.y), MathF.Max(a.z, b.z));

    public static Vector3 operator +(Vector3 a, Vector3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);
    public static Vector3 operator -(Vector3 a, Vector3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static Vector3 operator -(Vector3 a) => new(-a.x, -a.y, -a.z);
    public static Vector3 operator *(float d, Vector3 a) => new(a.x * d, a.y * d, a.z * d);
    public static Vector3 operator *(Vector3 a, float d) => new(a.x * d, a.y * d, a.z * d);
    public static Vector3 operator /(Vector3 a, float d) => new(a.x / d, a.y / d, a.z / d);

    // The exact comparison makes equal infinities equal.
    public static bool operator ==(Vector3 a, Vector3 b) =>
        (a - b).sqrMagnitude < epsilon * epsilon || (a.x == b.x && a.y == b.y && a.z == b.z);

    public static bool operator !=(Vector3 a, Vector3 b) => !(a == b);

    public readonly bool Equals(Vector3 other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z);
    public readonly override bool Equals(object? obj) => obj is Vector3 other && Equals(other);
    public readonly override int GetHashCode() => HashCode.Combine(x, y, z);
    public readonly override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x}, {y}, {z})");

    /// <summary>A unit vector perpendicular to another; for a horizontal one it is the world's up.</summary>
    internal static Vector3 AnyPerpendicular(Vector3 unit)
    {
        var side = MathF.Abs(unit.y) < 0.99f ? Cross(up, unit) : Cross(right, unit);
        return Cross(unit, side).normalized;
    }

    // Unlike the arc cosine, this keeps its precision for small angles.
    private static float AngleRadians(Vector3 from, Vector3 to) => MathF.Atan2(Cross(from, to).magnitude, Dot(from, to));

    /// <summary>Turns a unit vector by an angle toward another one.</summary>
    private static Vector3 Turn(Vector3 from, Vector3 to, float radians)
    {
        var side = to - from * Dot(from, to);
        side = side.sqrMagnitude > 1e-12f ? side.normalized : AnyPerpendicular(from);
        var (sin, cos) = MathF.SinCos(radians);
        return from * cos + side * sin;
    }

    private static IndexOutOfRangeException BadIndex(int index) => new($"A Vector3 has no component {index}.");
}
