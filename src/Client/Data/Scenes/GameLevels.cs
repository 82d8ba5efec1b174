using Server;

namespace Client.Data;

/// <summary>What a server has to know about the game's levels.</summary>
public static class GameLevels
{
    /// <summary>How a level is played; 0 stands for any ordinary one.</summary>
    public static BattleEntryMode ModeOf(int level) => KindOf(level) switch
    {
        LevelKind.Race => BattleEntryMode.T1Parkour,
        LevelKind.Brawl => BattleEntryMode.T1WildMelee,
        LevelKind.Duel => BattleEntryMode.T1MeleePK,
        _ => BattleEntryMode.T1Melee,
    };

    /// <summary>Whoever wins a level with a boss has won the match.</summary>
    public static bool HasBoss(int level) =>
        ForServer().Any(known => known.Index == level && known.Kind is LevelKind.PlayerBoss or LevelKind.MachineBoss);

    public static IReadOnlyList<ServerLevel> ForServer() => ForServer(ConfigLoader.ins!.GetConfig<ConfigScene>()!);

    public static IReadOnlyList<ServerLevel> ForServer(ConfigScene table) =>
        [.. table.scenes.Where(static scene => scene.map is not null || scene.forUserMaps)
            .Select(static scene => new ServerLevel(scene.index, scene.forUserMaps ? LevelKind.ForUserMaps : scene.kind))];

    /// <summary>From the file: the command line asks before anything is loaded.</summary>
    private static LevelKind? KindOf(int level)
    {
        var table = new ConfigScene();
        TextRecord.Read("Config/ConfigScene.asset", table);
        return table.scenes.Find(scene => scene.index == level)?.kind;
    }
}
