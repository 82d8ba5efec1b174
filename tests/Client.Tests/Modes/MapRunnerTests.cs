/*
 * Tests maps that are played without a room, which happens in two ways. For a test play from the
 * editor, the map's text goes into MapObjectRoot.record_json before the scene "MapEditorPreview"
 * is loaded. Otherwise Play puts it into GameOfflineMode and loads the scene of that name. Both
 * pass the map through static fields, so these must be set before the load. Most tests then wait
 * for GameHasStartForMap before they act, since the fighters and the level are ready by then.
 */
using Client.Bridge;
using Client.Data;
using Client.Hud;
using Client.MapEditor;
using Client.MapObjects;
using Client.Maps;
using Client.Match;
using Client.Modes;
using Client.Player;
using Client.Tests.Core;
using EngineApi.UI;
using Server;

namespace Client.Tests.Modes;

/// <summary>Players' maps that are played without a room.</summary>
public sealed class MapRunnerTests : GameTest
{
    private static string Islands => ContentFiles.ReadText("levels/islands.json")!;

    /// <summary>
    /// The same map as a race. The replaced text must match the file exactly, including the space;
    /// otherwise Replace returns the map unchanged and the tests would play a fight.
    /// </summary>
    private static string Race => Islands.Replace("\"MapInfoMode\": 0", "\"MapInfoMode\": 1");

    private static PlayerRootScript Self => PlayerRootScript.self!;

    /// <summary>The panel after a run; null before.</summary>
    private static Transform? ResultPanel => GameObject.Find("UIPanelRaceResult/Stage/Window")?.transform;

