using Server;

namespace Client.Data;

/// <summary>What a server has to know about the game's levels.</summary>
public static class GameLevels
{
    /// <summary>How a level is played; 0 stands for any ordinary one.</summary>
    public static GameMode GetMode(int level)
    {
        var kind = ReadSceneTable().scenes.Find(scene => scene.index == level)?.kind;
        return GameModes.Offered.FirstOrDefault(mode => mode.Levels == kind) ?? GameModes.LastStanding;
    }

    /// <summary>The numbers of all levels that can be played.</summary>
    public static int[] All() => [.. Scenes().Select(static scene => scene.index).Order()];

    public static SceneInfo[] Scenes() => [.. ReadSceneTable().Levels];

    /// <summary>The levels in which a mode is played, those with a boss first.</summary>
    public static int[] GetLevels(GameMode mode) =>
        [.. GetServerLevels(ReadSceneTable()).Where(mode.IsPlayedIn).OrderByDescending(static level => level.HasBoss).Select(static level => level.Index)];

    /// <summary>Whoever wins a level with a boss has won the match.</summary>
    public static bool HasBoss(int level) => GetServerLevels().Any(known => known.Index == level && known.HasBoss);

    public static IReadOnlyList<ServerLevel> GetServerLevels() => GetServerLevels(ConfigLoader.ins!.GetConfig<ConfigScene>()!);

    public static IReadOnlyList<ServerLevel> GetServerLevels(ConfigScene table) =>
        [.. table.scenes.Where(static scene => scene.map is not null || scene.forUserMaps)
            .Select(static scene => new ServerLevel(scene.index, scene.forUserMaps ? LevelKind.ForUserMaps : scene.kind))];

    /// <summary>Reads the table without the loaders: the command line and the scripts ask before these exist.</summary>
    private static ConfigScene ReadSceneTable()
    {
        var table = new ConfigScene();
        TextRecord.Read("Config/ConfigScene.asset", table);
        return table;
    }
}
