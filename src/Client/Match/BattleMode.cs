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
