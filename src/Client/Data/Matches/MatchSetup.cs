using System.Collections.Immutable;
using Server;

namespace Client.Data;

/// <summary>
/// Which match is played, and in which room. Code that prepares a match sets <see cref="Next"/>; the scene of the match takes it and keeps
/// it until its end, so nothing has to be reset after a match.
/// </summary>
/// <param name="Level">A level of the scene table, or 0 for another one in each round.</param>
/// <param name="Bots">The number of bots for a player who is alone, if the mode has enough seats; team fights fill all seats.</param>
/// <param name="OnlyWatch">Whether the player only watches, and their own fighter is one of these bots.</param>
public sealed record MatchSetup(int Level = 0, int Bots = 3, int Rounds = 5, bool OnlyWatch = false)
{
    private static MatchSetup s_next = new();

    /// <summary>The last setup of a match without other players, except the tutorial: the next match is the same, unless another is set.</summary>
    private static MatchSetup s_lastSolo = s_next;

    /// <summary>The setup of the last match. A player who rejoins the same room keeps its rules.</summary>
    private static MatchSetup? s_last;

    public static MatchSetup Next
    {
        get => s_next;
        set => (s_next, s_lastSolo) = (value, value.IsAlone ? value : s_lastSolo);
    }

    /// <summary>The setup of the current match; its scene keeps it up to date.</summary>
    public static MatchSetup? Running
    {
        get;
        set
        {
            s_last = value ?? s_last;
            field = value;
        }
    }

    /// <summary>The current game mode.</summary>
    public static GameMode CurrentMode => Running?.Mode ?? GameModes.None;

    /// <summary>The setup outside of matches.</summary>
    public static MatchSetup None { get; } = new() { Mode = GameModes.None };

    /// <summary>
    /// The setup of scenes outside of rooms, such as a race against the clock. It is kept for further tries until the player is back in town. Scripts fill
    /// it bit by bit, also while the scene runs.
    /// </summary>
    public static MatchSetup ForScenesWithoutRoom
    {
        get;
        set
        {
            Running = ReferenceEquals(Running, field) ? value : Running;
            field = value;
        }
    } = None;

    public GameMode Mode { get; init; } = GameModes.LastStanding;

    /// <summary>The number by which players find the server's room; null for a room in this process.</summary>
    public string? ServerRoom { get; init; }

    /// <summary>How many seconds before the end of the match a black hole becomes active, in modes with hearts.</summary>
    public float FinalHoleDuration { get; init; } = 10;

    /// <summary>The bots in the room, by their seats, as introduced by the server or by the local room.</summary>
    public ImmutableDictionary<int, AIPlayerStaticData> BotProfiles { get; init; } = ImmutableDictionary<int, AIPlayerStaticData>.Empty;

    /// <summary>The players and scores of the last try on the same map, by their seats. They are kept for the next try.</summary>
    public ImmutableArray<(string Name, int Score)> CarriedScores { get; init; } = [];

    /// <summary>The number or name of the map that is played outside of rooms; empty for none.</summary>
    public string MapId { get; init; } = "";

    /// <summary>The map's JSON.</summary>
    public string MapJson { get; init; } = "";

    /// <summary>Whether this is a race against the clock, in which scripts revive the player.</summary>
    public bool IsStory { get; init; }

    /// <summary>The time limit of a race against the clock, in seconds.</summary>
    public float StoryTime { get; init; } = 120;

    /// <summary>The rules of a fight in a custom room; null until they are set, and for a race.</summary>
    public GamingNormalSettings? FightRules { get; private init; }

    public GamingParkourSettings? RaceRules { get; private init; }

    private bool IsAlone => ServerRoom is null && !Mode.IsTutorial;

    /// <summary>Takes the setup for the scene of the match. Unless another is set, the next match is one without other players again.</summary>
    public static MatchSetup TakeNext()
    {
        var taken = s_next;
        s_next = s_lastSolo;
        return taken;
    }

    /// <summary>Sets the bots of the match that runs or, before it, of the next one.</summary>
    public static void SetBotProfiles(ImmutableDictionary<int, AIPlayerStaticData> bots)
    {
        if (Running is { } match)
        {
            Running = match with { BotProfiles = bots };
        }
        else
        {
            s_next = s_next with { BotProfiles = bots };
        }
    }

    /// <summary>The setup for a room in which the player has been given a seat. The bots in it are known already.</summary>
    public static MatchSetup ForRoom(string room, GameMode mode)
    {
        var setup = new MatchSetup { ServerRoom = room, Mode = mode, BotProfiles = (Running ?? s_next).BotProfiles };
        return !mode.HasCustomRooms || s_last?.ServerRoom != room ? setup
            : s_last.RaceRules is { } race ? setup.WithRules(race)
            : s_last.FightRules is { } fight ? setup.WithRules(fight)
            : setup;
    }

    public MatchSetup WithRules(GamingNormalSettings rules) => WithoutRules() with { FightRules = rules };

    public MatchSetup WithRules(GamingParkourSettings rules) =>
        this with { Mode = Mode.HasCustomRooms ? GameModes.CustomRoomRace : Mode, FightRules = null, RaceRules = rules };

    public MatchSetup WithoutRules() => this with { Mode = Mode.HasCustomRooms ? GameModes.CustomRoom : Mode, FightRules = null, RaceRules = null };
}
