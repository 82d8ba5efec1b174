/*
 * Interpolates linearly between colors at sorted times. The constructor copies and sorts the keys,
 * and Evaluate relies on that order to find the first key after a time. Parse builds the same keys
 * from text.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>Colors over a range from 0 to 1. A gradient never changes, so it can be shared.</summary>
public sealed class Gradient
{
    private readonly (float Time, Color Color)[] _keys;

    public Gradient(params ReadOnlySpan<(float Time, Color Color)> keys) => _keys = [.. keys.ToArray().OrderBy(key => key.Time)];

    public ReadOnlySpan<(float Time, Color Color)> keys => _keys;

    /// <summary>Reads "0 #FFFFFF, 0.5 red, 1 #FF000000".</summary>
    public static Gradient Parse(string text) => new([.. text.Split(',', StringSplitOptions.TrimEntries).Select(ParseKey)]);

    public Color Evaluate(float time)
    {
        var keys = _keys;
        if (keys.Length == 0)
        {
            return Color.white;
        }
        // Written as a negation so that NaN also takes the first color.
        if (!(time > keys[0].Time))
        {
            return keys[0].Color;
        }
        for (var i = 1; i < keys.Length; i++)
        {
            // Being strictly below this key and not below the previous one keeps the divisor above
            // 0, even where keys share a time.
            if (time < keys[i].Time)
            {
                return Color.LerpUnclamped(keys[i - 1].Color, keys[i].Color, (time - keys[i - 1].Time) / (keys[i].Time - keys[i - 1].Time));
            }
        }
        return keys[^1].Color;
    }

    /// <summary>
    /// Splits at the first space only. Empty text has no second part and throws, so Parse can't
    /// make a gradient without keys.
    /// </summary>
    private static (float, Color) ParseKey(string text) =>
        text.Split(' ', 2) is [var time, var name] && ColorUtility.TryParseHtmlString(name, out var color)
            ? (float.Parse(time, CultureInfo.InvariantCulture), color)
            : throw new FormatException($"expected a time and a color, not \"{text}\"");
}
