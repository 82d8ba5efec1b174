using System.Runtime.CompilerServices;
using Jitter2.LinearMath;

namespace EngineApi;

/// <summary>Converts between the engine's types and those of the physics library, at no cost: both have the same layout.</summary>
internal static class JitterConversions
{
    public static JVector ToJitter(this Vector3 v) => Unsafe.BitCast<Vector3, JVector>(v);
    public static JQuaternion ToJitter(this Quaternion q) => Unsafe.BitCast<Quaternion, JQuaternion>(q);
    public static Vector3 ToEngine(this JVector v) => Unsafe.BitCast<JVector, Vector3>(v);
    public static Quaternion ToEngine(this JQuaternion q) => Unsafe.BitCast<JQuaternion, Quaternion>(q);
}
