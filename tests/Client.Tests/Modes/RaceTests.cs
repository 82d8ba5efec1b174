/*
 * Tests races: arrivals, places, points, rounds, respawns, time limits and the solo time trial.
 * StartRace sets the number of rounds and the level, loads "GameLobby" and waits for the start;
 * StartAsHost goes on until the finish is open and turns one bot into a remote runner. Arrivals
 * are produced by moving a runner to the goal, or directly through Finish. Two tests use
 * RaceStandings without any race, to check its sums for chosen times. The settings are static, so
 * Dispose sets them back after each test.
 */
using Client.Cameras;
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Modes;
using Client.Multiplayer;
using Client.Player;
using Client.Script;
using Client.Ui;
using Server;

namespace Client.Tests.Modes;

public sealed class RaceTests : GameTest
{
    private const int Meadow = 20;
    private const int Harbor = 23;

    /// <summary>
    /// This and the next two properties read the current instance at each use, since every loaded
    /// scene brings new ones.
    /// </summary>
    private static GameMgr Match => GameMgr.ins!;

    private static ParkourGameMgr Race => ParkourGameMgr.ins!;

    private static PlayerRootScript Self => PlayerRootScript.self!;

    /// <summary>
    /// Reports an arrival without moving the runner, so it also works for frozen ones and at an
    /// exact moment.
    /// </summary>
    private static void Finish(PlayerRootScript runner) => Race.OnTriggerEnterFinalPoint(runner.GetComponentInChildren<Collider>()!);

    /// <summary>
    /// The knee's height shows whether a fighter stands on the podium, lies on it or hangs above
    /// it.
    /// </summary>
    private static float GetKneeHeight(PlayerRootScript fighter) => fighter.GetComponentInChildren<TagPlayerLeftKnee>()!.transform.position.y;

    [Fact]
    public void FinishersWaitAtGoalUntilNextRound()
    {
        StartRace(rounds: 2);
        // The bots must not reach the goal before the player. The player has no such component,
        // hence the null check.
        Match.characterAllList.ForEach(static fighter => fighter.gameObject.GetComponent<Client.Ai.SimpleAI2>()?.SetAIState(false));
        // The finish opens about 15 seconds after the start, and arrivals before that don't count.
        Game.Run(15.5f);
        var finish = SyncMapObjectParkourFinalPoint.ins!;
        Self.MoveHipTo(finish.transform.position + Vector3.up);
        Game.Run(3);
        Assert.True(Race.self_reach_final);
        Assert.InRange(GetKneeHeight(Self) - finish.podium!.position.y, 0.1f, 0.8f);
        var second = Match.characterAllList.First(static fighter => fighter != Self);
        second.MoveHipTo(finish.transform.position + Vector3.up);
        Game.Run(3);
        // The second finisher has a place of its own, measured from the finish instead of the
        // podium.
        Assert.InRange(GetKneeHeight(second) - finish.transform.position.y, 2.4f, 3.2f);
        Assert.Equal(1, Race.RoundNum);
        // Another limb of the same runner changes nothing.
        Race.OnTriggerEnterFinalPoint(Self.GetComponentInChildren<Collider>()!);
        // Finishers can't be killed while they wait; the same damage kills the player in the next
        // round.
        Self.health.TakeDamage(null, 2000);
        Assert.False(Self.info.isNotAlive);
        Game.Run(5);
        // The next round has begun although two runners never arrived, and the winner has 5
        // points.
        Assert.Equal((2, 5), (Race.RoundNum, Race.Standings.Ranking()[0].totalScore));

        // The flag from the last round must be cleared as well, or the player would still count as
        // a finisher.
        RunUntil(() => Match.GameHasStartForMap && !Race.self_reach_final);
        Game.Run(1);
        Self.health.TakeDamage(null, 2000);
        Assert.True(Self.info.isNotAlive);
        RunUntil(() => !Self.info.isNotAlive, 8);
        Game.Run(15.5f);
        Self.MoveHipTo(SyncMapObjectParkourFinalPoint.ins!.transform.position + Vector3.up);
        // The other runners stay away, so the match has to end by itself some time after the
        // player's arrival.
        RunUntil(() => UIMgr.ins!.activePanelLst is [.., { name: "UIPanelParkourModeOverMain" }], 16);
        Assert.False(IBattleConnection.Live.IsNetwork);
        Assert.Empty(Errors);
    }

