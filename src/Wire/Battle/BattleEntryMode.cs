namespace Wire;

/// <summary>The kind of a room. The numbers are sent over the network.</summary>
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
