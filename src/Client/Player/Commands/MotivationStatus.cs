namespace Client.Player;

/// <summary>What a character has done since the last status message. The next one contains it as one byte.</summary>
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

    /// <summary>Jumps that an earlier message has reported already. Later messages repeat them, in case the earlier one got lost.</summary>
    VerticalTerrainJumpAgain = 16,
    TerrainJumpAgain = 32,

    /// <summary>Whether the unarmed attack in the same message is a kick or a punch. Older versions of the game send neither flag.</summary>
    Kick = 64,
    Fist = 128,
}
