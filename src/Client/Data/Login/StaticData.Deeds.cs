/*
 * Gives scripts flat static names for the values of the current Deeds object. Each of these
 * properties reads and writes straight through to that object and stores nothing itself. Assigning
 * a new BattleDeeds therefore switches them all at once, and values set on the previous object no
 * longer show here.
 */
namespace Client.Data;

/// <content>What scripts know of the present or last match.</content>
public static partial class StaticData
{
    /// <summary>Each match begins with a new one.</summary>
    public static BattleDeeds Deeds { get; set; } = new();

    public static bool t1melee_kill_1 { get => Deeds.MeleeKill; set => Deeds.MeleeKill = value; }

    public static bool t1melee_continue_kill_3 { get => Deeds.MeleeStreak; set => Deeds.MeleeStreak = value; }

    public static bool t2v2_kill_1 { get => Deeds.TeamKill; set => Deeds.TeamKill = value; }

    public static bool t2v2_continue_kill_3 { get => Deeds.TeamStreak; set => Deeds.TeamStreak = value; }

    public static bool t2v2_continue_kill2more_3 { get => Deeds.TeamDoubles; set => Deeds.TeamDoubles = value; }

    public static bool t2v2_team_win { get => Deeds.TeamWin; set => Deeds.TeamWin = value; }

    public static bool t2v2_team_lost { get => Deeds.TeamLoss; set => Deeds.TeamLoss = value; }

    public static bool t2v2_team_friend_win { get => Deeds.TeamWinWithFriend; set => Deeds.TeamWinWithFriend = value; }
}
