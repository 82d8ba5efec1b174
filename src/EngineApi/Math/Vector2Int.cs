/*
 * Stores a pair of whole numbers with component-wise arithmetic. Fractional vectors enter through
 * an explicit RoundToInt or FloorToInt, while the way back to Vector2 is implicit. Both comparison
 * operators go through Equals, which tests the same two fields that GetHashCode combines, so equal
 * values share a hash code and can serve as dictionary keys.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>A position or size in whole units, such as a cell of a grid.</summary>
public struct Vector2Int(int x, int y) : IEquatable<Vector2Int>
{
    public int x = x;
    public int y = y;

    public static Vector2Int zero => default;
    public static Vector2Int one => new(1, 1);

    public static Vector2Int RoundToInt(Vector2 v) => new(Mathf.RoundToInt(v.x), Mathf.RoundToInt(v.y));
    /// <summary>
    /// Rounds toward negative infinity, so cells keep the same width on both sides of zero: -0.5
    /// gives -1, where a cast would give 0.
    /// </summary>
    public static Vector2Int FloorToInt(Vector2 v) => new(Mathf.FloorToInt(v.x), Mathf.FloorToInt(v.y));

    public static Vector2Int operator +(Vector2Int a, Vector2Int b) => new(a.x + b.x, a.y + b.y);
    public static Vector2Int operator -(Vector2Int a, Vector2Int b) => new(a.x - b.x, a.y - b.y);
    public static Vector2Int operator -(Vector2Int a) => new(-a.x, -a.y);
    public static Vector2Int operator *(Vector2Int a, int d) => new(a.x * d, a.y * d);
    public static bool operator ==(Vector2Int a, Vector2Int b) => a.Equals(b);
    public static bool operator !=(Vector2Int a, Vector2Int b) => !a.Equals(b);

    public static implicit operator Vector2(Vector2Int v) => new(v.x, v.y);

    public readonly bool Equals(Vector2Int other) => x == other.x && y == other.y;
    public readonly override bool Equals(object? obj) => obj is Vector2Int other && Equals(other);
    public readonly override int GetHashCode() => HashCode.Combine(x, y);
    public readonly override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x}, {y})");
}