    [Fact]
    public void KillEarnsPointsAndRestartsTestPlay()
    {
        MapObjectRoot.record_json = Islands;
        Game.Load("MapEditorPreview");
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        Game.Run(1);
        // The old match is kept because the restart creates a new GameMgr, and comparing the two
        // is how the test notices it.
        var (match, bot) = (GameMgr.ins!, GameMgr.ins!.characterAllList[1]);
        var name = bot.info.base_info_name;
        bot.health.TakeDamage(Self, PlayerHealth.MinDeadlyDamage);
        // The kill is shown in slow motion, which must be over when the next match has started.
        Assert.InRange(Time.timeScale, 0.1f, 0.3f);
        // The old match also counts as started, so the wait needs the comparison with it.
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true } next && next != match);
        Assert.Equal((2, 1), (GameMgr.ins!.characterAllList.Count, Time.timeScale));
        // Score and bot name have to survive the restart: the player has 4 points, and the new bot
        // bears the old one's name.
        Assert.Equal((3 + 1, name), (Self.info.score, GameMgr.ins!.characterAllList[1].info.base_info_name));
        Assert.Empty(Errors);
    }

    /// <summary>The hint about what to do and the last word of the countdown have the same position.</summary>
    [Fact]
    public void HintAppearsAfterCountdown()
    {
        MapObjectRoot.record_json = Islands;
        Game.Load("MapEditorPreview");
        // Records the calls to scripts from here on, so that the test can see when the hint is
        // requested.
        using var scripts = new FakeScriptHost();
        RunUntil(() => scripts.Calls.Exists(static call => call.StartsWith("ui.pop_msg(Knock", StringComparison.Ordinal)));
        // If the hint came too early, the last word would be larger now.
        Game.Run(0.3f);
        Assert.InRange(UICountDown.ins!.lastWord!.transform.localScale.x, 0, 0.1f);
    }

    [Fact]
    public void FighterDoesNotFallWhenTestPlayStarts()
    {
        MapObjectRoot.record_json = ContentFiles.ReadText("levels/stairs.json")!;
        Game.Load("MapEditorPreview");
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        // Measured as soon as the match starts. If the fighter were placed too high, it would be
        // lower 0.2 seconds later.
        var height = Self.hipRig.position.y;
        Game.Run(0.2f);
        Assert.Equal(height, Self.hipRig.position.y, 0.1f);
    }

    /// <summary>However short the race is, its author sees the time, can run again, and can return to the editor.</summary>
    [Fact]
    public void RaceInTestPlayShowsItsTime()
    {
        Game.Load("GameLogin");
        EditorCommands.GoMapEditor(4, (int)MapGameMode.Parkour);
        Game.RunFrames(3);
        MapObjectRoot.record_json = Race;
        Game.Load("MapEditorPreview");
        // Three runs of 5, 4 and 6 seconds. The first is the best so far, the second is better but
        // left before its result appears, and the third must name the second one's 4 seconds as
        // the best.
        foreach (var (seconds, text) in new[] { (5, "Your fastest run so far!"), (4, ""), (6, "Your fastest run took 00:04:") })
        {
            RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
            Game.Run(seconds);
            Assert.StartsWith($"00:0{seconds}:", UIParkourMode.ins!.txt_time.text);
            // Reports the arrival directly with one of the player's colliders, so that the run's
            // length is exactly what the test chose.
            ParkourGameMgr.ins!.OnTriggerEnterFinalPoint(Self.GetComponentInChildren<Collider>()!);
            if (text.Length == 0)
            {
                // A player who leaves before the result is shown has still finished the race.
                Game.Load("MapEditorPreview");
                continue;
            }
            RunUntil(() => ResultPanel is not null, 3);
            Assert.StartsWith($"Your time: 00:0{seconds}:", ResultPanel!.Find("Title/Text")!.GetComponent<Text>()!.text);
            Assert.StartsWith(text, ResultPanel.Find("Reason")!.GetComponent<Text>()!.text);
            Game.Run(1.5f);
            var match = GameMgr.ins;
            // The first result is left with "Again", which starts another run, and the last one
            // with "Home", which opens the editor.
            ResultPanel.Find(seconds == 5 ? "Buttons/Again" : "Buttons/Home")!.GetComponent<Button>()!.onClick!.Invoke();
            // Compares references, so the wait ends with a new match as well as with none, as
            // after "Home".
            RunUntil(() => !ReferenceEquals(GameMgr.ins, match));
            // As after a visit to another scene: only the map is kept.
            MatchSetup.ForScenesWithoutRoom = MatchSetup.None with { MapJson = MatchSetup.ForScenesWithoutRoom.MapJson };
        }
        // The editor is open again.
        RunUntil(() => MapObjectRoot.ins is not null);
        Assert.Empty(Errors);
    }

    [Fact]
    public void TestPlayDoesNotReuseBotsOfLastMatch()
    {
        MatchSetup.Next = new(Level: 1, Bots: 1);
        Game.Load("GameLobby");
        // Gives seat 2 another bot configuration, as a match with a room would leave it behind.
        StaticData.SetAIData(2, 1001, 0, "", "", 0, 0, 0, "", 0, false, "", aiIndex: 3);
        Assert.Equal(3, StaticData.GetAIConfigIndex(2));
        MapObjectRoot.record_json = Islands;
        Game.Load("MapEditorPreview");
        // The test play has replaced the 3 by its own 1.
        Assert.Equal(1, StaticData.GetAIConfigIndex(2));
    }

    [Fact]
    public void MapPlayedAloneHasBotAndShowsWinner()
    {
        Play(Islands);
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        var (match, rival) = (GameMgr.ins!, GameMgr.ins!.characterAllList[1]);
        // The two must not start inside each other.
        Assert.True((rival.hipRig.position - Self.hipRig.position).magnitude > 1);
        Game.Run(1);
        Assert.NotEqual(Self.info.myColor, rival.info.myColor);
        // With two fighters, the player's death makes the bot the winner at once.
        Self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Assert.Contains(rival.info.base_info_name, match.kingShowText!.text);
        // Any text contains the empty one, so the check above proves something only if the bot has
        // a name.
        Assert.NotEqual("", rival.info.base_info_name);
        Assert.Empty(Errors);
    }

    /// <summary>The map's builder has drawn ground over the start.</summary>
    [Fact]
    public void RespawnIsAboveGroundThatCoversStart()
    {
        var map = Serializable.Map.FromJson(Race)!;
        // Lowers the start points by 2.5 units, so that they lie below the ground.
        map.spawn.points.ForEach(static start => start.y -= 2.5f);
        Play(map.ToJson());
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        Game.Run(1);
        // The height at which the player stands after the normal start is the measure for the
        // respawn.
        var height = Self.hipRig.position.y;
        Self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        RunUntil(() => !Self.info.isNotAlive, 2);
        Game.Run(1);
        Assert.Equal(height, Self.hipRig.position.y, 0.3f);
    }

    [Fact]
    public void RaceRespawnIsProtected()
    {
        Play(Race);
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        Game.Run(1);
        // One second after the start the runner is still protected, so 60 points of damage change
        // nothing.
        Self.health.TakeDamage(null, 60);
        Assert.Equal(100, Self.health.hp);
        var start = GameMgr.ins!.topSceneLevelInfo!.FindStartPoint(1)!.Value;
        // Moves the runner away from the start, so that the return to it can be noticed.
        Self.MoveHipTo(start + new Vector3(0, 5, 5));
        // The protection doesn't hold against deadly damage; a fall, for example, must still end
        // in a respawn.
        Self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Assert.True(Self.info.isNotAlive);
        RunUntil(() => !Self.info.isNotAlive, 2);
        Assert.InRange((Self.hipRig.position - start).magnitude, 0, 0.5f);
        Game.Run(1);
        Self.health.TakeDamage(null, 60);
        Assert.Equal(100, Self.health.hp);
        // Six seconds after the respawn the protection is over, and 100 - 60 leaves 40.
        Game.Run(5);
        Self.health.TakeDamage(null, 60);
        Assert.Equal(40, Self.health.hp);
        Assert.Empty(Errors);
    }

    [Fact]
    public void RaceContinuesAfterMapReload()
    {
        Play(Race);
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        var (fighter, before) = (Self, GameMgr.ins!.topSceneLevelInfo);
        // Scripts may call it twice.
        GameOfflineMode.ins!.GameOfflineModeReloadMapAndRevivePlayer();
        // The second call comes while the first reload may still be running. It must not leave two
        // levels behind, which is checked below.
        GameOfflineMode.ins.GameOfflineModeReloadMapAndRevivePlayer();
        // Waits for another level than before, and for its map to be read.
        RunUntil(() => GameMgr.ins.topSceneLevelInfo is { CurrentSerializeMap: not null } level && level != before);
        Game.Run(1);
        Assert.Single(Object.FindObjectsOfType<SceneLevelInfo>());
        Assert.Same(fighter, Self);

        // Moves the runner away first, so that the new game has to bring it back to the start of
        // the new level.
        Self.MoveHipTo(new Vector3(0, 9, 9));
        GameMgr.ins.ParkourAllPlayerNewGame();
        Assert.Equal(0, Vector3.Distance(GameMgr.ins.topSceneLevelInfo!.FindStartPoint(1)!.Value, Self.hipRig.position), 0.01f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void RaceCanBeRepeatedOnReloadedMap()
    {
        Play(Race);
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        for (var race = 0; race < 2; race++)
        {
            // The runner stays where it is while the clock runs, and so can't reach the goal by
            // itself.
            Self.SetFrozen(true);
            Game.Run(15.5f);
            ParkourGameMgr.ins!.OnTriggerEnterFinalPoint(Self.GetComponentInChildren<Collider>()!);
            Assert.True(ParkourGameMgr.ins.self_reach_final && Self.IsCelebrating);
            // The second race must count from zero again; a clock that ran on would show about 31
            // seconds.
            Assert.InRange(ParkourGameMgr.ins.RoundSeconds, 15, 17);
            var before = GameMgr.ins!.topSceneLevelInfo;
            GameOfflineMode.ins!.GameOfflineModeReloadMapAndRevivePlayer();
            RunUntil(() => GameMgr.ins.topSceneLevelInfo is { CurrentSerializeMap: not null } level && level != before);
            Game.Run(0.1f);
            // The celebration of the last race must not go on in the reloaded one.
            Assert.Null(VictoryCelebration.ins);
        }
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("")]
    [InlineData("{ this is no map")]
    public void InvalidMapReturnsToHub(string json)
    {
        // Neither an empty text nor a malformed one gives a map, so there is no match to wait for.
        Play(json);
        RunUntil(() => SceneManager.activeScene.name == "GameLogin");
    }

    [Fact]
    public void StoryTimeLimitKillsOnceAndScriptsRevive()
    {
        // The mode and the time limit are static and have to be set before the scene loads.
        LuaCodeBridge.SetBattleMode(1);
        ParkourGameMgr.OfflineModeEndTime = 12;
        Play(Race);
        RunUntil(() => ParkourGameMgr.ins is { EnableTimeCount: true });
        RunUntil(() => Self.info.isNotAlive, 13);
        // The clock stops at the limit instead of running on after the death.
        Assert.InRange(ParkourGameMgr.ins!.OfflineTime, 12, 12.1f);
        Assert.Equal(ParkourGameMgr.ins.RoundSeconds, ParkourGameMgr.ins.OfflineTime, 0.1f);
        Game.Run(3);
        // No automatic respawn comes; the runner stays dead until the scripts revive it.
        Assert.True(Self.info.isNotAlive);

        // Sets the clock back to 0, as it reads about 2 after the 2 seconds below.
        ParkourGameMgr.ins.BackToLastOfflineTime();
        ParkourGameMgr.ins.RevivePlayerForce();
        Game.Run(2);
        Assert.False(Self.info.isNotAlive);
        Assert.InRange(ParkourGameMgr.ins.OfflineTime, 1.9f, 2.1f);

        // The story mode ends with its scene, even if the scripts don't reset it.
        MatchSetup.Next = new(Level: 20) { Mode = GameModes.Race };
        Game.Load("GameLobby");
        Assert.False(ParkourGameMgr.IsStoryMode);
        Game.Load("GameLogin");
        // The limit of 12 must be gone as well, or it would apply to the next story race.
        Assert.Equal((false, 120), (ParkourGameMgr.IsStoryMode, ParkourGameMgr.OfflineModeEndTime));
    }

    /// <summary>
    /// Returns without waiting for the match, because an invalid map doesn't start one.
    /// </summary>
    private void Play(string json)
    {
        GameOfflineMode.map_preview_uuid = "1";
        GameOfflineMode.LoadMapJson = json;
        Game.Load("GameOfflineMode");
    }
}
