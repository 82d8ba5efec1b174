using System.Collections.Immutable;
using Server;

namespace Client.Data;

/// <summary>
/// Which match comes next, and in what room. Whoever prepares one puts a ticket at <see cref="Next"/>; the scene of the match takes it and keeps it
/// as long as it lasts, so nothing has to be tidied up after a match.
/// </summary>
/// <param name="Level">A level of the scene table, or 0 for another one each time.</param>
/// <param name="Bots">So many rivals has a player who is alone.</param>
/// <param name="OnlyWatch">The player's own fighter is a bot too.</param>
public sealed record MatchTicket(int Level = 0, int Bots = 3, int Rounds = 5, bool OnlyWatch = false)
{
    private static MatchTicket s_next = new();

    /// <summary>Whoever was alone goes on so, until something else is wanted.</summary>
    private static MatchTicket s_alone = s_next;

    /// <summary>Whoever comes back into the same room goes on with its rules.</summary>
    private static MatchTicket? s_last;

    public static MatchTicket Next
    {
        get => s_next;
        set => (s_next, s_alone) = (value, value.IsAlone ? value : s_alone);
    }

    /// <summary>That of the match that is played now; its scene keeps it up to date.</summary>
    public static MatchTicket? Running
    {
        get;
        set
        {
            s_last = value ?? s_last;
            field = value;
        }
    }

    /// <summary>What is played here.</summary>
    public static GameMode Played => Running?.Mode ?? GameModes.None;

    /// <summary>Outside of rooms.</summary>
    public static MatchTicket None { get; } = new() { Mode = GameModes.None };

    /// <summary>
    /// What scenes play that need no room. It stays until the player is home, so that one can try again. Scripts fill it bit by bit, also while the
    /// scene runs.
    /// </summary>
    public static MatchTicket Roomless
    {
        get;
        set
        {
            Running = ReferenceEquals(Running, field) ? value : Running;
            field = value;
        }
    } = None;

    public GameMode Mode { get; init; } = GameModes.LastStanding;

    /// <summary>The number by which players find the server's room; null for a room of this very program.</summary>
    public string? Room { get; init; }

    /// <summary>Seconds before the end in which a black hole rages, where hearts count.</summary>
    public float HoleTime { get; init; } = 10;

    /// <summary>The computer players of its room, by their seats: its server has introduced them, or the room of one's own.</summary>
    public ImmutableDictionary<int, AIPlayerStaticData> Machines { get; init; } = ImmutableDictionary<int, AIPlayerStaticData>.Empty;

    /// <summary>Who meets in the next try of such a map, by their seats, and the points that they bring along.</summary>
    public ImmutableArray<(string Name, int Score)> Tally { get; init; } = [];

    /// <summary>The number or name of the map that is played outside of rooms; empty for none.</summary>
    public string MapId { get; init; } = "";

    /// <summary>Its document.</summary>
    public string MapJson { get; init; } = "";

    /// <summary>The scripts lead through a story, which has its own clock and its own way to come back.</summary>
    public bool IsStory { get; init; }

    /// <summary>Seconds that one has there.</summary>
    public float StoryTime { get; init; } = 120;

    /// <summary>How a created room fights; null as long as nobody has said so, and while it races.</summary>
    public GamingNormalSettings? Fight { get; private init; }

    public GamingParkourSettings? Race { get; private init; }

    private bool IsAlone => Room is null && !Mode.IsLesson;

    /// <summary>For the scene of the match. Without another choice the next one is alone again.</summary>
    public static MatchTicket Take()
    {
        var taken = s_next;
        s_next = s_alone;
        return taken;
    }

    /// <summary>They play in the match that runs; before it, in the one that comes next.</summary>
    public static void Introduce(ImmutableDictionary<int, AIPlayerStaticData> machines)
    {
        if (Running is { } match)
        {
            Running = match with { Machines = machines };
        }
        else
        {
            s_next = s_next with { Machines = machines };
        }
    }

    /// <summary>The player has been given a seat there, and knows already who else has one.</summary>
    public static MatchTicket Into(string room, GameMode mode)
    {
        var ticket = new MatchTicket { Room = room, Mode = mode, Machines = (Running ?? s_next).Machines };
        return !mode.IsCreated || s_last?.Room != room ? ticket
            : s_last.Race is { } race ? ticket.With(race)
            : s_last.Fight is { } fight ? ticket.With(fight)
            : ticket;
    }

    public MatchTicket With(GamingNormalSettings rules) => WithoutRules() with { Fight = rules };

    public MatchTicket With(GamingParkourSettings rules) => this with { Mode = Mode.IsCreated ? GameModes.CreatedRace : Mode, Fight = null, Race = rules };

    public MatchTicket WithoutRules() => this with { Mode = Mode.IsCreated ? GameModes.Created : Mode, Fight = null, Race = null };
}
