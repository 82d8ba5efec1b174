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

/// <summary>How the player came into the room. The numbers travel.</summary>
public enum BattleEntryMode
{
    Illegal = 0,
    T1Melee = 1,
    T1Parkour = 2,
    CreateRoom = 3,
    T2V2 = 4,
    T1WildMelee = 5,
    T1MeleePK = 6,
    Max = 124,
}
