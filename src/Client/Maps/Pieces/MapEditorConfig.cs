using System.Globalization;
using Client.Data;

namespace Client.Maps;

/// <summary>The theme and the mode of the map that is being built, and what the theme offers.</summary>
public static class MapEditorConfig
{
    public static int CurrentSelectTheme
    {
        get => MapSettings.Current.Theme;
        set => MapSettings.Current.Theme = value;
    }

    public static MapGameMode CurrentMapGameMode => MapSettings.Current.Mode;

    /// <summary>Whether the builder decides where the map ends: only for races and large maps.</summary>
    public static bool HasMovableBorders => CurrentMapGameMode is MapGameMode.Parkour or MapGameMode.Share;

    public static List<int> GetWeapons() => GetWeapons(CurrentSelectTheme);

    /// <summary>The weapon ids of a theme, counted from 0. Leaves out entries that aren't numbers, negative numbers, and a 0 written like "00".</summary>
    public static List<int> GetWeapons(int theme)
    {
        var ids = GameConfig.instance.GetMapThemeConfig(theme)?.weapon_id ?? "";
        if (ids == "all")
        {
            return [.. WeaponNumbers.All()];
        }
        var weapons = new List<int>();
        foreach (var text in ids.Split(','))
        {
            if (int.TryParse(text, CultureInfo.InvariantCulture, out var id) && (id > 0 || text == "0"))
            {
                weapons.Add(id);
            }
        }
        return weapons;
    }

    public static bool GetNeedBgEffect(int theme) => GameConfig.instance.GetMapThemeConfig(theme)?.bg_effect == 1;
}
