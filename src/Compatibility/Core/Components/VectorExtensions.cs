namespace Client.Core;

/// <summary>Functions of vectors that the game itself doesn't need.</summary>
public static class VectorExtensions
{
    public static Vector3 Multiply(this Vector3 a, Vector3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);

    public static Vector3 SwapXZ(this Vector3 vec) => new(vec.z, vec.y, vec.x);

    /// <summary>Whether the angle about y has an odd number of whole steps. With steps of 90 degrees, such an angle swaps x and z.</summary>
    public static bool NeedRotateYSwapXZ(this Vector3 vec, int stepDegrees) => (int)MathF.Abs(vec.y) / stepDegrees % 2 == 1;
}
