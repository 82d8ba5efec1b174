using Client.Multiplayer;
using Wire.Battle;

namespace Client.Match;

/// <summary>The room on a server: this client reports, the server orders.</summary>
public sealed class ServerRoom : IRoom
{
    public void ReportLoaded(LoadMapInfo level) => IBattleConnection.Live.Request(new LevelLoaded(level.number));

    public void RequestLevel(LoadMapInfo request) =>
        IBattleConnection.Live.Request(new LoadLevelRequest(request.mapIndex, request.kingId, request.customsId, request.number));
}
