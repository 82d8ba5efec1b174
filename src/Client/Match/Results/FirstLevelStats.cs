using Client.Data;

namespace Client.Match;

/// <summary>The players at the end of the first level. Rewards depend on their number, so that players who leave later don't reduce the rewards.</summary>
internal sealed class FirstLevelStats(GameMgr match)
{
    public bool IsFirstLevelOver { get; private set; }

    public int PlayerCount { get; private set; } = 1;

    public int TeamCount { get; private set; } = 1;

    /// <summary>The average season points of the other players.</summary>
    public int AverageSeasonScore { get; private set; } = StaticData.battle_season_t1_score;

    /// <summary>Called when the room has sent a level. If it follows the first one, this counts the players.</summary>
    public void CountPlayersAfterFirstLevel()
    {
        // The time counts from the start of the first level. Until then, this level is the first one, or replaces one that couldn't be loaded.
        if (IsFirstLevelOver || !match.GameHasStartForMap && match.Clock.Elapsed == 0)
        {
            return;
        }
        IsFirstLevelOver = true;
        var all = match.Players.Infos;
        (PlayerCount, TeamCount) = (all.Count, all.Select(static info => info.controller.GetTeamId()).Where(static team => team > 0).Distinct().Count());
        var others = all.Where(static info => !info.IsSelf).ToArray();
        if (others.Length > 0)
        {
            AverageSeasonScore = (int)others.Average(static info => info.t1_score);
        }
    }
}
