/*
 * Plays free-for-all matches in the simulated game and checks how levels, scores, crowns, bots and
 * pauses behave. Most tests put their settings into MatchSetup.Next, load the lobby scene and step
 * frames until GameMgr reports the start, which StartMatch bundles. They then act on the live
 * fighters, often through LetWin, and step further frames so that the match can react before
 * anything is asserted. The tests for bot difficulty and bot colors need no match: they call
 * BotDifficulty and SoloRoom directly and depend on static state such as MatchSetup.Running and
 * StaticData.colorId.
 */
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Modes;
using Client.Multiplayer;
using Client.Player;
using Client.Ui;
using Client.Weapons;
using Server;

namespace Client.Tests.Modes;

public sealed class SoloMatchTests : GameTest
{
    /// <summary>
    /// Kind numbers aren't in order of strength: BotDifficultyFollowsResults ranks them 2, 1, 3.
    /// </summary>
    private const int Beginner = 2;

    /// <summary>
    /// The bots sit in seats 2 to 4, which leaves seat 1 to the player.
    /// </summary>
    private static readonly ReservedRoom s_threeBots = new("", "", default, [new(2, 1, 0, IsBot: true), new(3, 2, 0, IsBot: true), new(4, 3, 0, IsBot: true)]);

    private static GameMgr Match => GameMgr.ins!;

    [Fact]
    public void LastOneStandingWinsLevel()
    {
        // There are four seats.
        StartMatch(new(Level: 0, Bots: 7));
        var first = Match.CurrentLevelIndex;
        Assert.Equal(4, Match.characterWhoIsNotDeath.Count);
        Assert.All(Match.characterAllList, fighter => Assert.False(fighter.hipRig.isKinematic));
        Game.Run(1);

        var king = Match.characterAllList[2];
        LetWin(king);

        Game.RunFrames(3);
        Assert.False(Match.GameHasStartForMap);
        // Three victims give one point each, and winning the level gives three more.
        Assert.Equal(3 + 3, king.info.score);
        RunUntil(() => Match.GameHasStartForMap);
        Assert.NotEqual(first, Match.CurrentLevelIndex);
        // The next match doesn't begin with these levels.
        Assert.Equal([first, Match.CurrentLevelIndex], RecentLevels.All[^2..]);
        Assert.Equal(1, king.info.king_ids_num);
        Assert.Equal(4, Match.characterWhoIsNotDeath.Count);
        Assert.Equal(1, Time.timeScale);
    }

    [Fact]
    public void ConnectionLossIsShownOnce()
    {
        StartMatch(new(Level: 2, Bots: 1));
        Client.Net.BattleServer.TryDisconnected(ignore_any_error: false);
        Assert.IsType<OfflineConnection>(IBattleConnection.Live);
        // Waits for exactly one dialog, so two that open in the same frame don't satisfy it.
        RunUntil(static () => UIMgr.ins!.activePanelLst.Count(static panel => panel.name == "UIPanelDialog") == 1);
        UIMgr.ins!.activePanelLst.Find(static panel => panel.name == "UIPanelDialog")!.transform.Find("Window/Buttons/Yes")!.GetComponent<EngineApi.UI.Button>()!.onClick!.Invoke();
        RunUntil(static () => SceneGameLogin.isInGameLogin);
        Assert.Empty(Errors);
    }

    [Fact]
    public void ResultsAreShownAfterLastLevel()
    {
        // With a single round, the first level is also the last, so the results follow its
        // victory.
        StartMatch(new(Level: 2, Bots: 1, Rounds: 1));
        Game.Run(1);
        LetWin(PlayerRootScript.self!);
        RunUntil(() => UIMgr.ins!.activePanelLst.Exists(static panel => panel.name == "UIPanelMatchOver"));
        // The only bot gives one kill point and the crown gives three, which makes 4.
        Assert.True(Match.Standings[0] is { isSelf: true, score: 1 + 3, crownPoints: 3, killPoints: 1, otherPoints: 0 });

        // A late press of the jump key doesn't choose a button.
        Game.input.Press(KeyCode.Space);
        Game.RunFrames(2);
        Game.input.Release(KeyCode.Space);
        Game.Run(1.2f);
        // The flag is still set after the wait, so the results are still open and Space has
        // started nothing.
        Assert.True(Match.has_run_game_round_over);

        Game.input.Press(KeyCode.Return);
        Game.RunFrames(2);
        Game.input.Release(KeyCode.Return);
        // Return does choose a button. Both conditions are needed, because the new match must have
        // begun and the old result must be cleared.
        RunUntil(() => Match is { GameHasStartForMap: true, has_run_game_round_over: false });
        Assert.Empty(Errors);
    }

