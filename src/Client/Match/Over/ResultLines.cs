/*
 * Sends the results of a match to the scripts as events. Tell goes through the players from best
 * to worst, and Line picks the event and values that fit the mode. The local player's own turn
 * also stores their rank and may post news for friends. In team matches the two team scores follow
 * after all the players, and the data for the reward box comes last.
 */
using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>Tells the scripts how everybody has done, each way to play in its own words.</summary>
internal static class ResultLines
{
    private const int Won = 1;
    private const int HasKilled = 2;

    public static void Tell(GameMgr match)
    {
        var all = match.Players.Infos;
        var place = 0;
        // The rules' own ranking goes first; without one, the players are sorted here. Places just
        // count up, so two players with equal scores still get different ones, such as 2 and 3.
        foreach (var who in match.Rules.Ranking ?? all.OrderDescending(PlayerInfo.CompareScoreDeathUUID))
        {
            place++;
            // The pattern doesn't match null, so a player without a line is skipped but still uses
            // up a place.
            if (Line(match, all, who, place) is var (name, values))
            {
                Fire("uib", name, values);
            }
            if (who.IsSelf && GameMgr.mode is not (BattleMode.T1PK or BattleMode.T1WildMelee))
            {
                StaticData.myRank = place;
                TellFriends(match, who, place);
            }
        }
        if (GameMgr.mode == BattleMode.Team2V2)
        {
            Fire("uib", "SyncTeamRoundOverFinish", match.team1Score, match.team2Score);
        }
        TellReward(match, all);
    }

    /// <summary>
    /// Scripts get the values by position, so their order and number must stay as they are for each
    /// event. In a T1PK match of two, a player's kills are the other's deaths: if the rival died 3
    /// times, 3 is sent even if kill_num is 2. T1WildMelee only reports the local player, with a
    /// fixed 1 in front and the real place near the end.
    /// </summary>
    private static (string Name, object?[] Values)? Line(GameMgr match, List<PlayerInfo> all, PlayerInfo who, int place)
    {
        var isOwn = PlayerRootScript.self?.IsSameTeam(who.controller) == true;
        return GameMgr.mode switch
        {
            BattleMode.RandomJoinOrCreate or BattleMode.Team1 => ("SyncGameRoundOver",
            [
                place, who.uuid, who.base_info_head_type, who.base_info_sex, who.base_info_lv, who.characterName, who.base_info_name, who.score,
                who.gen_coin, who.gen_exp, who.t1_score, who.t1_score_gen, who.exp_multi, who.pass_score_gen_now, who.battle_box_coin_gen, who.multi,
                who.coin_extra.ToString(CultureInfo.InvariantCulture),
            ]),
            BattleMode.CreateOrJoinRoom => ("SyncGameRoundOverNameOne",
            [
                place, who.uuid, who.base_info_head_type, who.base_info_sex, who.base_info_lv, who.base_info_name, who.kill_num,
                who.king_ids_num_total, who.score, who.exp_multi, who.t1_score,
            ]),
            BattleMode.Team2V2 => ("SyncTeamRoundOver",
            [
                place, who.uuid, isOwn, who.controller.GetTeamId(), who.base_info_head_type, who.base_info_sex, who.t1_score, who.characterName,
                who.base_info_name, who.score, who.gen_coin, who.gen_exp, who.pass_score_gen_now, who.battle_box_coin_gen, who.multi, who.t1_score,
            ]),
            BattleMode.T1PK => ("SyncMeleePKRoundOver",
            [
                place, who.uuid, who.base_info_head_type, who.base_info_sex, who.base_info_lv, who.base_info_name, who.gen_coin, who.gen_exp,
                all.Count == 2 ? all.Find(other => other != who)!.death_num : who.kill_num, who.exp_multi, who.t1_score,
            ]),
            BattleMode.T1WildMelee when who.IsSelf => ("SyncGameRoundOver",
            [
                1, who.uuid, who.base_info_head_type, who.base_info_sex, who.base_info_lv, who.characterName, who.base_info_name, who.score,
                who.gen_coin, who.gen_exp, who.t1_score, who.t1_score_gen, who.kill_num, who.death_num, match.Rules.OwnPlace ?? 1, who.exp_multi,
            ]),
            _ => null,
        };
    }

    /// <summary>
    /// A win hides the kills; whoever has neither won nor killed posts nothing.
    /// </summary>
    private static void TellFriends(GameMgr match, PlayerInfo own, int place)
    {
        if (HasWon(match, own, place))
        {
            Fire("ui", "Social_ReleaseDynamic", Won);
        }
        else if (own.kill_num > 0)
        {
            Fire("ui", "Social_ReleaseDynamic", HasKilled, own.kill_num);
        }
    }

    private static void TellReward(GameMgr match, List<PlayerInfo> all)
    {
        if (GameMgr.mode is BattleMode.CreateOrJoinRoom or BattleMode.Guide)
        {
            return;
        }
        var (own, zero) = (all.Find(static who => who.IsSelf), all.Count(static who => who.score == 0));
        var first = match.FirstLevel;
        if (GameMgr.mode == BattleMode.Team2V2)
        {
            // The place of 0 has no effect, since HasWon goes by the team scores in this mode.
            Fire("uib", "SyncTeamRoundOverRewardBox", first.IsOver, first.Teams, own is not null && HasWon(match, own, 0), own?.score ?? 0, zero);
        }
        else
        {
            Fire("uib", "SyncGameRoundOverRewardBox", first.IsOver, first.Players, own is { has_kill_boss: true }, own?.score ?? 0, zero);
        }
    }

    /// <summary>
    /// With team scores of 3 and 5, team 2 has won; at 4 to 4 neither team has.
    /// </summary>
    private static bool HasWon(GameMgr match, PlayerInfo own, int place) =>
        GameMgr.mode == BattleMode.Team2V2 ? Places.OfTeam(own.controller.GetTeamId(), match.team1Score, match.team2Score) == Won : place == 1;

    private static void Fire(string ns, string name, params object?[] values) => IScriptHost.Live?.EventsFire(ns, name, values);
}
