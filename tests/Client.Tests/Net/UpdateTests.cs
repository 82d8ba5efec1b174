/*
 * Tests how the game gets, checks, uses and gives up content updates, partly in a running game
 * with the test's server, partly on the update classes alone. An update comes in by one of two
 * ways: PublishFile puts files into the server's folder for a real download, while Install writes
 * them straight into the update storage. Start then plays the part of a new program start, and
 * RecordSuccess ends a run cleanly, so that the order of the two decides whether a run counts as a
 * crash. The selected update, the crash marker and the restart flag are static, so the constructor
 * sets them up and Dispose resets them for the next test.
 */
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
using Client.Ui;
using Server.Tests;

namespace Client.Tests.Net;

public sealed class UpdateTests : OnlineTest
{
    /// <summary>
    /// Install records its updates under this address, so SwitchTo needs the same one to find them.
    /// </summary>
    private const string FriendsServer = "http://127.0.0.1:8110";

    /// <summary>
    /// Both versions extend the program's own version, because updates for other program versions
    /// are removed from the storage instead of being used.
    /// </summary>
    private static readonly string s_oldVersion = DevConfig.Version + ".1";
    private static readonly string s_newVersion = DevConfig.Version + ".2";

    /// <summary>
    /// The initializer runs before the constructor's body, so this holds the delay from before it
    /// is set to zero.
    /// </summary>
    private readonly TimeSpan _retryDelay = WiseDownload.RetryDelay;
    /// <summary>
    /// Stays null in tests that don't call StartFaultyServer.
    /// </summary>
    private HttpListener? _faultyServer;

    public UpdateTests()
    {
        // Failing downloads are tried again without a pause, which lets the tests of broken
        // updates end quickly.
        WiseDownload.RetryDelay = TimeSpan.Zero;
        // The test's server counts as the embedded one: while it has no update itself, the updates of friends' servers stay in use.
        ServerAddress.FindOrStartLocalServer = () => Task.FromResult(Address);
        // From here on this process counts as a running game, with a crash marker of its own.
        UpdateSelection.Initialize(isGame: true);
    }

    /// <summary>
    /// Puts back the static values that this class changes; they would otherwise reach the tests
    /// that run later in the same process.
    /// </summary>
    public override void Dispose()
    {
        WiseDownload.RetryDelay = _retryDelay;
        // Closing the listener makes its pending GetContextAsync throw, which ends the background
        // loop of StartFaultyServer.
        _faultyServer?.Close();
        (DevConfig.WillRebotClient, StaticData.ClientVersionHotUpdateStatus) = (false, CheckResult.Unknown);
        // Gives the marker back without recording a success, while the test's folder is still in
        // place.
        UpdateSelection.ReleaseCrashMarker(isSuccess: false);
        base.Dispose();
        // The next tests use another folder.
        UpdateSelection.Initialize(isGame: false);
    }

