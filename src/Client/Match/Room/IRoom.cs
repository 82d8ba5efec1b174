namespace Client.Match;

/// <summary>
/// Receives a match's reports for the room in which it is played. The room replies with commands to <see cref="GameMgr"/>: the next level, its countdown, its
/// start, the end.
/// </summary>
public interface IRoom
{
    /// <summary>Reports that the level has been loaded. Before it starts, the room waits a while for the reports of all clients.</summary>
    void ReportLoaded(LoadMapInfo level);

    /// <summary>Requests the first level, the next one, or another one in place of a damaged one. The room chooses it, or ends the match.</summary>
    void RequestLevel(LoadMapInfo request);
}
