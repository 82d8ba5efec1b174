namespace Wire;

/// <summary>What a room is for. The numbers travel.</summary>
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
