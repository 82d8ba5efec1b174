/*
 * Reduces the scene table to index and kind, keeping scenes with a map or forUserMaps set.
 */
using Client.Data;
using Server;

namespace Client.App;

/// <summary>What a server has to know about the game's levels.</summary>
public static class GameLevels
{
    public static IReadOnlyList<ServerLevel> ForServer() => ForServer(ConfigLoader.ins!.GetConfig<ConfigScene>()!);

    /// <summary>
    /// forUserMaps overrides the scene's own kind, even when it has a map.
    /// </summary>
    public static IReadOnlyList<ServerLevel> ForServer(ConfigScene table) =>
        [.. table.scenes.Where(static scene => scene.map is not null || scene.forUserMaps)
            .Select(static scene => new ServerLevel(scene.index, scene.forUserMaps ? LevelKind.ForUserMaps : scene.kind))];
}
