/*
 * Checks that limits on connections, rooms, maps, chat and web requests stop one greedy client
 * without shutting out the rest. Some tests call quotas, rooms or maps directly with made-up
 * addresses, and others connect to a real server on loopback ports. Both kinds use _clock, so a
 * limit that depends on time recovers when a test advances it, while SpinWait bounds the real time
 * spent waiting for sockets and threads. The typical pattern is to use up a limit from one side,
 * then assert that somebody else still gets through.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;

namespace Server.Tests;

/// <summary>Other players can still use the server while an attacker tries to use up its quotas.</summary>
public sealed class QuotaTests : IDisposable
{
    /// <summary>
    /// These addresses appear in requesters built by hand. Connections to _server come from
    /// loopback addresses instead.
    /// </summary>
    private static readonly IPAddress s_attacker = IPAddress.Parse("10.0.0.1");
    private static readonly IPAddress s_friend = IPAddress.Parse("10.0.0.2");

    private readonly ManualClock _clock = new();
    private readonly GameServer _server;
    /// <summary>
    /// Connect adds every client here, so that Dispose can close them before it stops the server.
    /// </summary>
    private readonly List<GatewayClient> _clients = [];

    /// <summary>
    /// Port 0 lets the system choose a free port, so tests can't collide. They read the actual
    /// ports from _server.Options after the start.
    /// </summary>
    public QuotaTests() => _server = GameServer.Start(new ServerOptions
    {
        WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, Levels = [new ServerLevel(1), new ServerLevel(2)],
        Clock = _clock,
    });

    public void Dispose()
    {
        _clients.ForEach(static client => client.Dispose());
        _server.Dispose();
    }

    /// <summary>The attacker has thousands of accounts created today, at one or more addresses, and takes as much as they can get.</summary>
    [Theory]
    [InlineData(1, 12)]
    [InlineData(4, 5)]
    [InlineData(6, 4)]
    [InlineData(30, 1)]
    public void LaterPlayersGetShareOfEveryQuota(int addresses, int friendsAtSameAddress)
    {
        // The quotas are new for each case, and the clock stands still during the test, so nothing
        // is regained by waiting. The more addresses the greedy side has, the fewer friends at one
        // address are promised a place: 12 against one address, but 1 against 30.
        var quotas = new ServerQuotas(_clock);
        foreach (var quota in new[]
        {
            quotas.Players, quotas.GatewayConnections, quotas.BattleConnections, quotas.ChatConnections, quotas.PluginConnections, quotas.WebConnections,
                quotas.WebRequests, quotas.Rooms, quotas.ChatMessages,
            quotas.VoiceMessages, quotas.NewAccounts, quotas.Uploads, quotas.UnknownRoomNumbers,
        })
        {
            var attacker = new List<TestHolder>();
            for (var i = 0; i < 3000; i++)
            {
                // The result is ignored, as most of these are expected to fail. With 4 addresses,
                // i % 4 spreads the 3000 accounts evenly, 750 to each.
                TryTake(quota, new(IPAddress.Parse($"10.0.1.{i % addresses}"), 1000 + i, Priority.NewAccount), attacker);
            }
            var friends = new List<TestHolder>();
            for (var i = 0; i < friendsAtSameAddress; i++)
            {
                Assert.True(TryTake(quota, new(s_friend, 1 + i, Priority.NewAccount), friends));
            }
            // Two more players, each at an address of their own, must get in besides the group
            // that shares one.
            Assert.True(TryTake(quota, new(IPAddress.Parse("10.0.0.3"), 100, Priority.NewAccount), friends));
            Assert.True(TryTake(quota, new(IPAddress.Loopback, 101, Priority.NewAccount), friends));
            // The attacker can't take back what the friends have got.
            for (var i = 0; i < 3000; i++)
            {
                // The accounts from 5000 on are new to the quota, so this round can't be answered
                // with shares from the first.
                TryTake(quota, new(IPAddress.Parse($"10.0.1.{i % addresses}"), 5000 + i, Priority.NewAccount), attacker);
            }
            Assert.DoesNotContain(friends, static friend => friend.IsEvicted);
        }
    }

    [Fact]
    public void LowestPriorityIsEvictedButNeverFromMatch()
    {
        var quota = new ServerQuotas(_clock).Players;
        var testHolders = new List<TestHolder>();
        for (var i = 0; i < 64; i++)
        {
            // The first holders get one priority each, from the lowest up, and all the others have
            // Playing. Every holder has its own address, so no address stands out.
            Assert.True(TryTake(quota, new(IPAddress.Parse($"10.0.1.{i}"), 1000 + i, (Priority)Math.Min(i, (int)Priority.Playing)), testHolders));
        }
        foreach (var (requesterPriority, isGranted, evictedPriority) in new (Priority, bool, Priority?)[]
        {
            (Priority.NewAccount, true, Priority.Idle), (Priority.NewAccount, true, Priority.Unidentified), (Priority.NewAccount, false, null),
            // Nobody loses a share during a match. Regular players still get in, beyond the total if need be.
            (Priority.RegularPlayer, true, Priority.NewAccount), (Priority.RegularPlayer, true, null), (Priority.NewAccount, false, null),
        })
        {
            // Holders evicted by earlier requests are dropped, so that the search below finds just
            // the one evicted by this request, or null.
            testHolders.RemoveAll(static testHolder => testHolder.IsEvicted);
            // The new holder counts as Playing, whatever the requester's priority, so later rows
            // can't evict it. It goes into a throwaway list because only the 64 first holders are
            // checked.
            Assert.Equal(isGranted, TryTake(quota, new(s_friend, 1, requesterPriority), [], Priority.Playing));
            Assert.Equal(evictedPriority, testHolders.Find(static testHolder => testHolder.IsEvicted)?.Priority);
        }
        // The loopback address still gets a share, although a new account from another address was
        // just refused.
        Assert.True(TryTake(quota, new(IPAddress.Loopback, 2), []));
    }

    /// <summary>Rooms and seats that are reserved but never used are available to others.</summary>
    [Fact]
    public void UnusedReservationsAreEvicted()
    {
        // These rooms are separate from those of the running server and share only its options,
        // including the clock.
        var rooms = new BattleRooms(_server.Options);
        var friendsRoom = rooms.Reserve(Plan(s_friend, 1))!;
        for (var i = 0; i < 200; i++)
        {
            // There are 32 accounts at two addresses. As 32 is even, each account keeps the same
            // address throughout.
            rooms.Reserve(Plan(IPAddress.Parse($"10.0.1.{i % 2}"), 1000 + i % 32));
        }
        Assert.NotNull(rooms.Reserve(Plan(IPAddress.Parse("10.0.0.3"), 2)));

        for (var i = 0; i < 20; i++)
        {
            // Three accounts ask for seats in the friend's room again and again and never take
            // them. The room was reserved before the 200 others, so this also relies on its having
            // outlasted them.
            Join(s_attacker, 11 + i % 3);
        }
        Assert.Equal(SeatResult.Granted, Join(s_friend, 3));

        // The answer is the result alone; the value handed out with the seat is dropped.
        SeatResult Join(IPAddress address, long uuid) => rooms.RequestSeat(friendsRoom.Vid, new Requester(address, uuid, Priority.NewAccount), out _);

        static RoomReservation Plan(IPAddress address, long uuid) =>
            new(BattleEntryMode.CreateRoom, [new(uuid)]) { Opener = new(address, uuid, Priority.NewAccount) };
    }

    [Fact]
    public void MapsOfNewAccountsAreReplacedFirst()
    {
        using var database = new Database(null);
        var maps = new Maps(database, new ServerQuotas(_clock), _clock);
        // 5000 maps, from 50 accounts at 5 addresses. The first account has played here before, and likes a map of the second.
        for (var i = 0; i < 50; i++)
        {
            // Just account 1000 gets played = 1. The addresses repeat after five accounts, so each
            // address has ten accounts and 1000 maps.
            database.Run("INSERT INTO players(uuid, key, profile, address, played) VALUES(?1, ?1, '{}', ?2, ?3)",
                1000 + i, $"10.0.1.{i % 5}", i == 0 ? 1 : 0);
            for (var map = 0; map < 100; map++)
            {
                // Account 1001 owns the maps 10_100 to 10_199, for example, and 1002 those from
                // 10_200 on.
                database.Run("INSERT INTO maps(id, creator, name, brief, ugc, official, is_race, time, document) VALUES(?1, ?2, '', '', 0, 0, 0, 5, '')",
                    10_000 + i * 100 + map, 1000 + i);
            }
        }
        // The rows were written with SQL, past the Maps object, so its cache has to be read again
        // before the votes.
        maps.RefreshCache();
        // This like comes from the account that has played before, and the liked map must still
        // exist at the end. The next like comes from a new account for one of its own maps, and
        // the test promises nothing for that one.
        Assert.True(maps.Vote(new(s_friend, 1000, Priority.RegularPlayer), 10_100, likes: true));
        Assert.True(maps.Vote(new(s_friend, 1002, Priority.NewAccount), 10_201, likes: true));
        database.Run("INSERT INTO players(uuid, key, profile, address) VALUES(1, 1, '{}', ?1)", s_friend.ToString());
        for (var i = 0; i < 100; i++)
        {
            var id = maps.Reserve(new(s_friend, 1, Priority.NewAccount));
            // Reserve returns null when there is no place, so each of the 100 maps must find one
            // although the database started with 5000.
            Assert.NotNull(id);
            Assert.True(maps.Publish(id.Value, 1, "Hill", "", ugc: false, official: false, "{}"));
        }
        // A new map from an address with hundreds of maps only replaces one of these.
        Assert.NotNull(maps.Reserve(new(IPAddress.Parse("10.0.1.1"), 1001, Priority.NewAccount)));
        // The friend has all 100 new maps and account 1000 has lost none. Account 1001 is down
        // from 100 to 99, but not by the liked map 10_100.
        Assert.Equal((100, 100, 99, true), (maps.GetIds(1).Count, maps.GetIds(1000).Count, maps.GetIds(1001).Count, maps.Exists(10_100)));
    }

    /// <summary>After some years, when the server has no space for more maps.</summary>
    [Fact]
    public void NewMapReplacesOldestWhenFull()
    {
        using var database = new Database(null);
        var maps = new Maps(database, new ServerQuotas(_clock), _clock);
        for (var i = 0; i < 100; i++)
        {
            database.Run("INSERT INTO players(uuid, key, profile, address, played) VALUES(?1, ?1, '{}', ?2, 1)", 1000 + i, $"10.0.1.{i}");
            // The recursive query counts n from 0 to 49. A higher n means an earlier time, so n =
            // 49 is each player's oldest map and the liked one, and n = 48 is the oldest without a
            // like. For i = 1 that is 10000 + 50 + 48 = 10_098.
            database.Run("""
                WITH n(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM n WHERE n < 49)
                INSERT INTO maps(id, creator, name, brief, ugc, official, is_race, time, is_liked, document)
                SELECT 10000 + ?1 * 50 + n, 1000 + ?1, '', '', 0, 0, 0, 10000 - n, n = 49, '' FROM n
                """, i);
            // Every map also gets a row in the cloud table, so that the space for backups is taken
            // too.
            database.Run("INSERT INTO cloud SELECT creator, id, id, '', '', time, '' FROM maps WHERE creator = 1000 + ?1", i);
        }
        // One player is new and has no maps, and the other has played before and owns 50.
        foreach (var player in new Requester[] { new(s_friend, 1, Priority.NewAccount), new(IPAddress.Parse("10.0.1.7"), 1007, Priority.RegularPlayer) })
        {
            Assert.True(maps.Publish(maps.Reserve(player)!.Value, player.Uuid, "Hill", "", ugc: false, official: false, "{}"));
            // Player 1007 skips the backup, because the condition is already true.
            Assert.True(player.Uuid == 1007 || maps.Backup(player, "1", "Hill", "", "{}"));
        }
        // The oldest map of each player is liked, and stays.
        Assert.Equal((true, false, false, true), (maps.Exists(10_049), maps.Exists(10_048), maps.Exists(10_098), maps.Exists(10_148)));
        // Player 1007 still has the 50 earlier maps besides the new one, so the place for it came
        // from somebody else.
        Assert.Equal((49, 50, 1), (maps.ListBackups(1000, 0, "").Count + maps.ListBackups(1000, 1, "").Count + maps.ListBackups(1000, 2, "").Count - 2,
            maps.GetIds(1007).Count - 1, maps.ListBackups(1, 0, "").Count));
    }

    [Fact]
    public void RoomNumbersCantBeGuessed()
    {
        var (friend, attacker) = (Login(1), Login(2));
        // A third player owns the room, so neither of the two who try numbers has any claim to it.
        using var room = System.Text.Json.JsonDocument.Parse(SendRequest(Login(3), "room", "create", "{}"));
        var number = room.RootElement.GetProperty("vid").GetString()!;
        // Two wrong numbers are answered with "gone" and don't keep the friend from joining with
        // the right one afterwards.
        Assert.All(["1", "12345"], wrong => Assert.Contains("gone", Join(friend, wrong)));
        Assert.Contains("token", Join(friend, number));
        for (var i = 0; i < 20; i++)
        {
            Join(attacker, $"{i}");
        }
        // After 20 tries even the right number is answered with "soon", so the answer no longer
        // tells whether a number exists.
        Assert.Contains("soon", Join(attacker, number));

        static string Join(GatewayClient who, string vid) => SendRequest(who, "room", "join", $$"""{"vid":"{{vid}}"}""");
    }

    [Fact]
    public void AccountsAtOneAddressShareMapQuota()
    {
        using var database = new Database(null);
        var (accounts, maps) = (new AccountStore(database, TextFilter.WithoutWordList), new Maps(database, new ServerQuotas(_clock), _clock));
        for (var i = 0; i < 51; i++)
        {
            var player = Login(s_attacker, i);
            for (var map = 0; map < 100; map++)
            {
                // There are 5100 attempts in all. Refused ones return null, which is ignored here,
                // as the rows are counted below.
                maps.Reserve(player);
            }
        }
        // An account tries 100 times, so 101 rows or more mean that several accounts got
        // something. The upper bound shows that they didn't get 100 each.
        Assert.InRange(database.QueryNumber("SELECT count(*) FROM map_ids"), 101, 2000);
        Assert.NotNull(maps.Reserve(Login(s_friend, 99)));

        // The number serves as the account's key, so each number gives a different account with
        // its own uuid.
        Requester Login(IPAddress address, int number) => new(address, accounts.Login(BitConverter.GetBytes(number), address, static () => new Profile()).Uuid);
    }

    [Fact]
    public void PlayerCantReserveAllRooms()
    {
        var (attacker, friend) = (Login(1), Login(2));
        for (var i = 0; i < 40; i++)
        {
            SendRequest(attacker, "room", "create", "{}");
            // As fast as the limit for requests allows in the long run.
            _clock.Advance(TimeSpan.FromMilliseconds(50));
        }
        // The 40 requests took 2 seconds of test time. A room for somebody else must still be
        // left, though both players connect from the same address.
        Assert.Contains("token", SendRequest(friend, "room", "create", "{}"));
    }

    [Fact]
    public void RepeatedInvitationsAreLimitedPerSender()
    {
        var (invited, sender, other) = (Login(1), Login(2), Login(3));
        var invitation = $$"""{"uuid":{{invited.Uuid}},"mode":1}""";
        Assert.Equal("{}", SendRequest(sender, "room", "invite", invitation));
        // The first invitation is answered before the next is sent, so the refusal that follows
        // doesn't depend on an open invitation.
        SendRequest(invited, "room", "answer", $$"""{"uuid":{{sender.Uuid}}}""");
        Assert.Contains("soon", SendRequest(sender, "room", "invite", invitation));
        // The limit belongs to the sender: another player may invite the same person at that very
        // moment.
        Assert.Equal("{}", SendRequest(other, "room", "invite", invitation));
        // The sender's wait is over after 11 seconds at the latest.
        _clock.Advance(TimeSpan.FromSeconds(11));
        Assert.Equal("{}", SendRequest(sender, "room", "invite", invitation));
    }

    [Fact]
    public void ChatHandlesBurstAndReportsRefusedMessages()
    {
        // Messages arrive on other threads while the test reads the collections, so each client
        // has a concurrent one.
        var received = Enumerable.Range(0, 16).Select(static _ => new ConcurrentBag<string>()).ToArray();
        // Select runs lazily. ToArray at the end opens the 16 connections once, where enumerating
        // the query again would open new ones.
        var connections = received.Select((all, i) =>
        {
            var client = Connect();
            // The login response can hold several tokens. The pattern starts at "chat" and doesn't
            // cross a closing brace, so it takes the one for the chat connection.
            var token = Regex.Match(client.Login($"{i}"), "\"chat\":{[^}]*\"token\":\"([^\"]+)").Groups[1].Value;
            var socket = FramedSocket.Connect(new IPEndPoint(IPAddress.Loopback, _server.Options.ChatPort), TimeSpan.FromSeconds(60)).GetAwaiter().GetResult();
            var connection = new FramedSocket(socket, ChatFrameFormat.Instance);
            // The handler is attached before Start, so that no early message is missed.
            connection.Received += (_, text) => all.Add(Encoding.UTF8.GetString(text.Span));
            connection.Start();
            // The greeting with uuid and token tells the chat server who is speaking, so it has to
            // go out before the first message.
            Say(connection, $$"""{"t":"hi","uuid":{{client.Uuid}},"token":"{{token}}"}""");
            Say(connection, $$"""{"t":"say","text":"I am {{i}}"}""");
            return connection;
        }).ToArray();
        // A player who receives their own message is receiving everybody's.
        Wait(() => Enumerable.Range(0, 16).All(i => received[i].Any(text => text.Contains($"I am {i}\""))));
        // The pause lets the limits recover from the first round, so that the burst is judged on
        // its own.
        _clock.Advance(TimeSpan.FromSeconds(20));
        Array.ForEach(connections, static connection => Say(connection, """{"t":"say","text":"Hello"}"""));
        // Each of the 16 players must get all 16 greetings. This has to be settled before "Hello?"
        // is sent, which would be counted as well.
        Wait(() => received.All(static all => all.Count(static text => text.Contains("Hello")) == 16));
        for (var i = 0; i < 5; i++)
        {
            // No test time passes between these five, so at least one exceeds the limit, and its
            // sender gets the "no" awaited below.
            Say(connections[0], """{"t":"say","text":"Hello?"}""");
        }
        Wait(() => received[0].Contains("""{"t":"no"}"""));
        Array.ForEach(connections, static connection => connection.Dispose());

        static bool Say(FramedSocket connection, string text) => connection.Send(Encoding.UTF8.GetBytes(text));

        void Wait(Func<bool> isDone) => Assert.True(SpinWait.SpinUntil(() =>
        {
            // Every poll moves test time by 20 ms and fires the timers that are due, and the short
            // sleep gives the socket threads time to work. The limit of 60 seconds is real time.
            _clock.Advance(TimeSpan.FromMilliseconds(20));
            _clock.FireTimers();
            Thread.Sleep(5);
            return isDone();
        }, TimeSpan.FromSeconds(60)));
    }

    [Fact]
    public void FullServerAdmitsReconnectingButNotNewPlayers()
    {
        var responses = new List<string>();
        // The number of places isn't written down here: the loop goes on until a login is refused.
        // If 60 logins all succeed, the assertion after it fails.
        for (var i = 0; i < 60 && !responses.Exists(static answer => answer.Contains("full")); i++)
        {
            responses.Add(Connect().TryLogin($"{i}")!);
        }
        Assert.Contains("full", responses[^1]);
        // The server may not have noticed yet that the account's old connection is lost: the new one replaces it.
        // Only the response to a successful login contains "trust".
        Assert.Contains("trust", Connect().TryLogin("0"));
        var taken = _server.Rooms.Quotas.Players.Count;
        // Each login so far used a new client, so _clients[1] belongs to account "1". The server
        // notices the closed connection a little later, hence the wait for the count to fall.
        _clients[1].Dispose();
        Assert.True(SpinWait.SpinUntil(() => _server.Rooms.Quotas.Players.Count < taken, TimeSpan.FromSeconds(60)));
        Assert.Contains("trust", Connect().TryLogin("99"));
    }

    [Fact]
    public void ConcurrentLoginsReleaseAllSlots()
    {
        Parallel.For(0, 200, new ParallelOptions { MaxDegreeOfParallelism = 8 }, i =>
        {
            // This client isn't made by Connect, because the list there isn't made for several
            // threads. Disposing it at the end of each round is also what gives its slots back.
            using var client = new GatewayClient(new(IPAddress.Loopback, _server.Options.GatewayPort));
            try
            {
                // Eight threads share seven accounts, so logins to the same account overlap and
                // replace each other.
                client.Login($"{i % 7}");
                SendRequest(client, "room", i % 3 == 0 ? "create" : "match", """{"mode":1}""");
                if (i % 2 == 0)
                {
                    // Every second round logs in twice on one connection, which must not take a
                    // second slot for good.
                    client.Login($"{i % 7}");
                }
            }
            catch (Exception e) when (e is ArgumentNullException or KeyNotFoundException or InvalidOperationException)
            {
                // There was no free slot at that moment.
            }
        });
        var quotas = _server.Rooms.Quotas;
        // Connections close in the background, so the counts reach zero only after a while. A slot
        // that was never returned would keep them above it.
        Assert.True(SpinWait.SpinUntil(() => quotas.GatewayConnections.Count + quotas.Players.Count == 0, TimeSpan.FromSeconds(60)));
        // Sixteen logins succeed and the next is refused, so the places are all back and none was
        // returned twice.
        Assert.All(Enumerable.Range(0, 16), i => Assert.Contains("trust", Connect().TryLogin($"{i}")));
        Assert.Contains("full", Connect().TryLogin("16"));
    }

    [Fact]
    public async Task IdleWebConnectionsDontBlockOthers()
    {
        var idle = new List<TcpClient>();
        for (var i = 0; i < 300; i++)
        {
            // Each connection is opened and kept without sending anything. The list holds them
            // until the end, so that they go on occupying their slots.
            idle.Add(new TcpClient());
            try
            {
                await idle[^1].ConnectAsync(IPAddress.Loopback, _server.Options.WebPort);
            }
            catch (SocketException)
            {
                // There was no free slot any more.
            }
            _clock.Advance(TimeSpan.FromMilliseconds(10));
        }
        // A proxy set up on the machine must not get between the test and the local server.
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        // The server may still be accepting the last idle connections, and each has a moment to send a request before another may replace it.
        var greeting = "";
        for (var tries = 0; greeting == "" && tries < 20; tries++)
        {
            try
            {
                greeting = await web.GetStringAsync($"http://127.0.0.1:{_server.Options.WebPort}/hello");
            }
            catch (Exception e) when (NetworkErrors.IsNetworkError(e))
            {
                // A failed try moves test time by 300 ms, so that idle connections use up the time
                // they are allowed. Any other kind of exception ends the test.
                _clock.Advance(TimeSpan.FromMilliseconds(300));
            }
        }
        Assert.Equal(GameServer.Greeting, greeting);
        idle.ForEach(static client => client.Dispose());
    }

    [Fact]
    public async Task SlowWebRequestsDontBlockOthers()
    {
        using var friend = new TcpClient(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
        await friend.ConnectAsync(IPAddress.Loopback, _server.Options.WebPort);
        // The friend's connection has already served a request when the slow ones arrive. The same
        // connection is used again at the end, so it must not have been closed to make room.
        await Request("GET /hello HTTP/1.1\r\nHost: a\r\n\r\n");
        _clock.Advance(TimeSpan.FromSeconds(1));
        var slow = new List<TcpClient>();
        for (var i = 0; i < 150; i++)
        {
            slow.Add(new TcpClient());
            try
            {
                await slow[^1].ConnectAsync(IPAddress.Loopback, _server.Options.WebPort);
                // The header announces 100 bytes that are never sent, so the server is left
                // waiting for the rest of the request.
                await slow[^1].GetStream().WriteAsync("POST /moderate HTTP/1.1\r\nHost: a\r\nContent-Length: 100\r\n\r\n"u8.ToArray());
            }
            catch (Exception e) when (e is IOException or SocketException)
            {
                // There was no free slot any more.
            }
        }
        await Request("GET /hello HTTP/1.1\r\nHost: a\r\n\r\n");
        slow.ForEach(static client => client.Dispose());

        async Task Request(string request)
        {
            await friend.GetStream().WriteAsync(Encoding.ASCII.GetBytes(request));
            var answer = new byte[1000];
            // An evicted connection would give an error or an empty answer, and neither starts
            // with a status of 200.
            Assert.StartsWith("HTTP/1.1 200", Encoding.ASCII.GetString(answer, 0, await friend.GetStream().ReadAsync(answer)));
        }
    }

    [Fact]
    public async Task ExcessWebRequestsAreDelayedPerAddress()
    {
        var hello = new Uri($"http://127.0.0.1:{_server.Options.WebPort}/hello");
        // With at most four connections, the 1200 requests test the limit for requests and not the
        // one for connections.
        using var attacker = new HttpClient(new SocketsHttpHandler { UseProxy = false, MaxConnectionsPerServer = 4 });
        var requests = Enumerable.Range(0, 1200).Select(_ => attacker.GetStringAsync(hello)).ToArray();
        // The clock stands still, so 1000 requests are answered and the remaining 200 are held
        // back, not refused.
        Assert.True(SpinWait.SpinUntil(() => requests.Count(static request => request.IsCompleted) >= 1000, TimeSpan.FromSeconds(60)));
        using var friend = new HttpClient(new SocketsHttpHandler
        {
            UseProxy = false,
            ConnectCallback = async (_, stop) =>
            {
                var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
                socket.Bind(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
                await socket.ConnectAsync(IPAddress.Loopback, hello.Port, stop);
                return new NetworkStream(socket, ownsSocket: true);
            },
        });
        Assert.Equal(GameServer.Greeting, await friend.GetStringAsync(hello));
        // The friend was answered while the count for the first address stayed at exactly 1000.
        Assert.Equal(1000, requests.Count(static request => request.IsCompleted));
        // Two seconds of test time are enough to release the 200 delayed requests, and they all
        // get the normal answer.
        _clock.Advance(TimeSpan.FromSeconds(2));
        Assert.All(await Task.WhenAll(requests), static answer => Assert.Equal(GameServer.Greeting, answer));
    }

    private static bool TryTake(Quota quota, Requester requester, List<TestHolder> testHolders, Priority? priority = null)
    {
        // The holder normally has the requester's priority. A test can set another one, as for a
        // player who is already in a match.
        var testHolder = new TestHolder { Priority = priority ?? requester.Priority };
        if (!quota.TryTake(requester, testHolder))
        {
            return false;
        }
        // Only holders that got a share are listed, so callers can check later whether one of them
        // was evicted.
        testHolders.Add(testHolder);
        return true;
    }

    /// <summary>
    /// A missing answer becomes an empty string, so that Assert.Contains fails with a clear
    /// message.
    /// </summary>
    private static string SendRequest(GatewayClient client, string service, string method, string json) =>
        client.SendRequest(service, method, new Protocol { Type = 1, Json = json }) ?? "";

    /// <summary>
    /// Use this from one thread at a time: it returns the last client in the list, which could be
    /// another thread's.
    /// </summary>
    private GatewayClient Connect()
    {
        _clients.Add(new GatewayClient(new IPEndPoint(IPAddress.Loopback, _server.Options.GatewayPort)));
        return _clients[^1];
    }

    private GatewayClient Login(int number)
    {
        // The number is the account's key: the same number on a new connection means the same
        // account.
        var client = Connect();
        client.Login($"{number}");
        return client;
    }

    private sealed class TestHolder : IQuotaHolder
    {
        public Priority Priority { get; set; }

        public bool IsEvicted { get; private set; }

        /// <summary>
        /// The quota calls this when it takes the share back. The mark is never removed, so a test
        /// can look at it at any later time.
        /// </summary>
        public void Evict() => IsEvicted = true;
    }
}