    /// <summary>
    /// Follows one update through a running game: it is found, downloaded and applied, repaired
    /// after a file was lost, used for a level, and dropped when the server no longer has it.
    /// </summary>
    [Fact]
    public void RunningGameInstallsRepairsAndRemovesUpdate()
    {
        // With the loading screen, like players.
        LuaMgr.ins!.Eval("Loading.load_scene('GameLogin')");
        Wait(() => SceneManager.activeScene.name == "GameLogin" && IsLoggedIn(), 1 / 60f);
        // Makes sure that the tables of pieces are loaded, since the update changes them.
        Assert.Null(GameConfig.instance.GetComponentConfig(99));
        var table = ContentFiles.ReadText("Config/ConfigScene.asset")!;
        // TrimEnd makes the new entry follow the last one directly. Index 77 is the one that
        // LoadLevel gets below, and the name becomes that of the active scene.
        PublishFile("Content/Config/ConfigScene.asset", table.TrimEnd() + "\n  -\n    index: 77\n    name: Novelty\n    map: levels/novelty.json\n");
        PublishFile("Content/levels/novelty.json", ContentFiles.ReadText("levels/islands.json")!);
        PublishFile("Content/lua/tables/speech_texts.lua", ContentFiles.ReadText("lua/tables/speech_texts.lua") + "\nnovelty = 'here'\n");
        // Entry 99 was looked up in vain above, so finding it later proves that the loaded table
        // was replaced and not just the file.
        PublishFile("Content/lua/tables/component_config.lua", ContentFiles.ReadText("lua/tables/component_config.lua") + "\nTBX.component_config[99] = {}\n");
        // File managers and editors create such files.
        PublishFile("Content/lua/.DS_Store", "x");
        // A file without content is part of the update as well and must not stop it.
        PublishFile("Content/lua/empty.lua", "");
        // Nothing here asks for a version check: the game has to notice the published files by
        // itself. The script state may be missing while the game restarts, hence the check for
        // null.
        Wait(() => SceneManager.activeScene.name == "HotUpdate" && LuaMgr.ins?.luaState is not null, 1 / 60f);
        // This global variable is set by the line that was appended to speech_texts.lua, so it
        // shows that the scripts run from the new files.
        Wait(() => LuaMgr.ins!.luaState!.Get<string>("novelty") == "here");
        Assert.Equal(s_newVersion, Patcher.GetVersion());
        Assert.NotNull(GameConfig.instance.GetComponentConfig(99));

        // If one file is missing, the update is disabled until that file has been downloaded again.
        RecordSuccess();
        File.Delete(UpdateStorage.GetFilePath("Content/levels/novelty.json"));
        Start();
        Assert.Null(UpdateSelection.Current);
        RestartHandler.RestartForHotUpdate();
        // The update being selected again isn't enough: the next steps also need the start scene
        // and a finished restart.
        Wait(() => UpdateSelection.Current is not null && SceneManager.activeScene.name == "HotUpdate" && !RestartHandler.ins!.restarting, 1 / 60f);

        // Level 77 exists only in the update, so this needs both the changed scene table and the
        // map file that was downloaded again.
        SceneMgr.LoadLevel(77);
        Game.RunFrames(3);
        Assert.Equal("Novelty", SceneManager.activeScene.name);
        Assert.NotNull(Object.FindObjectOfType<RuntimeSerialize>());
        Game.Load("GameLogin");
        Wait(IsLoggedIn);

        // The server's operator withdraws the update.
        Directory.Delete(Path.Combine(ServerFolder, "updates", s_newVersion), true);
        // The test starts neither a check nor a restart here; the game must find out about the
        // withdrawal and leave the update.
        Wait(static () => UpdateSelection.Current is null, 1 / 60f);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The faults fall into two groups. A list with a wrong digest, a forbidden path or an
    /// impossible size is refused as a whole and ends the check with result 2. The other faults
    /// show up only when files are fetched or stored, so the download starts and ends with result
    /// 0. In both cases the old update has to stay as it was.
    /// </summary>
    [Theory]
    [InlineData("damaged")]
    [InlineData("truncated")]
    [InlineData("forged list")]
    [InlineData("outside")]
    [InlineData("path with dots")]
    [InlineData("too large")]
    [InlineData("too long")]
    [InlineData("gone")]
    [InlineData("full disk")]
    public void FailedUpdateKeepsOldFiles(string fault)
    {
        var folder = Application.persistentDataPath;
        // The second Initialize is needed because a running game keeps the update it started with,
        // even if another one is installed.
        Install(s_oldVersion, ("Content/old.txt", "old"));
        UpdateSelection.Initialize(isGame: true);
        // A map of the player's own, which a failed update must leave untouched.
        var map = Path.Combine(LocalStorageMapTmp.ins.GetRootDirectory(), "1_2.json");
        AtomicFile.Write(map, "mine");
        if (fault == "full disk")
        {
            // A file blocks the folder in which the update is assembled.
            AtomicFile.Write(Path.Combine(folder, "PatchStorage/next"), "");
        }
        // The version record is now fetched from the faulty server, and the record in turn names
        // that server as the source of the list and the files.
        NetConfig.GateWayWWW_IP = StartFaultyServer(fault);
        // The handlers leave two results. The variable ended becomes 'no list' or 'loaded' with
        // the result number. The variable startsOnce becomes true only if the last progress event
        // had reported all files as checked, the first call to start the download was accepted,
        // and a second call during the download was refused.
        LuaMgr.ins!.Eval("""
            ended = ''
            Events.add('Patcher', 'PATCHER_FS_VERIFYING', function(checked, all)
              areChecked = checked == all
              -- All files are checked before the scripts have handled the first event.
              local start = os.clock()
              while os.clock() - start < 0.02 do end
            end)
            Events.add('Patcher', 'PATCHER_FS_DONE', function(result)
              if result == 2 then
                ended = 'no list'
              else
                startsOnce = areChecked and CS.LuaCodeBridge.PatcherStartUpdate('x')
              end
            end)
            Events.add('Patcher', 'PATCHER_DL_START', function() startsOnce = startsOnce and not CS.LuaCodeBridge.PatcherStartUpdate('x') end)
            Events.add('Patcher', 'PATCHER_DL_DONE', function(result) ended = 'loaded ' .. result end)
            """);
        Patcher.ins!.CheckVersion(true);
        Wait(() => LuaMgr.ins.luaState!.Get<string>("ended") != "", 1 / 60f);
        // For example, "gone" has a valid list, so the download starts, gets status 404 for its
        // file and ends as "loaded 0", while "outside" already fails with its list.
        Assert.Equal(fault is "forged list" or "outside" or "path with dots" or "too large" ? "no list" : "loaded 0",
            LuaMgr.ins.luaState!.Get<string>("ended"));
        // After the check, scripts may start the download, but not again while it runs.
        Assert.NotEqual(LuaMgr.ins.luaState!.Get<string>("ended") == "no list", LuaMgr.ins.luaState!.Get<bool>("startsOnce"));
        RecordSuccess();
        UpdateSelection.Initialize(isGame: true);
        Assert.Equal("old", ContentFiles.ReadText("old.txt"));
        // One file in the whole storage, the old update's, means that no part of the failed one is
        // left there.
        Assert.Single(Directory.GetFiles(UpdateStorage.Path, "*", SearchOption.AllDirectories));
        Assert.Equal("mine", File.ReadAllText(map));
        Assert.Equal(s_oldVersion, Patcher.GetVersion());
        // The fault "outside" lists ../evil.txt, a name that leads out of the storage folder if it
        // is followed.
        Assert.False(File.Exists(Path.Combine(folder, "evil.txt")));
    }

    /// <summary>
    /// The numbers are compared from the left. A higher first or second number on the server needs
    /// a new program, and a higher third one alone is a hot update. 1.135.9 is older than 1.136.7
    /// although 9 is greater than 7, so nothing is to be done.
    /// </summary>
    [Theory]
    [InlineData("1.136.7", "1.136.9", CheckResult.NeedHotUpdate)]
    [InlineData("1.136.7", "1.137.0", CheckResult.NeedForceUpdate)]
    [InlineData("1.136.7", "2.0.0", CheckResult.NeedForceUpdate)]
    [InlineData("1.136.7", "1.136.7", CheckResult.DoNot)]
    [InlineData("1.136.7", "1.135.9", CheckResult.DoNot)]
    public void OnlyPatchVersionsAreHotUpdates(string own, string server, CheckResult expected) =>
        Assert.Equal(expected, global::Client.Net.Version.Parse(own).Compare(global::Client.Net.Version.Parse(server)));

    /// <summary>
    /// With useLebian set, the verdict comes from a callback of another service instead of the
    /// game's server. Answer 4 means a hot update and 2 means none; without an answer the status
    /// stays unknown.
    /// </summary>
    [Theory]
    [InlineData("2", CheckResult.DoNot, "3 nil")]
    [InlineData("4", CheckResult.NeedHotUpdate, "3 4")]
    [InlineData(null, CheckResult.Unknown, "3 0")]
    public void OtherUpdateServiceIsUsed(string? answer, CheckResult expected, string expectedEvent)
    {
        // The text joins the event's first and third argument; tostring turns a missing answer
        // into "nil", as in "3 nil".
        LuaMgr.ins!.Eval("Events.add('Patcher', 'PATCHER_CHECK_VERSION_RESULT', function(result, _, answer) told = result .. ' ' .. tostring(answer) end)");
        Patcher.ins!.useLebian = true;
        Patcher.ins.CheckVersion(true);
        if (answer is not null)
        {
            // The answer arrives as a JSON message to a component. Because of the two dollar
            // signs, single braces belong to the JSON and only double ones insert a value.
            new GameObject("Device").AddComponent<PT_ThirdNoticer>().ThirdListener($$"""{"callbackName":"lebian_queryupdate_callback","what":"{{answer}}"}""");
        }
        // Without an answer the game has to give up waiting by itself, for which it gets 603
        // frames instead of 3.
        Game.RunFrames(answer is null ? 603 : 3);
        Assert.Equal((expected, expectedEvent), (StaticData.ClientVersionHotUpdateStatus, LuaMgr.ins.luaState!.Get<string>("told")));
    }

    /// <summary>Each of these faults keeps players from reaching the hub, or from using its screen.</summary>
    [Theory]
    [InlineData("lua/Main.lua", "not Lua")]
    [InlineData("lua/Main.lua", "function Main() end")]
    [InlineData("lua/ui/panels/UIPanelStart.lua", "not Lua")]
    [InlineData("lua/ui/panels/UIPanelStart.lua", "local Start = Panel 'UIPanelStart'")]
    [InlineData("lua/tutorial.lua", "Tutorial = { Offer = function() end }")]
    [InlineData("lua/ui/panels/UIPanelHome.lua", "not Lua")]
    [InlineData("lua/ui/panels/UIPanelHome.lua", "local Home = Panel 'UIPanelHome' function Home:Awake() while true do end end")]
    [InlineData("UI/Panel/UIPanelStart/UIPanelStart.template", "  not a template")]
    [InlineData("scenes/GameLogin.scene", "  not a scene")]
    public void UnplayableUpdateIsRolledBackAndRetried(string file, string text)
    {
        // The old update needs a recorded success first, so that there is a proven one to return
        // to.
        Install(s_oldVersion, ("Content/old.txt", "old"));
        Start();
        RecordSuccess();
        // The new update consists of this single broken file; what it lacks comes from the
        // program's own files.
        Install(s_newVersion, ("Content/" + file, text));
        Preferences.SetInt("lesson_offered", 1);
        RestartHandler.RestartForHotUpdate();
        RunUntil(() => UpdateSelection.Current?.Version.ToString() == s_newVersion);
        // Gives the game up to 30 seconds to drop the update and stops as soon as it has. In the
        // sixth second Play is pressed if it can be found, because a broken hub panel does no harm
        // before the player leaves the start screen. If the start screen itself is broken, there
        // is no such button and the loop just waits.
        for (var second = 0; second < 30 && UpdateSelection.Current?.Version?.ToString() == s_newVersion; second++)
        {
            Game.Run(1);
            if (second == 5 && GameObject.Find("Play") is { } found && found.GetComponent<EngineApi.UI.Button>() is { } play)
            {
                play.OnPointerClick(null);
            }
        }
        // Exactly one start panel must be open after the rollback; a second one would be a
        // leftover of the failed run.
        RunUntil(() => SceneManager.activeScene.name == "HotUpdate" && CountPanels("UIPanelStart") == 1);
        Assert.Equal("old", ContentFiles.ReadText("old.txt"));
        // The old update serves the rest of this run and the whole next start. The start after
        // that tries the new one again, since a failure only puts an update off.
        RecordSuccess();
        Start();
        Assert.Equal(s_oldVersion, UpdateSelection.Current!.Version.ToString());
        RecordSuccess();
        Start();
        Assert.Equal(s_newVersion, UpdateSelection.Current!.Version.ToString());
    }

    /// <summary>Errors alone don't make an update bad: a server's reply may cause them.</summary>
    [Fact]
    public void UpdateWithOwnStartScreenIsAccepted()
    {
        // Template and script belong together: the panel has a single button with an unusual name,
        // which closes it and loads GameLogin. The LOADED handler raises an error on purpose, so
        // the log has errors although the screen can be used.
        Install(s_newVersion,
            ("Content/UI/Panel/UIPanelStart/UIPanelStart.template", """
                object UIPanelStart
                  anchor: stretch
                  + UILuaPanel
                  use UI/button.template as Adventure
                    anchor: center
                """),
            ("Content/lua/ui/panels/UIPanelStart.lua", """
                local Start = Panel "UIPanelStart"
                function Start:Awake()
                  Events.add("Scene", "LOADED", function() error "a bad answer" end)
                  self:OnClick("Adventure", function() self:Close(function() Loading.load_scene("GameLogin") end) end)
                end
                """));
        RestartHandler.RestartForHotUpdate();
        // The start screen is a home screen, too.
        RunUntil(() => HomeScreenMonitor.ins is { IsUsable: true });
        // Leaves time for a wrong verdict: if the update were rejected after the screen had
        // appeared, the version at the end would differ.
        Game.Run(10);
        GameObject.Find("Adventure")!.GetComponent<EngineApi.UI.Button>()!.OnPointerClick(null);
        RunUntil(() => HomeScreens.IsInHub && HomeScreenMonitor.ins is { IsReached: true });
        Game.Run(10);
        Assert.Equal(s_newVersion, UpdateSelection.Current?.Version.ToString());
    }

    /// <summary>
    /// A hub panel without any control must still count as reached, or updates that redesign the
    /// hub would be rolled back.
    /// </summary>
    [Fact]
    public void UpdateWithoutHubButtonsIsAccepted()
    {
        // The script registers the panel without any handler, and the template has no children.
        Install(s_newVersion, ("Content/UI/Panel/UIPanelHome/UIPanelHome.template", "object UIPanelHome\n  anchor: stretch\n  + UILuaPanel\n"),
            ("Content/lua/ui/panels/UIPanelHome.lua", "Panel 'UIPanelHome'"));
        Preferences.SetInt("lesson_offered", 1);
        RestartHandler.RestartForHotUpdate();
        RunUntil(() => HomeScreenMonitor.ins is { IsUsable: true });
        GameObject.Find("Play")!.GetComponent<EngineApi.UI.Button>()!.OnPointerClick(null);
        RunUntil(() => HomeScreens.IsInHub && HomeScreenMonitor.ins is { IsReached: true });
        Game.Run(10);
        Assert.Equal(s_newVersion, UpdateSelection.Current?.Version.ToString());
    }

    /// <summary>
    /// The result is true for a good update, false for a bad one and null for no verdict. A game
    /// that arrived is good only if its end was wanted and it hadn't frozen. One that ended before
    /// arriving proves nothing, even when frozen, unless the arrival was overdue: the last case has
    /// isArrivalLate set and gives false.
    /// </summary>
    [Theory]
    [InlineData(true, false, true, false, true)]
    [InlineData(true, false, true, true, false)]
    [InlineData(true, false, false, false, false)]
    [InlineData(false, false, true, false, null)]
    [InlineData(false, false, true, true, null)]
    [InlineData(false, true, true, false, false)]
    public void EvaluateJudgesUpdateByHowGameEnds(bool hasArrived, bool isArrivalLate, bool isExitWanted, bool hasFrozen, bool? isGood) =>
        Assert.Equal(isGood, UpdateHealthCheck.Evaluate(hasArrived, isArrivalLate, isExitWanted, hasFrozen));

    /// <summary>
    /// Compares four ways to end the game after its start screen was usable. Only the one in which
    /// the program quits by itself soon afterwards counts against the update.
    /// </summary>
    [Theory]
    [InlineData("window", true)]
    [InlineData("button", true)]
    [InlineData("by itself", false)]
    [InlineData("by itself after minutes", true)]
    public void UnintendedExitCountsAsCrash(string end, bool isGood)
    {
        Install(s_newVersion, ("Content/new.txt", "new"));
        RestartHandler.RestartForHotUpdate();
        RunUntil(() => HomeScreenMonitor.ins is { IsUsable: true });
        // Five frames of 150 seconds make 750 seconds, so a late exit is no longer blamed on the
        // update; five frames of one second are still early.
        Game.RunFrames(5, end.EndsWith("minutes") ? 150 : 1);
        if (end == "button")
        {
            GameObject.Find("Quit")!.GetComponent<EngineApi.UI.Button>()!.OnPointerClick(null);
        }
        // Quit is called after the button, too, so the click alone makes the difference to the
        // case "by itself". Closing the window takes neither step.
        if (end != "window")
        {
            Application.Quit();
        }
        // The run has to end before Start, because the choice made there depends on how it ended.
        Startup.End();
        Start();
        Assert.Equal(isGood, UpdateSelection.Current is not null);
    }

    /// <summary>
    /// WillRebotClient asks for a restart and is cleared once that takes place. While the settings
    /// are open the request must stay pending, or the player would lose the screen in use.
    /// </summary>
    [Fact]
    public void UpdateWaitsForOpenSettings()
    {
        RestartHandler.RestartForHotUpdate();
        RunUntil(() => HomeScreenMonitor.ins is { IsUsable: true });
        LuaMgr.ins!.Eval("settings = Panels.open('UIPanelSettings2', Layer.Menu)");
        DevConfig.WillRebotClient = true;
        Game.Run(5);
        Assert.True(DevConfig.WillRebotClient);
        LuaMgr.ins.Eval("settings:Close()");
        RunUntil(() => !DevConfig.WillRebotClient);
    }

    /// <summary>
    /// The wait between restarts grows: the second comes 30 to 40 seconds after the first, the
    /// third 60 to 70 seconds after the second. The moment at which the flag is cleared counts as
    /// the time of a restart.
    /// </summary>
    [Fact]
    public void FrequentRestartsAreDelayed()
    {
        RestartHandler.RestartForHotUpdate();
        RunUntil(() => HomeScreenMonitor.ins is { IsUsable: true });
        List<double> restarts = [];
        while (restarts.Count < 3)
        {
            DevConfig.WillRebotClient = true;
            RunUntil(() => !DevConfig.WillRebotClient, 100, 0.1f);
            restarts.Add(Time.realtimeSinceStartup);
        }
        Assert.InRange(restarts[1] - restarts[0], 30, 40);
        Assert.InRange(restarts[2] - restarts[1], 60, 70);
    }

    /// <summary>
    /// The scripts may check the version and the files before any server is known, and must get an
    /// answer to both instead of waiting forever.
    /// </summary>
    [Fact]
    public void VersionCheckWorksBeforeServerSearch()
    {
        // An empty address stands for a search that has no result yet.
        NetConfig.GateWayWWW_IP = "";
        LuaMgr.ins!.Eval("""
            told = ''
            Events.add('Patcher', 'PATCHER_CHECK_VERSION_RESULT', function(result)
              version = result
              CS.LuaCodeBridge.PatcherCheckFile(true)
            end)
            Events.add('Patcher', 'PATCHER_FS_VERIFYING', function(checked, all) version = version .. ' ' .. checked .. '/' .. all end)
            Events.add('Patcher', 'PATCHER_FS_DONE', function(result) told = version .. ' ' .. result end)
            CS.LuaCodeBridge.PatcherCheckVersion(true)
            """);
        Wait(() => LuaMgr.ins.luaState!.Get<string>("told") != "");
        // Read from the left: version result 3, two progress events with 0 of 0 files, then result
        // 0 of the file check.
        Assert.Equal("3 0/0 0/0 0", LuaMgr.ins.luaState!.Get<string>("told"));
    }

    /// <summary>
    /// The version 9.0.0 can't be a hot update for this program, so the players get result 1
    /// together with the record.
    /// </summary>
    [Fact]
    public void OnlinePlayersAreNotifiedOfNewProgram()
    {
        GoOnline();
        LuaMgr.ins!.Eval("Events.add('Patcher', 'PATCHER_CHECK_VERSION_RESULT', function(result, record) told = result .. ' ' .. record.Version end)");
        AtomicFile.Write(Path.Combine(ServerFolder, "updates/page.txt"), "https://example.org/game");
        // The empty folder is enough, since its name alone announces the version.
        Directory.CreateDirectory(Path.Combine(ServerFolder, "updates/9.0.0"));
        Patcher.ins!.CheckVersion(true);
        Wait(() => LuaMgr.ins.luaState!.Get<string>("told") == "1 9.0.0", 1 / 60f);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// <paramref name="ends"/> has the result of each start with the new update: x for a failure, h (healthy) for a success. <paramref name="expected"/> has
    /// what each start uses: n for the new update, o for the old one, which never fails, p for the files that came with the program.
    /// </summary>
    [Theory]
    [InlineData("xxxxh", "nonoonoooonoooooooonn")]
    [InlineData("xhxh", "nonnon")]
    [InlineData("hhhhxh", "nnnnnpn")]
    public void FailingUpdateIsSkippedLongerEachTime(string ends, string expected)
    {
        // The old update has proved itself and the new one comes on top of it, so the new one is
        // preferred and the old one is the fallback.
        var history = UpdateHistory.Empty.AddInstalled("a", "old").RecordSuccess("old").AddInstalled("a", "new");
        var used = "";
        for (var next = 0; used.Length < expected.Length;)
        {
            // The first letter of the name is noted; "program" stands for no usable update and
            // gives the p.
            var chosen = history.FindUsable(static _ => true)?.Name ?? "program";
            used += chosen[0];
            // Going through text and back on each start makes sure that the counts survive being
            // saved.
            history = UpdateHistory.Parse(history.OnProgramStarted().RemoveUnneeded().ToString());
            // Only starts with the new update use up a character of ends, because next++ is
            // skipped for the others. Past the end of the text the character is no x and so counts
            // as a success.
            history = chosen == "new" && ends.ElementAtOrDefault(next++) == 'x' ? history.RecordFailure(chosen) : history.RecordSuccess(chosen);
        }
        // In the first case the failures are followed by 1, 2, 4 and 8 starts with the old update.
        // In the second, the success in between sets the pause back to 1. In the third, the old
        // update is gone after the successes of the new one, so the program's own files step in.
        Assert.Equal(expected, used);
    }

    [Fact]
    public void ServerLogsCrashedUpdateOnce()
    {
        // A concurrent queue, because the server may log from other threads than the test's.
        var log = new System.Collections.Concurrent.ConcurrentQueue<string>();
        var before = WireLog.Info;
        WireLog.Info = log.Enqueue;
        PublishFile("Content/new.txt", "new");
        GoOnline();
        Patcher.ins!.CheckVersion(true);
        Wait(() => DevConfig.WillRebotClient, 1 / 60f);
        Start();
        // Records the failure directly instead of letting the game crash; the next Start then
        // leaves the update out and has something to report.
        UpdateSelection.RecordCurrentFailure();
        Start();
        // Two logins show that the report isn't sent again with the second one.
        for (var login = 0; login < 2; login++)
        {
            RpcClient.ins.Disconnect(true);
            Wait(IsLoggedIn);
        }
        WireLog.Info = before;
        Assert.Single(log, line => line.Contains($"{StaticData.uuid} has crashed with the update {s_newVersion}."));
    }

    /// <summary>Each game simulates fights with its own files. The third player's game is too old to send their digest.</summary>
    [Theory]
    [InlineData("levels/islands.json", true)]
    [InlineData("lua/tables/speech_texts.lua", false)]
    public void PlayersWithOtherLevelsLearnItOnce(string changedFile, bool isReported)
    {
        // This friend sends the digest of the files that the game has right now, so the two agree
        // at first.
        using var friend = new GatewayClient(new(IPAddress.Loopback, Server.Options.GatewayPort));
        friend.Login("friend", fightDigest: FightDigest.Current);
        using var olderGame = new GatewayClient(new(IPAddress.Loopback, Server.Options.GatewayPort));
        olderGame.Login("older");
        LuaMgr.ins!.Eval("reports = 0 Events.add('lobby', 'differs', function() reports = reports + 1 end)");
        GoOnline();
        var room = Server.Rooms.Reserve(new(BattleEntryMode.CreateRoom, [new(StaticData.luuid), new(friend.Uuid), new(olderGame.Uuid)]))!;
        BattleClient[] members = [.. room.Seats.Select(seat => new BattleClient(Server, seat.Uuid))];
        Array.ForEach(members, member => member.Enter(room));
        RunFor(1);
        Assert.Equal(0, CountReports(friend));
        // The added space changes the digest but not the meaning of the file. Levels affect fights
        // and must be reported, speech texts must not.
        Install(s_newVersion, ("Content/" + changedFile, ContentFiles.ReadText(changedFile) + " "));
        Start();
        for (var login = 0; login < 2; login++)
        {
            RpcClient.ins.Disconnect(true);
            // Waiting for the loss first matters: the old login could otherwise satisfy the next
            // line.
            Wait(static () => !IsLoggedIn());
            Wait(IsLoggedIn);
            Array.ForEach(members, static member => member.PingAndWait());
            RunFor(1);
        }
        var expected = isReported ? 1 : 0;
        // The order is this game, the friend, the older game. The last one gets no report, since
        // there is no digest to compare.
        Assert.Equal((expected, expected, 0), (LuaMgr.ins.luaState!.Get<double>("reports"), CountReports(friend), CountReports(olderGame)));
        Array.ForEach(members, static member => member.Dispose());

        static int CountReports(GatewayClient client)
        {
            client.SendRequest("list", "{}");
            return client.TakePushedMessages().Count(static message => message.Method == "differs");
        }
    }

    /// <summary>The version is checked again after each short interruption of the connection.</summary>
    [Fact]
    public void VersionCheckDoesntInterruptDownload()
    {
        // So many files keep the download busy long enough for the repeated checks below to meet
        // it.
        for (var i = 0; i < 200; i++)
        {
            PublishFile($"Content/new/{i}.txt", $"new {i}");
        }
        GoOnline();
        // The condition has a deliberate side effect: each time it is evaluated, it checks the
        // version again, until the finished download asks for a restart.
        Wait(() =>
        {
            Patcher.ins!.CheckVersion(true);
            return DevConfig.WillRebotClient;
        }, 1 / 60f);
        Start();
        Assert.Equal(200, Directory.GetFiles(UpdateStorage.GetFilePath("Content/new")).Length);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// A marker that is left behind counts as a crash even if this instance ended well. The update
    /// is therefore skipped for one start and used again by the one after it.
    /// </summary>
    [Fact]
    public void CrashOfOtherInstanceIsCounted()
    {
        Install(s_newVersion, ("Content/new.txt", "new"));
        Start();
        CreateMarkerOfKilledInstance();
        RecordSuccess();
        Start();
        Assert.Null(UpdateSelection.Current);
        Start();
        Assert.NotNull(UpdateSelection.Current);
    }

    [Fact]
    public void DamagedFilesAreRepairedAfterCrash()
    {
        Install(s_newVersion, ("Content/new.txt", "new"));
        Start();
        // "now" is as long as "new", and the old time is put back, so neither size nor time
        // reveals the change. Only the content can.
        var file = new FileInfo(UpdateStorage.GetFilePath("Content/new.txt"));
        var time = file.LastWriteTimeUtc;
        File.WriteAllText(file.FullName, "now");
        file.LastWriteTimeUtc = time;
        CreateMarkerOfKilledInstance();
        RecordSuccess();
        Start();
        // After a plain crash the second start would use the update again. Here it must not,
        // because the file no longer matches its digest.
        Start();
        Assert.Null(UpdateSelection.Current);
        // The damaged update can't be chosen by its name either; it has to be installed anew
        // first.
        Assert.False(UpdateSelection.SwitchTo(FriendsServer, $"{s_newVersion}-1"));
        Install(s_newVersion, ("Content/new.txt", "new"));
        Start();
        Assert.Equal("new", ContentFiles.ReadText("new.txt"));
    }

    /// <summary>
    /// Without a marker, a crash of the updated game would go unnoticed, so no update is used then.
    /// NeedsRestart must not ask for a restart either, as it would change nothing.
    /// </summary>
    [Fact]
    public void UpdatesRequireWritableMarker()
    {
        Install(s_newVersion, ("Content/new.txt", "new"));
        // Folders with these names prevent files from being created under them.
        for (var instance = 2; instance <= 16; instance++)
        {
            Directory.CreateDirectory($"{Application.persistentDataPath}/update-{instance}.work");
        }
        Start();
        Assert.Null(UpdateSelection.Current);
        Assert.False(UpdateSelection.NeedsRestart());
    }

    /// <summary>Written by version 1.141, whose files have to stay readable.</summary>
    [Fact]
    public void ReadsHistoryOfOlderVersion()
    {
        // The property names belong to the saved format. Renaming a member without keeping its
        // name in the JSON would lose the counts 2, 1 and 3, which the assertion below expects.
        var history = UpdateHistory.Parse(
            """{"Server":"a","Updates":[{"Name":"1.141.2-x","Server":"b","Misses":{"InARow":2,"Rest":1},"Homecomings":3}]}""");
        Assert.Equal("a", history.Server);
        Assert.Equal(new KnownUpdate("1.141.2-x", "b", new(2, 1), 3), Assert.Single(history.Updates));
    }

    /// <summary>
    /// The choice follows the server in use. Server c without an update gets none, but if it offers
    /// 1.135.1-a, the copy that came from server a is used.
    /// </summary>
    [Fact]
    public void UpdatesAreKeptPerServer()
    {
        var history = UpdateHistory.Empty.AddInstalled("a", "1.135.1-a").RecordSuccess("1.135.1-a").AddInstalled("b", "1.135.1-b");
        Assert.Equal("1.135.1-b", Next(history));
        Assert.Equal("1.135.1-a", Next(history.SwitchTo("a", "1.135.1-a")));
        Assert.Null(Next(history.SwitchTo("c", null)));
        Assert.Equal("1.135.1-a", Next(history.SwitchTo("c", "1.135.1-a")));

        static string? Next(UpdateHistory history) => history.FindUsable(static _ => true)?.Name;
    }

    /// <summary>
    /// One update is older than the program and one newer. Neither fits, so the program's own file
    /// is read and both folders are deleted.
    /// </summary>
    [Fact]
    public void UpdatesOfOtherProgramVersionsAreRemoved()
    {
        Install("1.1.9", ("Content/Config/ConfigScene.asset", "old"));
        Install("9.0.1", ("Content/Config/ConfigScene.asset", "newer"));
        UpdateSelection.Initialize(isGame: true);
        Assert.Null(UpdateSelection.Current);
        Assert.NotEqual("old", ContentFiles.ReadText("Config/ConfigScene.asset"));
        Assert.Empty(Directory.GetDirectories(Application.persistentDataPath + "/Patch3"));
    }

    /// <summary>
    /// Installing a new update must not take files away from the running game, not even those that
    /// the new one lacks. They disappear with the next start, because the files of two updates
    /// aren't mixed.
    /// </summary>
    [Fact]
    public void RunningGameKeepsItsUpdateFiles()
    {
        Install(s_oldVersion, ("Content/a.txt", "a"), ("Content/b.txt", "b"), ("AssetBundles/videos/b.mp4", "b"));
        UpdateSelection.Initialize(isGame: true);
        Install(s_newVersion, ("Content/a.txt", "a"));
        Assert.Equal("b", ContentFiles.ReadText("b.txt"));
        Assert.NotNull(VideoController.FindVideo("b.mp4"));
        RecordSuccess();
        UpdateSelection.Initialize(isGame: true);
        Assert.Equal("a", ContentFiles.ReadText("a.txt"));
        Assert.False(ContentFiles.Exists("b.txt"));
    }

    /// <summary>Creates the marker file that another instance of the game would leave if it were killed now.</summary>
    private static void CreateMarkerOfKilledInstance() =>
        File.Copy(Directory.GetFiles(Application.persistentDataPath, "update-*.work").Max()!, Application.persistentDataPath + "/update-other.work");

    /// <summary>Simulates a restart of the program.</summary>
    private static void Start()
    {
        // Drops this process's marker: otherwise the next call would count as a restart within the program.
        UpdateSelection.Initialize(isGame: false);
        UpdateSelection.Initialize(isGame: true);
    }

    /// <summary>
    /// Ends the run as a clean one, so that the next Start finds no marker of a crash.
    /// </summary>
    private static void RecordSuccess() => UpdateSelection.ReleaseCrashMarker(isSuccess: true);

    /// <summary>
    /// Compares only the start of the name, so an instance with a suffix counts as well. Gives 0 as
    /// long as there is no UIMgr.
    /// </summary>
    private static int CountPanels(string name) =>
        UIMgr.ins is { } screens ? screens.activePanelLst.Count(panel => panel != null && panel.name.StartsWith(name, StringComparison.Ordinal)) : 0;

    /// <summary>
    /// Installs an update without any download. The files have to lie in the incoming folder before
    /// UpdateStorage.Install gets their list, and the update's name is the version followed by -1.
    /// </summary>
    private static void Install(string version, params (string Name, string Text)[] files)
    {
        foreach (var (name, text) in files)
        {
            AtomicFile.Write(UpdateStorage.GetIncomingPath(name), text);
        }
        UpdateStorage.Install(FriendsServer, $"{version}-1",
            new([.. files.Select(static file => new FileVersion(file.Name, Digest(Encoding.UTF8.GetBytes(file.Text)), file.Text.Length))]));
    }

    /// <summary>
    /// Whatever lies in this folder is what the test's server offers as the new version.
    /// </summary>
    private void PublishFile(string file, string text) => AtomicFile.Write(Path.Combine(ServerFolder, "updates", s_newVersion, file), text);

    /// <summary>
    /// Serves a version record, a file list and one file, with the given fault built into one of
    /// them, and returns the address. Requests are answered one after another until Dispose closes
    /// the listener.
    /// </summary>
    private string StartFaultyServer(string fault)
    {
        var address = "";
        // A port that was free a moment ago may be taken by now, so each failed attempt starts
        // over with another port and a new listener.
        while (_faultyServer is not { IsListening: true })
        {
            address = $"http://127.0.0.1:{FindFreePort()}";
            _faultyServer = new HttpListener { Prefixes = { address + "/" } };
            try
            {
                _faultyServer.Start();
            }
            catch (Exception e) when (e is HttpListenerException or System.Net.Sockets.SocketException)
            {
                // Another program has taken the port.
            }
        }
        var file = Encoding.UTF8.GetBytes("return 'new'");
        // The first name leaves the storage folder, the second has dots in its middle; both must
        // be refused.
        var name = fault switch { "outside" => "../evil.txt", "path with dots" => "Content/../new.lua", _ => "Content/new.lua" };
        // "too large": larger than any update can be. "too long": the file is longer than the list says.
        var size = fault switch { "too large" => int.MaxValue, "too long" => 3, _ => file.Length };
        // The digest is that of the intact file, so reversed or missing bytes don't match it. The
        // file has 12 bytes, which makes a size of 3 the fault "too long".
        var list = Encoding.UTF8.GetBytes($$"""{"files":[{"file":"{{name}}","md5":"{{Digest(file)}}","size":{{size}}}]}""");
        // For "forged list" the record holds the digest of the file in place of the list's, so the
        // list that is sent can't match.
        var record = Encoding.UTF8.GetBytes($$"""
            {"Version":"{{s_newVersion}}","MD5":"0","FileSize":1,"Url":"{{address}}/","FileVersionListMD5":"{{(fault == "forged list" ? Digest(file) : Digest(list))}}","CDN":"{{address}}"}
            """);
        _ = Task.Run(async () =>
        {
            while (_faultyServer.IsListening)
            {
                HttpListenerContext call;
                try
                {
                    call = await _faultyServer.GetContextAsync();
                }
                catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
                {
                    return;
                }
                var path = call.Request.Url!.AbsolutePath;
                // Faults of the transfer affect only paths below /patch/; the record and the list
                // arrive whole.
                var isFile = path.StartsWith("/patch/", StringComparison.Ordinal);
                var bytes = path.Contains("MAX_VERSION") ? record : path.Contains("FileVersionList") ? list : file;
                try
                {
                    call.Response.StatusCode = isFile && fault == "gone" ? 404 : 200;
                    // Announces the full length even for "truncated", where 5 of 12 bytes follow
                    // before the connection is aborted. The game can thus tell that something is
                    // missing.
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
                    // The game has already closed the connection.
                }
            }
        });
        return address;
    }

    /// <summary>
    /// Port 0 lets the system choose a free one. It is released again on return, so the caller must
    /// be ready to find it taken.
    /// </summary>
    private static int FindFreePort()
    {
        using var listener = new System.Net.Sockets.TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    /// <summary>
    /// The lower-case hexadecimal form is used for the files in the list as well as for the list
    /// itself.
    /// </summary>
    private static string Digest(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
