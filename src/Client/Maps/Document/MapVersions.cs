using System.Globalization;

namespace Client.Maps;

/// <summary>What maps of all ages call their pieces, and how old maps become new ones.</summary>
public static class MapVersions
{
    /// <summary>Whether a map names its components by number. Older ones name them by theme and name.</summary>
    public static bool IsNewMapVersion(string strVersion) =>
        strVersion.Split('.') is [var main, var sub]
        && int.Parse(main, CultureInfo.InvariantCulture) * 10000L + int.Parse(sub, CultureInfo.InvariantCulture) > 10000;

    /// <summary>The component's number as text, whatever the map calls it.</summary>
    public static string ConvertPrefabName(string name, Serializable.Map map) =>
        IsNewMapVersion(map.version) ? name : GameConfig.instance.GetComponentIdByName($"{map.theme}/{name}").ToString(CultureInfo.InvariantCulture);

    /// <summary>Maps from before there were layers have everything on the middle one.</summary>
    public static int ConvertLayerIndex(int layerIndex) => layerIndex == 0 ? LayerMgr.TERRAIN_LAYER_INDEX : layerIndex;

    /// <summary>Which variant of a placed piece is shown; 0 for none.</summary>
    public static int GetDecorateIndex(GameObject? obj)
    {
        if (obj == null || obj.transform.Find("change") is not { } variants)
        {
            return 0;
        }
        for (var i = 2; i <= 16; i++)
        {
            if (IsShown(variants, i))
            {
                return i;
            }
            if (i is 6 or 16 && IsShown(variants, i + 100))
            {
                return i + 100;
            }
        }
        return 0;
    }

    public static bool IsHasTheme(string excelTxt, int curThemeId) => HasNumber(excelTxt, curThemeId);

    public static bool IsHasGameMode(string excelTxt, int curGameMode) => HasNumber(excelTxt, curGameMode);

    /// <summary>A few old pieces were stored turned and stretched, and are meant to be straight.</summary>
    public static Vector3 CorrentRotation(string name, int theme, Vector3 rotation) => IsStraightened(name, theme) ? Vector3.zero : rotation;

    public static Vector3 CorrentScale(string name, int theme, Vector3 scale) => IsStraightened(name, theme) ? Vector3.one : scale;

    private static bool IsStraightened(string name, int theme) => (theme, name) is (25, "50" or "48") or (26, "36");

    private static bool IsShown(Transform variants, int number) =>
        variants.Find(number.ToString(CultureInfo.InvariantCulture))?.gameObject.activeSelf == true;

    private static bool HasNumber(string list, int number) => list.Split(',').Contains(number.ToString(CultureInfo.InvariantCulture));
}
