namespace Server;

/// <summary>The whole server. It runs on its own threads, so that a game can host one in its process.</summary>
public sealed class GameServer : IDisposable
{
    private readonly Database _database;
    private readonly BattleDoor _battles;
    private readonly ChatDoor _chat;
    private readonly GatewayDoor _gateway;
    private readonly PluginDoor _plugins;
    private readonly PluginLog _pluginLog;
    private readonly WebDoor _web;

    /// <summary>Pending database work after matches. The rooms don't wait for the disk.</summary>
    private Task _notes = Task.CompletedTask;

    private GameServer(ServerOptions options)
    {
        var budget = new Budget(options.Clock);
        _database = new Database(options.DataFolder, database => new Maps(database, budget, options.Clock).AddOfficial(options.OfficialMaps));
        if (options.DataFolder is { } folder)
        {
            LocalKey.Renew(folder);
        }
        var maps = new Maps(_database, budget, options.Clock);
        Rooms = new BattleRooms(options) { Maps = maps, Budget = budget };
        _battles = new BattleDoor(options, Rooms, budget);
        var files = new OperatorFiles(options.DataFolder);
        var texts = new PlayerTexts(() => $"{options.Words}\n{files.ReadText("words.txt")}", options.Clock);
        var (players, regulars) = (new Players(_database, texts), new Regulars(_database, budget.NewRegulars, options.Clock));
        Rooms.Ended += played =>
            _notes = _notes.ContinueWith(_ =>
            {
                WireLog.Guard("regular players", () => regulars.Note(played));
                WireLog.Guard("maps", maps.Look);
            }, TaskScheduler.Default);
        var people = new People(budget.Players, regulars, Rooms);
        var methods = new Methods(players);
        Rooms.Texts = texts;
        Rooms.ProfileOf = seat => players.Recall(seat.Uuid)?.ToRoom(seat.Id);
        _chat = new ChatDoor(options, budget, players, Rooms, texts);
        var voices = new VoiceMail(budget, options.Clock);
        var updates = new Updates(options.DataFolder);
        new PlayerMethods(players, people, budget.NewAccounts, texts, Rooms,
            link => new { link.Route.Ip, _chat.Port, Token = _chat.Tokens.New(link.Asker), Voice = voices.Tokens.New(link.Asker) },
            token => LocalKey.Read(options.DataFolder) is { } key && token.Proves(key), updates).AddTo(methods);
        new MapMethods(maps, budget.Uploads, texts, options.IsMap, link => link.Route.WebAt(_web!.Port)).AddTo(methods);
        var bots = new Bots(options.BotNames, options.BotKinds, Random.Shared);
        var wishes = new Wishes(options.Clock, uuid => people.Find(uuid) is not null, Rooms);
        var matchmaker = new Matchmaker(options.Clock, wishes, () => people.Count, uuid => people.Find(uuid) is not null && !Rooms.HasDroppedOut(uuid),
            uuid => people.Find(uuid) is not { } link || budget.Absences.HasFor(link.Asker));
        var usher = new Usher(players, people, Rooms, wishes, matchmaker, bots, _battles.Port);
        var messenger = new Messenger(players, people, Rooms, wishes, matchmaker, usher);
        people.Left += _ => messenger.Settle();
        new RoomMethods(people, texts, Rooms, wishes, usher, messenger).AddTo(methods);
        new ResultMethods(players, Rooms).AddTo(methods);
        _gateway = new GatewayDoor(options, budget, methods, people, messenger);
        _plugins = new PluginDoor(options, budget);
        _pluginLog = new PluginLog(options);
        var asked = options;
        options = options with
        {
            BattlePort = _battles.Port, GatewayPort = _gateway.Port, ChatPort = _chat.Port, PluginPort = _plugins.Port, PluginLogPort = _pluginLog.Port,
        };
        // The last to open, since clients find the others through it.
        _web = new WebDoor(options, budget, maps, texts, voices, updates, () => Replaced?.Invoke());
        Options = options = options with { WebPort = _web.Port };
        (string Kind, int Asked, int Port)[] doors =
        [
            (Ports.Tcp, asked.WebPort, options.WebPort), (Ports.Tcp, asked.BattlePort, options.BattlePort), (Ports.Udp, asked.BattlePort, _battles.DatagramPort),
            (Ports.Tcp, asked.GatewayPort, options.GatewayPort), (Ports.Tcp, asked.ChatPort, options.ChatPort),
            (Ports.Tcp, asked.PluginPort, options.PluginPort), (Ports.Udp, asked.PluginLogPort, options.PluginLogPort),
        ];
        MovedPorts = [.. doors.Where(static door => door.Asked != 0 && door.Asked != door.Port)
            .Select(static door => $"{door.Kind} {door.Port} in place of {door.Asked}")];
    }

    /// <summary>What "GET /hello" answers. Servers with another protocol answer something else.</summary>
    public static string Greeting { get; } = GatewayJson.Write(new { Server = 1 });

    /// <summary>Another server wants to take this one's place; the owner should dispose it. Raised on a thread of the pool.</summary>
    public event Action? Replaced;

    /// <summary>The given options, but with the actual ports.</summary>
    public ServerOptions Options { get; }

    /// <summary>Ports that differ from the requested ones, for the operator's firewall: like "TCP 40001 in place of 8113".</summary>
    public IReadOnlyList<string> MovedPorts { get; }

    public BattleRooms Rooms { get; }

    public static GameServer Start(ServerOptions options) => new(options);

    /// <summary>Asks a server that a game hosts for itself to close, and waits until it has. One for friends stays.</summary>
    public static void AskForPlace(string address)
    {
        using var client = new HttpClient { Timeout = TimeSpan.FromSeconds(1) };
        try
        {
            using var wish = new HttpRequestMessage(HttpMethod.Post, address + "/make-way") { Headers = { { WebDoor.MakeWayHeader, "1" } } };
            if (!client.Send(wish).IsSuccessStatusCode)
            {
                return;
            }
            for (var i = 0; i < 30; i++)
            {
                Thread.Sleep(50);
                client.Send(new(HttpMethod.Get, address + "/hello")).Dispose();
            }
        }
        catch (Exception e) when (LineFaults.Include(e))
        {
            // It has closed, or is too busy to answer.
        }
    }

    public void Dispose()
    {
        _web.Dispose();
        _pluginLog.Dispose();
        _plugins.Dispose();
        _gateway.Dispose();
        _chat.Dispose();
        _battles.Dispose();
        _notes.Wait();
        _database.Dispose();
    }
}
