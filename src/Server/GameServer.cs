/*
 * Builds a running server in one constructor: it opens the database, connects the parts through
 * references and through lambdas that are called later, and opens the listeners one by one. A
 * client's request goes from the gateway listener through the method table to handlers that work
 * on shared accounts, online players, rooms and maps. Finished matches flow from the rooms into a
 * chain of database tasks. Dispose closes the parts in the reverse order of their opening, and
 * RequestExit asks a server at a given address to end.
 */
namespace Server;

/// <summary>The whole server. It runs on its own threads, so that a game can host one in its process.</summary>
public sealed class GameServer : IDisposable
{
    private readonly Database _database;
    private readonly BattleListener _battleListener;
    private readonly ChatListener _chat;
    private readonly GatewayListener _gateway;
    private readonly PluginListener _plugins;
    private readonly PluginLog _pluginLog;
    private readonly WebListener _web;

    /// <summary>Pending database work after matches. The rooms don't wait for the disk.</summary>
    private Task _databaseWork = Task.CompletedTask;

    private GameServer(ServerOptions options)
    {
        var quotas = new ServerQuotas(options.Clock);
        // The callback receives the database as a parameter because the field is only assigned
        // once this constructor call has returned. It uses a Maps of its own, not the one created
        // below.
        _database = new Database(options.DataFolder, database => new Maps(database, quotas, options.Clock).AddOfficial(options.OfficialMaps));
        if (options.DataFolder is { } folder)
        {
            LocalKey.Regenerate(folder);
        }
        var maps = new Maps(_database, quotas, options.Clock);
        Rooms = new BattleRooms(options) { Maps = maps, Quotas = quotas };
        _battleListener = new BattleListener(options, Rooms, quotas);
        var files = new OperatorFiles(options.DataFolder);
        // The lambda joins the words from the options with those in words.txt whenever the filter
        // calls it, not once at startup.
        var textFilter = new TextFilter(() => $"{options.MaskedWords}\n{files.ReadText("words.txt")}", options.Clock);
        var (accounts, regularPlayers) = (new AccountStore(_database, textFilter), new RegularPlayers(_database, quotas.NewRegularPlayers, options.Clock));
        Rooms.Log = options.Log is { } log ? new(log, quotas.LogEntries, options.Clock, uuid => accounts.GetCached(uuid)?.Profile.Name) : null;
        // Each match adds its work to the end of the chain, so the work of one match starts after
        // that of the match before. The field holds the newest task, which is why waiting for it
        // covers the earlier ones too.
        Rooms.MatchEnded += uuids =>
            _databaseWork = _databaseWork.ContinueWith(_ =>
            {
                WireLog.SafeInvoke("regular players", () => regularPlayers.RecordMatch(uuids));
                WireLog.SafeInvoke("maps", maps.RefreshCache);
            }, TaskScheduler.Default);
        var onlinePlayers = new OnlinePlayers(quotas.Players, regularPlayers, Rooms);
        var methodTable = new MethodTable(accounts);
        Rooms.TextFilter = textFilter;
        Rooms.GetProfile = seat => accounts.GetCached(seat.Uuid)?.ToRoomProfile(seat.Id);
        _chat = new ChatListener(options, quotas, accounts, Rooms, textFilter);
        var voices = new VoiceMail(quotas, options.Clock);
        var updates = new Updates(options.DataFolder);
        // Both lambdas run per connection, not now: one makes new chat and voice tokens, the other
        // reads the local key again. Without a key, no connection counts as local.
        new PlayerMethods(accounts, onlinePlayers, quotas.NewAccounts, textFilter, Rooms,
            connection => new
            {
                connection.Route.Ip, _chat.Port, Token = _chat.Tokens.Create(connection.Identity), Voice = voices.Tokens.Create(connection.Identity),
            },
            isLocal: proof => LocalKey.Read(options.DataFolder) is { } key && proof.ProvesSecret(key), updates).AddTo(methodTable);
        new MapMethods(maps, quotas.Uploads, textFilter, options.IsValidMap, connection => connection.Route.GetWebUrl(_web!.Port)).AddTo(methodTable);
        var bots = new Bots(options.BotNames, options.BotKindCount, Random.Shared);
        var requests = new MatchRequests(options.Clock, uuid => onlinePlayers.Find(uuid) is not null, Rooms);
        // A player can be matched while online and not dropped out of a room. The last lambda
        // checks the quota of missed matches only for a connected player, and returns true for
        // anyone else.
        var matchmaker = new Matchmaker(
            options.Clock, requests, () => onlinePlayers.Count, uuid => onlinePlayers.Find(uuid) is not null && !Rooms.HasDroppedOut(uuid),
            uuid => onlinePlayers.Find(uuid) is not { } connection || quotas.MissedMatches.CanTake(connection.Identity));
        // The battle port is passed as a number, so the battle listener must be open by now.
        var assigner = new RoomAssigner(accounts, onlinePlayers, Rooms, requests, matchmaker, bots, _battleListener.Port);
        var coordinator = new MatchmakingCoordinator(accounts, onlinePlayers, Rooms, requests, matchmaker, assigner);
        // A logout starts matches at once instead of waiting for the gateway's next check, up to
        // 250 ms later.
        onlinePlayers.LoggedOut += _ => coordinator.StartMatchesAndNotify();
        new RoomMethods(onlinePlayers, textFilter, Rooms, requests, assigner, coordinator).AddTo(methodTable);
        new ResultMethods(accounts, Rooms).AddTo(methodTable);
        // Comes after the AddTo calls, since the gateway can receive requests from here on and
        // looks them up in the table.
        _gateway = new GatewayListener(options, quotas, methodTable, onlinePlayers, coordinator);
        _plugins = new PluginListener(options, quotas);
        _pluginLog = new PluginLog(options);
        // Keeps the ports as they were asked for, because options is overwritten with the actual
        // ones and MovedPorts compares the two.
        var requested = options;
        options = options with
        {
            BattlePort = _battleListener.Port,
            GatewayPort = _gateway.Port,
            ChatPort = _chat.Port,
            PluginPort = _plugins.Port,
            PluginLogPort = _pluginLog.Port,
        };
        // Opened last, since clients find the other ports through it.
        _web = new WebListener(options, quotas, maps, textFilter, voices, updates, () => ReplacementRequested?.Invoke());
        Options = options = options with { WebPort = _web.Port };
        (string Kind, int Requested, int Port)[] ports =
        [
            (Ports.Tcp, requested.WebPort, options.WebPort), (Ports.Tcp, requested.BattlePort, options.BattlePort),
                (Ports.Udp, requested.BattlePort, _battleListener.DatagramPort),
            (Ports.Tcp, requested.GatewayPort, options.GatewayPort), (Ports.Tcp, requested.ChatPort, options.ChatPort),
            (Ports.Tcp, requested.PluginPort, options.PluginPort), (Ports.Udp, requested.PluginLogPort, options.PluginLogPort),
        ];
        // The battle port is compared twice, since its TCP and UDP ports can differ: if 8200 was
        // requested and only UDP got 8201, only UDP is listed. A requested 0 names no port, so it
        // is skipped.
        MovedPorts = [.. ports.Where(static port => port.Requested != 0 && port.Requested != port.Port)
            .Select(static port => $"{port.Kind} {port.Port} in place of {port.Requested}")];
    }

