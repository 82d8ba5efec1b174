/*
 * Turns the final ranking into script events. Send goes through the ranked players, lets
 * CreateEvent build the values that fit the mode's result format, and posts the local player's
 * success to friends. The team scores and the reward data follow once all players have been sent.
 * Scripts receive the values by position, so their order within each event must be kept.
 */
using System.Globalization;
using Client.Data;
using Client.Player;
using Server;

namespace Client.Match;

/// <summary>Sends the scripts the players' results. The mode determines the event and its values. All events but posts to friends are in group "uib".</summary>
internal static class ResultEvents
{
    // The kinds of posts that the scripts publish for the player's friends. Modes with lives (hearts) have none.
    private const int VictoryPost = 1;
    private const int KillsPost = 2;

    public static void Send(GameMgr match)
    {
        var all = match.Players.Infos;
        // The rank is the position in the ranking, from 1 on, so equal players get different ranks
        // here. It is attached before a duel's order is reversed: the loser is sent first, but
        // still with rank 2.
        var ranks = match.Ranking.Select(static (info, i) => (info, i + 1));
        // Scripts expect the loser of a duel first.
        foreach (var (info, rank) in MatchSetup.CurrentMode.IsDuel ? ranks.Reverse() : ranks)
        {
            // The "or" belongs to the pattern, so the check for the local player applies to both
            // kinds of modes.
            if (info.IsSelf && MatchSetup.CurrentMode is { HasTeams: true } or { ReportsSeasonData: true })
            {
                StaticData.myRank = rank;
            }
            // A null event doesn't match this pattern, so nothing is sent for that player.
            if (CreateEvent(match, all, info, rank) is var (name, values))
            {
                Fire("uib", name, values);
            }
            if (info.IsSelf && MatchSetup.CurrentMode.Hearts == 0)
            {
                PostToFriends(match, info, rank);
            }
        }
        if (MatchSetup.CurrentMode.HasTeams)
        {
            Fire("uib", "SyncTeamRoundOverFinish", match.team1Score, match.team2Score);
        }
        SendReward(match, all);
    }

    /// <summary>
    /// Returns null for formats without an event, and in a brawl for everyone but the local player.
    /// Season and brawl share an event name and their first twelve values, but differ after that. A
    /// brawl always sends 1 as the first value; the rank from the rules comes third from the end of
    /// its values, before the experience multiplier.
    /// </summary>
    private static (string Name, object?[] Values)? CreateEvent(GameMgr match, List<PlayerInfo> all, PlayerInfo info, int rank)
    {
        // False if there is no local fighter.
        var isOwnTeam = match.Players.LocalFighter?.IsSameTeam(info.controller) == true;
        return MatchSetup.CurrentMode.ResultFormat switch
        {
            ResultFormat.Season => ("SyncGameRoundOver",
            [
                rank, info.uuid, info.base_info_head_type, info.base_info_sex, info.base_info_lv, info.characterName, info.base_info_name, info.score,
                info.gen_coin, info.gen_exp, info.t1_score, info.t1_score_gen, info.exp_multi, info.pass_score_gen_now, info.battle_box_coin_gen, info.multi,
                info.coin_extra.ToString(CultureInfo.InvariantCulture),
            ]),
            ResultFormat.Room => ("SyncGameRoundOverNameOne",
            [
                rank, info.uuid, info.base_info_head_type, info.base_info_sex, info.base_info_lv, info.base_info_name, info.kill_num,
                info.king_ids_num_total, info.score, info.exp_multi, info.t1_score,
            ]),
            ResultFormat.Teams => ("SyncTeamRoundOver",
            [
                rank, info.uuid, isOwnTeam, info.controller.GetTeamId(), info.base_info_head_type, info.base_info_sex, info.t1_score, info.characterName,
                info.base_info_name, info.score, info.gen_coin, info.gen_exp, info.pass_score_gen_now, info.battle_box_coin_gen, info.multi, info.t1_score,
            ]),
            ResultFormat.Duel => ("SyncMeleePKRoundOver",
            [
                rank, info.uuid, info.base_info_head_type, info.base_info_sex, info.base_info_lv, info.base_info_name, info.gen_coin, info.gen_exp,
                MatchRanks.GetKills(info, all), info.exp_multi, info.t1_score,
            ]),
            ResultFormat.Brawl when info.IsSelf => ("SyncGameRoundOver",
            [
                1, info.uuid, info.base_info_head_type, info.base_info_sex, info.base_info_lv, info.characterName, info.base_info_name, info.score,
                info.gen_coin, info.gen_exp, info.t1_score, info.t1_score_gen, info.kill_num, info.death_num, match.Rules.OwnRank ?? 1, info.exp_multi,
            ]),
            _ => null,
        };
    }

    /// <summary>
    /// A victory takes precedence: a winner with 5 kills posts only the victory, a loser with 5
    /// kills posts the kills, and a loser without kills posts nothing.
    /// </summary>
    private static void PostToFriends(GameMgr match, PlayerInfo own, int rank)
    {
        if (HasWon(match, own, rank))
        {
            Fire("ui", "Social_ReleaseDynamic", VictoryPost);
        }
        else if (own.kill_num > 0)
        {
            Fire("ui", "Social_ReleaseDynamic", KillsPost, own.kill_num);
        }
    }

    private static void SendReward(GameMgr match, List<PlayerInfo> all)
    {
        if (!MatchSetup.CurrentMode.HasRewards)
        {
            return;
        }
        // The local player may be missing from the list; the events then carry false and a score
        // of 0.
        var (own, scorelessPlayers) = (all.Find(static info => info.IsSelf), all.Count(static info => info.score == 0));
        var firstLevel = match.FirstLevelStats;
        if (MatchSetup.CurrentMode.HasTeams)
        {
            // The rank of 0 is only a filler, since HasWon ignores it in team modes.
            Fire("uib", "SyncTeamRoundOverRewardBox", firstLevel.IsFirstLevelOver, firstLevel.TeamCount, own is not null && HasWon(match, own, rank: 0),
                own?.score ?? 0,
                scorelessPlayers);
        }
        else
        {
            Fire("uib", "SyncGameRoundOverRewardBox", firstLevel.IsFirstLevelOver, firstLevel.PlayerCount, own is { has_kill_boss: true }, own?.score ?? 0,
                scorelessPlayers);
        }
    }

    /// <summary>
    /// Teams are compared by score, so a draw such as 2 : 2 is no win for either. Without teams
    /// only the first in the ranking has won, even if others have equal points.
    /// </summary>
    private static bool HasWon(GameMgr match, PlayerInfo own, int rank) =>
        MatchSetup.CurrentMode.HasTeams ? MatchRanks.GetTeamResult(own.controller.GetTeamId(), match.team1Score, match.team2Score) == MatchRanks.Won
            : rank == 1;

    private static void Fire(string group, string name, params object?[] values) => Base.Events.ins.FireLua(group, name, values);
}
