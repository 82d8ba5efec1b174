namespace Client.Community;

/// <summary>
/// A folder of a plug-in with templates and images. Templates may contain objects that the plug-in's scripts could create, other files of the folder, and
/// the game's ready-made parts.
/// </summary>
public sealed class AssetBundle : Object, ITemplateRules
{
    private readonly string _folder;
    private readonly Dictionary<string, Object?> _loaded = [];

    private AssetBundle(string folder) => _folder = folder;

    /// <summary>Null when there is no such folder.</summary>
    public static AssetBundle? LoadFromFile(string path)
    {
        var folder = PluginFolders.GetCheckedPath(path);
        return Directory.Exists(folder) ? new AssetBundle(folder) { name = Path.GetFileName(folder) } : null;
    }

    /// <summary>Loads "board.template" as an object, "crown.png" as a sprite; null if the file is missing or isn't a usable image.</summary>
    public Object? LoadAsset(string file)
    {
        if (!_loaded.TryGetValue(file, out var asset) || asset is { } known && known == null)
        {
            // A template that contains itself finds null there.
            _loaded[file] = null;
            if (SafePath.Combine(_folder, file) is not { } path || !File.Exists(path))
            {
                Loger.LogWarning($"There is no file \"{file}\" in the plug-in.");
                return null;
            }
            _loaded[file] = asset = LuaManager.scriptHost?.RunInSandbox(() => Read(path));
        }
        return asset;
    }

    bool ITemplateRules.AllowsComponent(Type component) => LuaManager.Types.Has(component);

    bool ITemplateRules.AllowsMember(Type component, string name) =>
        component.IsAssignableTo(typeof(Transform)) && name is "position" or "rotation" or "scale" || LuaManager.Types.CanSet(component, name);

    GameObject? ITemplateRules.FindTemplate(string file) =>
        PluginParts.IsPart(file) ? Template.Load(file).prototype : LoadAsset(file) as GameObject;

    bool ITemplateRules.TryFindAsset(Type kind, string file, out Object? asset)
    {
        asset = file.Length == 0 ? null
            : file.StartsWith("shape ", StringComparison.Ordinal) ? Assets.Load(file, typeof(Sprite))
            : LoadAsset(file);
        return file.Length == 0 || kind.IsInstanceOfType(asset);
    }

    private Object? Read(string path) => path.EndsWith(".template", StringComparison.Ordinal)
        ? Template.Parse(Path.GetFileName(path), File.ReadAllText(path), this).prototype
        : PluginImages.Read(File.ReadAllBytes(path)) is { } texture
            ? Sprite.Create(texture, new Rect(0, 0, texture.width, texture.height), new Vector2(0.5f, 0.5f))
            : null;
}
