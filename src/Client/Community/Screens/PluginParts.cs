using System.Text.RegularExpressions;

namespace Client.Community;

/// <summary>Gives plug-ins the ready-made parts of the game's screens, so that their panels look like the game's.</summary>
public sealed partial class PluginParts
{
    /// <summary>Creates a part by its name, such as "button", "panel" or "rows": a template directly in content/UI.</summary>
    public static GameObject Load(string name, Transform? parent)
    {
        if (!NamePattern().IsMatch(name) || !Template.Exists($"UI/{name}.template"))
        {
            throw new ArgumentException($"there is no part \"{name}\"");
        }
        return Template.Load($"UI/{name}.template").Instantiate(parent);
    }

    /// <summary>Whether a file is the template of such a part.</summary>
    internal static bool IsPart(string path) =>
        path.StartsWith("UI/", StringComparison.Ordinal) && path.EndsWith(".template", StringComparison.Ordinal) && NamePattern().IsMatch(path[3..^9]);

    [GeneratedRegex("^(button|choice|cross|dropdown|icon|input|lines|list|panel|rows|scrollbar|slider|switch|toggle)$")]
    private static partial Regex NamePattern();
}
