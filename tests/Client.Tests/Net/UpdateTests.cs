using System.Net;
using System.Security.Cryptography;
using System.Text;
using Client.App;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Net;
using Client.Script;
using Client.Sdk;

namespace Client.Tests.Net;

public sealed class UpdateTests : OnlineTest
{
    private const string NewVersion = "1.135.1";

    private readonly TimeSpan _pause = WiseDownload.Pause;
    private HttpListener? _badServer;

    public UpdateTests()
    {
        WiseDownload.Pause = TimeSpan.Zero;
        ContentFiles.SetRoots(ResourceLoaderBase.PatchedAssetsPath, ContentFiles.FindBasePath());
    }

    public override void Dispose()
    {
        WiseDownload.Pause = _pause;
        _badServer?.Close();
        (DevConfig.WillRebotClient, StaticData.ClientVersionHotUpdateStatus) = (false, CheckResult.Unknown);
        base.Dispose();
    }

    [Fact]
    public void ARunningGameTakesNewScriptsAndLevelsAndStartsAnewWithThem()
    {
        Host.Load("GameLogin");
        Wait(IsLoggedIn);
        var table = ContentFiles.ReadText("Config/ConfigScene.asset")!;
        Offer("Content/Config/ConfigScene.asset", table.TrimEnd() + "\n  -\n    index: 77\n    name: Novelty\n    map: levels/novelty.json\n");
        Offer("Content/levels/novelty.json", ContentFiles.ReadText("levels/islands.json")!);
        Offer("Content/lua/tables/head_words.lua", ContentFiles.ReadText("lua/tables/head_words.lua") + "\nnovelty = 'here'\n");
        // File managers and editors leave such things behind.
        Offer("Content/lua/.DS_Store", "x");
        Offer("Content/lua/empty.lua", "");
        Wait(() => SceneManager.activeScene.name == "HotUpdate" && LuaMgr.ins?.luaState is not null, 1 / 60f);
        Wait(() => LuaMgr.ins!.luaState!.Get<string>("novelty") == "here");
        Assert.Equal(NewVersion, Patcher.ins!.GetVersion());

        SceneMgr.LoadLevel(77);
        Host.Step(3);
        Assert.Equal("Novelty", SceneManager.activeScene.name);
        Assert.NotNull(Object.FindObjectOfType<RuntimeSerialize>());
        Host.Load("GameLogin");
        Wait(IsLoggedIn);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("damaged")]
    [InlineData("truncated")]
    [InlineData("forged list")]
    [InlineData("outside")]
    [InlineData("gone")]
    [InlineData("full disk")]
    public void WhateverGoesWrongTheOldStateStays(string fault)
    {
        var folder = Application.persistentDataPath;
        WholeFile.Write(PatchFolder.Find("Content/old.txt"), "old");
        var map = Path.Combine(LocalStorageMapTmp.ins.GetRootDirectory(), "1_2.json");
        WholeFile.Write(map, "mine");
        if (fault == "full disk")
        {
            // Nothing can be written where the new state is put together.
            WholeFile.Write(Path.Combine(folder, "PatchStorage/next"), "");
        }
        NetConfig.GateWayWWW_IP = StartBadServer(fault);
        LuaMgr.ins!.Eval("""
            ended = ''
            Events.add('Patcher', 'PATCHER_FS_DONE', function(result) if result == 2 then ended = 'no list' end end)
            Events.add('Patcher', 'PATCHER_DL_DONE', function(result) ended = 'loaded ' .. result end)
            """);
        Patcher.ins!.CheckVersion(true);
        Wait(() => LuaMgr.ins.luaState!.Get<string>("ended") != "", 1 / 60f);
        Assert.Equal(fault is "forged list" or "outside" ? "no list" : "loaded 0", LuaMgr.ins.luaState!.Get<string>("ended"));
        Assert.Equal("old", File.ReadAllText(PatchFolder.Find("Content/old.txt")));
        Assert.Single(Directory.GetFiles(PatchFolder.Path, "*", SearchOption.AllDirectories));
        Assert.Equal("mine", File.ReadAllText(map));
        Assert.Equal("1.135.0", Patcher.ins.GetVersion());
        Assert.False(File.Exists(Path.Combine(folder, "evil.txt")));
    }

    [Theory]
    [InlineData("1.135.7", "1.135.9", CheckResult.NeedHotUpdate)]
    [InlineData("1.135.7", "1.136.0", CheckResult.NeedForceUpdate)]
    [InlineData("1.135.7", "2.0.0", CheckResult.NeedForceUpdate)]
    [InlineData("1.135.7", "1.135.7", CheckResult.DoNot)]
    [InlineData("1.135.7", "1.134.9", CheckResult.DoNot)]
    public void OnlyANewThirdNumberComesAsFiles(string own, string server, CheckResult expected) =>
        Assert.Equal(expected, global::Client.Net.Version.Parse(own).Compare(global::Client.Net.Version.Parse(server)));

