using Client.Core;
using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>The winners of a match, and the reason. If the best players are equal in all criteria, it is a tie.</summary>
public sealed class MatchOutcome
{
    /// <summary>One fighter, a team, or all tied fighters. Empty if no player has enough points to win, or if a machine boss has won the match.</summary>
    internal List<PlayerRootScript> Winners { get; private init; } = [];

    public bool isTie { get; private init; }

    /// <summary>
    /// The deciding criterion if the players' own points don't show it: the teams' points, or the tie-breaker. Otherwise empty.
    /// </summary>
    public string reason { get; private init; } = "";

    /// <summary>The text if there are no winners: after a race, or when the machine boss has won.</summary>
    private string NoWinnerText { get; init; } = "Nobody reached the finish";

    /// <summary>The text over the winners' celebration, which may follow the celebration of the last level's winner.</summary>
    public string words =>
        isTie ? Language.Translate("It's a tie!")
        : Winners.Count > 0 ? VictoryCelebration.GetText(Winners, ofMatch: true)
        : Language.Translate(NoWinnerText);

    /// <summary>The player's rank in the match. Equal players share a rank, and so do teammates.</summary>
    internal static int GetRank(GameMgr match, PlayerInfo info) => 1 + match.Ranking.Count(other => GetScore(match, info).IsLessThan(GetScore(match, other)));

    internal static MatchOutcome Determine(GameMgr match)
    {
        // A machine boss that wins at the end of a match wins only the last level, not those that players have won before.
        if (match.Rules.HasMachineBossWon && !match.Players.Infos.Exists(static info => info.king_ids_num_total > 0))
        {
            return new MatchOutcome { NoWinnerText = "The boss wins" };
        }
        if (MatchSetup.CurrentMode.HasTeams)
        {
            var winners = match.Players.All.FindAll(fighter =>
                fighter != null && (match.team1Score == match.team2Score
                    || MatchRanks.GetTeamResult(fighter.GetTeamId(), match.team1Score, match.team2Score) == MatchRanks.Won));
            return new MatchOutcome
            {
                Winners = winners,
                isTie = match.team1Score == match.team2Score,
                reason = $"{Math.Max(match.team1Score, match.team2Score)} : {Math.Min(match.team1Score, match.team2Score)}",
            };
        }
        var scores = match.Ranking.Select(info => (info.controller, Score: match.Rules.GetScore(info))).ToList();
        if (scores.Count == 0 || scores[0].Score.Points < match.Rules.MinPointsToWin)
        {
            return new MatchOutcome();
        }
        var first = scores[0].Score;
        var tied = scores.FindAll(entry => entry.Score == first);
        return new MatchOutcome
        {
            Winners = tied.ConvertAll(static entry => entry.controller),
            isTie = tied.Count > 1,
            reason = tied.Count == 1 && scores.Count > 1 && scores[1].Score.Points == first.Points ? Language.Translate(match.Rules.TieBreakText) : "",
        };
    }

    internal static RankingScore GetScore(GameMgr match, PlayerInfo info)
    {
        if (!MatchSetup.CurrentMode.HasTeams)
        {
            return match.Rules.GetScore(info);
        }
        return new(info.controller.GetTeamId() == 1 ? match.team1Score : match.team2Score);
    }
}
