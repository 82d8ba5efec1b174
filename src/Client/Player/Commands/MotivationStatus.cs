namespace Client.Player;

/// <summary>What a character did since the last status message. Only the low byte is sent.</summary>
[Flags]
public enum MotivationStatus
{
    Nothing = 0,
    GoLSide = 1,
    GoRSide = 2,
    /// <summary>A jump off a wall.</summary>
    VerticalTerrainJump = 4,
    /// <summary>A jump off the ground.</summary>
    TerrainJump = 8,

    /// <summary>Jumps that an earlier message has reported. The next ones repeat them, in case it got lost.</summary>
    VerticalTerrainJumpAgain = 16,
    TerrainJumpAgain = 32,

    /// <summary>Whether the punch in the same message is a kick. Older versions of the game send neither.</summary>
    Kick = 64,
    Fist = 128,
}
