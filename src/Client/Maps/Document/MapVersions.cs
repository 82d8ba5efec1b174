using System.Globalization;

namespace Client.Maps;

/// <summary>The names of pieces in old and new maps, and the conversion of old maps.</summary>
public static class MapVersions
{
    private const string CurrentVersion = "1.1";

    /// <summary>Whether a map names its pieces by number. Older maps name them by theme and name.</summary>
    public static bool IsNewMapVersion(string strVersion) =>
        strVersion.Split('.') is [var main, var sub]
        && int.Parse(main, CultureInfo.InvariantCulture) * 10000L + int.Parse(sub, CultureInfo.InvariantCulture) > 10000;

    /// <summary>Converts a piece's name in the map to the number of its type, as text.</summary>
    public static string ConvertPrefabName(string name, Serializable.Map map) =>
        IsNewMapVersion(map.version) ? name : GameConfig.instance.GetComponentIdByName($"{map.theme}/{name}").ToString(CultureInfo.InvariantCulture);

    /// <summary>In maps from before there were layers, everything lies in the layer of the fighters.</summary>
    public static int ConvertLayerIndex(int layerIndex) => layerIndex == 0 ? Serializable.MapLayer.Ground : layerIndex;

    /// <summary>
    /// Converts an old document to the current format. Nothing is lost: an unknown piece stays in the map, and is named "theme/name". A document of a newer
    /// version keeps its number.
    /// </summary>
    public static void Upgrade(Serializable.Map map)
    {
        // A version that isn't numeric counts as new, since all old maps have a numeric one.
        var isNumeric = map.version.Split('.').All(static part => int.TryParse(part, CultureInfo.InvariantCulture, out _));
        if (isNumeric)
        {
            if (IsNewMapVersion(map.version))
            {
                return;
            }
            foreach (var piece in map.objects)
            {
                piece.transform.rotation = CorrentRotation(piece.prefab, map.theme, piece.transform.rotation);
                piece.transform.scale = CorrentScale(piece.prefab, map.theme, piece.transform.scale);
            }
            foreach (var piece in map.objects.Concat(map.terrain).Concat(map.colliders))
            {
                piece.prefab = NewNameOf(piece.prefab);
            }
        }
        map.version = CurrentVersion;

        string NewNameOf(string name) => $"{map.theme}/{name}" is var path && GameConfig.instance.HasOldPieceName(path) ? ConvertPrefabName(name, map)
            // Other programs may write an old version number together with today's type numbers.
            : GameConfig.instance.GetComponentConfig(name) is not null ? name : path;
    }

    /// <summary>The editor wants every piece on a layer, and every layer in the list.</summary>
    public static void AddLayers(Serializable.Map map)
    {
        if (map.layers.Count == 0)
        {
            map.layers.Add(new Serializable.MapLayer { layerIndex = Serializable.MapLayer.Ground });
        }
        var layerIndexes = map.layers.Select(static layer => layer.layerIndex).ToHashSet();
        foreach (var piece in map.objects.Concat(map.terrain))
        {
            piece.layerIndex = ConvertLayerIndex(piece.layerIndex);
            if (piece.layerIndex is >= 1 and <= Serializable.MapLayer.Last && layerIndexes.Add(piece.layerIndex))
            {
                map.layers.Add(new Serializable.MapLayer { layerIndex = piece.layerIndex });
            }
        }
    }

    /// <summary>Whether a comma-separated list of themes contains this one.</summary>
    public static bool IsHasTheme(string list, int themeId) => ListContains(list, themeId);

    /// <summary>Whether a comma-separated list of game modes contains this one.</summary>
    public static bool IsHasGameMode(string list, int gameMode) => ListContains(list, gameMode);

    /// <summary>Corrects the rotation of an old piece: a few were stored turned and stretched, and are meant to be straight.</summary>
    public static Vector3 CorrentRotation(string name, int theme, Vector3 rotation) => IsStraightened(name, theme) ? Vector3.zero : rotation;

    public static Vector3 CorrentScale(string name, int theme, Vector3 scale) => IsStraightened(name, theme) ? Vector3.one : scale;

    private static bool IsStraightened(string name, int theme) => (theme, name) is (25, "50" or "48") or (26, "36");

    private static bool ListContains(string list, int number) => list.Split(',').Contains(number.ToString(CultureInfo.InvariantCulture));
}
