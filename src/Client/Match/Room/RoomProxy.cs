using Client.Multiplayer;
using Wire.Battle;

namespace Client.Match;

/// <summary>Sends the client's reports and requests to the match's room on the server.</summary>
public sealed class RoomProxy : IRoom
{
    public void ReportLoaded(LoadMapInfo level) => IBattleConnection.Live.Request(new LevelLoaded(level.number));

    public void RequestLevel(LoadMapInfo request) =>
        IBattleConnection.Live.Request(new LoadLevelRequest(request.mapIndex, request.kingId, CustomMapId: request.customsId, request.number));
}
