/*
 * Tests the client's connection to its gateway: login, reconnection, timeouts, a change of server,
 * and the requests sent over it. Tests that need a working server call GoOnline first; others put
 * a listener from Listen in its place, which accepts connections but gives no valid reply. The
 * client is led there by ServerAddress.Chosen or by a direct call of RpcClient.Connect. Replies
 * arrive while the game runs, so tests wait for a visible result, often a Lua variable set by an
 * event handler. The client, the settings and the Lua state are shared, which makes the order of
 * steps within a test important.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Client.Core;
using Client.Data;
using Client.Net;
using Client.Script;
using Google.Protobuf;
using Server;

namespace Client.Tests.Net;

public sealed class GatewayTests : OnlineTest
{
    /// <summary>
    /// Has one object because the server refuses a map without any, as MapIsPublishedFoundAndRated
    /// shows.
    /// </summary>
    private const string Map = """{"TAG_FOR_MAP_JSON":true,"name":"Hill","objects":[{"prefab":"10205"}],"terrain":[]}""";

    [Fact]
    public void ClientReconnectsToSilentOrMovedServer()
    {
        GoOnline();
        var me = StaticData.uuid;
        Assert.InRange(StaticData.luuid, 1000001, 1000100);
        Assert.InRange(Utils.ServerTimeDelta, -60, 60);

        // A server that loses power doesn't close the connection.
        LuaMgr.ins!.CallGlobalEvent("Net", "RPC_CLIENT_TICK");
        // Moves the timeouts on by 11 at once instead of waiting, before a frame could bring in a
        // reply.
        RpcClient.ins.UpdateTimeOut(11);
        Assert.False(IsLoggedIn());
        Wait(IsLoggedIn, 1 / 60f);

        Server.Dispose();
        Wait(() => !IsLoggedIn(), 1 / 60f);
        Server = StartServer();
        // The new server is offered as the local one. Its address is only read when the client
        // looks for it.
        ServerAddress.FindOrStartLocalServer = () => Task.FromResult(Address);
        LuaMgr.ins.Eval("CS.LuaCodeBridge.TryCheckGatewayStatus()");
        Wait(IsLoggedIn, 1 / 60f);
        // The player must get the same id back and not a new account.
        Assert.Equal(me, StaticData.uuid);
        Assert.Empty(Errors);
    }

    [Fact]
    public void LastChosenColorIsKept()
    {
        GoOnline();
        RunFor(0);
        var color = StaticData.colorId;
        // Changes to another color from 1 to 7 and straight back, for example 3, 4, 3 or 7, 1, 7.
        // The second request is sent without waiting for the first, and its color must win.
        LuaMgr.ins!.Eval($"Online.recolor({color % 7 + 1}) Online.recolor({color})");
        RunFor(0);
        Assert.Equal(color, StaticData.colorId);
    }

    [Fact]
    public void ManyRequestsAreAllAnswered()
    {
        GoOnline();
        // The player has published many maps, and this server knows none of them.
        for (var i = 0; i < 100; i++)
        {
            AtomicFile.Write(Client.Maps.LocalMaps.GetFile($"{i}").Path, Map);
            // The key contains the map server, so these ids count as published on the server the
            // player has just used.
            Preferences.SetString($"published_{Preferences.GetString("map_server")}_{i}", $"{200000 + i}");
        }
        // Logging in again makes the client deal with all these maps right before the burst of
        // requests below.
        RpcClient.ins.Disconnect(force: true);
        GoOnline();
        var (me, answered) = (StaticData.uuid, 0);
        for (var i = 0; i < 150; i++)
        {
            // Only successful answers count. A single refused or lost request would keep the sum
            // below 150, and the wait would fail.
            RpcClient.ins.SendRequest("map", "map_info_my_gallery_all", $"uuid:{me},", answer => answered += answer.ok ? 1 : 0);
        }
        Wait(() => answered == 150, 1 / 60f);
        // The connection must also survive the time after the burst.
        RunFor(10);
        Assert.True(IsLoggedIn());
    }

    [Fact]
    public void MapIsPublishedFoundAndRated()
    {
        GoOnline();
        var me = StaticData.uuid;
        Assert.Equal("msg:none,", SendRequest("map", "map_info_gallery_one", "uuid:88,"));
        // An upload takes two requests: this one reserves an id, and upload_map_info then sends
        // the document for it.
        var id = Json.Decode(SendRequest("map", "upload_map", $"uuid:{me},"))["id"];
        Assert.Equal("100001", id);

        var map = new MapUpload { Data = Map, Uuid = id, Creator = me, Name = "Hill", Brief = "A hill.", Ugc = 1 };
        // The order matters. Another creator, an id that wasn't assigned and a map without objects
        // are refused while the id is still unused. Then the map is accepted, the same upload
        // again gives the same answer, and a different document for the id is refused. Each
        // new(map) is a copy, so the changes don't add up.
        foreach (var (answer, upload) in new (string, MapUpload)[]
        {
            ("ret:no,", new(map) { Creator = "1000099" }),
            ("ret:no,", new(map) { Uuid = "100002" }),
            ("ret:no,", new(map) { Data = Map.Replace("""{"prefab":"10205"}""", "") }),
            ("ret:ok,", map),
            // The first reply may have been lost.
            ("ret:ok,", map),
            ("ret:no,", new(map) { Data = Map.Replace("Hill", "Dale") }),
        })
        {
            Assert.Equal(answer, SendRequest("map", "upload_map_info", upload));
        }

        // These build on each other: the first like counts, and after it the same player can
        // neither like again nor hate. That leaves like:1 and hate:0 in the answers that follow.
        // Requests in the name of another player are refused.
        foreach (var (service, method, body, answer) in new (string, string, string?, string)[]
        {
            ("map", "request_map_info_like", $"who:{me},uuid:{id},", "ret:ok,"),
            ("map", "request_map_info_like", $"who:{me},uuid:{id},", "ret:no,"),
            ("rpc", "request_map_info_hate", $"who:{me},uuid:{id},", "ret:no,"),
            ("map", "request_map_info_like", $"who:1000099,uuid:{id},", "ret:no,"),
            ("map", "map_info_public", $"uuid:{id},", $"ret:ok,uuid:{id},like:1,hate:0,"),
            ("map", "map_info_gallery_one", "uuid:88,", $"ret:ok,uuid:{id},like:1,"),
            ("map", "map_info_my_gallery_all", $"uuid:{me},", $"{id},"),
            ("map", "map_info_my_gallery_all", "uuid:5,", ""),
            ("battle", "parkour_result", $"uuid:{me},map_id:{id},time:12,", "ret:ok,"),
            ("activity", "seasonal_dumping_kill_one", $"target:{me},uuid:1000099,", "ret:no,"),
            ("map", "no_such_method", null, "ret:no,"),
        })
        {
            Assert.Equal(answer, SendRequest(service, method, body));
        }
        Assert.StartsWith("ret:ok,time:", SendRequest("map", "request_map_cloud_upload", new MapUpload { Data = Map, Uuid = "17", Creator = me }));
        // The same request without a document is refused.
        Assert.Equal("ret:no,", SendRequest("map", "request_map_cloud_upload", new MapUpload { Uuid = "17", Creator = me }));
        Assert.Empty(Errors);
    }

    [Fact]
    public void EmbeddedServerErrorIsShown()
    {
        NetConfig.GateWayWWW_IP = "";
        // With no gateway address set, the client turns to the local server, and starting that
        // fails here.
        ServerAddress.FindOrStartLocalServer = static () => throw new NewerDataException();
        // The handler keeps the text of the pop-up message in a Lua variable, where the test can
        // read it.
        LuaMgr.ins!.Eval("heard = ''; Events.add('ui', 'pop_msg', function(text) heard = text end)");
        GatewayServer.ins!.CheckStatus();
        Wait(() => LuaMgr.ins.luaState!.Get<string>("heard") != "", 1 / 60f);
        Assert.Equal(new NewerDataException().Message, LuaMgr.ins.luaState!.Get<string>("heard"));
    }

    [Fact]
    public void ServerCallsOnlyRegisteredServices()
    {
        var echo = new Echo();
        RpcClient.ins.AddService(echo);
        foreach (var (service, method) in new[] { ("Echo", "Say"), ("Echo", "Dance"), ("Stranger", "Say") })
        {
            // Hands over requests as if the server had sent them, so no connection is needed.
            RpcClient.ins.PushRequest(7, service, method, new Protocol { Type = 1, Json = "hello" }.ToByteArray());
        }
        Assert.Equal(["hello"], echo.Received);
        // Exactly one error: the unknown method of a known service is reported, while the unknown
        // service is passed over silently.
        Assert.Equal("Unknown method Dance", Assert.Single(Errors));
    }

    [Fact]
    public void OfflineRequestFailsAtOnceAndLateReplyIsIgnored()
    {
        LuaMgr.ins!.Eval("Rpc.request('player.ping', {}, function(_, why) heard = why end)");
        // Read right after the request, without running a frame: offline, the callback is called
        // before Rpc.request returns.
        Assert.Equal("no_response", LuaMgr.ins.luaState!.Get<string>("heard"));
        GoOnline();
        var answers = new List<RpcRespone>();
        RpcClient.ins.SendRequest("player", "ping", "{}", answers.Add);
        // The request times out before a frame has run, so its real reply can only come later.
        RpcClient.ins.UpdateTimeOut(10);
        Assert.True(Assert.Single(answers).timeout);
        // A mark far below the real time. When the server's time is past it, the list must still
        // hold only the timeout.
        Utils.SetCurrentServerTime(5);
        Wait(() => Utils.ServerTime > 5, 1 / 60f);
        Assert.Single(answers);
    }

    [Fact]
    public void ResetDropsPendingCallbacks()
    {
        GoOnline();
        var answers = new List<RpcRespone>();
        RpcClient.ins.SendRequest("player", "ping", "{}", answers.Add);
        // Without the reset, the timeout in the next line would call answers.Add, as in the test
        // above.
        RpcClient.ins.ResetForHotUpdate();
        RpcClient.ins.UpdateTimeOut(11);
        Assert.Empty(answers);
    }

    [Fact]
    public void ChangingServerCancelsConnectionAttempt()
    {
        using var silent = Listen();
        ServerAddress.Chosen = $"127.0.0.1:{GetPort(silent)}";
        GatewayServer.ins!.CheckStatus();
        // Makes sure that the attempt is under way before the server is changed.
        Wait(silent.Pending);
        LuaMgr.ins!.Eval("gave_up = 'no'; Events.add('Net', 'GATEWAY_NET_ERROR', function() gave_up = 'yes' end)");
        LuaMgr.ins.Eval($"Online.change_server('{Address}')");
        Wait(IsLoggedIn);
        // Giving up the old attempt on purpose must not be announced as a network error.
        Assert.Equal("no", LuaMgr.ins.luaState!.Get<string>("gave_up"));
    }

    [Fact]
    public void ConnectionErrorIsReportedOnce()
    {
        using var closingServer = Listen();
        var connectionCount = 0;
        _ = Task.Run(async () =>
        {
            // The loop ends when the test disposes the listener, which makes the pending accept
            // throw.
            try
            {
                while (true)
                {
                    (await closingServer.AcceptTcpClientAsync()).Dispose();
                    connectionCount++;
                }
            }
            catch (Exception e) when (e is SocketException or InvalidOperationException)
            {
                // The test has ended. An unobserved exception would be logged in a later one.
            }
        });
        ServerAddress.Chosen = $"127.0.0.1:{GetPort(closingServer)}";
        LuaMgr.ins!.Eval("times = 0 Events.add('Net', 'GATEWAY_NET_ERROR', function() times = times + 1 end)");
        GatewayServer.ins!.CheckStatus();
        // More than 20 connections prove that the client keeps trying; the event must still have
        // come only once.
        Wait(() => connectionCount > 20, 0.1f);
        Assert.Equal(1, LuaMgr.ins.luaState!.Get<double>("times"));
    }

    [Fact]
    public void ScriptsCanCancelServerSearch()
    {
        GatewayServer.ins!.CheckStatus();
        Game.RunFrames();
        LuaMgr.ins!.Eval("CS.LuaCodeBridge.GatewayServerDisable()");
        Wait(() => !Patcher.ins!.IsChecking);
        // Gives a connection attempt in the background both frames and real time to show up.
        // Checking at once would prove little.
        for (var i = 0; i < 100; i++)
        {
            Game.RunFrames();
            Thread.Sleep(1);
        }
        Assert.False(RpcClient.ins.IsConnected());
    }

    [Fact]
    public void SwitchButtonTogglesOwnAndFriendsServer()
    {
        // Opened only to get a free port. After it is closed, nothing answers at the friend's
        // address.
        var closed = Listen();
        var friend = $"127.0.0.1:{GetPort(closed)}";
        closed.Dispose();
        ServerAddress.FindOrStartLocalServer = () => Task.FromResult(Address);
        ServerAddress.Chosen = friend;
        LuaMgr.ins!.Eval("friends = Panels.open('UIPanelFriends', Layer.Screen)");
        Wait(() => GetText("State") == "The server isn't responding. You can still play offline.", 1 / 60f);

        Press();
        Wait(IsLoggedIn);
        // An empty choice means the player's own server. The button now offers the way back to the
        // friend's.
        Assert.Equal(("", "👥 " + friend), (ServerAddress.Chosen, GetText("Switch/Label")));
        Press();
        // No wait here: the choice and the text change with the press itself, before any answer
        // from the network.
        Assert.Equal((friend, "Looking for the server…"), (ServerAddress.Chosen, GetText("State")));

        static string GetText(string part) => GameObject.Find("UIPanelFriends/Window/Server/" + part)!.GetComponent<EngineApi.UI.Text>()!.text;
        static void Press() => GameObject.Find("UIPanelFriends/Window/Server/Switch")!.GetComponent<EngineApi.UI.Button>()!.onClick!.Invoke();
    }

    [Fact]
    public void UntrustedCertificateIsReported()
    {
        // The certificate is valid today but signed only by itself, so its dates can't be the
        // reason for the refusal.
        using var key = RSA.Create(2048);
        using var certificate = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1)
            .CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        using var untrustedServer = Listen();
        _ = Task.Run(async () =>
        {
            using var stream = new SslStream((await untrustedServer.AcceptTcpClientAsync()).GetStream());
            await stream.AuthenticateAsServerAsync(certificate);
        });
        ServerAddress.Chosen = $"https://127.0.0.1:{GetPort(untrustedServer)}";
        GatewayServer.ins!.CheckStatus();
        // The handshake fails in the background, so the problem turns up some frames later.
        Wait(() => LuaMgr.ins!.luaState!.Get<string>("Online.problem") is not null, 1 / 60f);
        LuaMgr.ins!.Eval("why = Online.offline_reason()");
        Assert.Contains("certificate", LuaMgr.ins.luaState!.Get<string>("why"));
    }

    [Fact]
    public void CanceledAttemptDoesntBlockNext()
    {
        using var first = Listen();
        using var next = Listen();
        RpcClient.ins.Connect("127.0.0.1", GetPort(first));
        // Comes right after Connect, while the attempt is still running. The next Connect must
        // neither be ignored nor wait for it.
        RpcClient.ins.Disconnect(force: true);
        RpcClient.ins.Connect("127.0.0.1", GetPort(next));
        Wait(next.Pending);
    }

    [Fact]
    public void InvalidEntriesDontBlockNextGateway()
    {
        using var next = Listen();
        // Two of the three entries come through. Port 65536 is one above the highest possible, so
        // connecting to it must fail without an exception that would end the loop.
        var all = ServerList.Parse($$"""{"status":1,"list":[null,"127.0.0.1:65536","127.0.0.1:{{GetPort(next)}}"]}""")!.ParseAddresses();
        Assert.Equal(2, all.Count);
        foreach (var (ip, port) in all)
        {
            RpcClient.ins.Connect(ip, port);
            // An attempt has to end by itself, failed or not, before the next address gets its
            // turn.
            Wait(() => !RpcClient.ins.IsConnecting);
        }
        Wait(next.Pending);
    }

    [Fact]
    public void UnresponsiveGatewayIsAbandoned()
    {
        using var silent = Listen();
        GatewayServer.ins!.CheckStatus();
        RpcClient.ins.Connect("127.0.0.1", GetPort(silent));
        Wait(silent.Pending);
        using var connection = silent.AcceptSocket();
        // Once data has arrived, the client is connected and waits for an answer that never comes.
        // The timeout therefore hits an open connection, not an attempt to connect.
        Wait(() => connection.Available > 0);
        RpcClient.ins.UpdateTimeOut(11);
        // After giving up on the silent gateway, the client has to find the real server without
        // another call from the test.
        Wait(IsLoggedIn);
    }

    /// <summary>A server that isn't a gateway: it never sends a valid reply.</summary>
    private static TcpListener Listen()
    {
        // Port 0 lets the system choose a free port, so tests don't collide; GetPort tells which
        // one it is.
        var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return listener;
    }

    private static int GetPort(TcpListener listener) => ((IPEndPoint)listener.LocalEndpoint).Port;

    private sealed class Echo : RpcService
    {
        /// <summary>
        /// Registers only "Say", which makes "Dance" an unknown method of a known service.
        /// </summary>
        public Echo() => AddMethod("Say", request =>
        {
            Received.Add(request.protocol.Json);
            return request.protocol.Json;
        });

        public List<string> Received { get; } = [];
    }
}