    [Fact]
    public void RoundWaitsForAllRunnersAfterFinisherLeft()
    {
        StartRace(rounds: 2);
        // A copy, so that the indices stay valid when a runner leaves the match.
        var runners = Match.characterAllList.ToArray();
        Array.ForEach(runners, static fighter => fighter.SetFrozen(true));
        Game.Run(15.5f);
        Finish(runners[1]);
        // Of four runners, one has finished and left. With the next two arrivals there are three
        // in all, as many as there are runners left. Comparing these numbers would end the round
        // although the player is still running.
        Match.Members.OnPlayerLeft(runners[1].info.id_in_room);
        Finish(runners[2]);
        Finish(runners[3]);
        Game.Run(1);
        Assert.Equal(1, Race.RoundNum);
        Finish(Self);
        Game.Run(1);
        Assert.Equal(2, Race.RoundNum);
    }

    /// <summary>The host sees the other runners with a delay.</summary>
    [Fact]
    public void FinishOrderUsesRunnersOwnTimes()
    {
        var other = StartAsHost();
        Finish(Self);
        // The player's arrival is reported one frame earlier, but the other runner really arrived
        // before, as its report was delayed on the way.
        Game.RunFrames(1);
        Finish(other);
        // Places aren't given at once, so that a delayed report can still come first.
        Game.Run(0.2f);
        Assert.Equal((1, 2), (other.info.num_final_point, Self.info.num_final_point));
    }

    [Fact]
    public void RecordedArrivalIsNeverOvertaken()
    {
        var other = StartAsHost();
        // The host has corrected the other runner's time by too little, so that it is recorded as later than the player's.
        Race.Standings.RecordArrival(other, Race.RoundSeconds + 0.1f);
        // The player's time is 0.1 seconds better, but the place that was already recorded for the
        // other runner stays.
        Finish(Self);
        Game.Run(0.2f);
        Assert.Equal(2, Self.info.num_final_point);
    }

    [Fact]
    public void HostCanFinishInLastMoment()
    {
        var other = StartAsHost();
        Finish(other);
        // The time left after the first arrival is 10 seconds, so this is just before the end.
        Game.Run(9.98f);
        Finish(Self);
        RunUntil(static () => Race.IsOver, 1);
        Assert.Equal(2, Self.info.num_final_point);
    }

    /// <summary>One race leads straight up. In the other one height doesn't count, and the runner has only fallen down from the start point.</summary>
    [Theory]
    [InlineData(30, 0, 15, 0.5f)]
    [InlineData(-12, 25, -12, 0)]
    public void ProgressBarShowsRunnersPositions(float up, float along, float risen, float share)
    {
        StartRace(rounds: 1);
        var start = Match.topSceneLevelInfo!.FindStartPoint(1)!.Value;
        // The goal is placed relative to the start: 30 units above it, or 25 along and 12 below
        // it. Halfway up, at 15, the first case must give a share of 0.5.
        SyncMapObjectParkourFinalPoint.ins!.transform.position = start + new Vector3(0, up, along);
        // A frozen runner stays in the air where it is put, so its position is exact.
        Self.SetFrozen(true);
        Self.MoveHipTo(start + new Vector3(0, risen, 0));
        Game.Run(1.5f);
        var progressBar = Object.FindObjectOfType<RaceTrack>()!;
        // Seats count from 1, the markers from 0.
        var position = progressBar.runners[Self.info.id_in_room - 1].rectTransform.anchoredPosition.x;
        Assert.Equal(share, position / ((RectTransform)progressBar.transform).rect.width, 0.03f);
    }

    /// <summary>The track is 145 units long, for which slow runners need 29 seconds.</summary>
    [Fact]
    public void RoundLimitDependsOnTrackLength()
    {
        // Shorter than slow runners need, so the limit has to come from the track: 145 units at 5
        // units per second are 29 seconds.
        DevConfig._ParkourMaxRoundTime = 11;
        StartRace(rounds: 2);
        Match.characterAllList.ForEach(static fighter => fighter.SetFrozen(true));
        Game.Run(27);
        // Long after the configured 11 seconds, the round is still running, with about a second
        // left.
        Assert.Equal(1, Race.RoundNum);
        Assert.StartsWith("00:01:", UIParkourMode.ins!.txt_time_rev.text);
        // 27 + 4 seconds are more than 29, so the next round has begun.
        Game.Run(4);
        Assert.Equal(2, Race.RoundNum);
    }

