namespace Client.Match;

/// <summary>What is played in a room. The numbers travel.</summary>
public enum BattleMode
{
    RandomJoinOrCreate = 0,
    CreateOrJoinRoom = 1,
    Team2V2 = 2,
    Team1 = 3,
    T1WildMelee = 4,
    Guide = 5,
    T1PK = 6,
}

public static class BattleModes
{
    /// <summary>What is played in rooms that are entered this way.</summary>
    public static BattleMode Of(BattleEntryMode entry) => entry switch
    {
        BattleEntryMode.T1Parkour => BattleMode.RandomJoinOrCreate,
        BattleEntryMode.CreateRoom => BattleMode.CreateOrJoinRoom,
        BattleEntryMode.T2V2 => BattleMode.Team2V2,
        BattleEntryMode.T1WildMelee => BattleMode.T1WildMelee,
        BattleEntryMode.T1MeleePK => BattleMode.T1PK,
        _ => BattleMode.Team1,
    };
}
