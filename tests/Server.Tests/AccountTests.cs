/*
 * Starts a real server with a temporary data folder for each test and talks to it as clients do,
 * through gateway connections and plain web requests. The tests compare the raw answers, as these
 * are what a client sees. Some of them need several connections at once, since a login counts for
 * one connection and the server limits how many logins an address gets.
 */
using System.Net;

namespace Server.Tests;

/// <summary>Who gets into an account, what operators may do, and which addresses clients receive.</summary>
public sealed class AccountTests : IDisposable
{
    private const string Map = """{"TAG_FOR_MAP_JSON":true,"name":"Hill","objects":[{"prefab":"10205"}],"terrain":[]}""";

    private readonly string _folder = Directory.CreateTempSubdirectory("accounts-").FullName;
    private readonly GameServer _server;

    /// <summary>
    /// Port 0 lets the system choose free ports, so that tests don't collide. Clients have to read
    /// the chosen ports from the server's options.
    /// </summary>
    public AccountTests() => _server = GameServer.Start(new ServerOptions
    {
        WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, DataFolder = _folder, Levels = [new(5)],
    });

    public void Dispose()
    {
        _server.Dispose();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void InvalidLoginTokensAreRejected()
    {
        using var owner = Connect();
        // The token is made for this connection and this server address; the attempts below each
        // break one of these conditions, or the form of the token.
        var token = owner.CreateToken("owner", "127.0.0.1");
        // A successful login returns a key as "trust".
        Assert.Contains("trust", owner.TryLoginWithToken(token));
        using var other = Connect();
        foreach (var attempt in new[]
        {
            // Valid, but only on the owner's connection.
            token,
            // The owner has signed it for another server, which passes it on to get into the account here.
            other.CreateToken("owner", "10.0.0.9"),
            // A valid signature with the public key of another account.
            $"{other.CreateToken("other", "127.0.0.1").Split(' ')[0]} {other.CreateToken("owner", "127.0.0.1").Split(' ')[1]}",
            new string('0', 128) + " " + new string('0', 128), "", "x",
        })
        {
            // The answer is the same for each attempt, so it doesn't tell what was wrong with the
            // token.
            Assert.Equal("""{"error":"token"}""", other.TryLoginWithToken(attempt));
        }
        // Only the owner's account exists: rejected attempts must not create one.
        Assert.Single(ServerAdministration.ListPlayers(_folder));
    }

    /// <summary>Requests on an earlier connection would match others with a player who is elsewhere.</summary>
    [Fact]
    public void OnlyNewestLoginCanRequestMatches()
    {
        using var first = Connect();
        using var second = Connect();
        first.Login("owner");
        // The second login takes over the account; the first connection stays open, but its
        // requests for a match are answered with an error.
        second.Login("owner");
        Assert.Equal("""{"error":"login"}""", RequestMatch(first));
        Assert.Equal("{}", RequestMatch(second));
        // A connection that belongs to one account can't change to another, but it may log in to
        // its own again.
        Assert.Equal("""{"error":"token"}""", second.TryLogin("other"));
        second.Login("owner");
        Assert.Equal("{}", RequestMatch(second));

        static string? RequestMatch(GatewayClient client) => client.SendRequest("room", "match", new Protocol { Type = 1, Json = """{"mode":1}""" });
    }

    /// <summary>Through a forwarded port, the server can't see by itself where its players find it.</summary>
    [Theory]
    [InlineData("203.0.113.5 http://203.0.113.5:8110", "203.0.113.5", "http://203.0.113.5:8110")]
    [InlineData("203.0.113.5 https://play.example.org", "203.0.113.5", "https://play.example.org")]
    [InlineData("play.example.org https://play.example.org", "127.0.0.1", null)]
    [InlineData("203.0.113.5 javascript:alert(1)", "127.0.0.1", null)]
    [InlineData("203.0.113.5 https://play.example.org/elsewhere", "127.0.0.1", null)]
    public async Task ResponsesUseAddressReportedByClient(string reportedRoute, string ip, string? expectedWeb)
    {
        // A reported route is an IP address and a web address. If expectedWeb is null, the route
        // has to be ignored as a whole, even when one half is good: a name instead of an IP
        // address, another scheme than http or https, or a path after the host. The answers then
        // contain the local addresses.
        var (options, web) = (_server.Options, expectedWeb ?? $"http://127.0.0.1:{_server.Options.WebPort}");
        using var client = Connect();
        Assert.Contains($$"""chat":{"ip":"{{ip}}",""", client.Login("owner", expectedWeb is null ? ip : reportedRoute, reportedRoute));
        Assert.Contains($"\"ip\":\"{ip}\",\"port\":{options.BattlePort},", client.SendRequest("room", "create", new Protocol { Type = 1, Json = "{}" }));
        // The list only contains a web address if there is a map in it, so one is uploaded first.
        client.SendRequest("map", "request_map_cloud_upload", new MapUpload { Data = Map, Uuid = "17", Creator = $"{client.Uuid}" });
        Assert.Contains($"\"url\":\"{web}/cloud/", client.SendRequest("map", "list", new Protocol { Type = 1, Json = """{"kind":"cloud"}""" }));

        // Web requests don't belong to a login, so they carry the route in a header of their own.
        // A proxy of the system must not get between the test and the local server.
        using var game = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { DefaultRequestHeaders = { { ServerRoute.Header, reportedRoute } } };
        var address = $"http://127.0.0.1:{options.WebPort}";
        Assert.Contains($"\"{ip}:{options.GatewayPort}\"", await game.GetStringAsync(address + "/1.0.0/serverlist_0.json"));
        Assert.Contains($"\"CDN\":\"{web}\"", await game.GetStringAsync(address + "/version/1.0.0/MAX_VERSION_0.json"));
    }

    /// <summary>Clients behind a port forwarder or tunnel on the server's computer seem to be local.</summary>
    [Theory]
    [InlineData(false, "ret:no,")]
    [InlineData(true, "ret:ok,")]
    public void OnlyOperatorPublishesOfficialMaps(bool canReadLocalKey, string answer)
    {
        using var client = Connect();
        // Both clients come from the same local address, so only the key from the data folder can
        // make the difference.
        client.Login("owner", localKey: canReadLocalKey ? LocalKey.Read(_folder) : new byte[32]);
        // The upload has two steps: the first request hands out an id to anybody, and the second,
        // which uses it, is where the server distinguishes operators.
        var id = Json.Decode(client.SendRequest("map", "upload_map", new Protocol { Type = 1, Json = $"uuid:{client.Uuid}," })!)["id"];
        Assert.Equal(
            answer, client.SendRequest("map", "upload_map_info_inner", new MapUpload { Data = Map, Uuid = id, Creator = $"{client.Uuid}", Name = "Hill" }));
    }

    [Fact]
    public void OperatorLogsInWhenAddressHasNoFreeSlot()
    {
        // Sixteen logins, with the names "0" to "15", use up what one address may have.
        var clients = Enumerable.Range(0, 16).Select(_ => Connect()).ToList();
        clients.ForEach(client => client.Login($"{clients.IndexOf(client)}"));
        using var late = Connect();
        Assert.Contains("full", late.TryLogin("late"));
        // The same connection that was just turned away gets in with the local key, so the limit
        // can't lock out the operator.
        late.Login("owner", localKey: LocalKey.Read(_folder));
        clients.ForEach(static client => client.Dispose());
    }

    private GatewayClient Connect() => new(new IPEndPoint(IPAddress.Loopback, _server.Options.GatewayPort));
}
