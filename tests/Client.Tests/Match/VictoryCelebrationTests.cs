/*
 * Plays whole matches in the engine and checks how a level or match winner is celebrated, and what
 * the celebration does to banners, notices, black holes, snapshots and the next level. StartMatch
 * loads a match and waits until fighters can be hurt; a test then causes deaths or a win, lets
 * game time pass, and reads the result from the scene and from singletons such as GameMgr.ins and
 * CloseUp.ins. Network cases call Connect first, then look at the messages in connection.Sent or
 * feed messages to MultiPlayerMgr. AssertCelebrated holds the checks that the winner tests share.
 */
using Client.Cameras;
using Client.Data;
using Client.Hud;
using Client.MapObjects;
using Client.Match;
using Client.Modes;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Client.Weapons;
using Server;
using Wire.Battle;

namespace Client.Tests.Match;

public sealed class VictoryCelebrationTests : GameTest
{
    /// <summary>
    /// Reads GameMgr.ins anew at each use, so it can be used only once StartMatch has loaded the
    /// match.
    /// </summary>
    private static GameMgr Match => GameMgr.ins!;

    /// <summary>The players whose badge shows a crown.</summary>
    private static IEnumerable<PlayerRootScript?> PlayersWithCrownBadge =>
        Object.FindObjectsOfType<ScoreBadge>().Where(static badge => badge.crown.enabled).Select(static badge => badge.Fighter);

    /// <summary>For any position of the winner: near an edge, high in the air, deep in the abyss.</summary>
    [Theory]
    [InlineData(16.5f, 3)]
    [InlineData(0, 9)]
    [InlineData(-17, -9)]
    public void LevelWinnerIsShownInCloseUpWithCrown(float z, float y)
    {
        // The parameters come as z, then y: the first case puts the winner at (0, 3, 16.5).
        StartMatch(new(Level: 1));
        var king = Match.Players.GetBySeat(2)!;
        king.MoveHipTo(new Vector3(0, y, z));
        // The copy keeps the loop independent of changes that deaths may make to the list of
        // fighters.
        foreach (var victim in Match.characterAllList.Where(fighter => fighter != king).ToArray())
        {
            victim.health.TakeDamage(king, PlayerHealth.MinDeadlyDamage);
        }
        Game.Run(1);
        AssertCelebrated(king);
        // Compares the whole sequence, so a second crown on another badge fails as well as a
        // missing one.
        Assert.Equal([king], PlayersWithCrownBadge);

        // Speech bubbles must not cover the crown.
        king.GetComponentInChildren<HeadWord>(true)!.ShowWords("1000001");
        // The argument true includes inactive objects in the search. Without it, the hidden bubble
        // that this line expects could not be found.
        Assert.False(king.GetComponentInChildren<HeadWord>(true)!.gameObject.activeInHierarchy);

        // From here on, only the crown on the badge may be left of the celebration: the close-up,
        // the winner's pose and the reduced camera area must all be gone once the next level runs.
        RunUntil(static () => Match.GameHasStartForMap);
        Game.RunFrames(2);
        Assert.Null(VictoryCelebration.ins);
        Assert.False(king.IsCelebrating);
        Assert.Equal([king], PlayersWithCrownBadge);
        Assert.Equal(new Rect(0, 0, 1, 1), Camera.main!.visiblePart);
        Assert.Empty(Errors);
    }

