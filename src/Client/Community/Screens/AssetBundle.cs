using System.Text.RegularExpressions;

namespace Client.Community;

/// <summary>A folder of a plug-in with templates and pictures. Templates may hold what plug-ins can make themselves, and the game's ready-made pieces.</summary>
public sealed partial class AssetBundle : Object
{
    private readonly string _folder;
    private readonly Dictionary<string, Object?> _loaded = [];

    private AssetBundle(string folder) => _folder = folder;

    /// <summary>Null when there is no such folder.</summary>
    public static AssetBundle? LoadFromFile(string path)
    {
        var folder = PluginFolders.Check(path);
        return Directory.Exists(folder) ? new AssetBundle(folder) { name = Path.GetFileName(folder) } : null;
    }

    /// <summary>"row.template" gives an object, "crown.png" a sprite; null when there is no such file.</summary>
    public Object? LoadAsset(string file)
    {
        if (!_loaded.TryGetValue(file, out var asset) || asset is { } known && known == null)
        {
            asset = SafePath.Below(_folder, file) is { } path && File.Exists(path) ? Read(path) : null;
            _loaded[file] = asset;
        }
        return asset;
    }

    private static Object? Read(string path)
    {
        if (path.EndsWith(".template", StringComparison.Ordinal))
        {
            var text = File.ReadAllText(path);
            Check(text);
            return Template.Parse(Path.GetFileName(path), text).prototype;
        }
        var picture = new Texture2D(1, 1);
        return picture.LoadImage(File.ReadAllBytes(path)) ? Sprite.Create(picture, new Rect(0, 0, picture.width, picture.height), new Vector2(0.5f, 0.5f)) : null;
    }

    private static void Check(string text)
    {
        foreach (var line in Parts().Matches(text).Cast<System.Text.RegularExpressions.Match>())
        {
            var name = line.Groups["name"].Value;
            if (line.Groups["use"].Success ? !PluginParts.Has(name) : ComponentTypes.Find(name) is not { } component || !LuaManager.Lists(component))
            {
                throw new InvalidDataException($"a plug-in's template can't hold {name}");
            }
        }
    }

    [GeneratedRegex(@"^\s*(\+\s*(?<name>\S+)|(?<use>use)\s+(?<name>\S+))", RegexOptions.Multiline)]
    private static partial Regex Parts();
}