    [Fact]
    public void BotDifficultyFollowsResults()
    {
        Assert.All(BotDifficulty.GetBotKinds(isPlayerFighting: true), static kind => Assert.Equal(Beginner, kind));
        for (var i = 0; i < 10; i++)
        {
            BotDifficulty.RecordResult(hasWon: true);
            var bots = SoloRoom.DescribeBots(s_threeBots, 0, isPlayerFighting: true);
            // Turns kinds into ranks from 0 to 2, in the order of seats 2 to 4, so that strengths
            // can be compared as numbers.
            int[] strengths = [.. Enumerable.Range(2, 3).Select(seat => Array.IndexOf([Beginner, 1, 3], bots[seat].aiIndex))];
            // The first one is the player's teammate.
            Assert.Equal(strengths.Order().ElementAt(1), strengths[0]);
        }
        Assert.DoesNotContain(Beginner, BotDifficulty.GetBotKinds(isPlayerFighting: true));
        // Lost races don't lower the difficulty of fights.
        MatchSetup.Running = new() { Mode = GameModes.Race };
        for (var i = 0; i < 10; i++)
        {
            BotDifficulty.RecordResult(hasWon: false);
        }
        Assert.All(BotDifficulty.GetBotKinds(isPlayerFighting: true), static kind => Assert.Equal(Beginner, kind));
        // Without a running race, the results of fights count again, and the ten wins from above
        // must still be in effect.
        MatchSetup.Running = null;
        Assert.DoesNotContain(Beginner, BotDifficulty.GetBotKinds(isPlayerFighting: true));
        for (var i = 0; i < 10; i++)
        {
            BotDifficulty.RecordResult(hasWon: false);
        }
        Assert.Equal(Beginner, BotDifficulty.GetBotKinds(isPlayerFighting: true)[0]);
    }

    [Fact]
    public void BotColorsDifferClearly()
    {
        // In the last case the player hasn't chosen a color.
        for (var own = WCommonDefine.COLOR_MAX; own >= 0; own--)
        {
            StaticData.colorId = (byte)own;
            var bots = SoloRoom.DescribeBots(s_threeBots, Beginner, isPlayerFighting: true).Values;
            // Color ids start at 1 but the array starts at 0, hence id - 1. An own color of 0 is
            // compared as color 1. The player's color comes first, followed by the three bots'
            // colors.
            Color[] worn = [.. bots.Select(static bot => (int)bot.base_info_color_id).Prepend(Math.Max(1, own)).Select(static id => WCommonDefine.RoleColors[id - 1])];
            // Yellow and green, or red and orange, are closer than this.
            Assert.All(worn, color => Assert.Single(worn, other => Vector4.Distance(color, other) < 0.48f));
        }
    }

    [Fact]
    public void PlayersWithSameFavoriteColorDifferClearly()
    {
        StartMatch(new(Level: 1, Bots: 3));
        Match.characterAllList.ForEach(static fighter => fighter.info.color_id = 4);
        // The favorites all stay 4. Only the color that is shown, myColor, has to differ after
        // this call.
        Match.Players.AssignColors();
        Color[] worn = [.. Match.characterAllList.Select(static fighter => fighter.info.myColor)];
        Assert.All(worn, color => Assert.Single(worn, other => Vector4.Distance(color, other) < 0.48f));
        // Version 1.143, which may be in the same match, shows the second player in the next color, too.
        Assert.Equal(WCommonDefine.RoleColors[4], Match.characterAllList.OrderBy(static fighter => fighter.info.id_in_room).ElementAt(1).info.myColor);
    }

    [Fact]
    public void BotsEndLevelAfterPlayerDies()
    {
        StartMatch(new(Level: 1, Bots: 3));
        Game.Run(1);
        // Without an attacker, no bot gets a point for this death. The three bots left must then
        // decide the level among themselves.
        PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        RunUntil(() => !Match.GameHasStartForMap, 80);
    }

    [Fact]
    public void LevelRequestedDuringLoadingIsPlayedNext()
    {
        StartMatch(new(Level: 1));
        Match.ChangeSceneLevel(new LoadMapInfo(2));
        // This second request arrives before any frame has run since the first one, so level 2
        // can't have finished loading.
        Match.ChangeSceneLevel(new LoadMapInfo(3));
        RunUntil(() => Match.CurrentLevelIndex == 3);
        Game.Run(2);
        // A second active level would mean that an earlier one was left in the scene.
        Assert.Single(Object.FindObjectsOfType<Client.MapObjects.SceneLevelInfo>(), static level => level.isActiveAndEnabled);
    }

