using System.Globalization;

namespace EngineApi;

/// <summary>
/// A rotation. Angles are in degrees; Euler angles rotate about the world's z, then x, then y axis.
/// <c>==</c> tells whether two rotations have the same effect, whatever their signs; <c>Equals</c> compares the numbers.
/// </summary>
public struct Quaternion : IEquatable<Quaternion>
{
    public float x;
    public float y;
    public float z;
    public float w;

    /// <summary>How far the cosine of half the angle between equal rotations may be from 1.</summary>
    public const float epsilon = 1e-6f;

    public Quaternion(float x, float y, float z, float w)
    {
        this.x = x;
        this.y = y;
        this.z = z;
        this.w = w;
    }

    public static Quaternion identity => new(0, 0, 0, 1);

    /// <summary>Degrees about each axis, each 0 to below 360.</summary>
    public Vector3 eulerAngles
    {
        readonly get
        {
            // Half the sum and half the difference of the y and z angles are the directions of two 2D vectors. The product of
            // their lengths is proportional to the cosine of the x angle. Nothing here needs unit length.
            var (sumSin, sumCos) = (y + z, w - x);
            var (differenceSin, differenceCos) = (y - z, w + x);
            var sumSqr = sumSin * sumSin + sumCos * sumCos;
            var differenceSqr = differenceSin * differenceSin + differenceCos * differenceCos;

            var pitch = MathF.Atan2(2 * (w * x - y * z), MathF.Sqrt(sumSqr * differenceSqr));
            var halfSum = MathF.Atan2(sumSin, sumCos);
            var halfDifference = MathF.Atan2(differenceSin, differenceCos);

            // Straight up or down, only one of the two is determined: assign the whole rotation to y.
            if (sumSqr < 1e-12f * differenceSqr) halfSum = halfDifference;
            else if (differenceSqr < 1e-12f * sumSqr) halfDifference = halfSum;
            return new(ToPositiveDegrees(pitch), ToPositiveDegrees(halfSum + halfDifference), ToPositiveDegrees(halfSum - halfDifference));
        }
        set => this = Euler(value);
    }

    public readonly Quaternion normalized
    {
        get
        {
            var sqr = Dot(this, this);
            if (sqr < 1e-20f) return identity;
            var scale = 1 / MathF.Sqrt(sqr);
            return new(x * scale, y * scale, z * scale, w * scale);
        }
    }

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

    public void SetLookRotation(Vector3 view, Vector3 up) => this = LookRotation(view, up);
    public void SetLookRotation(Vector3 view) => this = LookRotation(view);

    /// <summary>Converts to an angle, 0..360, and the axis (right if there is no rotation).</summary>
    public readonly void ToAngleAxis(out float angle, out Vector3 axis)
    {
        var vector = new Vector3(x, y, z);
        axis = vector.normalized;
        angle = 2 * MathF.Atan2(vector.magnitude, w) * Mathf.Rad2Deg;
        if (!axis.Equals(default)) return;
        angle = 0;
        axis = Vector3.right;
    }

    public void SetFromToRotation(Vector3 fromDirection, Vector3 toDirection) => this = FromToRotation(fromDirection, toDirection);

    public void Normalize() => this = normalized;

    /// <summary>The shortest rotation from one direction to another.</summary>
    public static Quaternion FromToRotation(Vector3 fromDirection, Vector3 toDirection)
    {
        var (from, to) = (fromDirection.normalized, toDirection.normalized);
        if (from.Equals(default) || to.Equals(default)) return identity;

        var middle = from + to;
        if (middle.sqrMagnitude < 1e-12f)
        {
            var axis = Vector3.AnyPerpendicular(from);
            return new(axis.x, axis.y, axis.z, 0);
        }
        middle.Normalize();
        var half = Vector3.Cross(from, middle);
        return new(half.x, half.y, half.z, Vector3.Dot(from, middle));
    }

    /// <summary>The inverse of a rotation of unit length.</summary>
    public static Quaternion Inverse(Quaternion rotation) => new(-rotation.x, -rotation.y, -rotation.z, rotation.w);

    /// <summary>Interpolates along the shorter arc, at constant speed.</summary>
    public static Quaternion Slerp(Quaternion a, Quaternion b, float t) => SlerpUnclamped(a, b, Mathf.Clamp01(t));

    public static Quaternion SlerpUnclamped(Quaternion a, Quaternion b, float t)
    {
        var dot = Dot(a, b);
        var cos = MathF.Abs(dot);
        if (cos > 0.9999f) return LerpUnclamped(a, b, t);

        var sin = MathF.Sqrt(1 - cos * cos);
        var angle = MathF.Atan2(sin, cos);
        var toB = MathF.Sin(t * angle) / sin;
        return Blend(a, MathF.Sin((1 - t) * angle) / sin, b, dot < 0 ? -toB : toB);
    }

    /// <summary>Like <c>Slerp</c>, but cheaper, and the speed isn't quite constant.</summary>
    public static Quaternion Lerp(Quaternion a, Quaternion b, float t) => LerpUnclamped(a, b, Mathf.Clamp01(t));

    public static Quaternion LerpUnclamped(Quaternion a, Quaternion b, float t) => Blend(a, 1 - t, b, Dot(a, b) < 0 ? -t : t);