    [Fact]
    public void RunnersRespawnAnywhere()
    {
        StartRace(rounds: 1);
        // Players build races that reach so far.
        Match.edgebox_gaming.SetRight(-1000);
        // Places on both sides of the start, the last one close to the edge at -1000. Each is far
        // below the track, so the runner dies there.
        foreach (var z in new[] { 50, 0, -50, -990 })
        {
            Self.MoveHipTo(new Vector3(0, -12, z));
            RunUntil(static () => Self.info.isNotAlive, 3);
            RunUntil(static () => !Self.info.isNotAlive, 8);
            // The camera has moved there in advance, however far it was.
            Assert.InRange(Camera.main!.WorldToViewportPoint(Self.hipRig.position).x, 0.1f, 0.9f);
            // Checks the posture ten times during the first second, to catch a runner who stands
            // at first and then falls.
            for (var i = 0; i < 10; i++)
            {
                // Runners stand at once, however they have fallen.
                Assert.True(Self.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.position.y > Self.hipRig.position.y + 0.4f);
                Game.Run(0.1f);
            }
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void DeadRunnersStartNextRoundWithOthers()
    {
        StartRace(rounds: 2);
        // With a respawn time of 5 seconds, the runner is still waiting to be revived when the
        // level changes.
        Match.Setup = Match.Setup.WithRules(new GamingParkourSettings(OverTime: 120, EnableRevivePoint: true, ReviveTime: 5, RoomOpen: true, RoundNum: 2));
        Self.MoveHipTo(new Vector3(0, -12, 0));
        RunUntil(static () => Self.info.isNotAlive, 3);
        Match.Levels.RequestNext(0);
        // The old level still counts as started, so the test first waits for its end and then for
        // the new start.
        RunUntil(static () => !Match.GameHasStartForMap);
        RunUntil(static () => Match.GameHasStartForMap);
        Game.Run(2);
        // The runner wasn't revived again since then.
        Assert.True(Self.health.timeFromAwake > 1.9f);
        // The round counts although the level changed before the round's time was up.
        Assert.Equal((2, 4), (Race.RoundNum, Race.playerNum));
        Assert.Empty(Errors);
    }

    [Fact]
    public void StandingsDontDependOnWhenRoundCloses()
    {
        // There is no scene in this test, so the loaders that the characters need are set up by
        // hand.
        ResourcesMgr.EnsureLoaders();
        PlayerRootScript[] runners = [.. Enumerable.Range(1, 4).Select(static seat => CharacterFactory.Create(seat)!)];
        // Closes the round before, between or after the three arrivals. All four orders must give
        // the same ranking.
        string[] results = [.. new[] { 0, 1, 2, 3 }.Select(closeIndex =>
        {
            var standings = new RaceStandings();
            for (var round = 0; round < 2; round++)
            {
                standings.StartRound(runners);
                // Runs one step further than there are arrivals, so that the round can also be
                // closed after the last one.
                for (var i = 0; i <= 3; i++)
                {
                    if (i == closeIndex)
                    {
                        standings.CloseRound(120);
                    }
                    if (i < 3)
                    {
                        // Shifted by one seat in the second round: first seats 1, 2 and 3 arrive
                        // after 30, 31 and 32 seconds, then seats 2, 3 and 4.
                        standings.RecordArrival(runners[(i + round) % 4], 30 + i);
                    }
                }
            }
            return string.Join(' ', standings.Ranking().Select(static total => $"{total.who.info.id_in_room}:{total.totalScore}:{total.time}"));
        })];
        // Places give 5, 3 and 2 points, and a missed round costs the winner's time plus 10. Seat
        // 2 has 3 + 5 points and 31 + 30 seconds. Seat 1 has 5 + 0 points and 30 + 40 seconds, so
        // it comes after seat 3, which has as many points but needed 63.
        Assert.All(results, static result => Assert.Equal("2:8:61 3:5:63 1:5:70 4:2:72", result));
    }

    /// <summary>Each has won a round and missed the other one, which counts as the winner's time plus 10 seconds.</summary>
    [Fact]
    public void EqualPointsAndTimeShareVictory()
    {
        StartRace(rounds: 2);
        // The first runner gets 22.1 + (20.3 + 10) seconds and the second (22.1 + 10) + 20.3. Both
        // have 52.4 seconds and 5 points.
        Race.Standings.RecordArrival(Match.characterAllList[0], 22.1f);
        Race.Standings.CloseRound(120);
        Race.Standings.StartRound(Match.characterAllList);
        Race.Standings.RecordArrival(Match.characterAllList[1], 20.3f);
        Race.Standings.CloseRound(120);
        Assert.True(MatchOutcome.Determine(Match).isTie);
    }

    [Fact]
    public void SoloRaceGivesStarsAndHasTimeLimit()
    {
        Game.Load("GameLogin");
        RunUntil(static () => SceneGameLogin.isInGameLogin && Self != null);
        // Starts the time trial the way scripts do, so the path from the event to the loaded scene
        // is tested too.
        LuaMgr.ins!.Eval($"Events.fire('Game', 'START_TIME_TRIAL', {Meadow})");
        RunUntil(static () => GameOfflineMode.ins is not null && Match.GameHasStartForMap);
        Game.Run(2);
        // A death in a solo race leads to a respawn, and the clock runs on meanwhile.
        Self.health.TakeDamage(null, 2000);
        RunUntil(static () => Self.info.isNotAlive, 1);
        RunUntil(static () => !Self.info.isNotAlive, 4);
        Game.Run(10);
        Self.MoveHipTo(SyncMapObjectParkourFinalPoint.ins!.transform.position + Vector3.up);
        RunUntil(static () => UIMgr.ins!.activePanelLst.Exists(static panel => panel.name == "UIPanelRaceResult"), 3);
        Assert.InRange(Race.OfflineTime, 10, 15);
        Assert.True(Self.IsCelebrating);
        Game.Run(1.5f);
        // This time is good enough for all stars, which must be completely filled after the
        // panel's animation.
        Assert.All(UIOfflineModeBattle.ins!.imgups, static star => Assert.Equal(1, star.fillAmount));
        GameObject.Find("UIPanelRaceResult/Stage/Window/Buttons/Again")!.GetComponent<EngineApi.UI.Button>()!.onClick!.Invoke();
        // A clock below 1 second that is running shows that the race was really started again.
        RunUntil(static () => GameOfflineMode.ins is not null && Race is { OfflineTime: < 1, EnableTimeCount: true });
        // Set after the restart, so that the running race ends after 5 seconds without an arrival.
        ParkourGameMgr.OfflineModeEndTime = 5;
        RunUntil(HasDialog, 8);
        Assert.True(Self.info.isNotAlive);
        Game.Run(1);
        // Refusing another try must lead back to the town and end the story mode.
        UIMgr.ins!.activePanelLst.Find(static panel => panel.name == "UIPanelDialog")!.transform.Find("Window/Buttons/No")!.GetComponent<EngineApi.UI.Button>()!.onClick!.Invoke();
        RunUntil(static () => SceneGameLogin.isInGameLogin);
        Assert.False(ParkourGameMgr.IsStoryMode);
        Assert.Empty(Errors);

        static bool HasDialog() => UIMgr.ins!.activePanelLst.Exists(static panel => panel.name == "UIPanelDialog");
    }

    /// <summary>Earlier versions of the game didn't count the first second of a race.</summary>
    [Fact]
    public void BestTimeOfOldVersionIsRaisedByOneSecond()
    {
        Game.Load("GameLogin");
        RunUntil(static () => SceneGameLogin.isInGameLogin && Self != null);
        Preferences.SetFloat($"best_run_{Meadow}", 30);
        // The trial must not leave the town here, so loading scenes is replaced by an empty
        // function. The stored 30 seconds must then be read as 31.
        LuaMgr.ins!.Eval($"Loading.load_scene = function() end TimeTrial.start({Meadow}) best = TimeTrial.get_best_time()");
        // Deleted before the assertion, so that a failure leaves no stored time behind.
        Preferences.DeleteKey($"best_run_{Meadow}");
        Assert.Equal(31, LuaMgr.ins.luaState!.Get<int>("best"));
    }

    [Fact]
    public void LatecomerTakesOverHostsStandings()
    {
        ResourcesMgr.EnsureLoaders();
        PlayerRootScript[] runners = [.. Enumerable.Range(1, 3).Select(static seat => CharacterFactory.Create(seat)!)];
        var (host, late) = (new RaceStandings(), new RaceStandings());
        // The first two runners race from the beginning; the third one joins later.
        host.StartRound(runners[..2]);
        host.RecordArrival(runners[0], 30);
        host.CloseRound(120);
        host.StartRound(runners[..2]);
        host.RecordArrival(runners[1], 35);

        // The arrival is seen before the host's snapshot is received.
        late.RecordArrival(runners[0], 36);
        // The snapshot is taken before the host knows of the arrival after 36 seconds. Reading it
        // must not delete the one that the newcomer has already seen.
        using var snapshot = new MMStream();
        host.WriteTo(snapshot);
        using var received = new MMStream(snapshot.Written.ToArray(), snapshot.Length);
        late.ReadFrom(received, [.. runners[..2]]);
        late.SetRunners(runners[..2]);
        // Now the host learns of it too, so both standings should be equal from here on.
        host.RecordArrival(runners[0], 36);
        foreach (var standings in new[] { host, late })
        {
            standings.CloseRound(120);
            standings.StartRound(runners);
            standings.RecordArrival(runners[2], 20);
            // Seat 1 has 30 + 36 seconds, and seat 2 has 40 + 35. Seat 3 missed two rounds, which
            // count as 30 + 10 and 35 + 10, and then needed 20: together 105. The last round isn't
            // closed yet, so it adds nothing for the others.
            Assert.Equal("1:8:66 2:5:75 3:5:105",
                string.Join(' ', standings.Ranking().Select(static total => $"{total.who.info.id_in_room}:{total.totalScore}:{total.time}")));
        }
    }

    /// <summary>
    /// Newcomers race against beginner bots, and need a chance to win. The test averages several races, since a single one depends on chance: beginners need
    /// 29 to 43 seconds, masters 19 to 28.
    /// </summary>
    [Fact]
    public void BetterBotsAreFaster()
    {
        const int Races = 3, BeginnerKind = 2, MasterKind = 3;
        var lead = 0f;
        for (var race = 0; race < Races; race++)
        {
            // Positive if the masters' first arrival is earlier than the beginners'.
            lead += GetFirstArrivalTime(BeginnerKind) - GetFirstArrivalTime(MasterKind);
        }
        Assert.InRange(lead / Races, 2, 20);

        float GetFirstArrivalTime(int botKind)
        {
            // Must be set before the race is loaded, because the bots are created with it.
            StaticData.ai_entry_mode = botKind;
            StartRace(rounds: 1, Harbor);
            RunUntil(static () => Match.characterAllList.Exists(static fighter => fighter.info.num_final_point > 0), 60, frame: 0.02f);
            // Read in the frame in which the wait ends, so it is at most slightly later than the
            // arrival itself.
            return Race.RoundSeconds;
        }
    }

    /// <summary>While the window was minimized, the level has changed. It is loaded without the slow motion at the end of the last one.</summary>
    [Fact]
    public void LoadMissedLevelShowsNoCloseUpWithoutWinner()
    {
        StartRace(rounds: 2);
        Game.Run(15.5f);
        // Gives the first round a winner, whose close-up could carry over into the next level.
        Match.characterAllList.First(static fighter => fighter != Self).MoveHipTo(SyncMapObjectParkourFinalPoint.ins!.transform.position + Vector3.up);
        Game.Run(3);
        Match.LoadMissedLevel(new LoadMapInfo(Harbor, number: 7));
        for (var i = 0; i < 20; i++)
        {
            Game.Run(0.1f);
            // During these 2 seconds, a close-up is allowed only while there is a fighter who
            // celebrates.
            Assert.True(CloseUp.ins!.Progress == 0 || Match.characterAllList.Exists(static fighter => fighter.IsCelebrating));
        }
    }

    [Fact]
    public void NoRespawnCountdownAfterMatchEnd()
    {
        StartRace(rounds: 1);
        Game.Run(1);
        Self.health.TakeDamage(null, 2000);
        // The countdown must be visible first, or its absence after the end would prove nothing.
        Assert.NotEqual("", UIParkourMode.ins!.txt_countdown5.text);
        Match.SyncGameRoundOver();
        Assert.Equal("", UIParkourMode.ins!.txt_countdown5.text);
    }

    /// <summary>Starts a race, waits until the finish opens, and returns a runner who plays on another client.</summary>
    private PlayerRootScript StartAsHost()
    {
        StartRace(rounds: 1);
        Match.characterAllList.ForEach(static fighter => fighter.SetFrozen(true));
        Game.Run(15.5f);
        // Connected after the start, so that the race itself begins in the same way as without a
        // network.
        Connect(isHost: true);
        var other = Match.characterAllList.First(static fighter => fighter != Self);
        // From now on the runner counts as another person instead of one of the host's bots.
        other.IsAI = false;
        return other;
    }

    /// <summary>
    /// The settings have to be in place before the scene is loaded. Returns when the race has
    /// started, while the finish is still closed.
    /// </summary>
    private void StartRace(int rounds, int level = Meadow)
    {
        DevConfig._ParkourRoundNum = rounds;
        MatchSetup.Next = new(level) { Mode = GameModes.Race };
        Game.Load("GameLobby");
        RunUntil(() => Match.GameHasStartForMap);
    }

    /// <summary>
    /// xUnit calls this after each test, even a failed one.
    /// </summary>
    public override void Dispose()
    {
        (DevConfig._ParkourRoundNum, DevConfig._ParkourMaxRoundTime, StaticData.ai_entry_mode) = (5, 120, 0);
        base.Dispose();
    }
}
