using System.Runtime.CompilerServices;

namespace EngineApi;

/// <summary>Conversions without any cost, since the types on both sides have the same layout.</summary>
internal static class NumericsExtensions
{
    public static System.Numerics.Vector3 ToNumerics(this Vector3 v) => Unsafe.BitCast<Vector3, System.Numerics.Vector3>(v);

    /// <summary>Keeps the numbers. System.Numerics reads them as the transposed matrix, which is the same transformation for its row vectors.</summary>
    public static System.Numerics.Matrix4x4 ToNumerics(this in Matrix4x4 m) => Unsafe.BitCast<Matrix4x4, System.Numerics.Matrix4x4>(m);

    public static Vector3 ToEngine(this System.Numerics.Vector3 v) => Unsafe.BitCast<System.Numerics.Vector3, Vector3>(v);
    public static Matrix4x4 ToEngine(this in System.Numerics.Matrix4x4 m) => Unsafe.BitCast<System.Numerics.Matrix4x4, Matrix4x4>(m);
}