    /// <summary>The response to "GET /hello". Servers with another protocol respond differently.</summary>
    public static string Greeting { get; } = GatewayJson.Write(new { Server = 1 });

    /// <summary>Raised on a pool thread when another server wants to take this one's place. The owner should then dispose this one.</summary>
    public event Action? ReplacementRequested;

    /// <summary>The given options, but with the actual ports.</summary>
    public ServerOptions Options { get; }

    /// <summary>Ports that differ from the requested ones, for the operator's firewall: like "TCP 40001 in place of 8113".</summary>
    public IReadOnlyList<string> MovedPorts { get; }

    public BattleRooms Rooms { get; }

    public static GameServer Start(ServerOptions options) => new(options);

    /// <summary>Asks a game's own server to close, and waits for that, but not for long. Servers for friends ignore this.</summary>
    public static void RequestExit(string address)
    {
        using var client = new HttpClient { Timeout = TimeSpan.FromSeconds(1) };
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, address + "/make-way") { Headers = { { WebListener.MakeWayHeader, "1" } } };
            if (!client.Send(request).IsSuccessStatusCode)
            {
                return;
            }
            // Polls until a request fails, which means success here: the exception ends the loop.
            // A response with any status means that the server still runs. The pauses add up to
            // 1.5 seconds, after which the method returns without telling the caller that the
            // server is still there.
            for (var i = 0; i < 30; i++)
            {
                Thread.Sleep(50);
                client.Send(new(HttpMethod.Get, address + "/hello")).Dispose();
            }
        }
        catch (Exception e) when (NetworkErrors.IsNetworkError(e))
        {
            // It has closed, or is too busy to respond.
        }
    }

    public void Dispose()
    {
        _web.Dispose();
        _pluginLog.Dispose();
        _plugins.Dispose();
        _gateway.Dispose();
        _chat.Dispose();
        _battleListener.Dispose();
        // Matches can have queued work until the listeners closed. It uses the database, so it
        // must finish before that is disposed.
        _databaseWork.Wait();
        _database.Dispose();
    }
}
