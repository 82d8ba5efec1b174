using System.Globalization;
using Client.Core;

namespace Client.Maps;

/// <summary>
/// Validates each map document before anything is built from it, be it in the editor, in a match or for a preview: whatever it contains, the map can be
/// played afterwards, and costs no more time or memory than an honest one. For the editor every piece stays in it: players lose nothing of their own maps.
/// </summary>
public static class PlayableMap
{
    /// <summary>How far from the middle the borders may be.</summary>
    internal const float FarthestSide = 1000;
    internal const float FarthestHeight = 150;

    /// <summary>Nearer to the middle there is no room for fighters.</summary>
    private const float NearestBorder = 5;

    /// <summary>No piece lies farther out. Scenery is deep behind the field.</summary>
    private const float FarthestPiece = 10_000;
    private const float LargestScale = 1_000;
    private const float SmallestScale = 0.001f;

    /// <summary>Layers that move faster against the camera would only flicker.</summary>
    private const float FastestLayer = 10;

    /// <summary>As many as a race has.</summary>
    private const int MostWeaponPoints = 20;

    /// <summary>The most weapons of one point; more than the game has.</summary>
    private const int MostWeapons = 32;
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

    /// <summary>Reads a map without the pieces that this game doesn't know, and without those that would do harm in a fight.</summary>
    /// <param name="isOwn">The player has built it on this machine.</param>
    public static Serializable.Map? ReadForPlay(string? json, bool isOwn = false)
    {
        if (Read(json) is not { } map)
        {
            return null;
        }
        foreach (var weapons in map.weapon_spawn_points.ids)
        {
            weapons.ids = [.. weapons.ids.Select(static id => Template.Exists($"Weapons/{id}/s{id}.template") ? id : -1)];
        }
        // Boxes are the colliders of cells that are only drawn: they have a gate of their own, so that nothing counts twice.
        var (filter, gateOfBoxes) = (new PieceFilter(isOwn), new PieceFilter());
        map.LeftOut = map.objects.RemoveAll(piece => !filter.Accepts(piece))
            + map.terrain.RemoveAll(piece => !IsGround(piece) || !filter.Accepts(piece))
            + map.colliders.RemoveAll(piece => !IsGround(piece) || !gateOfBoxes.Accepts(piece));
        if (map.LeftOut > 0)
        {
            Debug.LogWarning($"Ignored {map.LeftOut} pieces of the map: unknown, out of range or over the limit");
        }
        return map;
    }

    /// <summary>The theme in which a map is shown here. A map from a version with more themes keeps its own in the document.</summary>
    public static int ThemeOf(Serializable.Map map) => GameConfig.instance.GetMapThemeConfig(map.theme) is null ? UsualTheme : map.theme;

    /// <summary>
    /// Whether a text is a map that others can play: readable, not empty, and with no more than a fight bears. Works on any thread and needs nothing of
    /// the game.
    /// </summary>
    public static bool IsShareable(string json)
    {
        try
        {
            return Serializable.Map.FromJson(json) is { HasContent: true } map && HasUsualSize(map);
        }
        catch (FormatException)
        {
            return false;
        }
    }

    /// <summary>Why a map can't be published as a whole, in the player's language; empty if it can.</summary>
    internal static string WhyNotForOthers(Serializable.Map map)
    {
        var pieces = map.objects.Concat(map.terrain).Select(static piece => (Piece: piece, Component: GameConfig.instance.GetComponentConfig(piece.prefab)))
            .Where(static one => one.Component is not null).ToArray();
        foreach (var kind in Enum.GetValues<PieceKind>())
        {
            var (count, most) = (pieces.Count(one => PieceKinds.KindOf(one.Component!) == kind), PieceKinds.MostOf(kind));
            if (count > most)
            {
                return Language.Say(kind switch
                {
                    PieceKind.Ground => "Too much ground to publish: {0} of {1}",
                    PieceKind.Decor => "Too much decor to publish: {0} of {1}",
                    _ => "Too many pieces to publish: {0} of {1}",
                }, count, most);
            }
        }
        var filter = new PieceFilter();
        return pieces.Count(one => !filter.Accepts(one.Piece)) is > 0 and var crowded ? Language.Say("Too many overlapping pieces to publish: {0}", crowded)
            : "";
    }

    private static bool HasUsualSize(Serializable.Map map)
    {
        var (pieces, cells) = (map.objects.Count + map.terrain.Count, map.objects.Count(IsGround) + map.terrain.Count(IsGround));
        return cells <= PieceKinds.MostOf(PieceKind.Ground) && map.colliders.Count <= cells && pieces - cells <= PieceKinds.MostThings
            && map.weapon_spawn_points.points.Count <= MostWeaponPoints;
    }

    /// <summary>Limits borders to what a level can have.</summary>
    public static LevelEdges Fit(LevelEdges edges) => new(
        -Math.Clamp(-Math.Min(edges.Left, edges.Right), NearestBorder, FarthestSide),
        Math.Clamp(Math.Max(edges.Left, edges.Right), NearestBorder, FarthestSide),
        -Math.Clamp(-Math.Min(edges.Up, edges.Down), NearestBorder, FarthestHeight),
        Math.Clamp(Math.Max(edges.Up, edges.Down), NearestBorder, FarthestHeight));

    private static string Shorten(string text) => text.Length > LongestText ? text[..LongestText] : text;

    private static float Limit(float value, float most) => Math.Clamp(value, -most, most);

    private static bool IsGround(Serializable.MapObject piece) => int.TryParse(piece.prefab, CultureInfo.InvariantCulture, out var id) && TerrainMerge.IsGround(id);

    /// <summary>Its place, size and angles are within what a level can contain.</summary>
    public static bool IsValid(Serializable.MapObject piece)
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
