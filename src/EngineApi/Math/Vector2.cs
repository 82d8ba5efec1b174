/*
 * Implements 2D vector arithmetic as a mutable value type. Simple operations work per component
 * here, while MoveTowards, ClampMagnitude, SmoothDamp and == hand the work to Vector3. The two
 * implicit conversions at the end carry values across: z is 0 on the way in and dropped on the way
 * back, so a change to those Vector3 members also changes the results here. Set, Scale, Normalize
 * and the setters overwrite the vector they are called on, whereas the operators and static
 * methods return new values; SmoothDamp also updates the caller's velocity.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>Two numbers: a point, direction or size in the plane. <c>==</c> ignores rounding errors, <c>Equals</c> does not.</summary>
public struct Vector2 : IEquatable<Vector2>
{
    public float x;
    public float y;

    /// <summary><c>==</c> treats points that are closer than this as equal.</summary>
    public const float epsilon = 0.00001f;

    /// <summary>Squared length up to which a vector has no direction and normalizes to zero.</summary>
    public const float epsilonNormalSqr = 1e-15f;

    public Vector2(float x, float y)
    {
        this.x = x;
        this.y = y;
    }

    public static Vector2 zero => default;
    public static Vector2 one => new(1, 1);
    public static Vector2 up => new(0, 1);
    public static Vector2 down => new(0, -1);
    public static Vector2 left => new(-1, 0);
    public static Vector2 right => new(1, 0);
    public static Vector2 positiveInfinity => new(float.PositiveInfinity, float.PositiveInfinity);
    public static Vector2 negativeInfinity => new(float.NegativeInfinity, float.NegativeInfinity);

    public readonly Vector2 normalized
    {
        get
        {
            var sqr = sqrMagnitude;
            // The threshold applies to the squared length, so vectors up to about 3.2e-8 long
            // become zero instead of being divided by almost nothing. A NaN component fails the
            // comparison and also gives zero.
            return sqr > epsilonNormalSqr ? this / MathF.Sqrt(sqr) : default;
        }
    }

    public readonly float magnitude => MathF.Sqrt(sqrMagnitude);
    public readonly float sqrMagnitude => x * x + y * y;

    public float this[int index]
    {
        readonly get => index switch { 0 => x, 1 => y, _ => throw BadIndex(index) };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                default: throw BadIndex(index);
            }
        }
    }

    public void Set(float newX, float newY) => this = new(newX, newY);

    /// <summary>Multiplies each component by that of <paramref name="scale"/>.</summary>
    public void Scale(Vector2 scale) => this *= scale;

    /// <summary>
    /// Overwrites this vector, so calling it on a copy, such as a struct returned by a property,
    /// leaves the source as it was.
    /// </summary>
    public void Normalize() => this = normalized;

    public readonly float SqrMagnitude() => sqrMagnitude;

    public static Vector2 Lerp(Vector2 a, Vector2 b, float t) => LerpUnclamped(a, b, Mathf.Clamp01(t));

    /// <summary>
    /// Outside 0..1, t extrapolates along the same line: from (0, 0) to (10, 0), 1.5 gives (15, 0).
    /// </summary>
    public static Vector2 LerpUnclamped(Vector2 a, Vector2 b, float t) => a + (b - a) * t;

    /// <summary>Steps straight toward the target, never past it; a negative step leads away.</summary>
    public static Vector2 MoveTowards(Vector2 current, Vector2 target, float maxDistanceDelta) =>
        Vector3.MoveTowards(current, target, maxDistanceDelta);

    public static Vector2 Scale(Vector2 a, Vector2 b) => a * b;

    /// <summary>
    /// Needs a normal of unit length, because its length enters twice. For (1, -1) and the normal
    /// (0, 1), the dot product is -1, so twice the normal is added, giving (1, 1).
    /// </summary>
    public static Vector2 Reflect(Vector2 inDirection, Vector2 inNormal) =>
        inDirection - inNormal * (2 * Dot(inDirection, inNormal));

    /// <summary>The direction rotated by 90 degrees counterclockwise.</summary>
    public static Vector2 Perpendicular(Vector2 inDirection) => new(-inDirection.y, inDirection.x);

    public static float Dot(Vector2 a, Vector2 b) => a.x * b.x + a.y * b.y;

    /// <summary>Degrees between two directions, 0..180.</summary>
    public static float Angle(Vector2 from, Vector2 to) => MathF.Abs(SignedAngle(from, to));

    /// <summary>Degrees from one direction to another, positive if that is counterclockwise.</summary>
    public static float SignedAngle(Vector2 from, Vector2 to) =>
        MathF.Atan2(from.x * to.y - from.y * to.x, Dot(from, to)) * Mathf.Rad2Deg;

    public static float Distance(Vector2 a, Vector2 b) => (a - b).magnitude;

    public static Vector2 ClampMagnitude(Vector2 vector, float maxLength) => Vector3.ClampMagnitude(vector, maxLength);

    public static float SqrMagnitude(Vector2 a) => a.sqrMagnitude;

    /// <summary>
    /// Works per component, so the result may be neither input: (1, 5) and (3, 2) give (1, 2).
    /// </summary>
    public static Vector2 Min(Vector2 a, Vector2 b) => new(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y));

    public static Vector2 Max(Vector2 a, Vector2 b) => new(MathF.Max(a.x, b.x), MathF.Max(a.y, b.y));

    /// <summary>Follows a target like a damped spring; keep <paramref name="currentVelocity"/> between calls.</summary>
    public static Vector2 SmoothDamp(Vector2 current, Vector2 target, ref Vector2 currentVelocity, float smoothTime, float maxSpeed, float deltaTime)
    {
        // A ref argument can't be converted implicitly, so the velocity goes through a Vector3
        // local and has to be written back after the call; otherwise the next step would start
        // from the old velocity.
        Vector3 velocity = currentVelocity;
        Vector2 result = Vector3.SmoothDamp(current, target, ref velocity, smoothTime, maxSpeed, deltaTime);
        currentVelocity = velocity;
        return result;
    }

    /// <summary>
    /// Each call advances the motion by Time.deltaTime; use the longer overload for a different
    /// time step.
    /// </summary>
    public static Vector2 SmoothDamp(Vector2 current, Vector2 target, ref Vector2 currentVelocity, float smoothTime, float maxSpeed) =>
        SmoothDamp(current, target, ref currentVelocity, smoothTime, maxSpeed, Time.deltaTime);

    public static Vector2 SmoothDamp(Vector2 current, Vector2 target, ref Vector2 currentVelocity, float smoothTime) =>
        SmoothDamp(current, target, ref currentVelocity, smoothTime, Mathf.Infinity);

    public static Vector2 operator +(Vector2 a, Vector2 b) => new(a.x + b.x, a.y + b.y);
    public static Vector2 operator -(Vector2 a, Vector2 b) => new(a.x - b.x, a.y - b.y);
    public static Vector2 operator *(float d, Vector2 a) => new(a.x * d, a.y * d);
    public static Vector2 operator *(Vector2 a, float d) => new(a.x * d, a.y * d);
    public static Vector2 operator *(Vector2 a, Vector2 b) => new(a.x * b.x, a.y * b.y);
    public static Vector2 operator /(Vector2 a, float d) => new(a.x / d, a.y / d);
    /// <summary>
    /// A zero component in the divisor gives infinity or NaN, not an exception.
    /// </summary>
    public static Vector2 operator /(Vector2 a, Vector2 b) => new(a.x / b.x, a.y / b.y);
    public static Vector2 operator -(Vector2 a) => new(-a.x, -a.y);

    /// <summary>
    /// The tolerance is the one in Vector3's operator; z is 0 on both sides and adds no difference.
    /// </summary>
    public static bool operator ==(Vector2 a, Vector2 b) => (Vector3)a == (Vector3)b;
    public static bool operator !=(Vector2 a, Vector2 b) => !(a == b);

    public static implicit operator Vector3(Vector2 v) => new(v.x, v.y, 0);
    /// <summary>
    /// Discards z without a cast, so a Vector3 is accepted wherever a Vector2 is expected.
    /// </summary>
    public static implicit operator Vector2(Vector3 v) => new(v.x, v.y);

    /// <summary>
    /// Exact comparison keeps this consistent with GetHashCode, so vectors that are equal by == can
    /// still be different dictionary keys. Unlike ==  on floats, float.Equals treats NaN as equal
    /// to NaN.
    /// </summary>
    public readonly bool Equals(Vector2 other) => x.Equals(other.x) && y.Equals(other.y);
    public readonly override bool Equals(object? obj) => obj is Vector2 other && Equals(other);
    public readonly override int GetHashCode() => HashCode.Combine(x, y);
    public readonly override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x}, {y})");

    /// <summary>
    /// Returns the exception instead of throwing it, so that both accessors can use it in their own
    /// throw.
    /// </summary>
    private static IndexOutOfRangeException BadIndex(int index) => new($"A Vector2 has no component {index}.");
}
