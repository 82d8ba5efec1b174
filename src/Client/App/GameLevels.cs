using Client.Data;
using Server;

namespace Client.App;

/// <summary>What a server has to know about the game's levels.</summary>
public static class GameLevels
{
    public static IReadOnlyList<ServerLevel> ForServer() =>
        [.. ConfigLoader.ins!.GetConfig<ConfigScene>()!.Levels.Select(static level => new ServerLevel(level.index, level.kind))];
}
