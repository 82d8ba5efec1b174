using System.Globalization;
using System.Text;
using System.Text.Json;
using Client.Data;

namespace Client.Player;

/// <summary>Position, opacity and size that the player has chosen for an on-screen control; 1 is the original opacity and size.</summary>
public readonly record struct ControlPlacement(Vector2 Position, float Opacity, float Size);

/// <summary>The player's layout of the on-screen controls, saved as a text with one entry for each, in a fixed order.</summary>
public static class ControlLayout
{
    private const string CacheKey = "CacheMovementUI";
    private const string CacheSubKey = "Pos";

    /// <summary>Empty unless the player has saved a layout. A control without an entry keeps its original place.</summary>
    public static ControlPlacement?[] Load() => Read(LocalCacheMgr.GetString(CacheKey, CacheSubKey));

    public static void Save(IEnumerable<ControlPlacement> placements) => LocalCacheMgr.SetString(CacheKey, CacheSubKey, Write(placements));

    public static string Write(IEnumerable<ControlPlacement> placements)
    {
        var text = new StringBuilder("[");
        foreach (var (pos, alpha, size) in placements)
        {
            text.Append(text.Length > 1 ? "," : "")
                .Append(CultureInfo.InvariantCulture, $"{{\"pos\":\"({pos.x:0.0}, {pos.y:0.0})\",\"alpha\":{(double)alpha:G15},\"size\":{(double)size:G15}}}");
        }
        return text.Append(']').ToString();
    }

    /// <summary>Returns no entries for a text that can't be read.</summary>
    public static ControlPlacement?[] Read(string? text)
    {
        try
        {
            using var json = JsonDocument.Parse(string.IsNullOrEmpty(text) ? "[]" : text);
            return json.RootElement.ValueKind != JsonValueKind.Array ? [] : [.. json.RootElement.EnumerateArray().Select(ReadEntry)];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private static ControlPlacement? ReadEntry(JsonElement entry)
    {
        if (entry.ValueKind == JsonValueKind.Null)
        {
            return null;
        }
        var pos = GetText(entry, "pos") ?? "";
        pos = pos is ['(', .. var inner, ')'] ? inner : pos;
        var numbers = pos.Split(',');
        return new ControlPlacement(
            new Vector2(ParseNumber(numbers[0]), numbers.Length > 1 ? ParseNumber(numbers[1]) : 0),
            GetText(entry, "alpha") is { } alpha ? ParseNumber(alpha) : 1,
            GetText(entry, "size") is { } size ? ParseNumber(size) : 1);
    }

    private static string? GetText(JsonElement entry, string key) =>
        entry.ValueKind == JsonValueKind.Object && entry.TryGetProperty(key, out var value) ? value.ToString() : null;

    private static float ParseNumber(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number : 0;
}
