namespace Server;

/// <summary>
/// One way to play, as the server, the game and its scripts know it. What can't be said in a line is the affair of the component that
/// <see cref="Rules"/> names.
/// </summary>
/// <param name="Entry">How its rooms are entered. The number travels.</param>
/// <param name="Mode">By what name reports and scripts know it.</param>
public sealed record GameMode(BattleEntryMode Entry, BattleMode Mode)
{
    /// <summary>For scripts.</summary>
    public int Id => (int)Entry;

    // What players see of it before they play.

    public string Name { get; init; } = "";

    public string About { get; init; } = "";

    public string Sign { get; init; } = "";

    public string Colour { get; init; } = "";

    /// <summary>The level whose picture stands for it.</summary>
    public string Picture { get; init; } = "";

    /// <summary>The panel that introduces everybody in a room of a server before the first level; none where they have a lobby.</summary>
    public string IntroPanel { get; init; } = "";

    /// <summary>The panel that tells how everybody has done; none where the scripts choose one.</summary>
    public string ResultPanel { get; init; } = "";

    // Who plays, and what.

    /// <summary>The menu offers it, and the server brings those together who want it.</summary>
    public bool IsOffered { get; init; }

    public int Seats { get; init; } = RoomPlan.MostSeats;

    /// <summary>Two of two; friends don't push each other.</summary>
    public bool HasTeams { get; init; }

    public LevelKind Levels { get; init; } = LevelKind.Normal;

    /// <summary>Some of its matches end with a boss.</summary>
    public bool HasBosses { get; init; }

    public bool HasOneLevel { get; init; }

    /// <summary>Whether it can be chosen for it.</summary>
    public bool IsPlayedIn(ServerLevel level) => level.Kind == Levels || HasBosses && level.HasBoss;

    /// <summary>How often one may fall; 0 where nobody counts.</summary>
    public int Hearts { get; init; }

    public WeaponTimes Weapons { get; init; }

    /// <summary>The component of the game that decides what the others leave open; none where the last one standing wins a level.</summary>
    public string Rules { get; init; } = "";

    // Who decides, and who may come and go.

    /// <summary>Otherwise anybody's machine may say that a level is decided.</summary>
    public bool OnlyHostEndsLevels { get; init; }

    public bool OnlyHostEndsMatch { get; init; }

    /// <summary>The server counts the time and ends the match. In a race the machines know by themselves when it is over.</summary>
    public bool HasClock { get; init; } = true;

    /// <summary>A leaver's fighter goes on as a bot of the host, and the seat stays reserved. Otherwise both are gone.</summary>
    public bool LeaversStay { get; init; }

    public bool CanJoinLate { get; init; }

    // What a match brings.

    /// <summary>In which words the scripts hear how somebody has done.</summary>
    public ResultWords Results { get; init; }

    /// <summary>Coins, experience and the like.</summary>
    public bool HasRewards { get; init; } = true;

    /// <summary>Its matches count for the season.</summary>
    public bool HasSeason { get; init; }

    /// <summary>Kills count for the day's tasks.</summary>
    public bool HasTasks { get; init; }

    /// <summary>Players make its rooms themselves, and choose the rules.</summary>
    public bool IsCreated => Entry == BattleEntryMode.CreateRoom;

    public bool IsLesson => Mode == BattleMode.Guide;

    public bool IsDuel => Mode == BattleMode.T1PK;

    public bool IsRace => Levels == LevelKind.Race;

    /// <summary>How many bots a player who is alone may ask for; 0 where there is nothing to choose.</summary>
    public int MostRivals => HasTeams ? 0 : Seats - 1;

    public BossLevelKind DrawBoss(Random random) => !HasBosses ? BossLevelKind.None : random.Next(4) switch
    {
        0 => BossLevelKind.Player,
        1 => BossLevelKind.Machine,
        _ => BossLevelKind.None,
    };
}

/// <summary>What is played in a room. Names and numbers travel.</summary>
public enum BattleMode
{
    RandomJoinOrCreate = 0,
    CreateOrJoinRoom = 1,
    Team2V2 = 2,
    Team1 = 3,
    T1WildMelee = 4,
    Guide = 5,
    T1PK = 6,
}

/// <summary>Which of the general record's times say when weapons come and go.</summary>
public enum WeaponTimes
{
    Normal,
    Race,
    Teams,
    Brawl,
    Duel,
    Lesson,
}

public enum ResultWords
{
    Season,
    Room,
    Teams,
    Brawl,
    Duel,
}