    [Fact]
    public void DeathAfterVictoryKeepsCrown()
    {
        StartMatch(new(Level: 0, Bots: 1));
        var king = Match.characterAllList[1];
        // Two rounds are needed, because the second crown has to build on one that was won before
        // dying.
        for (var i = 0; i < 2; i++)
        {
            Game.Run(1);
            LetWin(king);
            Game.RunFrames(5);
            // The king dies a few frames after winning, when the crown has been earned but the
            // next level hasn't begun.
            king.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
            Assert.True(king.info.isNotAlive);
            RunUntil(() => Match.GameHasStartForMap);
        }
        Assert.Equal((2, KingType.Gold2), (king.info.king_ids_num, king.info.king_type));
        // The crown on the head has to match the stored type. The search includes inactive
        // objects.
        Assert.Equal(KingType.Gold2, king.GetComponentInChildren<KingHead>(true)!.kingType);
    }

    [Fact]
    public void SoloMatchPausesWhileWindowIsHidden()
    {
        // The pause is set before loading, so the match must hold back its start from the
        // beginning.
        Application.SetPaused(true);
        MatchSetup.Next = new(Level: 1);
        Game.Load("GameLobby");
        Game.Run(20);
        Assert.False(Match.GameHasStartForMap);

        Application.SetPaused(false);
        RunUntil(() => Match.GameHasStartForMap);
        // Others keep playing in an online match, so hiding the window mustn't stop time there.
        // Once the connection is an offline one again, it must.
        Connect(isHost: false);
        Application.SetPaused(true);
        Game.Run(1);
        Assert.Equal(1, Time.timeScale);
        IBattleConnection.Live = new OfflineConnection();
        Game.Run(1);
        Assert.Equal(0, Time.timeScale);
        // Protects the fighter for five seconds, not counting pauses.
        Match.ParkourCanDamageFalse(Match.characterAllList[0]);
        // Six seconds would outlast the protection if its time went on during the pause.
        Game.Run(6);
        Assert.False(Match.characterAllList[0].info.CanTakeDamage);
    }

    /// <summary>Players who are out shouldn't have to watch the bots for long, so a black hole also appears soon.</summary>
    [Fact]
    public void HitsHurtMoreOnceOnlyBotsAreLeft()
    {
        StartMatch(new(Level: 1, Bots: 2));
        Game.Run(1);
        // Frozen fighters can't hurt each other, so the health measured below changes only through
        // the test's own hits.
        Match.characterAllList.ForEach(static fighter => fighter.SetFrozen(true));
        var bot = Match.characterAllList[1];
        Assert.Equal(10, GetDamage(10));
        PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        // The same hit of 10 now costs three times as much health.
        Assert.Equal(30, GetDamage(10));
        RunUntil(static () => DarkCricleObject.ins is not null, 7);

        // Measures the health that is really lost, since the match may scale the hit.
        float GetDamage(int hit)
        {
            var before = bot.health.hp;
            bot.health.TakeDamage(null, hit);
            return before - bot.health.hp;
        }
    }

    [Fact]
    public void LeavingPlayerCausesNoErrors()
    {
        StartMatch(new(Level: 1));
        var leaver = Match.characterAllList[3];
        Match.RemoveCharacter(leaver);
        Object.Destroy(leaver.gameObject);
        // Gives everything that might still refer to the destroyed fighter time to run into an
        // error.
        Game.Run(3);
        Assert.Empty(Errors);
    }

    /// <summary>Fighters can't avoid a beam on the flight to their start points.</summary>
    [Fact]
    public void BeamsDontHurtDuringStartFlight()
    {
        MatchSetup.Next = new(Level: 2);
        Game.Load("GameLobby");
        // Stops when the level exists but the fight hasn't begun, so that the beamer is there
        // during the flight.
        RunUntil(static () => Match is { topSceneLevelInfo: not null });
        var beamer = Template.Load("Map/Templates/MapObject/common/beamer.template").Instantiate(Match.topSceneLevelInfo!.transform);
        beamer.transform.localPosition = new Vector3(0, 12, 0);
        while (!Match.GameHasStartForMap)
        {
            Game.RunFrames();
            Assert.DoesNotContain(Match.characterAllList, static fighter => fighter.info.isNotAlive);
        }
        // Shows that the beam did extend. Otherwise the loop above would pass without any danger
        // to the fighters.
        Assert.True(beamer.GetComponentInChildren<MapRayLine>()!.transform.localScale.y > 2);
    }

    /// <summary>
    /// The settings have to be stored before the scene is loaded, because the match starts from
    /// them.
    /// </summary>
    private void StartMatch(MatchSetup settings)
    {
        MatchSetup.Next = settings;
        Game.Load("GameLobby");
        RunUntil(() => Match.GameHasStartForMap);
    }

    /// <summary>
    /// Lets the king kill all others in one go, with no frames in between. The caller has to run
    /// some before it checks the outcome. The victims are copied first, so that the loop doesn't
    /// depend on the list staying unchanged while they die.
    /// </summary>
    private static void LetWin(PlayerRootScript king)
    {
        foreach (var victim in Match.characterAllList.Where(fighter => fighter != king).ToArray())
        {
            victim.health.TakeDamage(king, PlayerHealth.MinDeadlyDamage);
        }
    }
}
