using Client.Multiplayer;
using Wire.Battle;

namespace Client.Match;

/// <summary>The room on a server: this client reports, the server orders.</summary>
public sealed class ServerRoom : IRoom
{
    public void ReportLoaded(LoadMapInfo level) => IBattleConnection.Live.Ask(new LevelLoaded(level.number));

    public void RequestLevel(LoadMapInfo wish) => IBattleConnection.Live.Ask(new LoadLevelRequest(wish.mapIndex, wish.kingId, wish.customsId, wish.number));
}
