namespace Client.Match;

/// <summary>
/// What a match tells the room that it is played in. The room answers with orders to <see cref="GameMgr"/>: the next level, its countdown,
/// its start, the end.
/// </summary>
public interface IRoom
{
    /// <summary>The level is built here and everybody is flying into place. When all machines say so, it can begin.</summary>
    void ReportLoaded(LoadMapInfo level);

    /// <summary>A level is decided. Which one comes next, or none, is the room's affair.</summary>
    void RequestLevel(LoadMapInfo wish);
}