    public static Quaternion AngleAxis(float angle, Vector3 axis)
    {
        axis.Normalize();
        if (axis.Equals(default)) return identity;
        var (sin, cos) = MathF.SinCos(angle * (Mathf.Deg2Rad / 2));
        return new(axis.x * sin, axis.y * sin, axis.z * sin, cos);
    }

    /// <summary>Rotates forward to a direction, and up as near to <paramref name="upwards"/> as that allows.</summary>
    public static Quaternion LookRotation(Vector3 forward, Vector3 upwards)
    {
        forward.Normalize();
        if (forward.Equals(default)) return identity;
        var right = Vector3.Cross(upwards.normalized, forward);
        if (right.sqrMagnitude < 1e-10f) return FromToRotation(Vector3.forward, forward);
        right.Normalize();
        return FromAxes(right, Vector3.Cross(forward, right), forward);
    }

    public static Quaternion LookRotation(Vector3 forward) => LookRotation(forward, Vector3.up);

    public static Vector3 operator *(Quaternion rotation, Vector3 point)
    {
        var vector = new Vector3(rotation.x, rotation.y, rotation.z);
        var twice = Vector3.Cross(vector, point) * 2;
        return point + twice * rotation.w + Vector3.Cross(vector, twice);
    }

    /// <summary>Rotates by <paramref name="b"/> first and then by <paramref name="a"/>.</summary>
    public static Quaternion operator *(Quaternion a, Quaternion b) => new(
        a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
        a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
        a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x,
        a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z);

    public static bool operator ==(Quaternion a, Quaternion b)
    {
        var sign = Dot(a, b) < 0 ? -1 : 1;
        var (dx, dy, dz, dw) = (a.x - sign * b.x, a.y - sign * b.y, a.z - sign * b.z, a.w - sign * b.w);
        return dx * dx + dy * dy + dz * dz + dw * dw < 2 * epsilon;
    }

    public static bool operator !=(Quaternion a, Quaternion b) => !(a == b);

    public static float Dot(Quaternion a, Quaternion b) => a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;

    /// <summary>The smallest angle between two rotations in degrees, 0..180.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        var turn = Inverse(a) * b;
        return 2 * MathF.Atan2(new Vector3(turn.x, turn.y, turn.z).magnitude, MathF.Abs(turn.w)) * Mathf.Rad2Deg;
    }

    public static Quaternion Euler(float x, float y, float z)
    {
        var (sinX, cosX) = MathF.SinCos(x * (Mathf.Deg2Rad / 2));
        var (sinY, cosY) = MathF.SinCos(y * (Mathf.Deg2Rad / 2));
        var (sinZ, cosZ) = MathF.SinCos(z * (Mathf.Deg2Rad / 2));
        return new(
            cosY * sinX * cosZ + sinY * cosX * sinZ,
            sinY * cosX * cosZ - cosY * sinX * sinZ,
            cosY * cosX * sinZ - sinY * sinX * cosZ,
            cosY * cosX * cosZ + sinY * sinX * sinZ);
    }

    public static Quaternion Euler(Vector3 euler) => Euler(euler.x, euler.y, euler.z);

    /// <summary>Rotates toward another rotation by at most a number of degrees; a negative step rotates away.</summary>
    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegreesDelta)
    {
        var angle = Angle(from, to);
        if (angle <= maxDegreesDelta || angle == 0) return to;
        return SlerpUnclamped(from, to, MathF.Max(maxDegreesDelta, angle - 180) / angle);
    }

    public static Quaternion Normalize(Quaternion q) => q.normalized;

    public readonly bool Equals(Quaternion other) =>
        x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);

    public readonly override bool Equals(object? obj) => obj is Quaternion other && Equals(other);
    public readonly override int GetHashCode() => HashCode.Combine(x, y, z, w);
    public readonly override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x}, {y}, {z}, {w})");

    /// <summary>The rotation from the world's axes to three orthogonal unit vectors.</summary>
    private static Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward)
    {
        // Start from the component that is certainly large, so that no division loses precision.
        Quaternion q;
        if (right.x + up.y + forward.z > 0)
            q = new(up.z - forward.y, forward.x - right.z, right.y - up.x, 1 + right.x + up.y + forward.z);
        else if (right.x >= up.y && right.x >= forward.z)
            q = new(1 + right.x - up.y - forward.z, right.y + up.x, right.z + forward.x, up.z - forward.y);
        else if (up.y >= forward.z)
            q = new(right.y + up.x, 1 - right.x + up.y - forward.z, up.z + forward.y, forward.x - right.z);
        else
            q = new(right.z + forward.x, up.z + forward.y, 1 - right.x - up.y + forward.z, right.y - up.x);
        return q.normalized;
    }

    private static Quaternion Blend(Quaternion a, float shareA, Quaternion b, float shareB) => new Quaternion(
        a.x * shareA + b.x * shareB,
        a.y * shareA + b.y * shareB,
        a.z * shareA + b.z * shareB,
        a.w * shareA + b.w * shareB).normalized;

    // A rounding error just below zero must not become nearly a full turn.
    private static float ToPositiveDegrees(float radians)
    {
        var degrees = Mathf.Repeat(radians * Mathf.Rad2Deg, 360);
        return degrees > 359.9999f ? 0 : degrees;
    }

    private static IndexOutOfRangeException BadIndex(int index) => new($"A Quaternion has no component {index}.");
}
