namespace Client.Presentation;

/// <summary>The events to which the announcer can react.</summary>
public enum AudioEvents
{
    none = 0,
    gameStart = 1,
    doubleKill = 2,
    tripleKill = 3,

    /// <summary>Only two players are still alive, and have been for a while.</summary>
    leftTow = 4,

    blackHole = 5,

    /// <summary>A player has got a crown.</summary>
    king = 6,

    firstBlood = 7,
    weaponSpawn = 8,

    /// <summary>Another player has taken the lead shortly before the end of the match.</summary>
    exceed = 9,

    /// <summary>A player has left the lobby or a race.</summary>
    quitGame = 10,

    /// <summary>A level takes long, and four players are still alive.</summary>
    roundTime4 = 11,

    /// <summary>A level takes long, and three players are still alive.</summary>
    roundTime3 = 12,

    Explosion = 13,
}
