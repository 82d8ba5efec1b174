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

    private readonly List<ScriptedPlayer> _players = [];

    protected RoomTest() => Server = GameServer.Start(new ServerOptions
    {
        WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, Levels = Levels, Clock = Clock,
    });

    protected ManualClock Clock { get; } = new();

    protected GameServer Server { get; }

    public virtual void Dispose()
    {
        _players.ForEach(static player => player.Dispose());
        Server.Dispose();
    }

    /// <summary>The uuids of people are 101, 102 and so on, those of bots 1, 2...</summary>
    protected ReservedRoom Reserve(BattleEntryMode mode, int people, int bots = 0, Func<RoomReservation, RoomReservation>? change = null)
    {
        var reservation = new RoomReservation(mode,
            [.. Enumerable.Range(101, people).Select(static uuid => new PlannedSeat(uuid)),
            .. Enumerable.Range(1, bots).Select(static uuid => new PlannedSeat(uuid, IsBot: true))]);
        return Server.Rooms.Reserve(change is null ? reservation : change(reservation))!;
    }

    protected ScriptedPlayer Connect(long uuid, string from = "127.0.0.1")
    {
        var player = new ScriptedPlayer(Server, uuid, from);
        _players.Add(player);
        return player;
    }

    protected ScriptedPlayer[] JoinAll(ReservedRoom room) => [.. room.Seats.Where(static seat => !seat.IsBot).Select(seat =>
    {
        var player = Connect(seat.Uuid);
        player.Enter(room);
        player.Send(new FighterCreated());
        return player;
    })];

    /// <summary>Lets all players join, and returns them when the first level has begun.</summary>
    protected ScriptedPlayer[] StartMatch(ReservedRoom room)
    {
        var players = JoinAll(room);
        players[0].Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        Load(players);
        return players;
    }

    /// <summary>Lets the players load the level that the server has announced, and waits until it begins.</summary>
    protected LoadLevel Load(params ScriptedPlayer[] players)
    {
        LoadLevel level = default;
        foreach (var player in players)
        {
            level = player.Receive<LoadLevel>();
            player.SendLevelLoaded();
        }
        foreach (var player in players)
        {
            Assert.Equal(level.LevelIndex, player.Receive<BeginCountDown>().LevelIndex);
        }
        AdvanceTime(1.1);
        foreach (var player in players)
        {
            Assert.Equal(new BeginLevel(level.LevelIndex, level.CustomMapId, level.KingId), player.Receive<BeginLevel>());
        }
        return level;
    }

    /// <summary>Advances the clock. Meanwhile all connected players send pings, except hung ones.</summary>
    protected void AdvanceTime(double seconds)
    {
        const double Step = 0.1;
        for (var passed = 0.0; passed < seconds; passed += Step)
        {
            if (passed % 1 < Step)
            {
                _players.FindAll(static player => player is { IsHung: false, IsOpen: true }).ForEach(static player => player.Sync());
            }
            Clock.Advance(TimeSpan.FromSeconds(Step));
            Server.Rooms.Update([], isTick: true);
        }
    }
}
