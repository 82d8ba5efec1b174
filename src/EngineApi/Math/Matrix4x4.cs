/*
 * Builds, combines, inverts and takes apart 4x4 transformations. TRS is the base of the other
 * placement factories, and each of the first three columns is a transformed axis, the fourth the
 * translation; rotation, lossyScale and AffineInverse read them as such. Determinant, transpose,
 * product, comparison and the general inverse are left to System.Numerics, which reads the same
 * values as the transposed matrix. Only the product has to allow for that.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>A transformation of column vectors: <c>(a * b)</c> applies b first. The fields are named m(row)(column) and stored by columns.</summary>
public struct Matrix4x4 : IEquatable<Matrix4x4>
{
    /// <summary>
    /// The order of declaration is the order in memory, which the conversion to System.Numerics
    /// depends on: m10 follows m00.
    /// </summary>
    public float m00, m10, m20, m30;
    public float m01, m11, m21, m31;
    public float m02, m12, m22, m32;
    public float m03, m13, m23, m33;

    public Matrix4x4(Vector4 column0, Vector4 column1, Vector4 column2, Vector4 column3)
    {
        (m00, m10, m20, m30) = (column0.x, column0.y, column0.z, column0.w);
        (m01, m11, m21, m31) = (column1.x, column1.y, column1.z, column1.w);
        (m02, m12, m22, m32) = (column2.x, column2.y, column2.z, column2.w);
        (m03, m13, m23, m33) = (column3.x, column3.y, column3.z, column3.w);
    }

    public static Matrix4x4 zero => default;
    public static Matrix4x4 identity => new() { m00 = 1, m11 = 1, m22 = 1, m33 = 1 };

    public float this[int row, int column]
    {
        readonly get => GetColumn(column)[row];
        set
        {
            var changed = GetColumn(column);
            // GetColumn returns a copy, so the changed column has to be written back.
            changed[row] = value;
            SetColumn(column, changed);
        }
    }

    /// <summary>
    /// A matrix and its transpose have the same determinant, so the library's view needs no
    /// correction.
    /// </summary>
    public readonly float determinant => this.ToNumerics().GetDeterminant();

    public readonly Matrix4x4 transpose => System.Numerics.Matrix4x4.Transpose(this.ToNumerics()).ToEngine();

    /// <summary>The inverse; zero if there is none, as after scaling by zero.</summary>
    public readonly Matrix4x4 inverse =>
        IsAffine ? AffineInverse()
        : System.Numerics.Matrix4x4.Invert(this.ToNumerics(), out var result) ? result.ToEngine()
        : zero;

    /// <summary>The translation: the position of the transformed origin.</summary>
    public readonly Vector3 position => new(m03, m13, m23);

    /// <summary>
    /// Uses only the directions of the z and y axes. A mirrored x axis doesn't show here;
    /// lossyScale reports it as a negative x, so the two fit together.
    /// </summary>
    public readonly Quaternion rotation
    {
        get
        {
            var (right, up, forward) = (AxisX, AxisY, AxisZ);
            // An axis scaled to zero still follows from the other two.
            if (forward.Equals(default)) forward = Vector3.Cross(right, up);
            // May use the forward axis rebuilt just above. If two axes are zero, the cross
            // products are zero as well and nothing is recovered.
            if (up.Equals(default)) up = Vector3.Cross(forward, right);
            return Quaternion.LookRotation(forward, up);
        }
    }

    /// <summary>The scale of each axis; a mirrored matrix has a negative x.</summary>
    public readonly Vector3 lossyScale
    {
        get
        {
            var (right, up, forward) = (AxisX, AxisY, AxisZ);
            // This product is the determinant of the upper 3x3 part, negative after an odd number
            // of mirrored axes. Which axis it was can't be told, so x gets the sign: Scale(1, -1,
            // 1) reads as (-1, 1, 1) with a half turn around z.
            var mirrored = Vector3.Dot(Vector3.Cross(up, forward), right) < 0;
            return new(mirrored ? -right.magnitude : right.magnitude, up.magnitude, forward.magnitude);
        }
    }

    private readonly Vector3 AxisX => new(m00, m10, m20);
    private readonly Vector3 AxisY => new(m01, m11, m21);
    private readonly Vector3 AxisZ => new(m02, m12, m22);
    /// <summary>
    /// Compares exactly: a bottom row that is off by a rounding error sends inverse to the slower
    /// general path.
    /// </summary>
    private readonly bool IsAffine => m30 == 0 && m31 == 0 && m32 == 0 && m33 == 1;

    public readonly Vector4 GetColumn(int index) => index switch
    {
        0 => new(m00, m10, m20, m30),
        1 => new(m01, m11, m21, m31),
        2 => new(m02, m12, m22, m32),
        3 => new(m03, m13, m23, m33),
        _ => throw new IndexOutOfRangeException($"A Matrix4x4 has no column {index}."),
    };

    public void SetColumn(int index, Vector4 column)
    {
        switch (index)
        {
            case 0: (m00, m10, m20, m30) = (column.x, column.y, column.z, column.w); break;
            case 1: (m01, m11, m21, m31) = (column.x, column.y, column.z, column.w); break;
            case 2: (m02, m12, m22, m32) = (column.x, column.y, column.z, column.w); break;
            case 3: (m03, m13, m23, m33) = (column.x, column.y, column.z, column.w); break;
            default: throw new IndexOutOfRangeException($"A Matrix4x4 has no column {index}.");
        }
    }

    /// <summary>Transforms a point by any matrix, including projections.</summary>
    public readonly Vector3 MultiplyPoint(Vector3 point)
    {
        // The fourth component of the result. For a matrix from Perspective it is -z, so a point
        // at z = -10 is divided by 10.
        var w = m30 * point.x + m31 * point.y + m32 * point.z + m33;
        var result = MultiplyPoint3x4(point);
        // With w = 0 the point has no finite image; the undivided result is returned instead of
        // infinities. With w = 1 the division would change nothing.
        return w == 0 || w == 1 ? result : result / w;
    }

    /// <summary>Transforms a point; faster, for matrices that only translate, rotate and scale.</summary>
    public readonly Vector3 MultiplyPoint3x4(Vector3 point) => MultiplyVector(point) + position;

    /// <summary>Transforms a direction, which isn't affected by the translation.</summary>
    public readonly Vector3 MultiplyVector(Vector3 vector) => new(
        m00 * vector.x + m01 * vector.y + m02 * vector.z,
        m10 * vector.x + m11 * vector.y + m12 * vector.z,
        m20 * vector.x + m21 * vector.y + m22 * vector.z);

    public static Matrix4x4 Translate(Vector3 vector) => TRS(vector, Quaternion.identity, Vector3.one);

    public static Matrix4x4 Rotate(Quaternion q) => TRS(Vector3.zero, q, Vector3.one);

    public static Matrix4x4 Scale(Vector3 vector) => TRS(Vector3.zero, Quaternion.identity, vector);

    /// <summary>Scales, then rotates, then translates.</summary>
    public static Matrix4x4 TRS(Vector3 pos, Quaternion q, Vector3 s)
    {
        // The quaternion must have length 1, otherwise the result is also scaled or skewed. The
        // doubled components save multiplying each product by 2.
        var (x2, y2, z2) = (q.x * 2, q.y * 2, q.z * 2);
        var (xx, yy, zz) = (q.x * x2, q.y * y2, q.z * z2);
        var (xy, xz, yz) = (q.x * y2, q.x * z2, q.y * z2);
        var (wx, wy, wz) = (q.w * x2, q.w * y2, q.w * z2);
        // Each scale factor multiplies a whole column, since scaling happens before rotating. A
        // quarter turn around z has zz = wz = 1, so the first column is (0, 1, 0) and x turns to
        // y.
        return new()
        {
            m00 = (1 - yy - zz) * s.x, m10 = (xy + wz) * s.x, m20 = (xz - wy) * s.x,
            m01 = (xy - wz) * s.y, m11 = (1 - xx - zz) * s.y, m21 = (yz + wx) * s.y,
            m02 = (xz + wy) * s.z, m12 = (yz - wx) * s.z, m22 = (1 - xx - yy) * s.z,
            m03 = pos.x, m13 = pos.y, m23 = pos.z, m33 = 1,
        };
    }

    /// <summary>The position and rotation of an object at one point that faces another.</summary>
    public static Matrix4x4 LookAt(Vector3 from, Vector3 to, Vector3 up) =>
        TRS(from, Quaternion.LookRotation(to - from, up), Vector3.one);

    /// <summary>An orthographic projection; like <see cref="Perspective"/> it looks along -z, with depths of -1..1.</summary>
    public static Matrix4x4 Ortho(float left, float right, float bottom, float top, float zNear, float zFar) => new()
    {
        m00 = 2 / (right - left), m03 = -(right + left) / (right - left),
        m11 = 2 / (top - bottom), m13 = -(top + bottom) / (top - bottom),
        m22 = -2 / (zFar - zNear), m23 = -(zFar + zNear) / (zFar - zNear),
        m33 = 1,
    };

    /// <summary>A perspective projection with a vertical angle of view in degrees, looking along -z, with depths of -1..1.</summary>
    public static Matrix4x4 Perspective(float fov, float aspect, float zNear, float zFar)
    {
        // Half the angle reaches from the center to the upper edge; 90 degrees give a scale of 1.
        var scale = 1 / MathF.Tan(fov * (Mathf.Deg2Rad / 2));
        // m32 copies -z into w for the later division. With planes at 1 and 3, m22 is -2 and m23
        // is -3: z = -1 gives -1 / 1 = -1 and z = -3 gives 3 / 3 = 1. Equal planes would divide by
        // zero.
        return new()
        {
            m00 = scale / aspect,
            m11 = scale,
            m22 = -(zFar + zNear) / (zFar - zNear), m23 = -2 * zFar * zNear / (zFar - zNear),
            m32 = -1,
        };
    }

    // This matrix is stored by columns and looks transposed to the library, so the factors are swapped.
    public static Matrix4x4 operator *(Matrix4x4 a, Matrix4x4 b) => (b.ToNumerics() * a.ToNumerics()).ToEngine();

    /// <summary>
    /// Unlike MultiplyPoint it doesn't divide by w, which stays in the result. A w of 1 applies the
    /// translation, 0 leaves it out.
    /// </summary>
    public static Vector4 operator *(Matrix4x4 m, Vector4 v) => new(
        m.m00 * v.x + m.m01 * v.y + m.m02 * v.z + m.m03 * v.w,
        m.m10 * v.x + m.m11 * v.y + m.m12 * v.z + m.m13 * v.w,
        m.m20 * v.x + m.m21 * v.y + m.m22 * v.z + m.m23 * v.w,
        m.m30 * v.x + m.m31 * v.y + m.m32 * v.z + m.m33 * v.w);

    /// <summary>
    /// Exact, unlike the comparison of colors: matrices that differ by a rounding error are
    /// unequal.
    /// </summary>
    public static bool operator ==(Matrix4x4 a, Matrix4x4 b) => a.ToNumerics() == b.ToNumerics();
    public static bool operator !=(Matrix4x4 a, Matrix4x4 b) => !(a == b);

    public readonly bool Equals(Matrix4x4 other) => this.ToNumerics().Equals(other.ToNumerics());
    public readonly override bool Equals(object? obj) => obj is Matrix4x4 other && Equals(other);
    public readonly override int GetHashCode() => this.ToNumerics().GetHashCode();

    /// <summary>
    /// Written row by row, although the fields are stored by columns. The invariant culture keeps
    /// decimal commas from mixing with the separators.
    /// </summary>
    public readonly override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"({m00}, {m01}, {m02}, {m03}) ({m10}, {m11}, {m12}, {m13}) ({m20}, {m21}, {m22}, {m23}) ({m30}, {m31}, {m32}, {m33})");

    /// <summary>
    /// The rows of the inverse are cross products of the columns divided by the determinant: row0
    /// is at right angles to up and forward and gives 1 with right. This also holds for skewed
    /// axes, not only for rotation and scale.
    /// </summary>
    private readonly Matrix4x4 AffineInverse()
    {
        var (right, up, forward) = (AxisX, AxisY, AxisZ);
        var row0 = Vector3.Cross(up, forward);
        var scale = 1 / Vector3.Dot(row0, right);
        // Catches a determinant of 0 or NaN, and one so small that its reciprocal overflows.
        if (!float.IsFinite(scale)) return zero;

        // Only scaled now, because the determinant above needs the plain cross product.
        row0 *= scale;
        var row1 = Vector3.Cross(forward, right) * scale;
        var row2 = Vector3.Cross(right, up) * scale;
        // The last column takes the original position back to the origin. For a scale of 2 at (4,
        // 0, 0), row0 is (0.5, 0, 0) and m03 is -2, so x = 4 gives 0.
        return new()
        {
            m00 = row0.x, m01 = row0.y, m02 = row0.z, m03 = -Vector3.Dot(row0, position),
            m10 = row1.x, m11 = row1.y, m12 = row1.z, m13 = -Vector3.Dot(row1, position),
            m20 = row2.x, m21 = row2.y, m22 = row2.z, m23 = -Vector3.Dot(row2, position),
            m33 = 1,
        };
    }
}
