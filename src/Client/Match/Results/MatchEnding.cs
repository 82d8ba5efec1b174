using System.Collections;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Client.Sdk;

namespace Client.Match;

/// <summary>The end of a match: everything stops, the last numbers are sent, and a moment later everybody sees their result.</summary>
internal sealed class MatchEnding(GameMgr match)
{
    /// <summary>Real seconds in which the host's numbers should have arrived.</summary>
    private const float TimeToHear = 2;

    /// <summary>Real seconds until a reward has arrived.</summary>
    private const float TimeToReward = 1;

    /// <summary>Real seconds for which the winner of the last level is announced, before somebody else is cheered for the match.</summary>
    private const float TimeForLevel = 2;

    /// <summary>Real seconds after which the server won't answer any more.</summary>
    private const float LongestWait = 10;

    /// <summary>The best first; the two of a team stand together.</summary>
    public List<Standing> Standings
    {
        get
        {
            var (all, verdict) = (match.Players.Infos, Verdict.Of(match));
            var ranking = MatchSetup.CurrentMode.HasTeams
                ? match.Ranking.OrderBy(info => Verdict.PlaceOf(match, info)).ThenBy(static info => info.controller.GetTeamId()) : match.Ranking;
            return [.. ranking.Select((info, i) => Of(info, i + 1, all, verdict))];
        }
    }

    /// <summary>Ends the match: from now on deaths change nothing. The winner of the last level still gets the crown.</summary>
    public void Begin()
    {
        if (BattleServer.ins is { } link)
        {
            link.DoNotShowNetError = true;
        }
        if (match.has_run_game_round_over)
        {
            return;
        }
        match.Kills.JudgeLevel();
        match.Rules.MatchEnds();
        match.has_run_game_round_over = true;
        var results = match.Rules.ShowResults();
        if (results is null)
        {
            Base.Events.ins.FireLua("battle", "GAME_BATTLE_OVER");
        }
        Base.Events.ins.Fire("battle", "BattleOver", false);
        match.Rules.MatchHasEnded();
        match.Clock.Stop();
        match.BlackHoles.Close();
        // Voice messages mute everything else, and the cheers should be heard.
        Object.Destroy(VoiceMgr.ins);
        if (match.Levels.Decided is { } decided)
        {
            match.Players.Crown(decided.kingId);
        }
        if (IBattleConnection.Live.IsHost)
        {
            MatchSnapshot.Send(match);
            match.Reports.Tell();
            match.Reports.TellTasks();
        }
        match.Players.Freeze();
        match.topSceneLevelInfo?.StopParts();
        FinalMoment.Show(match);
        var best = Verdict.Of(match).Best;
        var isCheered = !match.Rules.HasMachineWon || best.Count > 0;
        // The results of a race come at their own time.
        var wait = results is null && isCheered && !VictoryCelebration.IsOf(best) ? Math.Max(0, TimeForLevel - match.Banner.TextAge) : 0;
        if (isCheered)
        {
            match.StartCoroutine(Cheer(wait));
        }
        match.StartCoroutine(results ?? Settle());
        match.mapStatistic?.Upload(match);
        StaticData.ClearAIData();
    }

    private Standing Of(PlayerInfo info, int place, List<PlayerInfo> all, Verdict verdict) => new()
    {
        place = MatchSetup.CurrentMode.HasTeams || verdict.isTie && verdict.Best.Contains(info.controller) ? Verdict.PlaceOf(match, info) : place,
        uuid = info.uuid,
        name = info.base_info_name,
        score = match.Rules.ScoreOf(info).Points,
        kills = Places.KillsOf(info, all),
        crownPoints = info.king_ids_num_total * match.Score.PointsForLevel,
        killPoints = info.kill_num * match.Score.PointsForKill,
        color = info.myColor,
        isSelf = info.IsSelf,
        hasWon = !verdict.isTie && verdict.Best.Contains(info.controller),
        coins = info.gen_coin,
        experience = info.gen_exp,
        season = info.t1_score_gen,
    };

    /// <param name="wait">Seconds for which the winner of the last level stays in view.</param>
    private IEnumerator Cheer(float wait)
    {
        if (wait > 0)
        {
            CloseUp.ins?.Prolong();
            yield return new WaitForSecondsRealtime(wait);
        }
        VictoryCelebration.ShowLast(match);
    }

    private IEnumerator Settle()
    {
        yield return new WaitForSecondsRealtime(TimeToHear);
        // The host may be gone; the player here keeps what they have earned.
        match.Reports.Tell();
        match.Reports.CloseTasks();
        yield return new WaitForSecondsRealtime(TimeToReward);
        for (var waited = 0f; match.Rules.IsWaitingForReward && waited < LongestWait; waited += Time.unscaledDeltaTime)
        {
            yield return null;
        }
        if (!MatchSetup.CurrentMode.IsCreated)
        {
            Base.Events.ins.FireLua("battle", "_CheckFristBattle");
        }
        if (PlayerRootScript.self is { info: { gen_coin: > 0 } own } && match.Reports.Rank is > 0 and var rank)
        {
            Base.Events.ins.FireLua("battle", "_CheckBattleResultAd", own.gen_coin, rank, match.Reports.PlayerNum);
        }
        if (MatchSetup.CurrentMode.ResultPanel is not "" and var panel)
        {
            object[] rewards = MatchSetup.CurrentMode.IsCreated ? [false] : [];
            Base.Events.ins.FireLua("UI", "Show", [panel, 3, .. rewards]);
        }
        ResultLines.Tell(match);
        if (MatchSetup.CurrentMode.HasSeason)
        {
            IScriptHost.Live?.CallGlobalFunction("BATTLE_GAME_PLAYER_OVER_BATTLE_SEASON_CHECK");
        }
        IScriptHost.Live?.CallGlobalFunction("GOTO_BATTLE_END_SCENE_AND_POP_DLG", MatchSetup.CurrentMode.Mode.ToString());
    }
}
