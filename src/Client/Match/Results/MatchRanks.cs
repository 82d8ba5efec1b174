using Client.Data;
using Client.Player;
using Server;

namespace Client.Match;

/// <summary>Everybody's place at the end of a match, and what it is based on.</summary>
internal static class MatchRanks
{
    public const int Won = 1;
    public const int Draw = 3;

    /// <summary>By points; players with equal points share a place. 0 for null.</summary>
    public static int GetByScore(IEnumerable<PlayerInfo> all, PlayerInfo? info) =>
        info is null ? 0 : 1 + all.Select(static other => other.score).Where(score => score > info.score).Distinct().Count();

    /// <summary>1 for a win, 2 for a loss, 3 for neither.</summary>
    public static int GetTeamResult(int team, int score1, int score2) => score1 == score2 ? Draw : score1 > score2 == (team == 1) ? Won : 2;

    /// <summary>In a duel the survivor has won, even if they didn't cause the opponent's death: so that counts as a kill.</summary>
    public static int GetKills(PlayerInfo info, List<PlayerInfo> all) =>
        MatchSetup.CurrentMode.Results == ResultWording.Duel && all.Find(other => other != info) is { } rival ? rival.death_num : info.kill_num;
}
