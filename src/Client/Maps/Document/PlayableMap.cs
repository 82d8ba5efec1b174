using System.Globalization;
using System.Runtime.InteropServices;

namespace Client.Maps;

/// <summary>
/// The one way from a text to a map that is built, be it in the editor, in a match or for a picture: whatever the text says, the map can be played
/// afterwards, and costs no more time or room than an honest one. For the editor every piece stays in it: players lose nothing of their own maps.
/// </summary>
public static class PlayableMap
{
    /// <summary>How far from the middle the borders may be.</summary>
    private const float FarthestSide = 300;
    private const float FarthestHeight = 150;

    /// <summary>Nearer to the middle there is no room for fighters.</summary>
    private const float NearestBorder = 5;

    /// <summary>No piece lies farther out. Scenery is deep behind the field.</summary>
    private const float FarthestPiece = 10_000;
    private const float LargestScale = 1_000;
    private const float SmallestScale = 0.001f;

    /// <summary>Layers that move faster against the camera would only flicker.</summary>
    private const float FastestLayer = 10;

    /// <summary>The most pieces that aren't ground, since each of them may move and collide. The editor allows far fewer.</summary>
    private const int MostThings = 200;

    /// <summary>The most pieces in one place. The physics pushes overlapping pieces apart, which takes longer with each further one.</summary>
    private const int LargestPile = 6;

    /// <summary>More than any level has use for.</summary>
    private const int MostWeaponPoints = 64;
    private const int MostWeapons = 64;
    private const int LongestName = 100;
    private const int LongestText = 1000;
    private const int UsualTheme = 4;

    public static LevelEdges UsualEdges { get; } = new(-44.3f, 44.87f, -40, 39.8f);

    /// <summary>Null for an empty text; a <see cref="FormatException"/> says what is wrong with one that is no map.</summary>
    public static Serializable.Map? Read(string? json)
    {
        if (Serializable.Map.FromJson(json) is not { } map)
        {
            return null;
        }
        MapVersions.Renew(map);
        map.theme = GameConfig.instance.GetMapThemeConfig(map.theme) is null ? UsualTheme : map.theme;
        map.MapInfoMode = Enum.IsDefined((MapGameMode)map.MapInfoMode) ? map.MapInfoMode : (int)MapGameMode.Normal;
        (map.name, map.brief) = (Shorten(map.name), Shorten(map.brief));
        map.layers = [.. map.layers.Where(static layer => layer.layerIndex is >= 1 and <= Serializable.MapLayer.Last).DistinctBy(static layer => layer.layerIndex)];
        foreach (var layer in map.layers)
        {
            (layer.moveFactorX, layer.moveFactorY) = (Limit(layer.moveFactorX, FastestLayer), Limit(layer.moveFactorY, FastestLayer));
        }
        SetPoints(map);
        SetEdges(map);
        return map;
    }

    /// <summary>The same without the pieces that would do harm in a fight.</summary>
    public static Serializable.Map? ReadForPlay(string? json)
    {
        if (Read(json) is not { } map)
        {
            return null;
        }
        var things = 0;
        var piles = new Dictionary<(int, int), int>();
        var crowd = new Crowd();
        foreach (var pieces in new[] { map.objects, map.terrain, map.colliders })
        {
            if (pieces.RemoveAll(piece => !IsSound(piece) || ThingOf(piece) is { } thing
                && (!HasRoom(piles, piece.transform.position) || ++things > MostThings || !crowd.Add(thing.prefab_name, piece))) is > 0 and var count)
            {
                Debug.LogWarning($"{count} pieces of the map are too many, too far out or have no size; they are left out.");
            }
        }
        return map;
    }

    /// <summary>Whether others can read a text and find something in it. Works on any thread and needs nothing of the game.</summary>
    public static bool IsShareable(string json)
    {
        try
        {
            return Serializable.Map.FromJson(json)?.HasContent == true;
        }
        catch (FormatException)
        {
            return false;
        }
    }

    /// <summary>The nearest borders that a level can have.</summary>
    public static LevelEdges Fit(LevelEdges edges) => new(
        -Math.Clamp(-Math.Min(edges.Left, edges.Right), NearestBorder, FarthestSide),
        Math.Clamp(Math.Max(edges.Left, edges.Right), NearestBorder, FarthestSide),
        -Math.Clamp(-Math.Min(edges.Up, edges.Down), NearestBorder, FarthestHeight),
        Math.Clamp(Math.Max(edges.Up, edges.Down), NearestBorder, FarthestHeight));

    private static string Shorten(string text) => text.Length > LongestText ? text[..LongestText] : text;

    private static float Limit(float value, float most) => Math.Clamp(value, -most, most);

    private static ComponentConfig? ThingOf(Serializable.MapObject piece) =>
        int.TryParse(piece.prefab, CultureInfo.InvariantCulture, out var id) && !TerrainMerge.IsGround(id) ? GameConfig.instance.GetComponentConfig(id) : null;

    private static bool HasRoom(Dictionary<(int, int), int> piles, Vector3 place)
    {
        ref var pile = ref CollectionsMarshal.GetValueRefOrAddDefault(piles, ((int)MathF.Round(place.y), (int)MathF.Round(place.z)), out _);
        return ++pile <= LargestPile;
    }

    /// <summary>Its place, size and angles are within what a level can contain.</summary>
    public static bool IsSound(Serializable.MapObject piece)
    {
        var (place, scale, turn) = ((Vector3)piece.transform.position, piece.transform.scale, piece.transform.rotation);
        // Angles have a limit too: a huge number is too coarse to be an angle.
        return piece.prefab.Length <= LongestName && place.sqrMagnitude <= FarthestPiece * FarthestPiece && IsSize(scale.x) && IsSize(scale.y) && IsSize(scale.z)
            && ((Vector3)turn).sqrMagnitude <= FarthestPiece * FarthestPiece;

        static bool IsSize(float scale) => Math.Abs(scale) is >= SmallestScale and <= LargestScale;
    }

    /// <summary>Fighters and weapons appear in the plane of the fight, where the borders can be.</summary>
    private static void SetPoints(Serializable.Map map)
    {
        var weapons = map.weapon_spawn_points;
        Cut(weapons.points, MostWeaponPoints);
        Cut(weapons.ids, weapons.points.Count);
        weapons.ids.ForEach(static slots => Cut(slots.ids, MostWeapons));
        foreach (var point in map.spawn.points.Concat(weapons.points))
        {
            (point.x, point.y, point.z) = (0, Limit(point.y, FarthestHeight), Limit(point.z, FarthestSide));
        }

        static void Cut<T>(List<T> list, int most) => list.RemoveRange(Math.Min(most, list.Count), Math.Max(0, list.Count - most));
    }

    private static void SetEdges(Serializable.Map map)
    {
        if (map.map_parkour is { } race)
        {
            (race.edgebox_right, race.edgebox_left, race.edgebox_down, race.edgebox_up) = Fit(race.Edges);
        }
        if (map.map_expansion is { } large)
        {
            (large.edgebox_right, large.edgebox_left, large.edgebox_down, large.edgebox_up) = Fit(large.Edges);
        }
    }
}
