/*
 * Translates between colors and their text form. Both the table of names and the hex parser yield
 * one number with red in the highest byte and opacity in the lowest, which TryParseHtmlString
 * splits into a Color32. Writing goes through Color32 too, so it rounds and clamps.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>Colors as text: <c>#RGB</c>, <c>#RGBA</c>, <c>#RRGGBB</c>, <c>#RRGGBBAA</c> or a common name.</summary>
public sealed class ColorUtility
{
    /// <summary>
    /// Lookup ignores case. The names don't all match the properties of Color: "green" is half as
    /// bright as Color.green, which is "lime" here.
    /// </summary>
    private static readonly Dictionary<string, uint> s_names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["red"] = 0xFF0000FF, ["cyan"] = 0x00FFFFFF, ["blue"] = 0x0000FFFF, ["darkblue"] = 0x0000A0FF,
        ["lightblue"] = 0xADD8E6FF, ["purple"] = 0x800080FF, ["yellow"] = 0xFFFF00FF, ["lime"] = 0x00FF00FF,
        ["fuchsia"] = 0xFF00FFFF, ["white"] = 0xFFFFFFFF, ["silver"] = 0xC0C0C0FF, ["grey"] = 0x808080FF,
        ["gray"] = 0x808080FF, ["black"] = 0x000000FF, ["orange"] = 0xFFA500FF, ["brown"] = 0xA52A2AFF,
        ["maroon"] = 0x800000FF, ["green"] = 0x008000FF, ["olive"] = 0x808000FF, ["navy"] = 0x000080FF,
        ["teal"] = 0x008080FF, ["aqua"] = 0x00FFFFFF, ["magenta"] = 0xFF00FFFF,
    };

    /// <summary>Parses a color; for other text it returns false and white.</summary>
    public static bool TryParseHtmlString(string? htmlString, out Color color)
    {
        // Null becomes empty text, which is no name in the table, so it fails like any unknown
        // word.
        var text = htmlString?.Trim() ?? "";
        var known = text.StartsWith('#') ? TryParseHex(text.AsSpan(1), out var rgba) : s_names.TryGetValue(text, out rgba);
        color = known ? new Color32((byte)(rgba >> 24), (byte)(rgba >> 16), (byte)(rgba >> 8), (byte)rgba) : Color.white;
        return known;
    }

    /// <summary>Six digits without a leading <c>#</c>.</summary>
    public static string ToHtmlStringRGB(Color color)
    {
        // The conversion limits channels to 0..1: a red of 2 is written as FF.
        Color32 c = color;
        return $"{c.r:X2}{c.g:X2}{c.b:X2}";
    }

    /// <summary>Eight digits without a leading <c>#</c>.</summary>
    public static string ToHtmlStringRGBA(Color color)
    {
        Color32 c = color;
        return $"{c.r:X2}{c.g:X2}{c.b:X2}{c.a:X2}";
    }

    private static bool TryParseHex(ReadOnlySpan<char> digits, out uint rgba)
    {
        // Refuses signs, spaces, empty text and numbers beyond 32 bits. The length still has to be
        // checked below, as leading zeros let longer text through.
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out rgba)) return false;
        switch (digits.Length)
        {
            // Appends an opaque digit first: F80 becomes F80F and then FF8800FF.
            case 3: rgba = Widen(rgba << 4 | 0xF); return true;
            case 4: rgba = Widen(rgba); return true;
            case 6: rgba = rgba << 8 | 0xFF; return true;
            case 8: return true;
            default: return false;
        }
    }

    /// <summary>Doubles each of four digits: 0xF80C becomes 0xFF8800CC.</summary>
    private static uint Widen(uint digits) =>
        0x11 * ((digits & 0xF000) << 12 | (digits & 0xF00) << 8 | (digits & 0xF0) << 4 | (digits & 0xF));
}
