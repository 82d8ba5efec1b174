namespace Server;

/// <summary>The levels of a match, and when it ends.</summary>
/// <param name="Time">Zero when only the levels count.</param>
/// <param name="MostLevels">0 when only the time counts.</param>
/// <param name="Boss">The level that comes after the others.</param>
internal sealed record MatchPlan(GameMode Mode, LevelOrder Levels, TimeSpan Time, int MostLevels = 0, (LevelPick Level, BossLevelKind Kind)? Boss = null)
{
    /// <summary>Null when the game has no level for it.</summary>
    /// <param name="before">The levels that the players have had lately.</param>
    public static MatchPlan? Of(RoomPlan plan, IReadOnlyList<ServerLevel> all, IEnumerable<LevelPick> before)
    {
        if (GameModes.Of(plan.Mode) is not { } mode)
        {
            return null;
        }
        LevelPick[] levels = [.. plan.Levels is { Count: > 0 } wanted
            ? wanted.Select(static index => new LevelPick(index))
            : all.Where(level => level.Kind == mode.Levels).Select(static level => new LevelPick(level.Index))];
        var bossLevel = plan.Boss switch
        {
            BossLevelKind.Player when plan.Seats.Count > 1 => Find(LevelKind.PlayerBoss),
            BossLevelKind.Machine => Find(LevelKind.MachineBoss),
            _ => null,
        };
        var order = new LevelOrder(levels, plan.Levels is null, before.Concat(plan.Before.Select(static index => new LevelPick(index))), plan.Random);
        return levels.Length == 0
            ? null
            : new(mode, order, plan.MatchTime, plan.MostLevels, bossLevel is null ? null : (new LevelPick(bossLevel.Index), plan.Boss));

        ServerLevel? Find(LevelKind kind) => all.FirstOrDefault(level => level.Kind == kind);
    }
}
