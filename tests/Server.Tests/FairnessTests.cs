/*
 * Tests that one address or account which takes all it can get still leaves something for others.
 * Two tests drive Budget and Maps directly; the others speak to a running GameServer over
 * loopback, through GatewayGuest or plain web connections. xUnit builds a new instance for each
 * test, so the server, the clock and the guest list are never shared between tests. Limits that
 * depend on time see only _clock, which stands still until a test advances it, while socket
 * traffic and the SpinWait limits run in real time.
 */
using System.Net;
using System.Net.Sockets;

namespace Server.Tests;

/// <summary>Somebody who wants everything, and the others.</summary>
public sealed class FairnessTests : IDisposable
{
    private static readonly IPAddress Greedy = IPAddress.Parse("10.0.0.1");
    private static readonly IPAddress Modest = IPAddress.Parse("10.0.0.2");

    private readonly ManualClock _clock = new();
    private readonly GameServer _server;
    private readonly List<GatewayGuest> _guests = [];

    /// <summary>
    /// Port 0 lets the system pick a free port, so tests must read the real one from
    /// _server.Options after the start.
    /// </summary>
    public FairnessTests() => _server = GameServer.Start(new ServerOptions
    {
        WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, Levels = [new ServerLevel(1), new ServerLevel(2)],
        Clock = _clock,
    });

    public void Dispose()
    {
        // One test disposes of a guest itself, so a guest must bear a second Dispose.
        _guests.ForEach(static guest => guest.Dispose());
        _server.Dispose();
    }

    [Fact]
    public void WhateverIsSharedOneAddressAndOneAccountLeaveSomeToOthers()
    {
        var budget = new Budget(_clock);
        foreach (var ration in new[]
        {
            budget.Players, budget.GatewayLinks, budget.BattleLinks, budget.ChatLinks, budget.PluginLinks, budget.WebLinks, budget.WebRequests, budget.Rooms, budget.Speech,
            budget.Voices, budget.NewAccounts, budget.NewAttention(),
        })
        {
            // The clock stands still meanwhile, so no ration can recover with time.
            for (var i = 0; i < 10_000; i++)
            {
                // With a new account each time.
                ration.TryTake(new(Greedy, 1000 + i));
            }
            // Account 1 is not among the 1000 to 10999 used above, so this refusal can only come
            // from the address.
            Assert.False(ration.TryTake(new(Greedy, 1)));
            Assert.True(ration.TryTake(new(Modest, 2)));
        }
    }

    [Fact]
    public void MapsOfAllAccountsOfAnAddressCountTogether()
    {
        using var database = new Database(null);
        var (players, maps) = (new Players(database), new Maps(database, new Budget(_clock), _clock));
        var kept = 0;
        for (var i = 0; i < 51; i++)
        {
            var player = Login(Greedy, i);
            // Ends only when Reserve returns null; without a limit per account this would never
            // finish.
            while (maps.Reserve(player) is not null)
            {
                kept++;
            }
        }
        // Both bounds are inclusive. One map for each of the 51 accounts would be too few, and the
        // upper bound fails if fresh accounts keep bringing an address more room.
        Assert.InRange(kept, 101, 2000);
        Assert.NotNull(maps.Reserve(Login(Modest, 99)));

        // The number's bytes serve as the login key, so each number is an account of its own.
        Asker Login(IPAddress address, int number) => new(address, players.Login(BitConverter.GetBytes(number), address, static () => new Profile()).Uuid);
    }

    [Fact]
    public void OnePlayerCantReserveAllRooms()
    {
        // Both guests come from the same loopback address, so only their accounts tell them apart.
        var (greedy, modest) = (Login(1), Login(2));
        for (var i = 0; i < 40; i++)
        {
            Ask(greedy, "room", "create", "{}");
            // As fast as one may ask.
            _clock.Advance(TimeSpan.FromMilliseconds(50));
        }
        Assert.Contains("token", Ask(modest, "room", "create", "{}"));
    }

    [Fact]
    public void ACallerIsHeardOnceAndOthersStillAre()
    {
        var (called, caller, other) = (Login(1), Login(2), Login(3));
        var call = $$"""{"uuid":{{called.Uuid}},"mode":1}""";
        Assert.Equal("{}", Ask(caller, "room", "invite", call));
        Assert.Contains("soon", Ask(caller, "room", "invite", call));
        Assert.Equal("{}", Ask(other, "room", "invite", call));
        // Until here no server time has passed since the first call; 11 seconds are enough for the
        // caller to be heard again.
        _clock.Advance(TimeSpan.FromSeconds(11));
        Assert.Equal("{}", Ask(caller, "room", "invite", call));
    }

    [Fact]
    public void WhoeverFindsNoPlaceHearsItAtTheLoginAndWhoeverIsInKeepsTheirs()
    {
        var answers = new List<string>();
        // Stops right after the first refusal, so the last answer is the one to check. If 60
        // logins all succeed, the assertion below fails.
        for (var i = 0; i < 60 && !answers.Exists(static answer => answer.Contains("full")); i++)
        {
            answers.Add(Connect().TryLogin($"{i}")!);
        }
        Assert.Contains("full", answers[^1]);
        // A lost line that nobody has noticed yet.
        Assert.Contains("trust", Connect().TryLogin("0"));
        // Guest 1 and not 0, because player 0 has just logged in again on a newer connection, and
        // closing the old one need not free a place.
        _guests[1].Dispose();
        // The server notices the closed connection in its own time, hence the repeated attempts,
        // each on a new connection.
        Assert.True(SpinWait.SpinUntil(() => Connect().TryLogin("99")!.Contains("trust"), TimeSpan.FromSeconds(20)));
    }

