namespace Client.MapObjects;

/// <summary>In this order the kinds of synchronised things in a level get their numbers.</summary>
public enum LevelPartKind
{
    LooseObject,
    MapObject,
    PlacedWeapon,
    BreakablePiece,

    /// <summary>Last: earlier games give them no numbers, and have to mean the same things by all others.</summary>
    Mine,
}

/// <summary>
/// Something in a level that all players must see alike. Each of their machines gives it the same number, without a word between them, since
/// all walk through the same level in the same order.
/// </summary>
public interface ILevelPart
{
    LevelPartKind Kind { get; }

    /// <summary>Takes its number and makes itself known under it.</summary>
    void SetLevelNumber(int number);

    /// <summary>False while its level waits to be played.</summary>
    void SetLevelRunning(bool running);

    /// <summary>Nobody is to hear of it any more.</summary>
    void ForgetLevelNumber();
}
