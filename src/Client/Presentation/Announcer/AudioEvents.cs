namespace Client.Presentation;

/// <summary>The events to which the announcer can react.</summary>
public enum AudioEvents
{
    none = 0,
    gameStart = 1,
    doubleKill = 2,
    tripleKill = 3,
    leftTow = 4,
    blackHole = 5,
    king = 6,
    firstBlood = 7,
    weaponSpawn = 8,
    exceed = 9,
    quitGame = 10,
    roundTime4 = 11,
    roundTime3 = 12,
    Explosion = 13,
}
