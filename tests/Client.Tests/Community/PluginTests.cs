/*
 * Runs Lua plug-ins in the game against a local server. Most tests publish a script in the
 * server's folder, go online and wait until Nimbra.IsInited; then they run more Lua in the
 * plug-in's host or send it commands, and read the results from Lua globals. ValidScript is the
 * common base, which tests vary by replacing parts of its text. The host, the crash history and
 * the configuration are static, so the constructor and Dispose reset them around each test,
 * together with a data folder of its own.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Client.App;
using Client.Community;
using Client.Net;
using Client.Tests.Net;

namespace Client.Tests.Community;

/// <summary>Downloads a plug-in from a server into the running game, and lets it communicate with both.</summary>
public sealed class PluginTests : OnlineTest
{
    /// <summary>
    /// Notes the last text of each command in the table said, where the tests look it up. At login
    /// it reports the panel Board as ready, and for the echo command it looks up an object by the
    /// digits in its tag. Tests insert code before "said[name] =" or "return", so changing these
    /// words changes what they test.
    /// </summary>
    private const string ValidScript = """
        local json = require "cjson"
        local bridge = com.kolvex.nimbra.LuaInterface
        said = {}
        function OnCommand(name, text)
          said[name] = text or "nothing"
          if name == "command_login" then
            bridge.LuaCallCSharp("game_dispatchEvent", json.encode { type = "event_onready", content = "Board" })
          elseif name == "command_echo" then
            local what = json.decode(text)
            return json.encode { what = type(bridge.GetCacheObject(tonumber(what.thing:match "%d+"))), again = what.thing, word = what.word }
          end
        end
        bridge.luaCallback.funcName = "OnCommand"
        return "VERSION"
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory("plugin-").FullName;
    /// <summary>
    /// Read before the constructor sets the test's own folder, so that Dispose can put the old path
    /// back.
    /// </summary>
    private readonly string _dataPath = Application.persistentDataPath;
    private readonly TimeSpan _startupTimeLimit = LuaManager.StartupTimeLimit;

    public PluginTests()
    {
        Application.persistentDataPath = _folder;
        Config.Reset();
        PluginCrashHistory.Reset();
    }

    public override void Dispose()
    {
        // The plug-in is stopped while its folder still exists. The folder is deleted last, after
        // the configuration has returned to the old path.
        Nimbra.Reset();
        PluginCrashHistory.Reset();
        LuaManager.StartupTimeLimit = _startupTimeLimit;
        base.Dispose();
        Application.persistentDataPath = _dataPath;
        Config.Reset();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void LastWorkingPluginVersionIsUsed()
    {
        // The comment at the end of the script marks the version, so that the file on disk shows
        // which one was kept.
        Publish(ValidScript.Replace("VERSION", "1") + " -- 1");
        GoOnline();
        Wait(() => Nimbra.IsInited);
        Assert.Contains("\"uiRoot\":\"Canvas/Root/3Hight/NimbraRoot\"", GetReceivedCommand("command_setGameConfig"));
        Assert.Contains("\"role_name\":", GetReceivedCommand("command_login"));
        // The plug-in learns who plays, but must not receive the player's token.
        Assert.DoesNotContain("token", GetReceivedCommand("command_login"));

        // The button in the hub opens only panels that the plug-in has reported as ready.
        IPluginService.Live!.NimbraShowPanel("Elsewhere");
        Assert.Null(GetReceivedCommand("command_show"));
        IPluginService.Live.NimbraShowPanel("Board");
        Assert.Equal("{\"name\":\"Board\"}", GetReceivedCommand("command_show"));

        var errors = 0;
        void OnLog(string line, string trace, LogType type) => errors += line.Contains("nimbra.init:1: '=' expected") ? 1 : 0;
        Debug.logMessageReceived += OnLog;
        // A script that doesn't compile, or that returns no version, must not replace the one that
        // worked. So the file still ends with "-- 2" after three bad versions, and only the next
        // good one changes it to "-- 3". "return nil" is valid Lua, so no syntax error is expected
        // for it.
        foreach (var (script, expectedEnd, logsError) in new[]
        {
            // Authors who test a plug-in on this machine get its errors at each start.
            (ValidScript + " -- 2", "-- 2", false), ("this is no Lua", "-- 2", true), ("this is no Lua", "-- 2", true),
            ("return nil", "-- 2", false), (ValidScript + " -- 3", "-- 3", false),
        })
        {
            errors = 0;
            Publish(script);
            Restart();
            Assert.Equal(logsError, errors > 0);
            Assert.EndsWith(expectedEnd, File.ReadAllText(Config.PatchPath + "nimbra/init.lua"));
            Assert.NotNull(GetReceivedCommand("command_setGameConfig"));
        }
        Debug.logMessageReceived -= OnLog;

        // A plug-in that is stopped while it starts hasn't failed.
        Nimbra.Reset();
        Client.Data.StaticData.SetNimbraStart("1", "Ann");
        Game.RunFrames();
        Nimbra.Reset();
        // The download may outlast the plug-in that asked for it. The file is compared only when
        // no download manager is left that could change it.
        Wait(static () => Object.FindObjectsOfType<AssetDownloadManager>().Length == 0);
        Assert.EndsWith("-- 3", File.ReadAllText(Config.PatchPath + "nimbra/init.lua"));

        // Without the server, the last version is used.
        Server.Dispose();
        Restart();
        Assert.NotNull(GetReceivedCommand("command_setGameConfig"));
    }

    [Fact]
    public void GameAndPluginExchangeValues()
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);

        // Objects are passed as tags, which work only once: here the script uses the tag up before it sends it back.
        var answer = Nimbra.CallWithDic("command_echo", new() { ["thing"] = new Vector3(1, 2, 3), ["word"] = "crown" })!;
        // The script's lookup gets the vector as a table. The tag that it sends back then stands
        // for nothing and becomes null, while plain text returns unchanged.
        Assert.Equal(("table", null, "crown"), (answer["what"], answer["again"], answer["word"]));

        // The number is larger than 2^53, so it would lose its last digits if it were read as a
        // double.
        Assert.Equal(1234567890123456789, LuaInterface.JsonToDic("{\"id\":1234567890123456789}")!["id"]);

        var received = new List<string?>();
        Nimbra.SetCallback("tell", received.Add);
        // Unlike the callback above, this one returns a value, which becomes the result of the
        // call in Lua.
        Nimbra.SetCallback("ask", (string? text) => text + "!");
        Run("com.kolvex.nimbra.LuaInterface.LuaCallCSharp('tell', 'a') answer = com.kolvex.nimbra.LuaInterface.LuaCallCSharp('ask', 'b')");
        Assert.Equal(["a"], received);
        Assert.Equal("b!", LuaManager.scriptHost!.Get<string>("answer"));
    }

    [Fact]
    public void ReleasedCallbacksFreeMemory()
    {
        // This test is about memory: a busy machine mustn't run into the time limit.
        LuaManager.StartupTimeLimit = TimeSpan.FromMinutes(1);
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        Run("link = com.kolvex.nimbra.NimbraSocket.CreateSocket()");
        // Each round replaces the callback, and with it the function that holds 4 million
        // characters. If the old ones stayed, 30 rounds would add up to 120 million.
        for (var i = 0; i < 30; i++)
        {
            // Together, the texts would exceed the plug-in's memory limit.
            Run("collectgarbage() local big = ('x'):rep(4e6) .. os.clock() link.OnClosedCallback = function() return big end");
            // Managed objects that still refer to the replaced callback have to go first. Only
            // then can collectgarbage in the next round free the text in Lua.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Game.RunFrames();
        }
    }

    [Theory]
    [InlineData("function OnCommand() while true do end end")]
    [InlineData("while true do end")]
    public void FrozenPluginIsSkippedAtNextStart(string fault)
    {
        var warnings = new List<string>();
        void OnLog(string text, string stack, LogType type) => warnings.AddRange(type == LogType.Warning ? [text] : []);
        // Replace changes both places with "return". The last one counts: there, the first case
        // redefines OnCommand, which freezes at the first command, and the second freezes while
        // the script loads. The random folder name makes the text different in each run.
        Publish($"{ValidScript.Replace("return", fault + " return")} -- {_folder}");
        Debug.logMessageReceived += OnLog;
        GoOnline();
        Wait(() => warnings.Count > 0);
        Assert.Null(LuaManager.scriptHost);
        // The button in the hub may still be pressed after the plug-in was stopped, and this must
        // not throw.
        IPluginService.Live!.NimbraShowPanel("Board");

        Client.Data.StaticData.SetNimbraStart("1", "Ann");
        Wait(() => NimbraManager.Instance.RootObject == null);
        Debug.logMessageReceived -= OnLog;
        // The second start in the same session skips the plug-in without another warning.
        Assert.Contains("plug-in is disabled", Assert.Single(warnings));
        Assert.False(RestartAndCheckPlugin());

        Publish(ValidScript);
        // The script is a different one now, so the freeze of the old one doesn't count against
        // it.
        Assert.True(RestartAndCheckPlugin());
    }

    [Fact]
    public void PluginExecutingAtCrashIsSkippedAtNextStart()
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        // Creates the marker that another running game would leave if it were killed at this moment.
        void Crash() => File.Copy(Directory.GetFiles(_folder, "plugin-*.work").Max()!, Path.Combine(_folder, "plugin-other.work"));
        // The marker is copied inside a callback that the script has called, so it shows the state
        // while plug-in code executes.
        void CrashDuringWork(Action? before = null)
        {
            Nimbra.SetCallback("die", (string? _) =>
            {
                before?.Invoke();
                Crash();
            });
            Run("com.kolvex.nimbra.LuaInterface.LuaCallCSharp('die')");
        }
        // The plug-in is idle at this moment, so the marker doesn't count against it.
        Crash();
        Assert.True(RestartAndCheckPlugin());

        // The player logs out of the computer, so the system ends the program.
        CrashDuringWork(PluginCrashHistory.MarkProcessTerminated);
        Assert.True(RestartAndCheckPlugin());

        CrashDuringWork();
        // The first crash costs one start. The elements are evaluated from left to right, so the
        // array lists the restarts in order.
        Assert.Equal([false, true], [RestartAndCheckPlugin(), RestartAndCheckPlugin()]);
        CrashDuringWork();
        // After a second crash, two starts are skipped before the plug-in gets another chance.
        Assert.Equal([false, false, true], [RestartAndCheckPlugin(), RestartAndCheckPlugin(), RestartAndCheckPlugin()]);
        // A plug-in that has run well for a while is trusted again.
        Game.RunFrames(70, 1);
        Assert.True(RestartAndCheckPlugin());
        CrashDuringWork();
        // One skipped start instead of three shows that the earlier crashes are forgotten.
        Assert.Equal([false, true], [RestartAndCheckPlugin(), RestartAndCheckPlugin()]);

        CrashDuringWork();
        Publish(ValidScript + " -- another");
        // Crashes count against one version of the script, so a changed one runs at once.
        Assert.True(RestartAndCheckPlugin());
    }

    /// <summary>Panels are closed even if the plug-in doesn't report that they have closed.</summary>
    [Theory]
    [InlineData("EngineApi.Object.Destroy(panel)")]
    [InlineData("panel:SetActive(false)")]
    [InlineData("panel:GetComponent(EngineApi.UI.Image).color = EngineApi.Color(0, 0, 0, 0)")]
    [InlineData("panel.transform.anchoredPosition = EngineApi.Vector2(9999, 0)")]
    public void EmptyPanelIsClosed(string closingScript)
    {
        // Puts the panel code in front of the line that notes the command, so commands are still
        // recorded. On hiding, the panel is destroyed, deactivated, made transparent or moved off
        // the screen, and the script tells the game nothing about it.
        Publish(ValidScript.Replace("said[name] =", $$"""
            if name == "command_show" then
              panel = EngineApi.GameObject("panel", EngineApi.RectTransform)
              panel.transform:SetParent(EngineApi.GameObject.Find("Canvas/Root/3Hight/NimbraRoot").transform, false)
              panel:AddComponent(EngineApi.UI.Image)
            elseif name == "command_hide" then
              {{closingScript}}
            end
            said[name] =
            """));
        GoOnline();
        Wait(() => Nimbra.IsInited);
        // The second round shows that a panel can be opened and closed again after it was closed
        // this way.
        for (var i = 0; i < 2; i++)
        {
            IPluginService.Live!.NimbraShowPanel("Board");
            // A panel that shows something must stay open, even after six seconds without a word
            // from the plug-in.
            Game.Run(6);
            Assert.True(LuaManager.IsPanelOpen);
            Game.input.Press(KeyCode.Escape);
            Game.RunFrames();
            Game.input.Release(KeyCode.Escape);
            Game.Run(0.3f);
            Assert.False(LuaManager.IsPanelOpen);
        }
    }

    [Theory]
    [InlineData("http://192.168.0.7:8110")]
    [InlineData("http://127.0.0.1:9")]
    public void ChangingServerStopsPlugin(string address)
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        NetConfig.GateWayWWW_IP = address;
        Client.Data.StaticData.SetNimbraStart("2", "Ann");
        // No frame runs in between, so the old plug-in has to be stopped within the call. That
        // holds both for a host that plug-ins may not come from and for one that they may.
        Assert.Null(LuaManager.scriptHost);
    }

    [Fact]
    public void PluginOfNextServerFindsUiRoot()
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        PluginNetwork.SetOrigin("http://127.0.0.1:9");
        Client.Data.StaticData.SetNimbraStart("2", "Ann");
        Wait(() => Nimbra.IsInited);
        // If the root were missing, Find would return nil and reading its name would fail.
        Run("answer = EngineApi.GameObject.Find 'Canvas/Root/3Hight/NimbraRoot'.name");
        Assert.Equal("NimbraRoot", LuaManager.scriptHost!.Get<string>("answer"));
    }

    [Fact]
    public void PluginsSeeOnlyTheirOwnCanvas()
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        Run("""
            local root, image = EngineApi.GameObject.Find 'Canvas/Root/3Hight/NimbraRoot', EngineApi.GameObject('image', EngineApi.RectTransform)
            image.transform:SetParent(root.transform, false)
            canvas = image:AddComponent(EngineApi.UI.Image).canvas
            answer = canvas.gameObject.name .. tostring(canvas.rootCanvas)
            """);
        // The image's canvas is the plug-in's own root, although that lies below the game's
        // canvas. Its rootCanvas is nil instead of the game's canvas, and tostring turns this into
        // "nil".
        Assert.Equal("NimbraRootnil", LuaManager.scriptHost!.Get<string>("answer"));
    }

    [Fact]
    public void UpdateDoesNotDuplicatePanelCanvas()
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        RestartHandler.RestartForHotUpdate();
        Game.RunFrames(5);
        Client.Data.StaticData.SetNimbraStart("1", "Ann");
        // The search includes inactive canvases, so a hidden one left from before the restart
        // would be found as well.
        Assert.Single(Object.FindObjectsOfType<Canvas>(true), static canvas => canvas.transform.Find("Root/3Hight/NimbraRoot") != null);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void PluginSocketReachesServer(bool compressed, bool ciphered)
    {
        Publish(ValidScript);
        Directory.CreateDirectory(Path.Combine(ServerFolder, "www", "text"));
        File.WriteAllText(Path.Combine(ServerFolder, "www", "text", "news.txt"), "Bananas are back. 香蕉回来了。");
        GoOnline();
        Wait(() => Nimbra.IsInited);
        // A callback can be a function, or the name of one. Here the second kind writes "named".
        Run($$"""
            local server = com.kolvex.nimbra.Config.GateConfig:GetValue(0)
            local Socket = com.kolvex.nimbra.NimbraSocket
            Socket.IsSendCompress, Socket.IsSendEncryption = {{(compressed ? "true" : "false")}}, {{(ciphered ? "true" : "false")}}
            link = Socket.CreateSocket()
            events = ""
            function Note(text) events = events .. "named " end
            link.OnReceivedLuaCallback.funcName = "Note"
            link.OnConnectedSuccCallback = function() events = events .. "open " link:Send('{"id":7,"call":"news"}') end
            link.OnReceivedCallback = function(text) events = events .. text .. " " end
            link.OnClosedCallback = function() events = events .. "closed" end
            link:Connect(server:getItem "ip", server:getItem "port")
            """);

        // The function set by name writes after the other one, so "named " at the end means that
        // both have received the answer.
        Wait(() => LuaManager.scriptHost!.Get<string>("events")!.EndsWith("named "));
        // The second Close must do nothing: the events have to end with a single "closed".
        Run("link:Close() link:Close()");
        var events = LuaManager.scriptHost!.Get<string>("events")!;
        Assert.StartsWith("open {\"id\":7,\"ok\":true,\"text\":", events);
        Assert.EndsWith("named closed", events);

        // Plug-ins can't connect to other ports of the server: some of them trust every program on this machine.
        Run("link:Connect('0.0.0.0', com.kolvex.nimbra.Config.GateConfig:GetValue(0):getItem 'port' - 1) state = link:GetCurrentState()");
        // The script reads the state right after Connect, so the refusal must come at once and not
        // after an attempt.
        Assert.Equal((int)NimbraSocket.State.Failed, LuaManager.scriptHost!.Get<int>("state"));
    }

    [Fact]
    public void NestedAdvertRequestIsAnswered()
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        // The new OnCommand asks for the second advert while it is still handling the answer to
        // the first.
        Run("""
            function Ask(advert) com.kolvex.nimbra.LuaInterface.LuaCallCSharp("game_showPlayVideo", '{"content":"' .. advert .. '"}') end
            function OnCommand(name, text)
              said[name] = text
              if text:find "first" then Ask "second" end
            end
            Ask "first"
            """);
        // The table keeps the last text of a command, so it would stay at "first" if the nested
        // request were lost.
        Wait(() => GetReceivedCommand("command_playVideoFinish")?.Contains("second") == true, 0.1f);
    }

    [Fact]
    public void ReconnectAttemptsAreDelayed()
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        Run("""
            local server = com.kolvex.nimbra.Config.GateConfig:GetValue(0)
            ip, port, tries = server:getItem "ip", server:getItem "port", 0
            link = com.kolvex.nimbra.NimbraSocket.CreateSocket()
            link.OnConnectFailedCallback = function() tries = tries + 1 link:Reconnect() end
            """);
        // The script has already read the address and port, so it now connects to a server that
        // has just gone away.
        Server.Dispose();
        Run("link:Connect(ip, port)");
        var start = Time.unscaledTime;
        Wait(() => LuaManager.scriptHost!.Get<int>("tries") == 2, 0.1f);
        // The callback reconnects as soon as it learns of a failure. So the pause before the
        // second failure has to come from the socket itself.
        Assert.True(Time.unscaledTime - start >= 6);
    }

    [Fact]
    public void DownloadsWithWrongDigestAreNotSaved()
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        Run("""
            local config = com.kolvex.nimbra.Config
            local files, host = com.kolvex.nimbra.AssetDownloadManager.Create(), "http://" .. config.AssetDownloadCDNUrl_1
            files:DownloadAsset(host .. "/upload/plugin/nimbra_lua.zip", config.CachePath .. "a", nil, function(part) seen = part end, function(ok) good = tostring(ok) end)
            files:DownloadAsset(host .. "/upload/plugin/nimbra_lua.zip", config.CachePath .. "b", "0", nil, function(ok) other = tostring(ok) end)
            """);
        Wait(() => LuaManager.scriptHost!.Get<string>("other") is not null, 0.05f);
        // Without a digest, the download is accepted and its progress ends at 1. The digest "0"
        // doesn't match the same file, so that download reports failure and, as checked next,
        // leaves nothing behind.
        Assert.Equal(("true", 1, "false"), (LuaManager.scriptHost!.Get<string>("good"), LuaManager.scriptHost.Get<double>("seen"), LuaManager.scriptHost.Get<string>("other")));
        Assert.False(File.Exists(Config.CachePath + "b"));
    }

    [Fact]
    public void PluginLogsReachServer()
    {
        Publish(ValidScript);
        GoOnline();
        Wait(() => Nimbra.IsInited);
        // The first listener fails on purpose. The second one must still run, because its own
        // error is expected in the log as well.
        Run("""
            local event, text = EngineApi.Events.EngineEvent(), EngineApi.GameObject("text"):AddComponent(EngineApi.UI.Text)
            event:AddListener(function() error 'in a listener' end)
            event:AddListener(function() com.kolvex.nimbra.NimbraTween.DOText(text, ("x"):rep(3000), 1, false, 0, "", "") end)
            event:Invoke()
            """);
        Loger.LogError("a \"quoted\"\nfault");
        Loger.LogWarning("only here");

        var log = Path.Combine(ServerFolder, "log", "plugin.log");
        // The reports may arrive one by one, so this waits for the error and for the launch event
        // before the log is read.
        Wait(() => File.Exists(log) && File.ReadAllText(log) is var all && all.Contains("fault") && all.Contains("GameLaunchFinish"));
        var text = File.ReadAllText(log);
        // In the log, the quotes are escaped and the line break is gone.
        Assert.Contains("\\\"quoted\\\"fault", text);
        Assert.Contains("in a listener", text);
        Assert.Contains("the text is too long to be typed", text);
        // The log mustn't tell where the game is installed on this machine.
        Assert.DoesNotMatch(@" in (/|\w:)", text);
        Assert.DoesNotContain("only here", text);

        // Reports that can't be sent are kept until another one is sent successfully.
        Config.LogConfig = [new Dictionary<string, object?> { ["ip"] = "nowhere", ["port"] = 1L }];
        Loger.LogError("kept");
        Config.LogConfig = null;
        Loger.LogError("next");
        Wait(() => File.ReadAllText(log).Contains("kept"));

        // When the program has just started, the server's ports aren't known yet. The game's id is also only known later.
        PluginNetwork.AllowPorts([]);
        Restart();
        Nimbra.Reset();
        Wait(() => File.ReadAllText(log).Contains("GameLaunchStart"));
        // A dot doesn't match a line break, so the missing id and the launch event must be in the
        // same line of the log.
        Assert.Matches("\"game_id\":null.*GameLaunchStart", File.ReadAllText(log));
    }

    [Theory]
    [InlineData("http://192.168.0.7:8110", "", false)]
    [InlineData("", "", false)]
    [InlineData("http://127.0.0.1:9", "", true)]
    [InlineData("http://192.168.0.7:8110", "plugins.example", true)]
    public void PluginsComeOnlyFromTrustedHosts(string server, string chosen, bool allowed)
    {
        NetConfig.GateWayWWW_IP = server;
        PluginHosts.Chosen = chosen;
        // A remote game server isn't accepted as a source by itself, but it is once the player has
        // chosen a host. A server on this machine needs no choice.
        Assert.Equal(allowed, PluginHosts.ApplyToConfig());
        // The choice is static and would otherwise apply to later tests.
        PluginHosts.Chosen = "";
    }

    /// <summary>
    /// IPv6 addresses can contain an IPv4 address, and then the inner one decides. The prefix
    /// 64:ff9b is open with a public address inside and closed with a private one. In 2002:7f00:1,
    /// the digits 7f00 and 0001 are the loopback address.
    /// </summary>
    [Theory]
    [InlineData("8.8.8.8", true)]
    [InlineData("2606:4700::1", true)]
    [InlineData("64:ff9b::8.8.8.8", true)]
    [InlineData("127.8.0.1", false)]
    [InlineData("0.0.0.0", false)]
    [InlineData("192.168.0.1", false)]
    [InlineData("172.31.0.1", false)]
    [InlineData("169.254.1.1", false)]
    [InlineData("255.255.255.255", false)]
    [InlineData("::", false)]
    [InlineData("::1", false)]
    [InlineData("::127.0.0.1", false)]
    [InlineData("::ffff:10.0.0.1", false)]
    [InlineData("64:ff9b::10.0.0.1", false)]
    [InlineData("2002:7f00:1::", false)]
    [InlineData("fe80::1", false)]
    [InlineData("fd00::1", false)]
    public void PrivateAddressesAreClosedToPlugins(string address, bool isOpen) =>
        Assert.Equal(isOpen, PluginNetwork.IsAllowed(IPAddress.Parse(address), 80));

    /// <summary>Downloads can't access this machine by any of its names, nor through redirects of the server that plug-ins may use.</summary>
    [Fact]
    public async Task PluginDownloadsCannotReachLocalhost()
    {
        // Port 0 lets the system pick a free port, so the test can't collide with other programs.
        using var forbiddenServer = new TcpListener(IPAddress.Loopback, 0);
        using var server = new TcpListener(IPAddress.Loopback, 0);
        forbiddenServer.Start();
        server.Start();
        var forbiddenPort = ((IPEndPoint)forbiddenServer.LocalEndpoint).Port;
        // Only this server's address becomes the origin. The other listener differs from it in
        // nothing but the port.
        PluginNetwork.SetOrigin($"http://{server.LocalEndpoint}");
        var redirection = Task.Run(async () =>
        {
            using var caller = await server.AcceptSocketAsync();
            await caller.SendAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 302 Found\r\nLocation: http://127.0.0.1:{forbiddenPort}/\r\nContent-Length: 0\r\n\r\n"));
            // Reads the request before the socket closes. Closing it with unread data could reset
            // the connection, and the caller might lose the answer.
            await caller.ReceiveAsync(new byte[1000]);
        });
        // The number 2130706433 is 127 × 2^24 + 1, the loopback address as a single integer. The
        // last entry is the permitted server, whose answer redirects to the forbidden port, so the
        // same port is named in all five refusals.
        foreach (var host in (string[])[$"127.0.0.1:{forbiddenPort}", $"localhost:{forbiddenPort}", $"[::ffff:127.0.0.1]:{forbiddenPort}",
            $"2130706433:{forbiddenPort}", $"{server.LocalEndpoint}"])
        {
            var refused = await Assert.ThrowsAsync<HttpRequestException>(() => PluginNetwork.SendRequest($"http://{host}/", default));
            Assert.Contains($"{forbiddenPort} is closed to plug-ins", refused.Message);
        }
        await redirection;
        // Nobody has even tried to connect: the requests were refused before a connection was
        // opened.
        Assert.False(forbiddenServer.Pending());
    }

    /// <summary>
    /// Null means that no plug-in runs or that it hasn't received the command. A command that came
    /// without text gives "nothing" with ValidScript.
    /// </summary>
    private static string? GetReceivedCommand(string command) => LuaManager.scriptHost?.Get<string>("said." + command);

    private static void Run(string script) => LuaManager.scriptHost!.Run(script);

    /// <summary>Publishes a plug-in on the server, like an operator.</summary>
    private void Publish(string script)
    {
        var folder = Directory.CreateDirectory(Path.Combine(ServerFolder, "www", "plugin")).FullName;
        // Replaces the script published before. A running plug-in isn't touched; the tests start
        // it again to get the new one.
        File.WriteAllText(Path.Combine(folder, "init.lua"), script);
    }

    /// <summary>Simulates a restart of the program, not only of the plug-in. Returns whether the plug-in runs afterwards.</summary>
    private bool RestartAndCheckPlugin()
    {
        Nimbra.Reset();
        // Forgets what this process knows about crashes, so that the next start depends on the
        // files in the data folder, as in a new process.
        PluginCrashHistory.Reset();
        Game.RunFrames();
        Client.Data.StaticData.SetNimbraStart("1", "Ann");
        // A skipped plug-in never becomes inited, so the missing root object also ends the wait.
        Wait(static () => Nimbra.IsInited || NimbraManager.Instance.RootObject == null);
        return Nimbra.IsInited;
    }

    /// <summary>
    /// Restarts the plug-in within the same process, so the crash history stays in memory. The wait
    /// accepts nothing but success, so this suits only tests in which the plug-in must start.
    /// </summary>
    private void Restart()
    {
        Nimbra.Reset();
        Game.RunFrames();
        Client.Data.StaticData.SetNimbraStart("1", "Ann");
        Wait(() => Nimbra.IsInited, 1 / 60f);
    }
}
