using Client.Data;
using Client.Player;
using Server;

namespace Client.Match;

/// <summary>How everybody is counted at the end, and who has come in where.</summary>
internal static class Places
{
    public const int Won = 1;
    public const int Neither = 3;

    /// <summary>By points; who has as many shares the place. 0 for nobody.</summary>
    public static int ByScore(IEnumerable<PlayerInfo> all, PlayerInfo? info) =>
        info is null ? 0 : 1 + all.Select(static other => other.score).Where(score => score > info.score).Distinct().Count();

    /// <summary>1 for a win, 2 for a loss, 3 for neither.</summary>
    public static int OfTeam(int team, int score1, int score2) => score1 == score2 ? Neither : score1 > score2 == (team == 1) ? Won : 2;

    /// <summary>In a duel whoever hasn't died has won, even if nobody pushed the other.</summary>
    public static int KillsOf(PlayerInfo info, List<PlayerInfo> all) =>
        MatchTicket.Played.Results == ResultWords.Duel && all.Find(other => other != info) is { } rival ? rival.death_num : info.kill_num;
}
