namespace Client.Data;

/// <content>The player's progress with the day's tasks in the current or last match, under the names that scripts know.</content>
public static partial class StaticData
{
    /// <summary>Each match starts with a new object.</summary>
    public static DailyTaskProgress TaskProgress { get; set; } = new();

    public static bool t1melee_kill_1 { get => TaskProgress.FreeForAllKill; set => TaskProgress.FreeForAllKill = value; }

    public static bool t1melee_continue_kill_3 { get => TaskProgress.FreeForAllTripleKill; set => TaskProgress.FreeForAllTripleKill = value; }

    public static bool t2v2_kill_1 { get => TaskProgress.TeamModeKill; set => TaskProgress.TeamModeKill = value; }

    public static bool t2v2_continue_kill_3 { get => TaskProgress.TeamTripleKill; set => TaskProgress.TeamTripleKill = value; }

    public static bool t2v2_continue_kill2more_3 { get => TaskProgress.TeamThirdMultiKill; set => TaskProgress.TeamThirdMultiKill = value; }

    public static bool t2v2_team_win { get => TaskProgress.TeamWin; set => TaskProgress.TeamWin = value; }

    public static bool t2v2_team_lost { get => TaskProgress.TeamLoss; set => TaskProgress.TeamLoss = value; }

    public static bool t2v2_team_friend_win { get => TaskProgress.TeamWinWithFriend; set => TaskProgress.TeamWinWithFriend = value; }
}
