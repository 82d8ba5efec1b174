using Client.Data;
using Client.Player;
using Server;

namespace Client.Match;

/// <summary>Calculates ranks and results at the end of a match.</summary>
internal static class MatchRanks
{
    public const int Won = 1;
    public const int Draw = 3;

    /// <summary>The rank by points; players with equal points share a rank. 0 for null.</summary>
    public static int GetByScore(IEnumerable<PlayerInfo> all, PlayerInfo? info) =>
        info is null ? 0 : 1 + all.Select(static other => other.score).Where(score => score > info.score).Distinct().Count();

    /// <summary>The result of a team: 1 for a win, 2 for a loss, 3 for a draw.</summary>
    public static int GetTeamResult(int team, int score1, int score2)
    {
        if (score1 == score2)
        {
            return Draw;
        }
        var hasFirstTeamWon = score1 > score2;
        return hasFirstTeamWon == (team == 1) ? Won : 2;
    }

    /// <summary>The kills of a player; in a duel, the lives that the opponent has lost, even if the player didn't cause that.</summary>
    public static int GetKills(PlayerInfo info, List<PlayerInfo> all) =>
        MatchSetup.CurrentMode.ResultFormat == ResultFormat.Duel && all.Find(other => other != info) is { } rival ? rival.death_num : info.kill_num;
}
