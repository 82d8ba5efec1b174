/*
 * Gives a setting either a fixed or a random value: a plain number converts to equal limits, and a
 * single number in text does the same.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>A random number between two limits; in templates "2" or "1.5 3".</summary>
public readonly record struct FloatRange(float min, float max)
{
    public static implicit operator FloatRange(float value) => new(value, value);

    public static FloatRange Parse(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var first = float.Parse(parts[0], CultureInfo.InvariantCulture);
        return new FloatRange(first, parts.Length > 1 ? float.Parse(parts[1], CultureInfo.InvariantCulture) : first);
    }

    /// <summary>
    /// Equal limits draw nothing from the stream, so a fixed value doesn't shift later random
    /// numbers.
    /// </summary>
    internal float Pick(RandomStream random) => min == max ? min : random.Range(min, max);
}
