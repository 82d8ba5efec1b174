namespace Server;

/// <summary>The levels of a match, and when it ends.</summary>
/// <param name="TimeLimit">Zero if only the number of levels is limited.</param>
/// <param name="MaxLevels">0 if only the time is limited.</param>
/// <param name="Boss">The level that comes after the others.</param>
internal sealed record LevelPlan(
    GameMode Mode, LevelRotation Levels, TimeSpan TimeLimit, int MaxLevels = 0, (ChosenLevel Level, BossLevelKind Kind)? Boss = null)
{
    /// <summary>Null when the mode is unknown, or the game has no level for it.</summary>
    /// <param name="recentLevels">The levels that the players have played recently on this server.</param>
    public static LevelPlan? Create(RoomReservation reservation, IReadOnlyList<ServerLevel> all, IEnumerable<ChosenLevel> recentLevels)
    {
        if (GameModes.Find(reservation.Mode) is not { } mode)
        {
            return null;
        }
        ChosenLevel[] levels = [.. reservation.Levels is { Count: > 0 } requested
            ? requested.Select(static index => new ChosenLevel(index))
            : all.Where(level => level.Kind == mode.LevelKind).Select(static level => new ChosenLevel(level.Index))];
        var bossLevel = reservation.Boss switch
        {
            BossLevelKind.Player when reservation.Seats.Count > 1 => Find(LevelKind.PlayerBoss),
            BossLevelKind.Machine => Find(LevelKind.MachineBoss),
            _ => null,
        };
        // Levels that the reservation lists keep their order; all others are shuffled.
        var rotation = new LevelRotation(
            levels, reservation.Levels is null, recentLevels.Concat(reservation.RecentLevels.Select(static index => new ChosenLevel(index))),
            reservation.Random);
        return levels.Length == 0
            ? null
            : new(mode, rotation, reservation.TimeLimit, reservation.MaxLevels, bossLevel is null ? null
                : (new ChosenLevel(bossLevel.Index), reservation.Boss));

        ServerLevel? Find(LevelKind kind) => all.FirstOrDefault(level => level.Kind == kind);
    }
}
