using Server;

namespace Client.Data;

/// <summary>Provides the game's levels, also for the server.</summary>
public static class GameLevels
{
    /// <summary>Of the modes in the menu, the first in which a level is played. Level 0 stands for any ordinary level.</summary>
    public static GameMode GetMode(int level)
    {
        var kind = ReadSceneTable().scenes.Find(scene => scene.index == level)?.kind;
        return GameModes.Offered.FirstOrDefault(mode => mode.LevelKind == kind) ?? GameModes.LastStanding;
    }

    /// <summary>The numbers of the game's own levels, in ascending order.</summary>
    public static int[] GetLevelNumbers() => [.. GetLevelScenes().Select(static scene => scene.index).Order()];

    public static SceneInfo[] GetLevelScenes() => [.. ReadSceneTable().Levels];

    /// <summary>The levels in which a mode is played, those with a boss first.</summary>
    public static int[] GetLevels(GameMode mode) =>
        [.. GetServerLevels(ReadSceneTable()).Where(mode.IsPlayedIn).OrderByDescending(static level => level.HasBoss).Select(static level => level.Index)];

    /// <summary>Whether a level has a boss. Such a level is the last one of a match.</summary>
    public static bool HasBoss(int level) => GetServerLevels().Any(known => known.Index == level && known.HasBoss);

    public static IReadOnlyList<ServerLevel> GetServerLevels() => GetServerLevels(ConfigLoader.ins!.GetConfig<ConfigScene>()!);

    public static IReadOnlyList<ServerLevel> GetServerLevels(ConfigScene table) =>
        [.. table.scenes.Where(static scene => scene.map is not null || scene.forUserMaps)
            .Select(static scene => new ServerLevel(scene.index, scene.forUserMaps ? LevelKind.ForUserMaps : scene.kind))];

    /// <summary>Reads the table without the loaders: the command line needs it before these exist.</summary>
    private static ConfigScene ReadSceneTable()
    {
        var table = new ConfigScene();
        TextRecord.Read("Config/ConfigScene.asset", table);
        return table;
    }
}
