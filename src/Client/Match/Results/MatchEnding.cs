using System.Collections;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Client.Sdk;

namespace Client.Match;

/// <summary>Ends a match: freezes the level, sends the final statistics, and shows the results a moment later.</summary>
internal sealed class MatchEnding(GameMgr match)
{
    /// <summary>Real seconds within which the host's statistics should arrive.</summary>
    private const float HostResultTimeout = 2;

    /// <summary>The minimum of real seconds to wait for the reward.</summary>
    private const float MinWaitForReward = 1;

    /// <summary>Real seconds for which the winner of the last level is announced, before the winners of the match are celebrated.</summary>
    private const float LevelWinnerDuration = 2;

    /// <summary>Further real seconds to wait for the reward, in modes whose results need it.</summary>
    private const float MaxExtraWaitForReward = 10;

    /// <summary>The results of all players, the best first; members of a team stand together.</summary>
    public List<MatchStanding> Standings
    {
        get
        {
            var (all, outcome) = (match.Players.Infos, MatchOutcome.Determine(match));
            var ranking = MatchSetup.CurrentMode.HasTeams
                ? match.Ranking.OrderBy(info => MatchOutcome.GetRank(match, info)).ThenBy(static info => info.controller.GetTeamId()) : match.Ranking;
            return [.. ranking.Select((info, i) => CreateStanding(info, i + 1, all, outcome))];
        }
    }

    /// <summary>Ends the match: from now on deaths no longer count. The winner of the last level still gets the crown.</summary>
    public void Start()
    {
        if (BattleServer.ins is { } server)
        {
            server.DoNotShowNetError = true;
        }
        if (match.has_run_game_round_over)
        {
            return;
        }
        match.Kills.EndLevelIfOver();
        match.Rules.OnMatchEnding();
        match.has_run_game_round_over = true;
        var resultsCoroutine = match.Rules.GetResultsCoroutine();
        if (resultsCoroutine is null)
        {
            Base.Events.ins.FireLua("battle", "GAME_BATTLE_OVER");
        }
        Base.Events.ins.Fire("battle", "BattleOver", false);
        match.Rules.OnMatchEnded();
        match.Clock.RemoveLargeClock();
        match.BlackHoles.Close();
        // Voice messages mute everything else, and the cheers should be heard.
        Object.Destroy(VoiceMgr.ins);
        if (match.Levels.LevelWithPendingCrown is { } decided)
        {
            match.Players.Crown(decided.kingId);
        }
        if (IBattleConnection.Live.IsHost)
        {
            MatchSnapshot.Send(match);
            match.Reports.ReportResult();
            match.Reports.ReportDailyTasks();
        }
        match.Players.Freeze();
        match.topSceneLevelInfo?.StopParts();
        FinalMoment.Show(match);
        var winners = MatchOutcome.Determine(match).Winners;
        var hasCelebration = !match.Rules.HasMachineBossWon || winners.Count > 0;
        // A race's results follow after a fixed time, so its celebration begins at once.
        var wait = resultsCoroutine is null && hasCelebration && !VictoryCelebration.IsCelebrating(winners)
            ? Math.Max(0, LevelWinnerDuration - match.Banner.TextAge) : 0;
        if (hasCelebration)
        {
            match.StartCoroutine(CelebrateWinners(wait));
        }
        match.StartCoroutine(resultsCoroutine ?? ReportAndShowResults());
        match.mapStatistic?.Finish(match);
        StaticData.ClearAIData();
    }

    private MatchStanding CreateStanding(PlayerInfo info, int position, List<PlayerInfo> all, MatchOutcome outcome) => new()
    {
        place = MatchSetup.CurrentMode.HasTeams || outcome.isTie && outcome.Winners.Contains(info.controller) ? MatchOutcome.GetRank(match, info) : position,
        uuid = info.uuid,
        name = info.base_info_name,
        score = match.Rules.GetScore(info).Points,
        kills = MatchRanks.GetKills(info, all),
        crownPoints = info.king_ids_num_total * match.Score.PointsForLevel,
        killPoints = info.kill_num * match.Score.PointsForKill,
        color = info.myColor,
        isSelf = info.IsSelf,
        hasWon = !outcome.isTie && outcome.Winners.Contains(info.controller),
        coins = info.gen_coin,
        experience = info.gen_exp,
        season = info.t1_score_gen,
    };

    /// <param name="wait">Seconds for which the winner of the last level stays in view.</param>
    private IEnumerator CelebrateWinners(float wait)
    {
        if (wait > 0)
        {
            CloseUp.ins?.StayIfActive();
            yield return new WaitForSecondsRealtime(wait);
        }
        VictoryCelebration.CelebrateMatch(match);
    }

    private IEnumerator ReportAndShowResults()
    {
        yield return new WaitForSecondsRealtime(HostResultTimeout);
        // If the host's statistics haven't arrived, the local player keeps the points earned so far.
        match.Reports.ReportResult();
        match.Reports.CloseDailyTasks();
        yield return new WaitForSecondsRealtime(MinWaitForReward);
        for (var waited = 0f; match.Rules.IsWaitingForReward && waited < MaxExtraWaitForReward; waited += Time.unscaledDeltaTime)
        {
            yield return null;
        }
        if (!MatchSetup.CurrentMode.HasCustomRooms)
        {
            Base.Events.ins.FireLua("battle", "_CheckFristBattle");
        }
        if (PlayerRootScript.self is { info: { gen_coin: > 0 } own } && match.Reports.Rank is > 0 and var rank)
        {
            Base.Events.ins.FireLua("battle", "_CheckBattleResultAd", own.gen_coin, rank, match.Reports.PlayerNum);
        }
        if (MatchSetup.CurrentMode.ResultPanel is not "" and var panel)
        {
            object[] panelArguments = MatchSetup.CurrentMode.HasCustomRooms ? [false] : [];
            Base.Events.ins.FireLua("UI", "Show", [panel, 3, .. panelArguments]);
        }
        ResultEvents.Send(match);
        if (MatchSetup.CurrentMode.ReportsSeasonData)
        {
            IScriptHost.Live?.CallGlobalFunction("BATTLE_GAME_PLAYER_OVER_BATTLE_SEASON_CHECK");
        }
        IScriptHost.Live?.CallGlobalFunction("GOTO_BATTLE_END_SCENE_AND_POP_DLG", MatchSetup.CurrentMode.Mode.ToString());
    }
}
