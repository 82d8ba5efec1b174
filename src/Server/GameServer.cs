namespace Server;

/// <summary>The whole server. It runs on its own threads, so that a game can host one in its process.</summary>
public sealed class GameServer : IDisposable
{
    private readonly Database _database;
    private readonly BattleListener _battles;
    private readonly ChatListener _chat;
    private readonly GatewayListener _gateway;
    private readonly PluginListener _plugins;
    private readonly PluginLog _pluginLog;
    private readonly WebListener _web;

    /// <summary>Pending database work after matches. The rooms don't wait for the disk.</summary>
    private Task _notes = Task.CompletedTask;

    private GameServer(ServerOptions options)
    {
        var quotas = new ServerQuotas(options.Clock);
        _database = new Database(options.DataFolder, database => new Maps(database, quotas, options.Clock).AddOfficial(options.OfficialMaps));
        if (options.DataFolder is { } folder)
        {
            LocalKey.Renew(folder);
        }
        var maps = new Maps(_database, quotas, options.Clock);
        Rooms = new BattleRooms(options) { Maps = maps, Quotas = quotas };
        _battles = new BattleListener(options, Rooms, quotas);
        var files = new OperatorFiles(options.DataFolder);
        var texts = new PlayerTexts(() => $"{options.Words}\n{files.ReadText("words.txt")}", options.Clock);
        var (players, returningPlayers) = (new Players(_database, texts), new ReturningPlayers(_database, quotas.NewReturningPlayers, options.Clock));
        Rooms.Ended += played =>
            _notes = _notes.ContinueWith(_ =>
            {
                WireLog.Guard("regular players", () => returningPlayers.Note(played));
                WireLog.Guard("maps", maps.Look);
            }, TaskScheduler.Default);
        var people = new People(quotas.Players, returningPlayers, Rooms);
        var methodTable = new MethodTable(players);
        Rooms.Texts = texts;
        Rooms.ProfileOf = seat => players.GetCached(seat.Uuid)?.ToRoom(seat.Id);
        _chat = new ChatListener(options, quotas, players, Rooms, texts);
        var voices = new VoiceMail(quotas, options.Clock);
        var updates = new Updates(options.DataFolder);
        new PlayerMethods(players, people, quotas.NewAccounts, texts, Rooms,
            connection => new { connection.Route.Ip, _chat.Port, Token = _chat.Tokens.New(connection.Requester),
                Voice = voices.Tokens.New(connection.Requester) },
            token => LocalKey.Read(options.DataFolder) is { } key && token.IsSignedWith(key), updates).AddTo(methodTable);
        new MapMethods(maps, quotas.Uploads, texts, options.IsMap, connection => connection.Route.GetWebUrl(_web!.Port)).AddTo(methodTable);
        var bots = new Bots(options.BotNames, options.BotKinds, Random.Shared);
        var requests = new MatchRequests(options.Clock, uuid => people.Find(uuid) is not null, Rooms);
        var matchmaker = new Matchmaker(options.Clock, requests, () => people.Count, uuid => people.Find(uuid) is not null && !Rooms.HasDroppedOut(uuid),
            uuid => people.Find(uuid) is not { } connection || quotas.Absences.HasFor(connection.Requester));
        var assigner = new RoomAssigner(players, people, Rooms, requests, matchmaker, bots, _battles.Port);
        var notifier = new PlayerNotifier(players, people, Rooms, requests, matchmaker, assigner);
        people.Left += _ => notifier.SendChanges();
        new RoomMethods(people, texts, Rooms, requests, assigner, notifier).AddTo(methodTable);
        new ResultMethods(players, Rooms).AddTo(methodTable);
        _gateway = new GatewayListener(options, quotas, methodTable, people, notifier);
        _plugins = new PluginListener(options, quotas);
        _pluginLog = new PluginLog(options);
        var asked = options;
        options = options with
        {
            BattlePort = _battles.Port, GatewayPort = _gateway.Port, ChatPort = _chat.Port, PluginPort = _plugins.Port, PluginLogPort = _pluginLog.Port,
        };
        // The last to open, since clients find the others through it.
        _web = new WebListener(options, quotas, maps, texts, voices, updates, () => Replaced?.Invoke());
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
    public static void AskToExit(string address)
    {
        using var client = new HttpClient { Timeout = TimeSpan.FromSeconds(1) };
        try
        {
            using var wish = new HttpRequestMessage(HttpMethod.Post, address + "/make-way") { Headers = { { WebListener.MakeWayHeader, "1" } } };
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
        catch (Exception e) when (NetworkErrors.IsNetworkError(e))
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
