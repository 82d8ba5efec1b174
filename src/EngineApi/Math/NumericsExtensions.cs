using System.Runtime.CompilerServices;

namespace EngineApi;

/// <summary>Free conversions: the types on both sides have the same layout.</summary>
internal static class NumericsExtensions
{
    public static System.Numerics.Vector2 ToNumerics(this Vector2 v) => Unsafe.BitCast<Vector2, System.Numerics.Vector2>(v);
    public static System.Numerics.Vector3 ToNumerics(this Vector3 v) => Unsafe.BitCast<Vector3, System.Numerics.Vector3>(v);
    public static System.Numerics.Vector4 ToNumerics(this Vector4 v) => Unsafe.BitCast<Vector4, System.Numerics.Vector4>(v);
    public static System.Numerics.Quaternion ToNumerics(this Quaternion q) => Unsafe.BitCast<Quaternion, System.Numerics.Quaternion>(q);

    /// <summary>The transposed matrix by its numbers, and so the same transformation of that library's row vectors.</summary>
    public static System.Numerics.Matrix4x4 ToNumerics(this in Matrix4x4 m) => Unsafe.BitCast<Matrix4x4, System.Numerics.Matrix4x4>(m);

    public static Vector2 ToEngine(this System.Numerics.Vector2 v) => Unsafe.BitCast<System.Numerics.Vector2, Vector2>(v);
    public static Vector3 ToEngine(this System.Numerics.Vector3 v) => Unsafe.BitCast<System.Numerics.Vector3, Vector3>(v);
    public static Vector4 ToEngine(this System.Numerics.Vector4 v) => Unsafe.BitCast<System.Numerics.Vector4, Vector4>(v);
    public static Quaternion ToEngine(this System.Numerics.Quaternion q) => Unsafe.BitCast<System.Numerics.Quaternion, Quaternion>(q);
    public static Matrix4x4 ToEngine(this in System.Numerics.Matrix4x4 m) => Unsafe.BitCast<System.Numerics.Matrix4x4, Matrix4x4>(m);
}
