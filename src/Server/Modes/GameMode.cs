namespace Server;

/// <summary>
/// The definition of a game mode, for the server, the game and its scripts. Rules that don't fit into a property are in the component that
/// <see cref="RulesComponent"/> names.
/// </summary>
/// <param name="RoomKind">The kind of its rooms. The number is sent over the network.</param>
/// <param name="Mode">Scripts know its name, and the report of a match has its number.</param>
public sealed record GameMode(BattleEntryMode RoomKind, BattleMode Mode)
{
    /// <summary>The number of <see cref="RoomKind"/>, for scripts.</summary>
    public int Id => (int)RoomKind;

    // How the menu and the screens before and after a match present it.

    public string Name { get; init; } = "";

    public string About { get; init; } = "";

    /// <summary>The symbol on the mode's card in the menu.</summary>
    public string Icon { get; init; } = "";

    public string Color { get; init; } = "";

    /// <summary>The level whose preview image represents the mode.</summary>
    public string Picture { get; init; } = "";

    /// <summary>The panel that introduces the players before the first level; none for modes with a lobby.</summary>
    public string IntroPanel { get; init; } = "";

    /// <summary>The panel with the results; none if the scripts choose one.</summary>
    public string ResultPanel { get; init; } = "";

    // Players and levels.

    /// <summary>The mode is in the menu, and the server has matchmaking for it.</summary>
    public bool IsOffered { get; init; }

    public int Seats { get; init; } = RoomReservation.MaxSeats;

    /// <summary>Two teams of two; punches and shots don't hurt teammates.</summary>
    public bool HasTeams { get; init; }

    public LevelKind LevelKind { get; init; } = LevelKind.Normal;

    /// <summary>Some of its matches end with a boss.</summary>
    public bool HasBosses { get; init; }

    public bool HasOneLevel { get; init; }

    /// <summary>Whether the level can be chosen for this mode.</summary>
    public bool IsPlayedIn(ServerLevel level) => level.Kind == LevelKind || HasBosses && level.HasBoss;

    /// <summary>The number of lives that a player has in a match; 0 in modes without lives.</summary>
    public int Hearts { get; init; }

    public WeaponTiming WeaponTiming { get; init; }

    /// <summary>The game's component with the mode's special rules; none if the last one standing wins a level.</summary>
    public string RulesComponent { get; init; } = "";

    // Who decides, and who can join or leave.

    /// <summary>The host decides that a level is over, or if it doesn't, all others together. In other modes a majority of the players can, too.</summary>
    public bool WaitsForHostToEndLevels { get; init; }

    public bool WaitsForHostToEndMatch { get; init; }

    /// <summary>The server measures the time and ends the match. In a race the host does that.</summary>
    public bool IsTimedByServer { get; init; } = true;

    /// <summary>When a player leaves a level, the host plays their fighter on as a bot, and their seat stays reserved. Otherwise both are removed.</summary>
    public bool BotsReplaceLeavers { get; init; }

    public bool CanJoinLate { get; init; }

    // Results and rewards.

    /// <summary>Which event, with which values, notifies the scripts of the results.</summary>
    public ResultFormat ResultFormat { get; init; }

    /// <summary>Coins, experience and the like.</summary>
    public bool HasRewards { get; init; } = true;

    /// <summary>Its matches report the season's data to scripts. Season points are also won in other modes.</summary>
    public bool ReportsSeasonData { get; init; }

    /// <summary>Kills count for the day's tasks.</summary>
    public bool CountsForTasks { get; init; }

    /// <summary>Players make its rooms themselves, and choose the rules.</summary>
    public bool HasCustomRooms => RoomKind == BattleEntryMode.CreateRoom;

    /// <summary>The tutorial.</summary>
    public bool IsTutorial => Mode == BattleMode.Guide;

    public bool IsDuel => Mode == BattleMode.T1PK;

    public bool IsRace => LevelKind == LevelKind.Race;

    /// <summary>The most bots that a single player can choose to play against; 0 in team fights, where their number is fixed.</summary>
    public int MaxRivals => HasTeams ? 0 : Seats - 1;

    public BossLevelKind PickBossKind(Random random) => !HasBosses ? BossLevelKind.None : random.Next(4) switch
    {
        0 => BossLevelKind.Player,
        1 => BossLevelKind.Machine,
        _ => BossLevelKind.None,
    };
}

/// <summary>The mode that is played in a room. Scripts know the names, and the reports of matches have the numbers.</summary>
public enum BattleMode
{
    /// <summary>A race, or a room that scripts have found without the matchmaking.</summary>
    RandomJoinOrCreate = 0,

    /// <summary>A custom room.</summary>
    CreateOrJoinRoom = 1,

    /// <summary>Two teams of two.</summary>
    Team2V2 = 2,

    /// <summary>The last one standing wins.</summary>
    Team1 = 3,

    /// <summary>A brawl, in which players come back after they die.</summary>
    T1WildMelee = 4,

    /// <summary>The tutorial.</summary>
    Guide = 5,

    /// <summary>A duel.</summary>
    T1PK = 6,
}

/// <summary>When weapons appear in a level and disappear again. The client's <c>ConfigGeneral</c> has the times for each value.</summary>
public enum WeaponTiming
{
    Normal,
    Race,
    Teams,
    Brawl,
    Duel,
    Tutorial,
}

public enum ResultFormat
{
    Season,
    Room,
    Teams,
    Brawl,
    Duel,
}
