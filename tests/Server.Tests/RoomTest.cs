/*
 * Runs a real game server inside the test process, on free ports and with a clock that moves only
 * when a test moves it. A test reserves a room, connects one client for each human seat and has a
 * level loaded; after that, AdvanceTime is what lets game time pass. The clients made by Connect
 * are kept in a list, which AdvanceTime uses to ping and Dispose to close them before the server.
 */
using Wire.Battle;

namespace Server.Tests;

/// <summary>A server with a manual clock, and players on real connections.</summary>
public abstract class RoomTest : IDisposable
{
    protected static readonly ServerLevel[] Levels =
    [
        new(1, PlacedWeapons: [new(ObjectId: 7, Weapon: 5)]), new(2), new(3), new(20, LevelKind.Race), new(21, LevelKind.Race),
        new(30, LevelKind.MachineBoss), new(40, LevelKind.Brawl), new(41, LevelKind.Duel), new(14, LevelKind.ForUserMaps),
        new(15, LevelKind.ForUserMaps),
    ];

    private readonly List<BattleClient> _clients = [];

    /// <summary>
    /// Clock already has its value here, because property initializers run before the constructor's
    /// body. Port 0 lets the system choose free ports, so that several servers can run at once.
    /// </summary>
    protected RoomTest() => Server = GameServer.Start(new ServerOptions
    {
        WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, Levels = Levels, Clock = Clock,
    });

    protected ManualClock Clock { get; } = new();

    protected GameServer Server { get; }

    public virtual void Dispose()
    {
        _clients.ForEach(static client => client.Dispose());
        Server.Dispose();
    }

    /// <summary>The uuids of people are 101, 102 and so on, those of bots 1, 2...</summary>
    protected ReservedRoom Reserve(BattleEntryMode mode, int people, int bots = 0, Func<RoomReservation, RoomReservation>? change = null)
    {
        // People take the first seats: two people and one bot give the uuids 101, 102 and 1. The
        // change callback gets the finished reservation and may return a modified copy.
        var reservation = new RoomReservation(mode,
            [.. Enumerable.Range(101, people).Select(static uuid => new PlannedSeat(uuid)),
            .. Enumerable.Range(1, bots).Select(static uuid => new PlannedSeat(uuid, IsBot: true))]);
        return Server.Rooms.Reserve(change is null ? reservation : change(reservation))!;
    }

    protected BattleClient Connect(long uuid, string from = "127.0.0.1")
    {
        var client = new BattleClient(Server, uuid, from);
        _clients.Add(client);
        return client;
    }

    /// <summary>
    /// Bots get no connection, so the result can be shorter than the room's list of seats. It keeps
    /// the order of the seats.
    /// </summary>
    protected BattleClient[] JoinAll(ReservedRoom room) => [.. room.Seats.Where(static seat => !seat.IsBot).Select(seat =>
    {
        var client = Connect(seat.Uuid);
        client.Enter(room);
        client.Send(new FighterCreated());
        return client;
    })];

    /// <summary>Lets all players join, and returns them when the first level has begun.</summary>
    protected BattleClient[] StartMatch(ReservedRoom room)
    {
        var clients = JoinAll(room);
        // One player's request is enough; Load then expects the announcement on every connection.
        clients[0].Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        Load(clients);
        return clients;
    }

    /// <summary>Lets the players load the level that the server has announced, and waits until it begins.</summary>
    protected LoadLevel Load(params BattleClient[] clients)
    {
        LoadLevel level = default;
        foreach (var client in clients)
        {
            level = client.Receive<LoadLevel>();
            client.SendLevelLoaded();
        }
        // A second loop is needed, since the countdown is only expected once all players have
        // reported the level as loaded.
        foreach (var client in clients)
        {
            Assert.Equal(level.LevelIndex, client.Receive<BeginCountDown>().LevelIndex);
        }
        // Rounding makes this twelve steps, not eleven: the eleventh sum of 0.1 is slightly below
        // 1.1.
        AdvanceTime(1.1);
        foreach (var client in clients)
        {
            Assert.Equal(new BeginLevel(level.LevelIndex, level.CustomMapId, level.KingId), client.Receive<BeginLevel>());
        }
        return level;
    }

    /// <summary>Advances the clock. Meanwhile all connected players send pings, except hung ones.</summary>
    protected void AdvanceTime(double seconds)
    {
        const double Step = 0.1;
        for (var passed = 0.0; passed < seconds; passed += Step)
        {
            // True about once per second of game time, starting with the first step, so even a
            // very short advance sends a ping.
            if (passed % 1 < Step)
            {
                _clients.FindAll(static client => client is { IsHung: false, IsOpen: true }).ForEach(static client => client.PingAndWait());
            }
            Clock.Advance(TimeSpan.FromSeconds(Step));
            Server.Rooms.Update([], isTick: true);
        }
    }
}
