using System.Globalization;
using Client.Core;

namespace Client.Maps;

/// <summary>
/// Validates each map document before anything is built from it, be it in the editor, in a match or for a preview: whatever it contains, the map can be played
/// afterwards, and costs no more time or memory than an ordinary one. For the editor all pieces are kept, so that players lose nothing of their own maps.
/// </summary>
public static class MapValidator
{
    /// <summary>How far from the middle the edges may be.</summary>
    internal const float MaxEdgeDistance = 1000;
    internal const float MaxEdgeHeight = 150;

    /// <summary>Closer edges would leave no room for fighters.</summary>
    private const float MinEdgeDistance = 5;

    /// <summary>No piece lies farther out. The limit is so large because scenery lies far behind the plane of the fight.</summary>
    private const float MaxPieceDistance = 10_000;
    private const float MaxScale = 1_000;
    private const float MinScale = 0.001f;

    /// <summary>Layers that move faster against the camera would only flicker.</summary>
    private const float MaxLayerSpeed = 10;

    /// <summary>The number of weapon points that the editor gives a race; other maps have fewer.</summary>
    private const int MaxWeaponPoints = 20;

    /// <summary>The most weapons of one point; more than the game has.</summary>
    private const int MaxWeaponsPerPoint = 32;
    private const int MaxPrefabLength = 100;
    private const int MaxTextLength = 1000;
    private const int DefaultTheme = 4;

    public static LevelEdges DefaultEdges { get; } = new(Right: -44.3f, Left: 44.87f, Down: -40, Up: 39.8f);

    /// <summary>Null for an empty text; a <see cref="FormatException"/> describes the error in an invalid one.</summary>
    public static Serializable.Map? Read(string? json)
    {
        if (Serializable.Map.FromJson(json) is not { } map)
        {
            return null;
        }
        MapVersions.Upgrade(map);
        (map.name, map.brief) = (Shorten(map.name), Shorten(map.brief));
        map.layers = [.. map.layers.Where(static layer => layer.layerIndex is >= 1 and <= Serializable.MapLayer.Last).DistinctBy(static layer => layer.layerIndex)];
        foreach (var layer in map.layers)
        {
            (layer.moveFactorX, layer.moveFactorY) = (Limit(layer.moveFactorX, MaxLayerSpeed), Limit(layer.moveFactorY, MaxLayerSpeed));
        }
        NormalizePoints(map);
        NormalizeEdges(map);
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
        // Ground pieces in the terrain are only drawn, and colliders stand in for them. With a filter of their own, the same ground doesn't count twice.
        var (filter, colliderFilter) = (new PieceFilter(isOwn), new PieceFilter());
        map.OmittedPieces = map.objects.RemoveAll(piece => !filter.TryAdd(piece))
            + map.terrain.RemoveAll(piece => !IsGround(piece) || !filter.TryAdd(piece))
            + map.colliders.RemoveAll(piece => !IsGround(piece) || !colliderFilter.TryAdd(piece));
        if (map.OmittedPieces > 0)
        {
            Debug.LogWarning($"Ignored {map.OmittedPieces} pieces of the map: unknown, out of range or over the limit");
        }
        return map;
    }

    /// <summary>The theme in which a map is shown here. A map from a version with more themes keeps its own in the document.</summary>
    public static int GetTheme(Serializable.Map map) => GameConfig.instance.GetMapThemeConfig(map.theme) is null ? DefaultTheme : map.theme;

    /// <summary>The mode in which a map is edited here. A map from a version with more modes keeps its own in the document.</summary>
    public static MapGameMode GetMode(Serializable.Map map) =>
        Enum.IsDefined((MapGameMode)map.MapInfoMode) ? (MapGameMode)map.MapInfoMode : MapGameMode.Normal;

    /// <summary>
    /// Whether a text is a map that others can play: readable, not empty, and within the limits of a match. Works on any thread, without the game's
    /// configuration.
    /// </summary>
    public static bool IsShareable(string json)
    {
        try
        {
            return Serializable.Map.FromJson(json) is { HasContent: true } map && IsWithinLimits(map);
        }
        catch (FormatException)
        {
            return false;
        }
    }

