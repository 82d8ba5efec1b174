using System.Globalization;

namespace EngineApi;

/// <summary>A set of layers, and the names of the 32 layers.</summary>
public struct LayerMask
{
    private static readonly string[] s_names = [.. Enumerable.Range(0, 32).Select(layer => layer == 0 ? "Default" : "")];

    public int value;

    public static implicit operator int(LayerMask mask) => mask.value;

    public static implicit operator LayerMask(int value) => new() { value = value };

    /// <summary>The number of a layer, or -1 when no layer has the name.</summary>
    public static int NameToLayer(string name) => string.IsNullOrEmpty(name) ? -1 : Array.IndexOf(s_names, name);

    public static string LayerToName(int layer) => (uint)layer < 32 ? s_names[layer] : "";

    /// <summary>Names a layer; the game does so once, at its start.</summary>
    public static void SetLayerName(int layer, string name) => s_names[layer] = name;

    /// <summary>The mask of all layers with these names.</summary>
    public static int GetMask(params string[] names)
    {
        var mask = 0;
        foreach (var name in names)
        {
            if (NameToLayer(name) is >= 0 and var layer)
            {
                mask |= 1 << layer;
            }
        }
        return mask;
    }

    /// <summary>Reads "Default, UI", "10, 13" or a mix of both.</summary>
    internal static LayerMask Parse(string text)
    {
        var mask = 0;
        foreach (var part in text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (!int.TryParse(part, CultureInfo.InvariantCulture, out var layer))
            {
                layer = NameToLayer(part);
            }
            if ((uint)layer > 31)
            {
                throw new FormatException($"there is no layer \"{part}\"");
            }
            mask |= 1 << layer;
        }
        return mask;
    }
}
