using System.Globalization;
using System.Text.Json.Nodes;
using Client.Core;
using Client.Data;
using Client.Player;
using Server;

namespace Client.Match;

/// <summary>Reports a finished match to the scripts: one report determines its rewards, the other is for the daily tasks.</summary>
internal sealed class MatchReports(GameMgr match)
{
    private const int LossResult = 2;
    private const string FriendRelation = "3";

    private bool _areDailyTasksClosed;

    public bool HasReported { get; private set; }

    public bool HasReportedDailyTasks { get; private set; }

    private static GameMode Mode => MatchSetup.CurrentMode;

    private List<PlayerInfo> AllPlayers => match.Players.Infos;

    private PlayerInfo? LocalPlayer => AllPlayers.Find(static info => info.IsSelf);

    private int TeamResult =>
        LocalPlayer is { controller: var own } ? MatchRanks.GetTeamResult(own.GetTeamId(), match.team1Score, match.team2Score) : LossResult;

    /// <summary>The local player's rank.</summary>
    public int Rank => match.Rules.OwnRank ?? MatchRanks.GetByScore(AllPlayers, LocalPlayer);

    /// <summary>The number of players that counts for the rewards. In most modes it includes players who have left; without an opposing team it is 1.</summary>
    public int PlayerNum =>
        Mode.Hearts > 0 ? match.Rules.PlayerNum ?? 2
        : Mode.HasTeams && match.FirstLevelStats.TeamCount < 2 ? 1
        : (Mode.HasTeams || Mode.ReportsSeasonData) && match.FirstLevelStats.IsFirstLevelOver ? Math.Max(AllPlayers.Count, match.FirstLevelStats.PlayerCount)
        : AllPlayers.Count;

    /// <summary>The report that determines the rewards of a match, for all modes. Its values are strings.</summary>
    /// <param name="seasonRank">The rank in this match that decides the season points. Players with equal scores share it.</param>
    /// <param name="hasFinishedLevel">Whether a level was finished against opponents. False in modes with hearts, and often for players without points.</param>
    public static JsonObject CreateResultReport(int players, int rank, int seasonRank, int kills, int score, bool hasFinishedLevel)
    {
        var hasTemporarySkins = false;
        StaticData.Get3dSkinIds(ref hasTemporarySkins);
        return new JsonObject
        {
            ["uuid"] = StaticData.uuid,
            ["total"] = Text(players),
            ["rank"] = Text(rank),
            ["place"] = Text(seasonRank),
            ["mode"] = Text((int)Mode.Mode),
            ["map"] = Text((int)GameMgr.MapMode),
            ["kill"] = Text(kills),
            ["score"] = Text(score),
            ["tmp_skin"] = Text(hasTemporarySkins ? 1 : 0),
            ["bt_end"] = Text(hasFinishedLevel ? 1 : 0),
        };
    }

    /// <summary>The report for the daily tasks, for all modes.</summary>
    public static JsonObject CreateTaskReport(int kills, int rank, int players, int teams, string teammate = "") => new()
    {
        ["gameMode"] = (int)Mode.RoomKind,
        ["game_map_mode"] = (int)GameMgr.MapMode,
        ["killNum"] = kills,
        ["rank"] = rank,
        ["membersUUID"] = teammate,
        ["useFacialTimes"] = GameMgr.TaskProgress.EmoteCount,
        ["t1PlayerNum"] = players,
        ["t2PlayerNum"] = teams,
    };

    /// <summary>Called after a match: on the host at once, elsewhere when the host's statistics arrive or take too long. Later calls do nothing.</summary>
    public void ReportResult()
    {
        if (!Mode.IsRace)
        {
            Report();
        }
    }

    /// <summary>Called when the connection to the room is lost. The others may play on, but for the local player the current score counts.</summary>
    public void ReportConnectionLoss()
    {
        if (!match.IsInLobby)
        {
            // While all scores are equal there are no ranks, and no season points.
            Report(hasRank: AllPlayers.DistinctBy(info => MatchOutcome.GetScore(match, info).Points).Skip(1).Any());
        }
    }

    private void Report(bool hasRank = true)
    {
        if (!HasReported && !Mode.HasCustomRooms && LocalPlayer is { } own)
        {
            HasReported = true;
            if (Mode.ReportsSeasonData)
            {
                IScriptHost.Live?.CallGlobalFunction("BATTLE_GAME_PLAYER_DATA_CENTER_T1", own.kill_num, own.score);
            }
            var result = CreateLocalResult(own);
            if (!hasRank)
            {
                (result["rank"], result["place"]) = (Text(0), Text(0));
            }
            Fire("_CheckBattleResultReward", result);
        }
    }

