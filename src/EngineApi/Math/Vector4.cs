/*
 * Does float arithmetic on four components, with lengths, interpolation and projection built on
 * Dot and the operators. Lengths all derive from sqrMagnitude, and divisions by a length are
 * guarded so that a zero vector gives a defined result instead of NaN. The instance methods that
 * change a vector replace the whole struct with the result of a constructor, property or static
 * method. Conversions to and from Vector3 are implicit and drop or zero w.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>Four numbers. <c>==</c> forgives rounding, <c>Equals</c> does not.</summary>
public struct Vector4 : IEquatable<Vector4>
{
    public float x;
    public float y;
    public float z;
    public float w;

    /// <summary><c>==</c> treats points that are closer than this as equal; a shorter vector normalizes to zero.</summary>
    public const float epsilon = 0.00001f;

    /// <summary>
    /// Components that aren't given become zero, w included.
    /// </summary>
    public Vector4(float x, float y) : this(x, y, 0, 0) { }

    public Vector4(float x, float y, float z) : this(x, y, z, 0) { }

    public Vector4(float x, float y, float z, float w)
    {
        this.x = x;
        this.y = y;
        this.z = z;
        this.w = w;
    }

    public static Vector4 zero => default;
    public static Vector4 one => new(1, 1, 1, 1);
    /// <summary>
    /// Works because each component of one is nonzero; zero times infinity would be NaN.
    /// </summary>
    public static Vector4 positiveInfinity => one * float.PositiveInfinity;
    public static Vector4 negativeInfinity => one * float.NegativeInfinity;

    public readonly Vector4 normalized
    {
        get
        {
            var length = magnitude;
            // Without the threshold a zero vector would divide 0 by 0 and yield NaN. A length of
            // exactly epsilon still gives zero.
            return length > epsilon ? this / length : default;
        }
    }

    public readonly float magnitude => MathF.Sqrt(sqrMagnitude);
    /// <summary>
    /// The squares overflow to infinity once a component exceeds about 1.8e19, and magnitude is
    /// then infinite as well.
    /// </summary>
    public readonly float sqrMagnitude => Dot(this, this);

    public float this[int index]
    {
        readonly get => index switch { 0 => x, 1 => y, 2 => z, 3 => w, _ => throw BadIndex(index) };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                case 2: z = value; break;
                case 3: w = value; break;
                default: throw BadIndex(index);
            }
        }
    }

    public void Set(float newX, float newY, float newZ, float newW) => this = new(newX, newY, newZ, newW);

    /// <summary>Multiplies each component by that of <paramref name="scale"/>.</summary>
    public void Scale(Vector4 scale) => this = Scale(this, scale);

    /// <summary>
    /// Changes the vector in place; one too short to have a direction becomes zero.
    /// </summary>
    public void Normalize() => this = normalized;

    public readonly float SqrMagnitude() => sqrMagnitude;

    public static Vector4 Lerp(Vector4 a, Vector4 b, float t) => LerpUnclamped(a, b, Mathf.Clamp01(t));

    /// <summary>
    /// A t outside 0..1 extends the line past its ends: from 0 to 10, a t of 1.5 gives 15.
    /// </summary>
    public static Vector4 LerpUnclamped(Vector4 a, Vector4 b, float t) => a + (b - a) * t;

    /// <summary>Steps straight toward the target, never past it; a negative step leads away.</summary>
    public static Vector4 MoveTowards(Vector4 current, Vector4 target, float maxDistanceDelta)
    {
        var difference = target - current;
        var distance = difference.magnitude;
        // The test for zero comes first because a negative step would pass the second test and
        // divide by zero. From 0 to 10 along x, a step of 4 gives 0 + 10 * (4 / 10) = 4, a step of
        // 12 gives 10, and a step of -4 gives -4.
        return distance == 0 || distance <= maxDistanceDelta ? target : current + difference * (maxDistanceDelta / distance);
    }

    public static Vector4 Scale(Vector4 a, Vector4 b) => new(a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w);

    public static Vector4 Normalize(Vector4 value) => value.normalized;

    public static float Dot(Vector4 a, Vector4 b) => a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;

    public static Vector4 Project(Vector4 vector, Vector4 onNormal)
    {
        var sqr = onNormal.sqrMagnitude;
        // Dividing by the squared length means onNormal needn't be a unit vector: (3, 4, 0, 0)
        // onto (2, 0, 0, 0) is 2 * (6 / 4) = 3 along x. The limit is squared to match sqr.
        return sqr > epsilon * epsilon ? onNormal * (Dot(vector, onNormal) / sqr) : default;
    }

    public static float Distance(Vector4 a, Vector4 b) => (a - b).magnitude;

    public static float Magnitude(Vector4 vector) => vector.magnitude;

    public static Vector4 Min(Vector4 a, Vector4 b) =>
        new(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y), MathF.Min(a.z, b.z), MathF.Min(a.w, b.w));

    public static Vector4 Max(Vector4 a, Vector4 b) =>
        new(MathF.Max(a.x, b.x), MathF.Max(a.y, b.y), MathF.Max(a.z, b.z), MathF.Max(a.w, b.w));

    public static Vector4 operator +(Vector4 a, Vector4 b) => new(a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w);
    public static Vector4 operator -(Vector4 a, Vector4 b) => new(a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w);
    public static Vector4 operator -(Vector4 a) => new(-a.x, -a.y, -a.z, -a.w);
    public static Vector4 operator *(float d, Vector4 a) => new(a.x * d, a.y * d, a.z * d, a.w * d);
    public static Vector4 operator *(Vector4 a, float d) => new(a.x * d, a.y * d, a.z * d, a.w * d);
    public static Vector4 operator /(Vector4 a, float d) => new(a.x / d, a.y / d, a.z / d, a.w / d);

    // The exact comparison makes equal infinities equal.
    public static bool operator ==(Vector4 a, Vector4 b) =>
        (a - b).sqrMagnitude < epsilon * epsilon || (a.x == b.x && a.y == b.y && a.z == b.z && a.w == b.w);

    /// <summary>
    /// Negates the tolerant ==, so vectors less than epsilon apart are not different, while one
    /// with a NaN component differs even from itself.
    /// </summary>
    public static bool operator !=(Vector4 a, Vector4 b) => !(a == b);

    public static float SqrMagnitude(Vector4 vector) => vector.sqrMagnitude;

    public static implicit operator Vector4(Vector3 v) => new(v.x, v.y, v.z, 0);
    /// <summary>
    /// Discards w without dividing by it.
    /// </summary>
    public static implicit operator Vector3(Vector4 v) => new(v.x, v.y, v.z);

    /// <summary>
    /// Uses float.Equals rather than ==, so NaN equals NaN and a vector that contains it can still
    /// be found in a dictionary.
    /// </summary>
    public readonly bool Equals(Vector4 other) =>
        x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);

    public readonly override bool Equals(object? obj) => obj is Vector4 other && Equals(other);
    public readonly override int GetHashCode() => HashCode.Combine(x, y, z, w);
    public readonly override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x}, {y}, {z}, {w})");

    private static IndexOutOfRangeException BadIndex(int index) => new($"A Vector4 has no component {index}.");
}