    /// <summary>During the celebration, speech bubbles would be in the way.</summary>
    [Fact]
    public void BotsEmoteWhenNextLevelStarts()
    {
        StartMatch(new(Level: 1));
        var king = Match.Players.GetBySeat(2)!;
        // Without an attacker nobody is credited with the deaths, so seat 2 wins merely by being
        // the last one alive.
        Match.characterAllList.FindAll(fighter => fighter != king).ForEach(static fighter => fighter.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage));
        // The flag must be seen to fall before it rises. With the second wait alone, the level
        // that is just ending could be taken for the next one.
        RunUntil(static () => !Match.GameHasStartForMap);
        RunUntil(static () => Match.GameHasStartForMap);
        RunUntil(static () => Object.FindObjectOfType<HeadWord>() != null || Object.FindObjectOfType<EmojiPlayController>() != null, 2);
    }

    /// <summary>The winner's announcement hides kill notices until they are outdated. Notices about players who leave or join are shown afterwards.</summary>
    [Fact]
    public void LastKillNoticeIsNotShownAfterCelebration()
    {
        StartMatch(new(Level: 1));
        // Max leaves before the deaths, so this notice is older than the kill notices and still
        // has to outlive them.
        Base.Events.ins.FireLua("uib", "PlayerLeaveRoom", "Max");
        Match.characterAllList.Skip(1).ToList().ForEach(static fighter => fighter.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage));
        var notes = GameObject.Find("UIPanelBattle/Notices")!.transform;
        // Makes sure that there are notices to hide; otherwise the checks below would prove less.
        Assert.NotEqual(0, notes.childCount);
        RunUntil(static () => Match.Banner.HasTextOverNotices);
        Game.Run(0.5f);
        // Zoe joins while the banner covers the notices, so her notice has to wait until the
        // banner is gone.
        Base.Events.ins.FireLua("uib", "PlayerEnterRoom", "Zoe");
        RunUntil(static () => !Match.Banner.HasTextOverNotices);
        // The exact list shows three things: the kill notices are gone, both others are kept, and
        // they stand in the order of their events.
        Assert.Equal(["Max has left", "Zoe has joined"], notes.GetComponentsInChildren<EngineApi.UI.Text>().Select(static note => note.text));
        // Two seconds later both notices must still be there and fully opaque, so the time behind
        // the banner has not used up their time on screen.
        Game.Run(2);
        Assert.Equal((2, 1), (notes.childCount, notes.GetComponent<CanvasGroup>()!.alpha));
    }

    [Fact]
    public void WinnersNameStaysUntilCloseUpEnds()
    {
        StartMatch(new(Level: 1));
        Match.Banner.Show("Blue wins");
        // The close-up lasts 4 seconds. The checks come at 3.8 seconds, when the name must still
        // be there, and at 3.8 + 0.4 = 4.2 seconds, when it must be gone.
        CloseUp.ins!.Show(default, 4);
        Game.Run(3.8f);
        Assert.True(Match.Banner.HasTextOverNotices);
        Game.Run(0.4f);
        Assert.False(Match.Banner.HasTextOverNotices);
    }

    /// <summary>The panel that introduces the players also shows those who join. A notice behind it would only flash up when the panel closes.</summary>
    [Fact]
    public void JoinDuringIntroductionIsNotAnnounced()
    {
        StartMatch(new(Level: 1));
        // The panel must be open before Zoe joins, since an open panel is what suppresses the
        // notice.
        Base.Events.ins.FireLua("UI", "Show", MatchSetup.CurrentMode.IntroPanel, 3);
        Base.Events.ins.FireLua("uib", "PlayerEnterRoom", "Zoe");
        Assert.Equal(0, GameObject.Find("UIPanelBattle/Notices")!.transform.childCount);
    }

    /// <summary>Guests may get the last death and the next level at the same time.</summary>
    [Fact]
    public void WinnerIsCelebratedDespiteEarlyNextLevel()
    {
        StartMatch(new(Level: 1));
        var winner = Match.characterAllList[0];
        Match.characterAllList.FindAll(fighter => fighter != winner).ForEach(static fighter => fighter.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage));
        // No frame runs between the last death and this call, so the level change arrives before
        // the celebration has had any game time.
        Match.ChangeSceneLevel(new LoadMapInfo(2, number: 2));
        Assert.True(winner.IsCelebrating);
    }

    /// <summary>While a host's connection is interrupted, the other clients continue with another host.</summary>
    [Fact]
    public void WinSeenOnlyByIsolatedHostIsRevoked()
    {
        StartMatch(new(Level: 1));
        var winner = PlayerRootScript.self!;
        var connection = Connect(isHost: true);
        // The snapshot is taken while all are alive. It is the state that the reconnected client
        // has to return to, so it must precede the deaths.
        MatchSnapshot.Send(Match);
        Match.characterAllList.FindAll(fighter => fighter != winner).ForEach(static fighter => fighter.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage));
        // Adds a second thing that only the isolated host has seen, to be removed along with the
        // win.
        Match.BlackHoles.SpawnWithinSeconds(0);
        Game.Run(1);
        Assert.Equal((true, true), (winner.IsCelebrating, DarkCricleObject.ins is not null));

        ReconnectAsFormerHost(connection);
        // The former winner must also be able to move again: a kinematic hip would mean that he is
        // still held in place.
        Assert.Equal((false, true, false), (winner.IsCelebrating, Match.IsUndecided, winner.hipRig.isKinematic));
        Game.RunFrames();
        Assert.Null(DarkCricleObject.ins);
    }

    [Fact]
    public void BlackHoleInWideLevelAppearsNearFighters()
    {
        StartMatch(new(Level: 9));
        foreach (var position in (ReadOnlySpan<float>)[75, -900])
        {
            foreach (var fighter in Match.characterAllList)
            {
                // Freezing keeps the fighters at the chosen position while the black hole picks
                // its place.
                fighter.SetFrozen(true);
                fighter.MoveHipTo(new Vector3(0, 0, position));
            }
            Match.BlackHoles.SpawnWithinSeconds(0);
            // Before the black hole can kill a fighter.
            Game.Run(0.1f);
            // On the second pass the range is -915 to -885, so the black hole from the first pass,
            // at 60 to 90, can't satisfy it.
            Assert.InRange(DarkCricleObject.ins!.Center.z, position - 15, position + 15);
        }
    }

    [Fact]
    public void WideLevelShowsBlackHoleWarning()
    {
        StartMatch(new(Level: 9));
        Match.BlackHoles.SpawnWithinSeconds(6);
        Game.Run(0.5f);
        var sign = Camera.main!.GetComponentInChildren<Animator>()!.transform.Find("Sign")!;
        // Viewport coordinates run from 0 to 1 across the screen. A positive z is needed too,
        // because a point behind the camera can also have x and y in that range.
        Assert.True(Camera.main.WorldToViewportPoint(sign.position) is { x: > 0 and < 1, y: > 0 and < 1, z: > 0 });
    }

    [Fact]
    public void BlackHoleWarningDoesNotCoverWinnersName()
    {
        // With a single bot there are two fighters, so the player's death alone decides the level.
        StartMatch(new(Level: 1, Bots: 1));
        PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        // Looks after each frame instead of once at the end, so a warning that only flashes up is
        // also caught.
        for (var i = 0; i < 20; i++)
        {
            Game.RunFrames();
            Assert.Null(FindWarning());
        }
        RunUntil(static () => Match.GameHasStartForMap);
        Match.BlackHoles.SpawnWithinSeconds(6);
        Game.RunFrames(2);
        // Shows that FindWarning does find a visible warning. Without this, the checks for null
        // would also pass if the name it looks for were wrong.
        Assert.NotNull(FindWarning());
        // Declares the winner directly, with nobody dying, while the warning is on screen.
        Match.KingOfNormalBattle(PlayerRootScript.self);
        Game.RunFrames(2);
        Assert.Null(FindWarning());
    }

    [Fact]
    public void CelebrationHidesBlackHoleWarning()
    {
        StartMatch(new(Level: 1, Bots: 1));
        // The reverse order of the test above: the win comes first, and the warning must not
        // appear at all.
        Match.KingOfNormalBattle(PlayerRootScript.self);
        Match.BlackHoles.SpawnWithinSeconds(6);
        Game.RunFrames(2);
        Assert.Null(FindWarning());
    }

    /// <summary>
    /// Compares only the start of the name, so whatever the engine appends to the name of an
    /// instance doesn't matter.
    /// </summary>
    private static Animator? FindWarning() =>
        Object.FindObjectsOfType<Animator>().FirstOrDefault(static animator => animator.name.StartsWith("Effects_Blackhole_warning", StringComparison.Ordinal));

    /// <summary>A snapshot can end the celebration of the last level's winner, which would also let all fighters move.</summary>
    [Fact]
    public void SnapshotKeepsFightersFrozenWhileLevelLoads()
    {
        StartMatch(new(Level: 1));
        var connection = Connect(isHost: true);
        // Sent as host and applied further down as guest: the client plays both sides, and
        // connection.Sent keeps the message in between. The snapshot describes level 1 before the
        // win.
        MatchSnapshot.Send(Match);
        connection.IsHost = false;
        Match.KingOfNormalBattle(PlayerRootScript.self);
        Match.Levels.Load(new LoadMapInfo(2, number: 2));
        RunUntil(static () => Match.Levels.Stage == LevelStage.Ready);
        Match.Levels.CatchUpWithOthers();
        MatchSnapshot.Apply(Match, connection.Sent.OfType<HostSnapshot>().First());
        // The old snapshot undoes the win, but the fighters must stay kinematic as long as the
        // stage is Loading.
        Assert.Equal((LevelStage.Loading, true), (Match.Levels.Stage, PlayerRootScript.self!.hipRig.isKinematic));
    }

    [Fact]
    public void ReloadedLevelKeepsItsSnakes()
    {
        StartMatch(new(Level: 1));
        var connection = Connect(isHost: true);
        // The snake must exist before the snapshot is sent, as the reloaded level can only get it
        // back from there.
        Snakes.Spawn(SnakeSpawnType.Small, new Vector3(0, 3, 0), Vector3.forward);
        MatchSnapshot.Send(Match);
        connection.IsHost = false;
        Match.Levels.CatchUpWithOthers();
        MatchSnapshot.Apply(Match, connection.Sent.OfType<HostSnapshot>().First());
        Game.Run(2);
        // Fails if the snake is lost, and also if the reload leaves a second one.
        Assert.Single(Object.FindObjectsOfType<SnakeRobotController>());
    }

    /// <summary>Fighters may stand at the objects' original positions, and would be thrown out of the level.</summary>
    [Fact]
    public void ReloadedLevelObjectsAppearAtSyncedPositions()
    {
        StartMatch(new(Level: 3));
        var connection = Connect(isHost: true);
        MatchSnapshot.Send(Match);
        var id = MultiPlayerMgr.ins!.MapObjects.OfType<BombTicker>().First().id;
        var position = new Vector3(0, 9, 0);
        // Packed once and handled again before each frame below, so the position is already known
        // in whichever frame the reloaded bomb appears.
        var message = BattleMessage.Pack(new Poses([new((short)id, new(position), new(Vector3.up))])).Bytes.ToArray();
        ReconnectAsFormerHost(connection);
        Match.Levels.CatchUpWithOthers();
        var seen = 0;
        for (var i = 0; i < 90; i++)
        {
            MultiPlayerMgr.ins.Handle(MsgStream.Create(message, message.Length));
            Game.RunFrames();
            // Skips frames in which time stands still, the bomb doesn't exist, or its x is 1 or
            // more. In all others it must be within 0.5 of the synced position.
            if (Time.timeScale > 0 && MultiPlayerMgr.ins.GetSyncMapObject(id).Alive()?.transform.position is { x: < 1 } current)
            {
                seen++;
                Assert.InRange(Vector3.Distance(current, position), 0, 0.5f);
            }
        }
        // Without this count the test would pass even if the bomb never came back, because no
        // distance would have been checked.
        Assert.NotEqual(0, seen);
    }

    /// <summary>The server may have ignored the first request, for example after an interrupted connection.</summary>
    [Fact]
    public void NewHostRepeatsNextLevelRequest()
    {
        StartMatch(new(Level: 1));
        var connection = Connect(isHost: false);
        Match.characterAllList[1..].ForEach(static fighter => fighter.health.TakeDamageNet(0, newHealth: 0));
        Game.Run(0.5f);
        Assert.Single(connection.Sent.OfType<LoadLevelRequest>());
        var message = BattleMessage.Pack(new HostAssigned()).Bytes.ToArray();
        // No frame runs before the next check, so the second request has to be sent while this
        // message is being handled.
        MultiPlayerMgr.ins!.Handle(MsgStream.Create(message, message.Length));
        Assert.Equal(2, connection.Sent.OfType<LoadLevelRequest>().Count());
    }

    /// <param name="frames">The number of frames between the deaths: guests may receive them in different frames.</param>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 2)]
    public void SimultaneousDeathsHaveNoLevelWinner(bool isHost, int frames)
    {
        StartMatch(new(Level: 1));
        Connect(isHost);
        foreach (var fighter in Match.characterAllList)
        {
            fighter.health.TakeDamageNet(0, newHealth: 0);
            // As host, zero frames pass and all die at once. As guest, the last fighter outlives
            // the others by two frames and must still not count as the winner.
            Game.RunFrames(frames);
        }
        Game.Run(0.5f);
        // A missing request would give null instead of 0, so this also proves that the next level
        // was requested, with no king.
        Assert.Equal((0, null), (Match.Levels.PendingLevelRequest?.kingId, VictoryCelebration.ins));
    }

    [Fact]
    public void CloseUpHidesLevelChange()
    {
        StartMatch(new());
        var before = Match.topSceneLevelInfo;
        // Stands for objects that belong to the old level and must vanish with it.
        var leftover = new GameObject("Hole").AddComponent<DestroyWhenSceneChanged>();
        foreach (var victim in Match.characterAllList.Skip(1).ToArray())
        {
            victim.health.TakeDamage(Match.characterAllList[0], PlayerHealth.MinDeadlyDamage);
        }
        // The close-up starts after the last blow.
        Game.Run(0.4f);
        Assert.Equal(0, CloseUp.ins!.Progress);
        // HidesLevel has to rise and fall again. The change of level must be complete by the time
        // the view is free.
        RunUntil(static () => CloseUp.ins!.HidesLevel);
        RunUntil(static () => !CloseUp.ins!.HidesLevel);
        Assert.Null(Object.FindObjectsOfType<SceneLevelInfo>().FirstOrDefault(level => level == before));
        // The variable still holds a reference; only the engine's own == operator reports a
        // destroyed object as null.
        Assert.True(leftover == null);
        Assert.Equal(Vector3.zero, Match.topSceneLevelInfo!.transform.position);

        // The match ends while the fighters are flying to their start points.
        Game.Run(0.6f);
        Match.SyncGameRoundOver();
        Game.Run(1.5f);
        // Only the first fighter has dealt blows, so he is the one with a score.
        AssertCelebrated(Match.characterAllList.Find(static fighter => fighter.info.score > 0)!);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(BattleEntryMode.T1WildMelee, true)]
    [InlineData(BattleEntryMode.T1MeleePK, false)]
    public void WinnerByHeartsIsCelebratedEvenIfDeadOrFalling(BattleEntryMode mode, bool isDead)
    {
        StartMatch(new() { Mode = GameModes.Find(mode)! });
        var best = Match.Players.GetBySeat(2)!;
        if (isDead)
        {
            best.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        }
        else
        {
            // Gives the winner a protection and a raised guard, so that AssertCelebrated can tell
            // that the celebration removes both.
            SpawnProtection.Protect(best);
            best.playerDefence.DoBlockStart();
        }
        foreach (var other in Match.characterAllList.Where(fighter => fighter != best))
        {
            // Takes the others out, which leaves seat 2 with the most hearts even after one death.
            WildMeleeMgr.ins!.SyncBlackHoleKillSomeone(other.info.luuid);
        }
        if (!isDead)
        {
            best.MoveHipTo(best.info.ground.point + 8.5f * Vector3.down);
        }
        Assert.Equal(isDead, best.info.isNotAlive);
        Match.SyncGameRoundOver();
        Game.Run(1);
        // A winner who was dead must have been revived for the celebration.
        Assert.False(best.info.isNotAlive);
        AssertCelebrated(best);
        Assert.Contains(best.info.base_info_name, Match.kingShowText!.text);
        Assert.Empty(Errors);
    }

    /// <summary>On guests' clients, fighters who fall out of the level stay alive until the host reports their death.</summary>
    [Fact]
    public void WinnerBelowLevelIsMovedBackForCelebration()
    {
        StartMatch(new(Level: 1));
        Connect(isHost: false);
        var king = Match.Players.GetBySeat(2)!;
        king.MoveHipTo(new Vector3(0, -10, 17));
        // Waits until there is no floor close below the fighter, so he really is outside the level
        // when the others die.
        RunUntil(() => king.info.ground.point.y < -11);
        Assert.False(king.info.isNotAlive);
        Match.characterAllList.FindAll(fighter => fighter != king).ForEach(static fighter => fighter.health.TakeDamageNet(0, newHealth: 0));
        Game.Run(1.5f);
        AssertCelebrated(king);
    }

    /// <summary>
    /// Needs a close-up that is fully zoomed in and not over yet, so callers let 1 to 1.5 seconds
    /// pass first. The hips must be within 5% of the screen's centre horizontally, and in the lower
    /// half of the picture vertically.
    /// </summary>
    private static void AssertCelebrated(PlayerRootScript king)
    {
        Assert.True(king.IsCelebrating);
        Assert.Null(king.GetComponentInChildren<SpawnProtection>(true));
        Assert.False(king.playerDefence.isDefence);
        Assert.Equal(1, CloseUp.ins!.Progress);
        var seen = Camera.main!.WorldToViewportPoint(king.hipRig.position);
        Assert.InRange(seen.x, 0.45f, 0.55f);
        Assert.InRange(seen.y, 0.2f, 0.5f);
        Assert.Contains(king.GetComponentInChildren<KingHead>()!.transform.Cast<Transform>(), static crown => crown.gameObject.activeSelf);
    }

    private void StartMatch(MatchSetup setup)
    {
        // Must be set before the scene is loaded, because the match takes its setup from here. The
        // pattern in the wait below also covers the time when GameMgr.ins is still null.
        MatchSetup.Next = setup;
        Game.Load("GameLobby");
        RunUntil(static () => GameMgr.ins is { GameHasStartForMap: true });
        // In the first moments of a level nobody can be hurt.
        Game.Run(1);
    }
}