    [Theory]
    [InlineData("2", CheckResult.DoNot, "3 nil")]
    [InlineData("4", CheckResult.NeedHotUpdate, "3 4")]
    [InlineData(null, CheckResult.Unknown, "3 0")]
    public void WhereAnotherServiceBringsUpdatesItIsAskedInstead(string? answer, CheckResult expected, string told)
    {
        LuaMgr.ins!.Eval("Events.add('Patcher', 'PATCHER_CHECK_VERSION_RESULT', function(result, _, answer) told = result .. ' ' .. tostring(answer) end)");
        Patcher.ins!.useLebian = true;
        Patcher.ins.CheckVersion(true);
        if (answer is not null)
        {
            new GameObject("Device").AddComponent<PT_ThirdNoticer>().ThirdListener($$"""{"callbackName":"lebian_queryupdate_callback","what":"{{answer}}"}""");
        }
        Host.Step(answer is null ? 603 : 3);
        Assert.Equal((expected, told), (StaticData.ClientVersionHotUpdateStatus, LuaMgr.ins.luaState!.Get<string>("told")));
    }

    [Fact]
    public void PatchedScriptsThatStaySilentAreThrownAway()
    {
        WholeFile.Write(PatchFolder.Find("Content/lua/Main.lua"), "function Main() end");
        RestartHandler.RestartForHotUpdate();
        Until(() => SceneManager.activeScene.name == "HotUpdate");
        var map = Path.Combine(LocalStorageMapTmp.ins.GetRootDirectory(), "1_2.json");
        WholeFile.Write(map, "mine");
        Host.Run(19);
        Assert.True(PatchFolder.Exists);
        Host.Run(2);
        Assert.False(PatchFolder.Exists);
        Assert.True(File.Exists(map));
        Assert.True(Host.engine.wantsToQuit);
    }

    [Fact]
    public void ANewProgramHasNoUseForTheFilesOfOlderOnes()
    {
        WholeFile.Write(PatchFolder.Find("Content/old.txt"), "old");
        Preferences.SetString("__client_version__", "1.134.9");
        RestartHandler.RestartForHotUpdate();
        Until(() => SceneManager.activeScene.name == "HotUpdate");
        Assert.False(PatchFolder.Exists);
        Assert.Equal("1.135.0", Patcher.ins!.GetVersion());
    }

    private void Offer(string file, string text) => WholeFile.Write(Path.Combine(ServerFolder, "updates", NewVersion, file), text);

    private string StartBadServer(string fault)
    {
        var address = "";
        while (_badServer is not { IsListening: true })
        {
            address = $"http://127.0.0.1:{FreePort()}";
            _badServer = new HttpListener { Prefixes = { address + "/" } };
            try
            {
                _badServer.Start();
            }
            catch (Exception e) when (e is HttpListenerException or System.Net.Sockets.SocketException)
            {
                // Another program was quicker.
            }
        }
        var file = Encoding.UTF8.GetBytes("return 'new'");
        var list = Encoding.UTF8.GetBytes($$"""{"files":[{"file":"{{(fault == "outside" ? "../evil.txt" : "Content/new.lua")}}","md5":"{{Digest(file)}}","size":{{file.Length}}}]}""");
        var record = Encoding.UTF8.GetBytes($$"""
            {"Version":"{{NewVersion}}","MD5":"0","FileSize":1,"Url":"{{address}}/","FileVersionListMD5":"{{(fault == "forged list" ? Digest(file) : Digest(list))}}","CDN":"{{address}}"}
            """);
        _ = Task.Run(async () =>
        {
            while (_badServer.IsListening)
            {
                HttpListenerContext call;
                try
                {
                    call = await _badServer.GetContextAsync();
                }
                catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
                {
                    return;
                }
                var path = call.Request.Url!.AbsolutePath;
                var isFile = path.StartsWith("/patch/", StringComparison.Ordinal);
                var bytes = path.Contains("MAX_VERSION") ? record : path.Contains("FileVersionList") ? list : file;
                try
                {
                    call.Response.StatusCode = isFile && fault == "gone" ? 404 : 200;
                    call.Response.ContentLength64 = bytes.Length;
                    await call.Response.OutputStream.WriteAsync(
                        isFile && fault == "damaged" ? bytes.Reverse().ToArray()
                        : isFile && fault == "truncated" ? bytes[..5] : bytes);
                    if (isFile && fault == "truncated")
                    {
                        call.Response.Abort();
                    }
                    call.Response.Close();
                }
                catch (Exception e) when (e is HttpListenerException or InvalidOperationException)
                {
                    // The truncated one ends so.
                }
            }
        });
        return address;
    }

    private static int FreePort()
    {
        using var listener = new System.Net.Sockets.TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    private static string Digest(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
