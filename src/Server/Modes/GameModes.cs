/*
 * Holds the game mode definitions as immutable records and finds them by their kind of room.
 * Static initializers run from top to bottom, so an entry that is copied with "with", or listed in
 * Offered, has to stand above the place that uses it, or it would still be null there. Find gives
 * CustomRoom for CreateRoom and otherwise searches Offered; the remaining variants are reached
 * through their own properties. What an entry leaves out keeps GameMode's default.
 */
namespace Server;

/// <summary>All game modes. A new one is another entry here, and a component if it has rules of its own.</summary>
public static class GameModes
{
    /// <summary>
    /// Levels of the normal kind fit, and through HasBosses those with a boss too. PickBossKind
    /// then gives a boss for two of its four equally likely numbers.
    /// </summary>
    public static GameMode LastStanding { get; } = new(BattleEntryMode.T1Melee, BattleMode.Team1)
    {
        Name = "Last one standing", About = "Everyone for themselves", Icon = "♛", Color = "#FFC53D", Picture = "Islands",
        IsOffered = true, HasBosses = true, BotsReplaceLeavers = true, CanJoinLate = true, ReportsSeasonData = true, CountsForTasks = true,
        IntroPanel = "UIPanelTeam1PreLoading",
    };

    /// <summary>
    /// HasTeams makes MaxRivals 0, whatever Seats says.
    /// </summary>
    public static GameMode Teams { get; } = new(BattleEntryMode.T2V2, BattleMode.Team2V2)
    {
        Name = "Two by two", About = "Teammates don't push each other", Icon = "👥", Color = "#4DA3FF", Picture = "Ship",
        IsOffered = true, HasTeams = true, BotsReplaceLeavers = true, CountsForTasks = true,
        RulesComponent = "TeamGameMgr2", WeaponTiming = WeaponTiming.Teams, ResultFormat = ResultFormat.Teams, IntroPanel = "UIPanelTeam2V2PreLoading",
    };

    /// <summary>
    /// Duel copies this entry, so a property changed here changes there too, unless Duel sets it
    /// itself.
    /// </summary>
    public static GameMode Brawl { get; } = new(BattleEntryMode.T1WildMelee, BattleMode.T1WildMelee)
    {
        Name = "Wild brawl", About = "Fall, come back, fall again", Icon = "✊", Color = "#FF5D73", Picture = "Fair",
        IsOffered = true, LevelKind = LevelKind.Brawl, HasOneLevel = true, WaitsForHostToEndMatch = true, Hearts = 5,
        RulesComponent = "WildMeleeMgr", WeaponTiming = WeaponTiming.Brawl, ResultFormat = ResultFormat.Brawl,
        IntroPanel = "UIPanelTeam1PreLoading", ResultPanel = "UIPanelBattleWildMeleeRoundOver",
    };

    /// <summary>
    /// IsOffered, HasOneLevel, WaitsForHostToEndMatch and RulesComponent come from Brawl. RoomKind
    /// has to differ from Brawl's: Find takes the first match in Offered, where Brawl stands
    /// earlier. Two seats make MaxRivals 2 - 1 = 1.
    /// </summary>
    public static GameMode Duel { get; } = Brawl with
    {
        RoomKind = BattleEntryMode.T1MeleePK, Mode = BattleMode.T1PK,
        Name = "Duel", About = "One rival and three hearts", Icon = "♥", Color = "#7B5CFF", Picture = "Moonlight",
        LevelKind = LevelKind.Duel, Seats = 2, Hearts = 3, WeaponTiming = WeaponTiming.Duel, ResultFormat = ResultFormat.Duel,
        IntroPanel = "UIPanelMeleePKPreLoading", ResultPanel = "UIPanelMeleePKRoundOver",
    };

    /// <summary>
    /// RoomFoundByScript has the same BattleMode, so that value alone doesn't tell a race; IsRace
    /// does, by the LevelKind.
    /// </summary>
    public static GameMode Race { get; } = new(BattleEntryMode.T1Parkour, BattleMode.RandomJoinOrCreate)
    {
        Name = "Race", About = "First to the flag wins", Icon = "🏁", Color = "#5BD65B", Picture = "Race",
        IsOffered = true, LevelKind = LevelKind.Race, WaitsForHostToEndLevels = true, IsTimedByServer = false,
        RulesComponent = "ParkourGameMgr", WeaponTiming = WeaponTiming.Race,
        IntroPanel = "UIPanelParkourPreLoading", ResultPanel = "UIPanelParkourModeOverMain",
    };

    /// <summary>
    /// It isn't in Offered, so Find names it separately, and returns it even if the host has chosen
    /// a race. CustomRoomRace inherits what it doesn't set, such as the missing rewards and
    /// ResultFormat.Room.
    /// </summary>
    public static GameMode CustomRoom { get; } = new(BattleEntryMode.CreateRoom, BattleMode.CreateOrJoinRoom)
    {
        Name = "Last one standing", BotsReplaceLeavers = true, CanJoinLate = true, HasRewards = false, ResultFormat = ResultFormat.Room,
        ResultPanel = "UIPanelBattleRoundOverJoinOrCreateRoom",
    };

    /// <summary>A custom room whose host has chosen a race.</summary>
    public static GameMode CustomRoomRace { get; } = CustomRoom with
    {
        Name = "Race", LevelKind = LevelKind.Race, WaitsForHostToEndLevels = true, IsTimedByServer = false,
        RulesComponent = "ParkourGameMgr", WeaponTiming = WeaponTiming.Race,
        ResultPanel = "UIPanelParkourModeOverJoinOrCreateRoomMain",
    };

    /// <summary>Everyone for themselves, in a room that scripts have found without the matchmaking.</summary>
    public static GameMode RoomFoundByScript { get; } =
        LastStanding with { Mode = BattleMode.RandomJoinOrCreate, IsOffered = false, ReportsSeasonData = false, IntroPanel = "" };

    /// <summary>The tutorial.</summary>
    public static GameMode Tutorial { get; } =
        new(BattleEntryMode.Illegal, BattleMode.Guide) { Seats = 1, HasRewards = false, WeaponTiming = WeaponTiming.Tutorial };

    /// <summary>Outside of rooms, as in the editor's test play: there is nothing to win.</summary>
    public static GameMode None { get; } = new(BattleEntryMode.Illegal, BattleMode.CreateOrJoinRoom) { HasRewards = false };

    /// <summary>In the order of the menu.</summary>
    public static IReadOnlyList<GameMode> Offered { get; } = [LastStanding, Teams, Brawl, Duel, Race];

    /// <summary>Null for unknown kinds of rooms.</summary>
    public static GameMode? Find(BattleEntryMode entry) =>
        entry == BattleEntryMode.CreateRoom ? CustomRoom : Offered.FirstOrDefault(mode => mode.RoomKind == entry);
}
