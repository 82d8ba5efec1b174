using Client.Multiplayer;
using Wire.Battle;

namespace Client.Match;

/// <summary>Sends a match's reports to the room on a server.</summary>
public sealed class ServerRoom : IRoom
{
    public void ReportLoaded(LoadMapInfo level) => IBattleConnection.Live.Request(new LevelLoaded(level.number));

    public void RequestLevel(LoadMapInfo request) =>
        IBattleConnection.Live.Request(new LoadLevelRequest(request.mapIndex, request.kingId, request.customsId, request.number));
}
