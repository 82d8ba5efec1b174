/*
 * Stores a color in four bytes and converts it implicitly to and from Color. Going to bytes clamps
 * to 0..1 and rounds, so brighter values are lost.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>A color in four bytes, as textures and vertices store it.</summary>
public struct Color32(byte r, byte g, byte b, byte a) : IEquatable<Color32>
{
    public byte r = r;
    public byte g = g;
    public byte b = b;
    public byte a = a;

    /// <summary>
    /// Blends as floats through the implicit conversions and rounds once at the end; t is clamped
    /// by Color.Lerp.
    /// </summary>
    public static Color32 Lerp(Color32 a, Color32 b, float t) => Color.Lerp(a, b, t);

    public static bool operator ==(Color32 a, Color32 b) => a.Equals(b);
    public static bool operator !=(Color32 a, Color32 b) => !a.Equals(b);

    public static implicit operator Color(Color32 c) => new(c.r / 255f, c.g / 255f, c.b / 255f, c.a / 255f);
    public static implicit operator Color32(Color c) => new(ToByte(c.r), ToByte(c.g), ToByte(c.b), ToByte(c.a));

    public readonly bool Equals(Color32 other) => r == other.r && g == other.g && b == other.b && a == other.a;
    public readonly override bool Equals(object? obj) => obj is Color32 other && Equals(other);
    /// <summary>
    /// Packs all four bytes, so different colors have different hashes.
    /// </summary>
    public readonly override int GetHashCode() => r << 24 | g << 16 | b << 8 | a;
    public readonly override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({r}, {g}, {b}, {a})");

    /// <summary>
    /// Adding 0.5 makes the cast round to nearest: 0.5 gives 127.5 + 0.5 = 128, and 1 gives 255.5,
    /// cut to 255.
    /// </summary>
    private static byte ToByte(float value) => (byte)(Mathf.Clamp01(value) * 255 + 0.5f);
}
