namespace Server;

/// <summary>The quotas for everything that the players of a server share, so that nobody can use it up.</summary>
internal sealed class ServerQuotas(TimeProvider clock)
{
    /// <summary>Logged-in players. Every listener allows more connections than players, so that everybody who is logged in can play, too.</summary>
    public Quota Players { get; } = new(total: 64, perAddress: 16, fromThisMachine: 48);

    public Quota GatewayConnections { get; } = CreateConnectionQuota();

    public Quota BattleConnections { get; } = CreateConnectionQuota();

    public Quota ChatConnections { get; } = CreateConnectionQuota();

    public Quota PluginConnections { get; } = CreateConnectionQuota();

    /// <summary>Most are idle: clients keep them open for a while, but can do without them.</summary>
    public Quota WebConnections { get; } = new(total: 256, perAddress: 64, fromThisMachine: 96);

    /// <summary>Requests beyond this have to wait. An update has many files, and friends may download it at once.</summary>
    public Quota WebRequests { get; } = new(total: 2000, perAddress: 500, fromThisMachine: 1000, clock: clock, lifetime: TimeSpan.FromSeconds(1));

    /// <summary>A player may own several for a moment: a room that they have left still has to end.</summary>
    public Quota Rooms { get; } = new(total: 32, perAddress: 16, fromThisMachine: 24, perAccount: 3);

    /// <summary>
    /// Matches that players failed to join. Those who miss more are only matched with each other and with friends. A whole school class may share an address.
    /// </summary>
    public Quota MissedMatches { get; } = new(total: 1000, perAddress: 16, fromThisMachine: 48, perAccount: 3, clock, TimeSpan.FromMinutes(10));

    /// <summary>Attempts to join rooms that are unavailable or don't exist. Friends mistype a number now and then; attackers try them all.</summary>
    public Quota UnknownRoomNumbers { get; } = new(total: 1000, perAddress: 20, fromThisMachine: 100, perAccount: 8, clock, TimeSpan.FromMinutes(1));

    /// <summary>Published maps and reserved ids.</summary>
    public Quota Maps { get; } = new(total: 5000, perAddress: 1000, fromThisMachine: 2000, perAccount: 101);

    /// <summary>Likes by regular players, which protect a map: liked maps are removed last.</summary>
    public Quota ProtectingLikes { get; } = new(total: 1000, perAddress: 100, fromThisMachine: 200, perAccount: 20, clock, TimeSpan.FromDays(1));

    public Quota MapBackups { get; } = new(total: 5000, perAddress: 500, fromThisMachine: 1000, perAccount: 50);

    /// <summary>Limited because the server has to parse each upload.</summary>
    public Quota Uploads { get; } = new(total: 200, perAddress: 40, fromThisMachine: 100, perAccount: 20, clock, TimeSpan.FromSeconds(10));

    /// <summary>Nobody needs many, but each is kept for good.</summary>
    public Quota NewAccounts { get; } = new(total: 1000, perAddress: 30, fromThisMachine: 200, clock: clock, lifetime: TimeSpan.FromHours(1));

    /// <summary>Accounts that have played for the first time, and become <see cref="RegularPlayers"/> within a day.</summary>
    public Quota NewRegularPlayers { get; } = new(total: 1000, perAddress: 8, fromThisMachine: 48, clock: clock, lifetime: TimeSpan.FromDays(1));

    /// <summary>Chat messages. Players who share an address may all greet each other at once.</summary>
    public Quota ChatMessages { get; } = new(total: 50, perAddress: 25, fromThisMachine: 30, perAccount: 5, clock, TimeSpan.FromSeconds(5));

    public Quota VoiceMessages { get; } = new(total: 100, perAddress: 40, fromThisMachine: 60, perAccount: 10, clock, TimeSpan.FromMinutes(1));

    /// <summary>Entries in the operator's log. A player who connects again and again could fill it otherwise.</summary>
    public Quota LogEntries { get; } = new(total: 200, perAddress: 100, fromThisMachine: 100, perAccount: 20, clock, TimeSpan.FromMinutes(1));

    /// <summary>Players who learn that somebody's game differs from theirs: each once in an evening.</summary>
    public Quota DifferenceReports { get; } = new(total: 1000, perAddress: 100, fromThisMachine: 100, perAccount: 1, clock, TimeSpan.FromHours(12));

    /// <summary>Invitations that may appear on one player's screen.</summary>
    public Quota CreateInvitationQuota() => new(total: 6, perAddress: 3, fromThisMachine: 6, perAccount: 1, clock, TimeSpan.FromSeconds(10));

    private static Quota CreateConnectionQuota() => new(total: 128, perAddress: 24, fromThisMachine: 64);
}
