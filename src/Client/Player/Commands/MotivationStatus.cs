namespace Client.Player;

/// <summary>What a character did since the last status message. Only the low byte is sent.</summary>
[Flags]
public enum MotivationStatus
{
    Nothing = 0,
    GoLSide = 1,
    GoRSide = 2,
    VerticalTerrainJump = 4,
    TerrainJump = 8,

    /// <summary>The same jumps, told once more: the first message may have got lost.</summary>
    VerticalTerrainJumpAgain = 16,
    TerrainJumpAgain = 32,

    /// <summary>What the punch is that the same message tells of. Earlier games say neither.</summary>
    Kick = 64,
    Fist = 128,
}
