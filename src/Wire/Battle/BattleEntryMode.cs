namespace Wire;

/// <summary>The kind of a room. The numbers are sent over the network.</summary>
public enum BattleEntryMode
{
    /// <summary>No room, or that of the tutorial.</summary>
    Illegal = 0,

    /// <summary>The last one standing wins.</summary>
    T1Melee = 1,

    /// <summary>A race.</summary>
    T1Parkour = 2,

    /// <summary>A custom room, whose host chooses the rules.</summary>
    CreateRoom = 3,

    /// <summary>Two teams of two.</summary>
    T2V2 = 4,

    /// <summary>A brawl, in which players come back after they die.</summary>
    T1WildMelee = 5,

    /// <summary>A duel.</summary>
    T1MeleePK = 6,

    /// <summary>Not used.</summary>
    Max = 124,
}
