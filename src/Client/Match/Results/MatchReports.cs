using System.Globalization;
using System.Text.Json.Nodes;
using Client.Core;
using Client.Data;
using Client.Player;
using Server;

namespace Client.Match;

/// <summary>Informs the scripts about a finished match: one report decides what it is worth, the other is for the daily tasks.</summary>
internal sealed class MatchReports(GameMgr match)
{
    private const int Lost = 2;
    private const string Friend = "3";

    private bool _areTasksClosed;

    public bool HasReported { get; private set; }

    public bool HasToldTasks { get; private set; }

    private static GameMode Mode => MatchSetup.CurrentMode;

    private List<PlayerInfo> Everybody => match.Players.Infos;

    private PlayerInfo? Own => Everybody.Find(static info => info.IsSelf);

    private int TeamResult => Own is { controller: var own } ? Places.OfTeam(own.GetTeamId(), match.team1Score, match.team2Score) : Lost;

    /// <summary>The local player's place, and the number of players.</summary>
    public int Rank => match.Rules.OwnPlace ?? Places.ByScore(Everybody, Own);

    public int PlayerNum =>
        Mode.Hearts > 0 ? match.Rules.PlayerNum ?? 2
        : Mode.HasTeams && match.FirstLevel.Teams < 2 ? 1
        : (Mode.HasTeams || Mode.HasSeason) && match.FirstLevel.IsOver ? Math.Max(Everybody.Count, match.FirstLevel.Players)
        : Everybody.Count;

    /// <summary>The report that decides what a match of any mode is worth. Its values are strings.</summary>
    /// <param name="isWhole">It was a match, and not only the beginning of one.</param>
    public static JsonObject WorthOf(int players, int rank, int place, int kills, int score, bool isWhole)
    {
        var hasTemporarySkins = false;
        StaticData.Get3dSkinIds(ref hasTemporarySkins);
        return new JsonObject
        {
            ["uuid"] = StaticData.uuid,
            ["total"] = Text(players),
            ["rank"] = Text(rank),
            ["place"] = Text(place),
            ["mode"] = Text((int)Mode.Mode),
            ["map"] = Text((int)GameMgr.MapMode),
            ["kill"] = Text(kills),
            ["score"] = Text(score),
            ["tmp_skin"] = Text(hasTemporarySkins ? 1 : 0),
            ["bt_end"] = Text(isWhole ? 1 : 0),
        };
    }

    /// <summary>The report for the daily tasks, for all modes.</summary>
    public static JsonObject TasksOf(int kills, int rank, int players, int teams, string mate = "") => new()
    {
        ["gameMode"] = (int)Mode.Entry,
        ["game_map_mode"] = (int)GameMgr.MapMode,
        ["killNum"] = kills,
        ["rank"] = rank,
        ["membersUUID"] = mate,
        ["useFacialTimes"] = GameMgr.TaskProgress.EmoteCount,
        ["t1PlayerNum"] = players,
        ["t2PlayerNum"] = teams,
    };

    /// <summary>Called once per match, as soon as the host's last numbers have arrived.</summary>
    public void Tell()
    {
        if (!Mode.IsRace)
        {
            Report();
        }
    }

    /// <summary>Called when the connection to the room is lost, and the match goes on without the player. It counts for them as it stands.</summary>
    public void TellLoss()
    {
        if (!match.IsInLobby)
        {
            // As long as all have the same there are no places, and no season points.
            Report(hasPlace: Everybody.DistinctBy(info => Verdict.ScoreOf(match, info).Points).Skip(1).Any());
        }
    }

    private void Report(bool hasPlace = true)
    {
        if (!HasReported && !Mode.IsCreated && Own is { } own)
        {
            HasReported = true;
            if (Mode.HasSeason)
            {
                IScriptHost.Live?.CallGlobalFunction("BATTLE_GAME_PLAYER_DATA_CENTER_T1", own.kill_num, own.score);
            }
            var result = ResultOf(own);
            if (!hasPlace)
            {
                (result["rank"], result["place"]) = (Text(0), Text(0));
            }
            Fire("_CheckBattleResultReward", result);
        }
    }

    public void TellTasks()
    {
        if (Mode.IsRace || _areTasksClosed)
        {
            return;
        }
        HasToldTasks = true;
        var own = Own;
        var mate = own is null ? null : Everybody.FindLast(info =>
            info != own && info.luuid > 0 && !info.controller.IsAI && info.controller.IsSameTeam(own.controller));
        var tasks = TasksOf(own?.kill_num ?? 0, Rank, match.FirstLevel.Players, match.FirstLevel.Teams, mate?.uuid ?? "");
        if (own is not null)
        {
            (tasks["score"], tasks["win_round"]) = (own.score, own.win_level_count);
        }
        Fire("BATTLE_TASKS_DATA_EVENT", tasks);
    }

    /// <summary>Called when the host's message may never come. If it comes after this, the tasks mustn't be counted twice.</summary>
    public void CloseTasks()
    {
        if (!HasToldTasks)
        {
            TellTasks();
        }
        _areTasksClosed = true;
    }

    private static void Fire(string name, JsonObject report) => Base.Events.ins.FireLua("battle", name, report.ToJsonString());

    private JsonObject ResultOf(PlayerInfo own)
    {
        var all = Everybody;
        var rank = Mode.Hearts > 0 ? match.Rules.OwnPlace ?? 1
            : (Mode.HasTeams || Mode.HasSeason) ? 1 + match.Ranking.ToList().IndexOf(own)
            : Rank;
        var zero = all.Count(static info => info.score == 0);
        var isWhole = Mode.Hearts == 0 && (own.score != 0 || zero < 2) && match.FirstLevel.IsOver
            && (Mode.HasTeams ? match.FirstLevel.Teams : match.FirstLevel.Players) > 1;
        var result = WorthOf(PlayerNum, rank, Verdict.PlaceOf(match, own), own.kill_num, own.score, isWhole);
        result["zero"] = Text(zero);
        result["bs_info"] = Deeds(own);
        result["judge_data"] = new JsonObject
        {
            ["begin_count"] = all.Count, ["first_round_over_count"] = PlayerNum, ["rank"] = rank, ["entry_mode"] = (int)Mode.Entry,
        };
        if (Mode.HasTeams)
        {
            result["status"] = Text(match.FirstLevel.Teams < 2 ? Lost : TeamResult);
        }
        if (Mode.HasSeason)
        {
            result["t1_avg"] = Text(match.FirstLevel.SeasonScore);
        }
        return result;
    }

    private JsonObject Deeds(PlayerInfo own)
    {
        var done = new JsonObject();
        var progress = GameMgr.TaskProgress;
        if (Mode.HasTeams && TeamResult != Places.Neither)
        {
            var isWithFriend = match.Players.MateOf(own.controller) is { } mate && IScriptHost.Live?.CallTextFunction("GetFollowingShip", mate.info.uuid) == Friend;
            progress.RecordTeamResult(TeamResult == Places.Won, isWithFriend);
        }
        Note("kill_1", progress.MeleeKill || progress.TeamKill);
        Note("kill_3", progress.MeleeStreak || progress.TeamDoubleKills);
        Note("win", progress.TeamWin);
        Note("lost", progress.TeamLoss);
        Note("friend_win", progress.TeamWinWithFriend);
        return done;

        void Note(string name, bool isTrue)
        {
            if (isTrue)
            {
                done[name] = true;
            }
        }
    }

    private static string Text(int value) => value.ToString(CultureInfo.InvariantCulture);
}
