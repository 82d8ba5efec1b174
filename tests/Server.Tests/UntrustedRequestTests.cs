/*
 * Sends the server malformed, random and excessive input over real connections, and checks that it
 * stays usable for others and logs no errors for it. Each test has its own server on free ports,
 * with a clock that stands still. Server errors are collected by replacing the static
 * WireLog.Error, which the whole process shares; the constructor sets it and Dispose restores it.
 * Since other tests may log in the meantime, only lines of the gateway and the web server count.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Google.Protobuf;

namespace Server.Tests;

/// <summary>Requests that don't come from the game, and ports that are already taken.</summary>
public sealed class UntrustedRequestTests : IDisposable
{
    /// <summary>
    /// Each entry is a service and a method, which the test splits at the dot.
    /// </summary>
    private static readonly string[] s_methods =
    [
        "player.question", "player.login", "player.save", "player.look", "player.list", "player.ping", "room.match", "room.knock", "room.cancel",
        "room.create", "room.list", "room.join", "room.invite",
        "room.result", "map.upload_map", "map.upload_map_info", "map.upload_map_info_inner",
        "map.request_map_cloud_upload", "map.map_info_public", "map.request_map_info_like",
        "rpc.request_map_info_hate", "map.map_info_gallery_one", "map.map_info_my_gallery_all",
        "battle.parkour_result", "activity.seasonal_dumping_kill_one", "map.list", "map.remove",
    ];

    /// <summary>
    /// These mix valid fields, wrong types, nulls, the game's "key:value," form, empty text and
    /// broken JSON. Each is combined with any method, so most don't fit the request they are sent
    /// with.
    /// </summary>
    private static readonly string[] s_bodies =
    [
        """{"token":"00 11","name":"x","skins":[{"type":1,"id":"a"}],"uuids":[1,2],"mode":1,"vid":"1","page":1,"kind":"mine","id":"7","cloud":true}""",
        """{"rid":"1","report":{"kill":"3","total":"4"},"uuid":1000001,"with":"x","name":null,"skins":[null],"skins3d":null}""",
        "uuid:1000001,who:1000001,map_id:7,time:12,target:1,", "", "{", "[]",
    ];

    /// <summary>
    /// The server logs from its own threads, hence a concurrent queue.
    /// </summary>
    private readonly ConcurrentQueue<string> _loggedErrors = new();
    /// <summary>
    /// Initializers run before the constructor's body, so this still gets the previous handler.
    /// </summary>
    private readonly Action<string> _originalLog = WireLog.Error;
    // With a manual clock the limit for requests per second doesn't depend on the speed of the computer.
    private readonly GameServer _server = GameServer.Start(new ServerOptions
    {
        WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, Levels = [new ServerLevel(1), new ServerLevel(2)],
        Clock = new ManualClock(),
    });

    public UntrustedRequestTests() => WireLog.Error = line => _loggedErrors.Enqueue(line);

    public void Dispose()
    {
        WireLog.Error = _originalLog;
        _server.Dispose();
    }

    [Fact]
    public void GatewayHandlesRandomRequests()
    {
        // A fixed seed gives the same requests in each run, so a failure can be repeated.
        var random = new Random(3);
        var gateway = new IPEndPoint(IPAddress.Loopback, _server.Options.GatewayPort);
        for (var round = 0; round < 12; round++)
        {
            using var client = new GatewayClient(gateway);
            client.Login("Ann");
            // No more requests than are allowed at once.
            for (var i = 0; i < 50 && client.IsConnected; i++)
            {
                var name = s_methods[random.Next(s_methods.Length)].Split('.');
                var body = Encoding.UTF8.GetBytes(s_bodies[random.Next(s_bodies.Length)]);
                // Replaces up to three bytes with printable ASCII characters, often at places that
                // break the syntax. An empty body is left out, as it has no byte to replace.
                for (var n = random.Next(4); n > 0 && body.Length > 0; n--)
                {
                    body[random.Next(body.Length)] = (byte)random.Next(32, 127);
                }
                var content = new Protocol { Type = random.Next(3), Json = Encoding.UTF8.GetString(body), Pb = ByteString.CopyFrom(body) };
                // Doesn't wait for an answer, as many of these requests may get none.
                client.Send(new RpcPackage { Request = new() { Id = 5, Service = name[0], Method = name[1], Content = content.ToByteString() } }.ToByteArray());
            }
            // An answer proves that the connection has survived the round; on a closed one the
            // result would be null.
            Assert.NotNull(client.SendRequest("player", "ping", new Protocol { Type = 1, Json = "{}" }));
        }
        Assert.DoesNotContain(_loggedErrors, IsFromThisTest);
    }

    [Fact]
    public async Task WebAddressIsHttpsBehindHttpsProxy()
    {
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { BaseAddress = new($"http://127.0.0.1:{_server.Options.WebPort}") };
        web.DefaultRequestHeaders.Host = "localhost";
        // A proxy in front of the server handles HTTPS and passes the original scheme in this
        // header. The web address must follow it and the Host header, whereas the gateway is still
        // listed with its own address and port.
        web.DefaultRequestHeaders.Add("X-Forwarded-Proto", "https");
        Assert.Contains("\"CDN\":\"https://localhost\"", await web.GetStringAsync("/version/1.0.0/MAX_VERSION_0.json"));
        Assert.Contains($"\"127.0.0.1:{_server.Options.GatewayPort}\"", await web.GetStringAsync("/1.0.0/serverlist_0.json"));
    }

    [Theory]
    [InlineData("127.0.0.1", true)]
    [InlineData("localhost", true)]
    // A web page whose host name now resolves to this computer.
    [InlineData("evil.example", false)]
    public async Task OnlyLocalRequestsReplaceEmbeddedServer(string host, bool isReplaced)
    {
        using var server = GameServer.Start(
            _server.Options with { WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, IsReplaceable = true });
        var replacement = new TaskCompletionSource();
        // The event completes the task, so the test can wait for it with a time limit.
        server.ReplacementRequested += replacement.SetResult;
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        using var request = new HttpRequestMessage(HttpMethod.Post, $"http://127.0.0.1:{server.Options.WebPort}/make-way")
        {
            Headers = { { WebListener.MakeWayHeader, "1" }, { "Host", host } },
        };
        await web.SendAsync(request);
        // An expected event gets up to 20 seconds, enough for a slow computer. If none should
        // come, the test can only wait a while, and 300 ms keeps that short.
        Assert.Equal(isReplaced, await Task.WhenAny(replacement.Task, Task.Delay(isReplaced ? 20_000 : 300)) == replacement.Task);
    }

    [Fact]
    public void TakenPortIsReplacedUnlessFixed()
    {
        // Below the range that the system gives to connections, since the same port has to be free for TCP.
        using var other = new UdpClient(new IPEndPoint(IPAddress.Loopback, Random.Shared.Next(10_000, 30_000)));
        var udpPort = ((IPEndPoint)other.Client.LocalEndPoint!).Port;
        var free = new ServerOptions().WithPortsFrom(0);
        var taken = _server.Options;
        // Each case takes exactly one port that is in use, with the text that the error must start
        // with. The battle port occurs twice because it is needed for both TCP and UDP.
        foreach (var (options, port) in new (ServerOptions, string)[]
        {
            (free with { WebPort = taken.WebPort }, $"TCP {taken.WebPort}"), (free with { BattlePort = taken.BattlePort }, $"TCP {taken.BattlePort}"),
            (free with { BattlePort = udpPort }, $"UDP {udpPort}"), (free with { PluginLogPort = taken.PluginLogPort }, $"UDP {taken.PluginLogPort}"),
        })
        {
            Assert.StartsWith(port, Assert.Throws<PortException>(() => GameServer.Start(options)).Message);
            using var moved = GameServer.Start(options with { HasFixedPorts = false });
            // For "UDP 12345" this looks for a line that starts with "UDP" and ends with " in
            // place of 12345".
            Assert.Contains(moved.MovedPorts, line => line.StartsWith(port[..3]) && line.EndsWith($" in place of {port[4..]}"));
        }
    }

    [Fact]
    public async Task RandomBytesDontAffectOtherConnections()
    {
        var random = new Random(4);
        var options = _server.Options;
        foreach (var port in new[] { options.WebPort, options.BattlePort, options.GatewayPort, options.ChatPort, options.PluginPort })
        {
            // With five ports this makes 125 connections, each closed right after its noise.
            for (var i = 0; i < 25; i++)
            {
                using var socket = new TcpClient();
                await socket.ConnectAsync(IPAddress.Loopback, port);
                var noise = new byte[random.Next(1, 3000)];
                // The minimum keeps the cleared part within the array when the noise is only one
                // or two bytes long.
                random.NextBytes(noise);
                // Often a plausible length for the gateway and for plug-ins, so that they read the rest, too.
                noise.AsSpan(0, Math.Min(noise.Length, random.Next(4))).Clear();
                try
                {
                    await socket.GetStream().WriteAsync(noise);
                }
                catch (IOException)
                {
                    // The server has already closed the connection.
                }
            }
        }
        // New connections must work as if nothing had happened, both at the gateway and on the
        // web.
        using var client = new GatewayClient(new IPEndPoint(IPAddress.Loopback, options.GatewayPort));
        client.Login("Ann");
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { BaseAddress = new Uri($"http://127.0.0.1:{options.WebPort}") };
        Assert.Equal(GameServer.Greeting, await web.GetStringAsync("/hello"));
        // The encoded dots and slashes would lead out of the served folder to the database if they
        // were decoded and followed. The other paths are well-formed or cut short, but name
        // nothing that exists.
        foreach (var path in new[] { "/maps/map_9.json", "/text/%2e%2e/server.db",
            "/patch/patch_android/1.2.3/..%2f..%2fserver.db", "/version/1/x", "/cloud/0.json" })
        {
            Assert.Equal(HttpStatusCode.NotFound, (await web.GetAsync(path)).StatusCode);
        }
        Assert.DoesNotContain(_loggedErrors, IsFromThisTest);
    }

    [Fact]
    public void ExcessiveClientsAreDisconnected()
    {
        var gateway = new IPEndPoint(IPAddress.Loopback, _server.Options.GatewayPort);
        using var greedy = new GatewayClient(gateway);
        // The clock stands still, so the allowance for requests is never refilled and 200 pings
        // must exceed it. Calls after the disconnection just return without an answer.
        for (var i = 0; i < 200; i++)
        {
            greedy.SendRequest("player", "ping", new Protocol { Type = 1, Json = "{}" });
        }
        Assert.False(greedy.IsConnected);

        // All connections come from one address and stay open together. The last one must be
        // turned away, but the first must keep working.
        var many = Enumerable.Range(0, 70).Select(_ => new GatewayClient(gateway)).ToList();
        Assert.Null(many[^1].SendRequest("player", "ping", new Protocol { Type = 1, Json = "{}" }));
        Assert.NotNull(many[0].SendRequest("player", "ping", new Protocol { Type = 1, Json = "{}" }));
        many.ForEach(static client => client.Dispose());
    }

    /// <summary>Other tests of this process have errors of their own.</summary>
    private static bool IsFromThisTest(string line) =>
        line.StartsWith("gateway:", StringComparison.Ordinal) || line.StartsWith("web:", StringComparison.Ordinal);
}