    [Fact]
    public async Task ConnectionsThatSayNothingCloseTheWebDoorToNobody()
    {
        var idle = new List<TcpClient>();
        for (var i = 0; i < 300; i++)
        {
            idle.Add(new TcpClient());
            try
            {
                await idle[^1].ConnectAsync(IPAddress.Loopback, _server.Options.WebPort);
            }
            catch (SocketException)
            {
                // There was no place any more.
            }
            _clock.Advance(TimeSpan.FromMilliseconds(10));
        }
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        // The server may get to the last of them only now, and newcomers have a moment for their question.
        var greeting = "";
        // Each failed try moves the clock by 300 ms, so silent connections get up to 6 seconds of
        // server time to run out.
        for (var tries = 0; greeting == "" && tries < 20; tries++)
        {
            try
            {
                greeting = await web.GetStringAsync($"http://127.0.0.1:{_server.Options.WebPort}/hello");
            }
            catch (HttpRequestException)
            {
                _clock.Advance(TimeSpan.FromMilliseconds(300));
            }
        }
        Assert.Equal(GameServer.Greeting, greeting);
        idle.ForEach(static one => one.Dispose());
    }

    [Fact]
    public async Task WhoeverUsesUpTheirShareOfTheWebDoorTakesNothingFromOthers()
    {
        using var friend = new TcpClient(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
        await friend.ConnectAsync(IPAddress.Loopback, _server.Options.WebPort);
        await Hear("GET /hello HTTP/1.1\r\nHost: a\r\n\r\n");
        _clock.Advance(TimeSpan.FromSeconds(1));
        var slow = new List<TcpClient>();
        for (var i = 0; i < 150; i++)
        {
            slow.Add(new TcpClient());
            try
            {
                await slow[^1].ConnectAsync(IPAddress.Loopback, _server.Options.WebPort);
                // The announced 100 bytes of body never follow, so each request stays unfinished
                // and holds its connection.
                await slow[^1].GetStream().WriteAsync("POST /moderate HTTP/1.1\r\nHost: a\r\nContent-Length: 100\r\n\r\n"u8.ToArray());
            }
            catch (Exception e) when (e is IOException or SocketException)
            {
                // There was no place any more.
            }
        }
        // Asked on the connection opened before the crowd came, which must have survived it.
        await Hear("GET /hello HTTP/1.1\r\nHost: a\r\n\r\n");
        slow.ForEach(static one => one.Dispose());

        async Task Hear(string question)
        {
            await friend.GetStream().WriteAsync(System.Text.Encoding.ASCII.GetBytes(question));
            var answer = new byte[1000];
            // One read has to take in the whole answer, or its rest would be mistaken for the
            // start of the next. A closed connection yields an empty string and fails here.
            Assert.StartsWith("HTTP/1.1 200", System.Text.Encoding.ASCII.GetString(answer, 0, await friend.GetStream().ReadAsync(answer)));
        }
    }

    [Fact]
    public async Task WhoeverAsksTheWebDoorTooMuchWaitsAndOthersDont()
    {
        var hello = new Uri($"http://127.0.0.1:{_server.Options.WebPort}/hello");
        // With only 4 connections, the 1200 questions run into the limit on requests and not the
        // one on connections.
        using var greedy = new HttpClient(new SocketsHttpHandler { UseProxy = false, MaxConnectionsPerServer = 4 });
        // ToArray sends the questions once; a lazy sequence would send them again at every count.
        var asked = Enumerable.Range(0, 1200).Select(_ => greedy.GetStringAsync(hello)).ToArray();
        Assert.True(SpinWait.SpinUntil(() => asked.Count(static one => one.IsCompleted) >= 1000, TimeSpan.FromSeconds(60)));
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
        // Still exactly 1000: the other 200 are held back, neither answered nor refused, until the
        // clock moves.
        Assert.Equal(1000, asked.Count(static one => one.IsCompleted));
        _clock.Advance(TimeSpan.FromSeconds(2));
        Assert.All(await Task.WhenAll(asked), static answer => Assert.Equal(GameServer.Greeting, answer));
    }

    /// <summary>
    /// A missing answer becomes an empty string, so the assertions on it fail instead of meeting
    /// null.
    /// </summary>
    private static string Ask(GatewayGuest guest, string service, string method, string json) =>
        guest.Ask(service, method, new Protocol { Type = 1, Json = json }) ?? "";

    private GatewayGuest Connect()
    {
        _guests.Add(new GatewayGuest(new IPEndPoint(IPAddress.Loopback, _server.Options.GatewayPort)));
        return _guests[^1];
    }

    /// <summary>
    /// Unlike TryLogin, Login also stores the Uuid and sets the sending key from the answer, so it
    /// needs a login that succeeds.
    /// </summary>
    private GatewayGuest Login(int number)
    {
        var guest = Connect();
        guest.Login($"{number}");
        return guest;
    }
}