    /// <summary>The error if a map has too many pieces to be published, in the player's language; otherwise empty.</summary>
    internal static string GetPublishError(Serializable.Map map)
    {
        var pieces = map.objects.Concat(map.terrain).Select(static piece => (Piece: piece, Component: GameConfig.instance.GetComponentConfig(piece.prefab)))
            .Where(static entry => entry.Component is not null).ToArray();
        foreach (var category in Enum.GetValues<PieceCategory>())
        {
            var (count, maxCount) = (pieces.Count(entry => PieceLimits.GetCategory(entry.Component!) == category), PieceLimits.GetMaxInMatch(category));
            if (count > maxCount)
            {
                return Language.Translate(category switch
                {
                    PieceCategory.Ground => "Too much ground to publish: {0} of {1}",
                    PieceCategory.Decor => "Too much decor to publish: {0} of {1}",
                    _ => "Too many pieces to publish: {0} of {1}",
                }, count, maxCount);
            }
        }
        var filter = new PieceFilter();
        return pieces.Count(entry => !filter.TryAdd(entry.Piece)) is > 0 and var overlapCount
            ? Language.Translate("Too many overlapping pieces to publish: {0}", overlapCount)
            : "";
    }

    private static bool IsWithinLimits(Serializable.Map map)
    {
        var (pieceCount, groundPieceCount) = (map.objects.Count + map.terrain.Count, map.objects.Count(IsGround) + map.terrain.Count(IsGround));
        return groundPieceCount <= PieceLimits.GetMaxInMatch(PieceCategory.Ground) && map.colliders.Count <= groundPieceCount
            && pieceCount - groundPieceCount <= PieceLimits.MaxNonGroundPieces
            && map.weapon_spawn_points.points.Count <= MaxWeaponPoints;
    }

    /// <summary>Limits edges to what a level can have.</summary>
    public static LevelEdges Clamp(LevelEdges edges) => new(
        Right: -Math.Clamp(-Math.Min(edges.Left, edges.Right), MinEdgeDistance, MaxEdgeDistance),
        Left: Math.Clamp(Math.Max(edges.Left, edges.Right), MinEdgeDistance, MaxEdgeDistance),
        Down: -Math.Clamp(-Math.Min(edges.Up, edges.Down), MinEdgeDistance, MaxEdgeHeight),
        Up: Math.Clamp(Math.Max(edges.Up, edges.Down), MinEdgeDistance, MaxEdgeHeight));

    private static string Shorten(string text) => text.Length > MaxTextLength ? text[..MaxTextLength] : text;

    private static float Limit(float value, float limit) => Math.Clamp(value, -limit, limit);

    private static bool IsGround(Serializable.MapObject piece) => int.TryParse(piece.prefab, CultureInfo.InvariantCulture, out var id) && TerrainMerge.IsGround(id);

    /// <summary>Whether a piece has a position, scale and rotation within the limits of a level.</summary>
    public static bool IsValid(Serializable.MapObject piece)
    {
        var (position, scale, rotation) = ((Vector3)piece.transform.position, piece.transform.scale, piece.transform.rotation);
        // Angles have a limit too: a huge number is too coarse to be an angle.
        return piece.prefab.Length <= MaxPrefabLength && position.sqrMagnitude <= MaxPieceDistance * MaxPieceDistance && IsSize(scale.x) && IsSize(scale.y)
            && IsSize(scale.z)
            && ((Vector3)rotation).sqrMagnitude <= MaxPieceDistance * MaxPieceDistance;

        static bool IsSize(float scale) => Math.Abs(scale) is >= MinScale and <= MaxScale;
    }

    /// <summary>Moves spawn points into the plane of the fight and within the widest possible edges, and removes surplus weapon points.</summary>
    private static void NormalizePoints(Serializable.Map map)
    {
        var weaponPoints = map.weapon_spawn_points;
        Cut(weaponPoints.points, MaxWeaponPoints);
        Cut(weaponPoints.ids, weaponPoints.points.Count);
        weaponPoints.ids.ForEach(static weapons => Cut(weapons.ids, MaxWeaponsPerPoint));
        foreach (var point in map.spawn.points.Concat(weaponPoints.points))
        {
            (point.x, point.y, point.z) = (0, Limit(point.y, MaxEdgeHeight), Limit(point.z, MaxEdgeDistance));
        }

        static void Cut<T>(List<T> list, int maxCount) => list.RemoveRange(Math.Min(maxCount, list.Count), Math.Max(0, list.Count - maxCount));
    }

    private static void NormalizeEdges(Serializable.Map map)
    {
        if (map.map_parkour is { } race)
        {
            var edges = Clamp(race.Edges);
            race.edgebox_left = edges.Left;
            race.edgebox_right = edges.Right;
            race.edgebox_up = edges.Up;
            race.edgebox_down = edges.Down;
        }
        if (map.map_expansion is { } expansion)
        {
            var edges = Clamp(expansion.Edges);
            expansion.SetEdgeBox(edges.Left, edges.Right, edges.Up, edges.Down);
        }
    }
}
