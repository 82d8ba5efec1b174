namespace Client.Player;

/// <summary>Each character of a battle has a physics layer of its own.</summary>
public static class CharacterLayers
{
    public const int First = 20;
    public const int Last = 29;

    /// <summary>The number of seats that clients can handle; our server's rooms have up to four. A seat is a player's number in the room, from 1.</summary>
    public const int Seats = Last - First + 1;

    public const int Mask = (1 << Last + 1) - (1 << First);

    /// <summary>The layers on which attractors, some beams and some explosions look for targets: characters, loose objects, and pieces of the level.</summary>
    public const int MaskWithObjects = Mask | 1 << 11 | 1 << 12 | 1 << 13 | 1 << 14 | 1 << 15 | 1 << 17;

    public static bool Contains(int layer) => layer is >= First and <= Last;
}
