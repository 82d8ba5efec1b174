using Client.Data;
using Client.Maps;

namespace Client.MapObjects;

/// <summary>
/// Loads the templates of map pieces, for play and for the editor, and the images of themes and pieces. Returns null for four old themes without files.
/// The "V1" in names has no meaning.
/// </summary>
public sealed class MapLoader : ResourceLoader<MapLoader>
{
    private const string TemplateBundle = "Prefabs";
    private const string ImageBundle = "Image";

    public override string GetAssetPathPreName() => "Map/";

    public GameObject? LoadMapObjectV1(int theme, string id) => HasFiles(theme) ? LoadMapObjectV1($"{theme}/{id}") : null;

    public GameObject? LoadMapObjectV1(string name) => Load<GameObject>(TemplateBundle, $"Templates/MapObject/{name}.template");

    public GameObject? LoadMapObjectById(int id)
    {
        if (GameConfig.instance.GetComponentConfig(id) is { } config)
        {
            return LoadMapObjectV1(config.prefab_name);
        }
        // "The table of pieces has no entry with this id."
        Debug.LogError("组件表没有找到对应的配置: " + id);
        return null;
    }

    /// <summary>Loads templates that only the editor shows: spawn points, the cells of its palette and the rows of its list of layers.</summary>
    public GameObject? LoadEditorV1(string name) => Load<GameObject>(TemplateBundle, $"Templates/Editor/{name}.template");

    public GameObject? LoadBgEffectV1(int theme) =>
        HasFiles(theme) ? Load<GameObject>(TemplateBundle, $"Templates/MapBackgroundEffect/{theme}/MapBg_Effects_{theme}.template") : null;

    /// <summary>The thumbnail of a theme.</summary>
    public Texture2D? LoadEdotorImageThemeV1(int theme) => HasFiles(theme) ? Load<Texture2D>(ImageBundle, $"Image/theme/{theme}.jpg") : null;

    /// <summary>The background image of a theme's levels.</summary>
    public Texture2D? LoadEdotorImageThemeBgV1(int theme) => HasFiles(theme) ? Load<Texture2D>(ImageBundle, $"Image/theme_bg/{theme}.jpg") : null;

    public Texture2D? LoadEdotorImageV1(int theme, string id) => HasFiles(theme) ? Load<Texture2D>(ImageBundle, $"Image/{theme}/{id}.png") : null;

    public Texture2D? LoadEdotorImageWeaponV1(string id) => Load<Texture2D>(ImageBundle, $"Image/weapon/{id}.png");

    public Texture2D? LoadEdotorImageById(int id) =>
        GameConfig.instance.GetComponentConfig(id) is { } config ? Load<Texture2D>(ImageBundle, $"Image/{config.icon}.png") : null;

    private static bool HasFiles(int theme) => theme is not (1 or 2 or 3 or 8);
}
