using System.Collections;
using System.Globalization;
using Client.Data;
using Client.Match;
using Client.Net;
using Client.Player;

namespace Client.Modes;

/// <summary>Reports the results of a race to the scripts and the server.</summary>
internal sealed class RaceResults(ParkourGameMgr race)
{
    /// <summary>Real seconds for the celebration of the race's winner.</summary>
    private const float CelebrationSeconds = 3;

    private static string MapId => GameMgr.ins?.GetCurrentCustomId() ?? "0";

    /// <summary>A coroutine that informs the scripts about the end of the race, and shows the results after the celebration.</summary>
    public IEnumerator Show()
    {
        var ranking = race.Standings.Ranking();
        var ownPlace = 1 + ranking.FindIndex(static result => PlayerRootScript.IsSelf(result.who));
        var ownResult = ownPlace > 0 ? ranking[ownPlace - 1] : null;
        var score = ownResult?.totalScore ?? 0;
        var kills = ownResult?.who.info.kill_num ?? 0;
        // If several players have no points, none of them has a rank.
        var rank = score == 0 && ranking.Count(static result => result.who != null && result.totalScore == 0) > 1 ? 0 : ownPlace;
        if (MatchSetup.CurrentMode.HasRewards)
        {
            // Unlike the rank, the season rank ignores players who have left, since they don't appear in the results.
            var seasonRank = rank == 0 ? 0 : MatchOutcome.GetRank(GameMgr.ins!, ownResult!.who.info);
            var report = MatchReports.CreateResultReport(race.playerNum, rank, seasonRank, kills, score, hasFinishedLevel: score != 0 && race.playerNum > 1);
            Base.Events.ins.FireLua("ParkourGameMgr", "ParkourCheckBattleResultReward", report.ToJsonString());
        }
        Base.Events.ins.FireLua("battle", "BATTLE_TASKS_DATA_EVENT", MatchReports.CreateTaskReport(kills, ownPlace, race.playerNum, teams: 0).ToJsonString());
        Base.Events.ins.FireLua("battle", "GAME_BATTLE_OVER");
        yield return new WaitForSecondsRealtime(CelebrationSeconds);

        ShowPanel();
        var row = 0;
        foreach (var result in ranking.Where(static result => result.who != null))
        {
            ShowRow(++row, result);
        }
        // The game's own panel reads the standings by itself; panels of other scripts receive them in events.
        Base.Events.ins.FireLua("uib", "SyncParkourRoundOverRewardBox", race.playerNum, score, ranking.Count(static result => result.totalScore == 0));
        Base.Events.ins.FireLua("battle", "_CheckFristBattle");
        if (PlayerRootScript.self is { info.gen_coin: > 0 and var coins })
        {
            Base.Events.ins.FireLua("battle", "_CheckBattleResultAd", coins, rank, ranking.Count);
        }
    }

    private static void ShowPanel()
    {
        object[] rewardArguments = MatchSetup.CurrentMode.HasRewards ? [true, MapId] : [];
        Base.Events.ins.FireLua("UI", "Show", [MatchSetup.CurrentMode.ResultPanel, 3, .. rewardArguments]);
    }

    private static void ShowRow(int row, ParkourTotalFinalData result)
    {
        var info = result.who.info;
        var isSelf = info.uuid == StaticData.uuid && info.uuid != "";
        if (isSelf && MatchSetup.CurrentMode.HasRewards)
        {
            // The server expects the score in the field "time".
            RpcClient.ins.SendRequest("battle", "parkour_result", $"uuid:{info.uuid},map_id:{MapId},time:{result.totalScore},", null);
        }
        object[] texts = [info.uuid, Text(result.totalScore), info.characterName, Text(info.team_index),
            Text(info.base_info_sex), Text(info.base_info_lv), info.base_info_name, Text(info.t1_score)];
        object[] gains = MatchSetup.CurrentMode.HasCustomRooms ? [] : [info.gen_coin, info.gen_exp, info.exp_multi];
        Base.Events.ins.FireLua("uib", "SyncGameParkourOver", [row, isSelf, .. texts, .. gains]);
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
