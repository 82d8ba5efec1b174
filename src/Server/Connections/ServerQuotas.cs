namespace Server;

/// <summary>The quotas for everything that the players of a server share, so that nobody can use it up.</summary>
internal sealed class ServerQuotas(TimeProvider clock)
{
    /// <summary>Logged-in players. Every listener allows more connections than players, so that everybody who is logged in can play, too.</summary>
    public Quota Players { get; } = new(all: 64, ofAddress: 16, ofMachine: 48);

    public Quota GatewayConnections { get; } = Links();

    public Quota BattleConnections { get; } = Links();

    public Quota ChatConnections { get; } = Links();

    public Quota PluginConnections { get; } = Links();

    /// <summary>Games keep some connections open for a while, but can do without them.</summary>
    public Quota WebConnections { get; } = new(all: 256, ofAddress: 64, ofMachine: 96);

    /// <summary>Requests beyond this have to wait. An update has many files, and friends may download it at once.</summary>
    public Quota WebRequests { get; } = new(all: 2000, ofAddress: 500, ofMachine: 1000, clock: clock, comesBackAfter: TimeSpan.FromSeconds(1));

    /// <summary>A player can leave one behind that still has to end, or two in a hurry.</summary>
    public Quota Rooms { get; } = new(all: 32, ofAddress: 16, ofMachine: 24, ofAccount: 3);

    /// <summary>Matches that players failed to join. Those who miss more of them only meet others like them. A whole class may share an address.</summary>
    public Quota Absences { get; } = new(all: 1000, ofAddress: 16, ofMachine: 48, ofAccount: 3, clock, TimeSpan.FromMinutes(10));

    /// <summary>Attempts to join rooms that don't exist. Friends mistype a number now and then; attackers try them all.</summary>
    public Quota WrongNumbers { get; } = new(all: 1000, ofAddress: 20, ofMachine: 100, ofAccount: 8, clock, TimeSpan.FromMinutes(1));

    /// <summary>One more for each player than they may keep: the new state of a map comes before the old one goes.</summary>
    public Quota Maps { get; } = new(all: 5000, ofAddress: 1000, ofMachine: 2000, ofAccount: 101);

    /// <summary>Maps that stay whatever happens, because a regular player likes them.</summary>
    public Quota Favourites { get; } = new(all: 1000, ofAddress: 100, ofMachine: 200, ofAccount: 20, clock, TimeSpan.FromDays(1));

    public Quota Backups { get; } = new(all: 5000, ofAddress: 500, ofMachine: 1000, ofAccount: 50);

    /// <summary>Each has to be read from beginning to end.</summary>
    public Quota Uploads { get; } = new(all: 200, ofAddress: 40, ofMachine: 100, ofAccount: 20, clock, TimeSpan.FromSeconds(10));

    /// <summary>Nobody needs many, but each is kept for good.</summary>
    public Quota NewAccounts { get; } = new(all: 1000, ofAddress: 30, ofMachine: 200, clock: clock, comesBackAfter: TimeSpan.FromHours(1));

    /// <summary>Accounts that have played for the first time, and are regular players from tomorrow on.</summary>
    public Quota NewReturningPlayers { get; } = new(all: 1000, ofAddress: 8, ofMachine: 48, clock: clock, comesBackAfter: TimeSpan.FromDays(1));

    /// <summary>Chat messages. Players who share an address may all greet each other at once.</summary>
    public Quota ChatLines { get; } = new(all: 50, ofAddress: 25, ofMachine: 30, ofAccount: 5, clock, TimeSpan.FromSeconds(5));

    public Quota VoiceMessages { get; } = new(all: 100, ofAddress: 40, ofMachine: 60, ofAccount: 10, clock, TimeSpan.FromMinutes(1));

    /// <summary>Questions that may come up on one player's screen.</summary>
    public Quota NewInvitationQuota() => new(all: 6, ofAddress: 3, ofMachine: 6, ofAccount: 1, clock, TimeSpan.FromSeconds(10));

    private static Quota Links() => new(all: 128, ofAddress: 24, ofMachine: 64);
}