    /// <summary>Reports to the scripts what counts for the day's tasks.</summary>
    public void ReportDailyTasks()
    {
        if (Mode.IsRace || _areDailyTasksClosed)
        {
            return;
        }
        HasReportedDailyTasks = true;
        var own = LocalPlayer;
        var teammate = own is null ? null : AllPlayers.FindLast(info =>
            info != own && info.luuid > 0 && !info.controller.IsAI && info.controller.IsSameTeam(own.controller));
        var tasks = CreateTaskReport(own?.kill_num ?? 0, Rank, match.FirstLevelStats.PlayerCount, match.FirstLevelStats.TeamCount, teammate?.uuid ?? "");
        if (own is not null)
        {
            (tasks["score"], tasks["win_round"]) = (own.score, own.win_level_count);
        }
        Fire("BATTLE_TASKS_DATA_EVENT", tasks);
    }

    /// <summary>Reports the tasks if that hasn't happened, since the host's final message may never come. If it comes later, it has no effect.</summary>
    public void CloseDailyTasks()
    {
        if (!HasReportedDailyTasks)
        {
            ReportDailyTasks();
        }
        _areDailyTasksClosed = true;
    }

    private static void Fire(string name, JsonObject report) => Base.Events.ins.FireLua("battle", name, report.ToJsonString());

    private JsonObject CreateLocalResult(PlayerInfo own)
    {
        var all = AllPlayers;
        var rank = Mode.Hearts > 0 ? match.Rules.OwnRank ?? 1
            : (Mode.HasTeams || Mode.ReportsSeasonData) ? 1 + match.Ranking.ToList().IndexOf(own)
            : Rank;
        var scorelessPlayers = all.Count(static info => info.score == 0);
        var hasFinishedLevel = Mode.Hearts == 0 && (own.score != 0 || scorelessPlayers < 2) && match.FirstLevelStats.IsFirstLevelOver
            && (Mode.HasTeams ? match.FirstLevelStats.TeamCount : match.FirstLevelStats.PlayerCount) > 1;
        var result = CreateResultReport(PlayerNum, rank, MatchOutcome.GetRank(match, own), own.kill_num, own.score, hasFinishedLevel);
        result["zero"] = Text(scorelessPlayers);
        result["bs_info"] = RecordAndGetCompletedTasks(own);
        result["judge_data"] = new JsonObject
        {
            ["begin_count"] = all.Count, ["first_round_over_count"] = PlayerNum, ["rank"] = rank, ["entry_mode"] = (int)Mode.RoomKind,
        };
        if (Mode.HasTeams)
        {
            result["status"] = Text(match.FirstLevelStats.TeamCount < 2 ? LossResult : TeamResult);
        }
        if (Mode.ReportsSeasonData)
        {
            result["t1_avg"] = Text(match.FirstLevelStats.AverageSeasonScore);
        }
        return result;
    }

    /// <summary>Counts the local player's result for the daily tasks, and returns the completed ones.</summary>
    private JsonObject RecordAndGetCompletedTasks(PlayerInfo own)
    {
        var done = new JsonObject();
        var progress = GameMgr.TaskProgress;
        if (Mode.HasTeams && TeamResult != MatchRanks.Draw)
        {
            var isWithFriend = match.Players.GetTeammate(own.controller) is { } teammate
                && IScriptHost.Live?.CallTextFunction("GetFollowingShip", teammate.info.uuid) == FriendRelation;
            progress.RecordTeamResult(TeamResult == MatchRanks.Won, isWithFriend);
        }
        AddIfTrue("kill_1", progress.FreeForAllKill || progress.TeamModeKill);
        AddIfTrue("kill_3", progress.FreeForAllTripleKill || progress.TeamThirdMultiKill);
        AddIfTrue("win", progress.TeamWin);
        AddIfTrue("lost", progress.TeamLoss);
        AddIfTrue("friend_win", progress.TeamWinWithFriend);
        return done;

        void AddIfTrue(string name, bool isTrue)
        {
            if (isTrue)
            {
                done[name] = true;
            }
        }
    }

    private static string Text(int value) => value.ToString(CultureInfo.InvariantCulture);
}
