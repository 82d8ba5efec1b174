namespace Client.Match;

/// <summary>
/// What a match reports to the room in which it is played. The room answers with orders to <see cref="GameMgr"/>: the next level, its countdown, its start, the
/// end.
/// </summary>
public interface IRoom
{
    /// <summary>Reports that the level has been loaded, and everybody is flying into place. It can begin when all clients have reported this.</summary>
    void ReportLoaded(LoadMapInfo level);

    /// <summary>Reports that a level is decided. The room decides which one comes next, if any.</summary>
    void RequestLevel(LoadMapInfo request);
}
