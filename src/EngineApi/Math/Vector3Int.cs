/*
 * Stores three whole numbers with component-wise arithmetic, the counterpart of Vector2Int for
 * space. Fractions must be dropped by an explicit RoundToInt or FloorToInt, while the way back to
 * Vector3 is implicit. Equality is exact and runs through Equals for both operators, in step with
 * GetHashCode.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>A position or size in space in whole units.</summary>
public struct Vector3Int(int x, int y, int z) : IEquatable<Vector3Int>
{
    public int x = x;
    public int y = y;
    public int z = z;

    public static Vector3Int zero => default;
    public static Vector3Int one => new(1, 1, 1);

    public static Vector3Int RoundToInt(Vector3 v) => new(Mathf.RoundToInt(v.x), Mathf.RoundToInt(v.y), Mathf.RoundToInt(v.z));
    /// <summary>
    /// Goes down for negative numbers too: (-0.2, 1.7, 2) becomes (-1, 1, 2).
    /// </summary>
    public static Vector3Int FloorToInt(Vector3 v) => new(Mathf.FloorToInt(v.x), Mathf.FloorToInt(v.y), Mathf.FloorToInt(v.z));

    public static Vector3Int operator +(Vector3Int a, Vector3Int b) => new(a.x + b.x, a.y + b.y, a.z + b.z);
    public static Vector3Int operator -(Vector3Int a, Vector3Int b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static Vector3Int operator -(Vector3Int a) => new(-a.x, -a.y, -a.z);
    public static Vector3Int operator *(Vector3Int a, int d) => new(a.x * d, a.y * d, a.z * d);
    public static bool operator ==(Vector3Int a, Vector3Int b) => a.Equals(b);
    public static bool operator !=(Vector3Int a, Vector3Int b) => !a.Equals(b);

    /// <summary>
    /// A float holds whole numbers exactly only up to 16,777,216 in size; beyond that, neighboring
    /// positions can become the same Vector3.
    /// </summary>
    public static implicit operator Vector3(Vector3Int v) => new(v.x, v.y, v.z);

    public readonly bool Equals(Vector3Int other) => x == other.x && y == other.y && z == other.z;
    public readonly override bool Equals(object? obj) => obj is Vector3Int other && Equals(other);
    public readonly override int GetHashCode() => HashCode.Combine(x, y, z);
    public readonly override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x}, {y}, {z})");
}
