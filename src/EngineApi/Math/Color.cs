/*
 * Holds a color as four floats and does its arithmetic, interpolation and conversions between
 * color spaces. Components aren't limited to 0..1: the constructors and operators keep whatever
 * results, and only Lerp's t and HSVToRGB without hdr are clamped. Conversions to and from Vector4
 * carry r, g, b, a as x, y, z, w, and the tolerant comparison goes through them. The transfer
 * functions and HSV formulas work on each channel and leave opacity out.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>Red, green, blue and opacity, ordinarily 0..1. <c>==</c> ignores rounding errors, <c>Equals</c> does not.</summary>
public struct Color : IEquatable<Color>
{
    public float r;
    public float g;
    public float b;
    public float a;

    public Color(float r, float g, float b) : this(r, g, b, 1) { }

    public Color(float r, float g, float b, float a)
    {
        this.r = r;
        this.g = g;
        this.b = b;
        this.a = a;
    }

    public static Color red => new(1, 0, 0);
    public static Color green => new(0, 1, 0);
    public static Color blue => new(0, 0, 1);
    public static Color white => new(1, 1, 1);
    public static Color black => new(0, 0, 0);

    /// <summary>A warm yellow that is kinder to the eye than the pure one.</summary>
    public static Color yellow => new(1, 235 / 255f, 4 / 255f);

    public static Color cyan => new(0, 1, 1);
    public static Color magenta => new(1, 0, 1);
    public static Color gray => new(0.5f, 0.5f, 0.5f);
    public static Color grey => gray;
    /// <summary>
    /// Black with an opacity of 0, not transparent white, so blending toward it darkens the color
    /// as well.
    /// </summary>
    public static Color clear => default;

    /// <summary>The perceived brightness.</summary>
    public readonly float grayscale => 0.299f * r + 0.587f * g + 0.114f * b;

    /// <summary>Converts this color from sRGB to linear space.</summary>
    public readonly Color linear => new(GammaToLinear(r), GammaToLinear(g), GammaToLinear(b), a);

    /// <summary>Converts this color from linear space to sRGB.</summary>
    public readonly Color gamma => new(LinearToGamma(r), LinearToGamma(g), LinearToGamma(b), a);

    /// <summary>
    /// Leaves out opacity; RGBToHSV uses it as the value.
    /// </summary>
    public readonly float maxColorComponent => MathF.Max(MathF.Max(r, g), b);

    public float this[int index]
    {
        readonly get => index switch { 0 => r, 1 => g, 2 => b, 3 => a, _ => throw BadIndex(index) };
        set
        {
            switch (index)
            {
                case 0: r = value; break;
                case 1: g = value; break;
                case 2: b = value; break;
                case 3: a = value; break;
                default: throw BadIndex(index);
            }
        }
    }

    /// <summary>
    /// The operators treat opacity like the other components: the sum of two opaque colors has an
    /// alpha of 2, and halving a color halves its opacity too.
    /// </summary>
    public static Color operator +(Color a, Color b) => new(a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a);
    public static Color operator -(Color a, Color b) => new(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a);
    public static Color operator *(float b, Color a) => new(a.r * b, a.g * b, a.b * b, a.a * b);
    public static Color operator *(Color a, float b) => new(a.r * b, a.g * b, a.b * b, a.a * b);
    public static Color operator *(Color a, Color b) => new(a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a);
    public static Color operator /(Color a, float b) => new(a.r / b, a.g / b, a.b / b, a.a / b);
    public static bool operator ==(Color a, Color b) => (Vector4)a == (Vector4)b;
    public static bool operator !=(Color a, Color b) => !(a == b);

    public static Color Lerp(Color a, Color b, float t) => LerpUnclamped(a, b, Mathf.Clamp01(t));

    /// <summary>
    /// A t outside 0..1 continues the line beyond a or b, and the result may leave 0..1.
    /// </summary>
    public static Color LerpUnclamped(Color a, Color b, float t) => a + (b - a) * t;

    /// <summary>Hue as a fraction of a full turn, saturation and value.</summary>
    public static void RGBToHSV(Color rgbColor, out float h, out float s, out float v)
    {
        var (r, g, b) = (rgbColor.r, rgbColor.g, rgbColor.b);
        v = rgbColor.maxColorComponent;
        var range = v - MathF.Min(MathF.Min(r, g), b);
        // Black has no saturation; the test avoids dividing 0 by 0.
        s = v > 0 ? range / v : 0;
        // Grays have no hue and get 0. Otherwise the largest channel picks a third of the circle
        // and the difference of the other two the place in it: (1, 0.5, 0) gives 0.5 / 6, about
        // 0.083.
        if (range <= 0) h = 0;
        else if (v == r) h = (g - b) / range / 6;
        else if (v == g) h = (2 + (b - r) / range) / 6;
        else h = (4 + (r - g) / range) / 6;
        // Hues between magenta and red come out negative: (1, 0, 0.5) gives -0.083, which becomes
        // 0.917.
        if (h < 0) h += 1;
        // Adding 1 to a tiny negative hue can round to exactly 1, which is red again, so the
        // result stays below 1.
        if (h >= 1) h = 0;
    }

    /// <summary>Converts from hue, saturation and value. Results above 1 are only kept with <paramref name="hdr"/>.</summary>
    public static Color HSVToRGB(float h, float s, float v, bool hdr)
    {
        // The offsets shift one trapezoid curve around the circle for each channel. Hue 0 gives k
        // = 5, 3 and 1, so red keeps v while green and blue drop to v - v * s.
        var rgb = new Color(Channel(5), Channel(3), Channel(1));
        return hdr ? rgb : new(Mathf.Clamp01(rgb.r), Mathf.Clamp01(rgb.g), Mathf.Clamp01(rgb.b));

        float Channel(float offset)
        {
            // Repeat makes the hue periodic: 1.25 gives the same color as 0.25.
            var k = Mathf.Repeat(offset + h * 6, 6);
            return v - v * s * Mathf.Clamp01(MathF.Min(k, 4 - k));
        }
    }

    /// <summary>
    /// Doesn't clamp, so a v of 2 gives channels up to 2.
    /// </summary>
    public static Color HSVToRGB(float h, float s, float v) => HSVToRGB(h, s, v, true);

    public static implicit operator Vector4(Color c) => new(c.r, c.g, c.b, c.a);
    public static implicit operator Color(Vector4 v) => new(v.x, v.y, v.z, v.w);

    /// <summary>
    /// float.Equals treats NaN as equal to itself, so a color with NaN can still be found in a
    /// dictionary.
    /// </summary>
    public readonly bool Equals(Color other) =>
        r.Equals(other.r) && g.Equals(other.g) && b.Equals(other.b) && a.Equals(other.a);

    public readonly override bool Equals(object? obj) => obj is Color other && Equals(other);
    public readonly override int GetHashCode() => HashCode.Combine(r, g, b, a);
    public readonly override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({r}, {g}, {b}, {a})");

    /// <summary>
    /// The curve is straight near 0 and a power above it; 0.5 becomes about 0.214. Negative values
    /// take the straight part, where a power would give NaN.
    /// </summary>
    private static float GammaToLinear(float c) => c <= 0.04045f ? c / 12.92f : MathF.Pow((c + 0.055f) / 1.055f, 2.4f);

    /// <summary>
    /// The threshold is that of GammaToLinear divided by 12.92, so both functions switch at the
    /// same color.
    /// </summary>
    private static float LinearToGamma(float c) => c <= 0.0031308f ? c * 12.92f : 1.055f * MathF.Pow(c, 1 / 2.4f) - 0.055f;

    private static IndexOutOfRangeException BadIndex(int index) => new($"A Color has no component {index}.");
}
