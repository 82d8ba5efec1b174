namespace Client.Data;

/// <content>What scripts know of the present or last match.</content>
public static partial class StaticData
{
    /// <summary>Each match begins with a new one.</summary>
    public static BattleDeeds Deeds { get; set; } = new();

    public static bool t1melee_kill_1 => !Deeds.AreTeams && Deeds.HasKilled;

    public static bool t1melee_continue_kill_3 => !Deeds.AreTeams && Deeds.HasLongStreak;

    public static bool t2v2_kill_1 => Deeds.AreTeams && Deeds.HasKilled;

    public static bool t2v2_continue_kill_3 => Deeds.AreTeams && Deeds.HasLongStreak;

    public static bool t2v2_continue_kill2more_3 => t2v2_continue_kill_3;

    public static bool t2v2_team_win => Deeds.HasTeamWon;

    public static bool t2v2_team_lost => Deeds.HasTeamLost;

    public static bool t2v2_team_friend_win => Deeds.HasWonWithFriend;
}
