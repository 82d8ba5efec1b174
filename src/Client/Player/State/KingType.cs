namespace Client.Player;

/// <summary>The crown that a fighter wears.</summary>
public enum KingType
{
    None0 = 0,

    /// <summary>Three kills without dying.</summary>
    Red1 = 1,

    /// <summary>King of two levels in a row.</summary>
    Gold2 = 2,

    /// <summary>Both three kills and two levels.</summary>
    Purple3 = 3,
}
