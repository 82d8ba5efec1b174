namespace Server;

/// <summary>The levels of a match, and when it ends.</summary>
/// <param name="Time">Zero when only the levels count.</param>
/// <param name="MostLevels">0 when only the time counts.</param>
/// <param name="Boss">The level that comes after the others.</param>
internal sealed record MatchSettings(
    GameMode Mode, LevelRotation Levels, TimeSpan Time, int MostLevels = 0, (ChosenLevel Level, BossLevelKind Kind)? Boss = null)
{
    /// <summary>Null when the game has no level for it.</summary>
    /// <param name="before">The levels that the players have played recently.</param>
    public static MatchSettings? Of(RoomSettings settings, IReadOnlyList<ServerLevel> all, IEnumerable<ChosenLevel> before)
    {
        if (GameModes.Of(settings.Mode) is not { } mode)
        {
            return null;
        }
        ChosenLevel[] levels = [.. settings.Levels is { Count: > 0 } wanted
            ? wanted.Select(static index => new ChosenLevel(index))
            : all.Where(level => level.Kind == mode.Levels).Select(static level => new ChosenLevel(level.Index))];
        var bossLevel = settings.Boss switch
        {
            BossLevelKind.Player when settings.Seats.Count > 1 => Find(LevelKind.PlayerBoss),
            BossLevelKind.Machine => Find(LevelKind.MachineBoss),
            _ => null,
        };
        var rotation = new LevelRotation(
            levels, settings.Levels is null, before.Concat(settings.Before.Select(static index => new ChosenLevel(index))), settings.Random);
        return levels.Length == 0
            ? null
            : new(mode, rotation, settings.MatchTime, settings.MostLevels, bossLevel is null ? null : (new ChosenLevel(bossLevel.Index), settings.Boss));

        ServerLevel? Find(LevelKind kind) => all.FirstOrDefault(level => level.Kind == kind);
    }
}
