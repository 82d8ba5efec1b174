/*
 * Checks how a match ends: who wins, how players are ranked, what scripts are told and what is
 * still allowed to happen behind the results. StartMatch plays until the level has started; a test
 * then sets scores or kills fighters, usually ends the match with SyncGameRoundOver, and reads
 * Standings, MatchOutcome or the shown text. Script events are caught by Lua handlers which store
 * them in globals, and Value reads these back. Tests about the host switch connection.IsHost to
 * play both sides in one process, with connection.Sent holding what was sent.
 */
using System.Text.Json.Nodes;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Hud;
using Client.MapObjects;
using Client.Match;
using Client.Modes;
using Client.Multiplayer;
using Client.Player;
using Client.Script;
using Client.Ui;
using Client.Weapons;
using Wire.Battle;

namespace Client.Tests.Match;

public sealed class ResultTests : GameTest
{
    [Fact]
    public void ResultIsReportedToScriptsOnce()
    {
        StartMatch(new(Level: 2, Bots: 2, Rounds: 1));
        // The handlers must be added before the match ends. The first one appends, so that a
        // second report would show up as reports[2]; the rank is kept from the first event only.
        LuaMgr.ins!.Eval("reports, lines = {}, {} Events.add('battle', '_CheckBattleResultReward', function(t) reports[#reports + 1] = t end) "
            + "Events.add('uib', 'SyncGameRoundOver', function(place, uuid) lines[place], own = uuid, own or CS.StaticData.myRank end) "
            + "Events.add('Host', 'BATTLE_GAME_PLAYER_DATA_CENTER_T1', function(kills, score) totals = kills .. ' ' .. score end)");
        Game.Run(1);
        var (own, bots) = (PlayerRootScript.self!, GameMgr.ins!.characterAllList.Where(fighter => !PlayerRootScript.IsSelf(fighter)).ToArray());
        // Only the first kill is credited to the player; the second has no attacker. As the last
        // one standing, the player wins the only round, which ends the match.
        bots[0].health.TakeDamage(own, PlayerHealth.MinDeadlyDamage);
        bots[1].health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        RunUntil(() => UIMgr.ins!.activePanelLst.Exists(static panel => panel.name == "UIPanelMatchOver"));

        var report = JsonNode.Parse(Value("reports[1]"))!;
        Assert.Equal("nil", Value("reports[2]"));
        // A win without credited kills gives 3 points, as in
        // LastLevelWinnerGetsCrownWithoutNextLevel, so the 4 include one for the kill. The total
        // of 3 is the player and two bots.
        Assert.Equal(("1", "1", "4", "3"), (Text("rank"), Text("kill"), Text("score"), Text("total")));
        Assert.True((bool)report["bs_info"]!["kill_1"]!);
        Assert.Equal("1 4", Value("totals"));
        Assert.Equal(own.info.uuid, Value("lines[1]"));
        Assert.Equal(("3", "1"), (Value("#lines"), Value("own")));

        // The panel closes when the player returns to the hub.
        Game.Load("GameLogin");
        RunUntil(static () => SceneGameLogin.isInGameLogin);
        Game.RunFrames(2);
        Assert.DoesNotContain(UIMgr.ins!.activePanelLst, static panel => panel.name == "UIPanelMatchOver");
        Assert.Empty(Errors);

        // The cast throws for a JSON number, so the report has to contain these values as strings.
        string Text(string key) => (string)report[key]!;
    }

    /// <summary>The host may be gone, or scripts may have ended the match on this client only.</summary>
    [Fact]
    public void DailyTasksCountWithoutFinalHostMessage()
    {
        StartMatch(new(Level: 2, Bots: 2));
        LuaMgr.ins!.Eval("reported = 0 Events.add('battle', 'BATTLE_TASKS_DATA_EVENT', function() reported = reported + 1 end)");
        var (match, connection) = (GameMgr.ins!, Connect(isHost: true));
        MatchSnapshot.Send(match);
        // From here on this client is an ordinary one, and the snapshot just sent is kept to be
        // delivered later.
        connection.IsHost = false;
        match.SyncGameRoundOver();
        Game.Run(4);
        // Counted although no snapshot has been applied yet.
        Assert.Equal("1", Value("reported"));
        // The snapshot arrives late.
        MatchSnapshot.Apply(match, connection.Sent.OfType<HostSnapshot>().Single());
        // The late snapshot must not count the tasks a second time.
        Assert.Equal("1", Value("reported"));
    }

    /// <summary>The previous host has sent the final scores. With another snapshot the other clients would count the daily tasks again.</summary>
    [Fact]
    public void NewHostDoesNotResendFinalScores()
    {
        StartMatch(new(Level: 2, Bots: 2));
        var (match, connection) = (GameMgr.ins!, Connect(isHost: true));
        // This snapshot plays the part of the previous host's final one, and is applied below
        // after the match has ended.
        MatchSnapshot.Send(match);
        connection.IsHost = false;
        match.SyncGameRoundOver();
        MatchSnapshot.Apply(match, connection.Sent.OfType<HostSnapshot>().Single());
        connection.IsHost = true;
        var message = BattleMessage.Pack(new HostAssigned()).Bytes.ToArray();
        // Goes through the normal handling of incoming messages, as if the server had just
        // appointed this client.
        MultiPlayerMgr.ins!.Handle(MsgStream.Create(message, message.Length));
        // Still only the snapshot from the beginning of the test, none sent by the new host.
        Assert.Single(connection.Sent.OfType<HostSnapshot>());
    }

    /// <summary>
    /// One opponent has a death in both rows, so differing deaths alone don't lead to a ranking.
    /// With a lead of 3, that opponent comes first and the player, without points or deaths,
    /// second. Without a lead, place and rank are both "0".
    /// </summary>
    [Theory]
    [InlineData(0, "0")]
    [InlineData(3, "2")]
    public void DisconnectedPlayerIsRankedOnlyIfScoresDiffer(int lead, string place)
    {
        StartMatch(new(Level: 2, Bots: 2));
        LuaMgr.ins!.Eval("Events.add('battle', '_CheckBattleResultReward', function(t) report = t end)");
        var others = GameMgr.ins!.Players.Infos.FindAll(static info => !info.IsSelf);
        (others[0].score, others[1].death_num) = (lead, 1);
        GameMgr.ins.Reports.ReportConnectionLoss();
        var report = JsonNode.Parse(Value("report"))!;
        Assert.Equal((place, lead == 0), ((string)report["place"]!, (string)report["rank"]! == "0"));
    }

    /// <summary>Deaths break ties between players with equal points, and not every client has seen all of them.</summary>
    [Fact]
    public void HostDecidesOrderOfEqualPlayers()
    {
        StartMatch(new(Level: 2, Bots: 2));
        var match = GameMgr.ins!;
        // All have 5 points and the deaths are 2, 0 and 1, so the expected order is the second,
        // the third and then the first player.
        foreach (var (info, deaths) in match.Players.Infos.Zip([2, 0, 1]))
        {
            (info.score, info.death_num) = (5, deaths);
        }
        var connection = Connect(isHost: true);
        MatchSnapshot.Send(match);
        var order = match.Standings.ConvertAll(static line => line.uuid);
        Assert.Equal(match.Players.Infos.OrderBy(static info => info.death_num).Select(static info => info.uuid), order);

        connection.IsHost = false;
        // Wipes what this client knows, so that the deaths checked below can only come from the
        // snapshot.
        foreach (var info in match.Players.Infos)
        {
            (info.score, info.death_num, info.SnapshotRank) = (0, 0, 0);
        }
        MatchSnapshot.Apply(match, connection.Sent.OfType<HostSnapshot>().Single());
        Assert.Equal(order, match.Standings.ConvertAll(static line => line.uuid));
        Assert.Equal([2, 0, 1], match.Players.Infos.Select(static info => info.death_num));
    }

    /// <summary>
    /// The first row shows that points come before falls: 3 beat 2 despite 5 falls against 1. A
    /// reason is given only if falls have decided, and equal points with equal falls give two
    /// winners.
    /// </summary>
    [Theory]
    [InlineData(new[] { 3, 2, 0 }, new[] { 5, 1, 0 }, 1, "")]
    [InlineData(new[] { 3, 3, 0 }, new[] { 1, 2, 0 }, 1, "Same score, but fewer falls")]
    [InlineData(new[] { 3, 3, 0 }, new[] { 2, 2, 0 }, 2, "")]
    public void FewerDeathsBreakTies(int[] points, int[] falls, int winnerCount, string reason)
    {
        StartMatch(new(Level: 2, Bots: 2));
        var match = GameMgr.ins!;
        foreach (var (info, i) in match.Players.Infos.Select(static (info, i) => (info, i)))
        {
            (info.score, info.death_num) = (points[i], falls[i]);
        }
        // Must come before the outcome is checked, since it starts the celebration and fills the
        // standings and the text.
        match.SyncGameRoundOver();
        var outcome = MatchOutcome.Determine(match);
        Assert.Equivalent(
            match.Players.Infos.Take(winnerCount).Select(static info => info.uuid), outcome.Winners.Select(static fighter => fighter.info.uuid), strict: true);
        Assert.Equal((winnerCount > 1, Language.Translate(reason)), (outcome.isTie, outcome.reason));
        Assert.True(outcome.Winners.TrueForAll(static fighter => fighter.IsCelebrating));
        Assert.Equal(outcome.words, match.kingShowText!.text);
        Assert.Equal(winnerCount, match.Standings.Count(static line => line.place == 1));
        // Two winners share rank 1 and the next player gets 3, so rank 2 is left out.
        Assert.Equal(winnerCount == 1 ? [1, 2, 3] : [1, 1, 3], match.Players.Infos.Select(info => MatchOutcome.GetRank(match, info)));
    }

    /// <summary>The teams' points decide the match, not those of single players.</summary>
    [Theory]
    [InlineData(22, 22, new[] { 1, 1, 1, 1 }, "22 : 22")]
    [InlineData(9, 14, new[] { 1, 1, 3, 3 }, "14 : 9")]
    public void TeammatesAreRankedTogether(int first, int second, int[] ranks, string reason)
    {
        StartMatch(new(Level: 2) { Mode = Server.GameModes.Find(BattleEntryMode.T2V2)! });
        var match = GameMgr.ins!;
        foreach (var info in match.Players.Infos)
        {
            // Gives points unrelated to the teams' results: id 1 gets 10, id 2 gets 20, id 3 gets
            // 0 and id 4 gets 10. Ranking by these would not follow the teams.
            info.score = 10 * info.id_in_room % 30;
        }
        (match.team1Score, match.team2Score) = (first, second);
        match.SyncGameRoundOver();
        // The winning team's points come first, so 9 against 14 is shown as "14 : 9".
        Assert.Equal(reason, MatchOutcome.Determine(match).reason);
        Assert.Equal(ranks, match.Standings.Select(static line => line.place));
        var teams = match.Standings.ConvertAll(line => match.Players.Infos.Find(info => info.uuid == line.uuid)!.controller.GetTeamId());
        // Teammates stay next to each other even in a tie, where all four have rank 1 and team 1
        // is listed first.
        Assert.Equal(second > first ? [2, 2, 1, 1] : [1, 1, 2, 2], teams);
    }

    [Theory]
    [InlineData(BattleEntryMode.T1Melee, 2, "It's a tie!")]
    [InlineData(BattleEntryMode.T2V2, 2, "It's a tie!")]
    [InlineData(BattleEntryMode.T1MeleePK, 0, "It's a tie!")]
    [InlineData(BattleEntryMode.T1Parkour, 20, "It's a tie!")]
    [InlineData(BattleEntryMode.T1Melee, 41, "The boss wins")]
    public void ResultPanelMatchesCelebrationText(BattleEntryMode mode, int level, string text)
    {
        StartMatch(new(level) { Mode = Server.GameModes.Find(mode)! });
        // Equal scores make the race a tie. In modes without a ParkourGameMgr this does nothing.
        GameMgr.ins!.characterAllList.ForEach(static fighter => ParkourGameMgr.ins?.Standings.SetScoreBeforeRound(fighter, 5));
        GameMgr.ins.SyncGameRoundOver();
        Assert.Equal(text, GameMgr.ins.kingShowText!.text);
        // The panel appears some time after the celebration text, and both have to name the same
        // result.
        RunUntil(() => GameObject.Find("Stage/Window/Title/Text") != null);
        Game.RunFrames(2);
        Assert.Equal(text, GameObject.Find("Stage/Window/Title/Text")!.GetComponent<EngineApi.UI.Text>()!.text);
        Assert.Empty(Errors);
    }

    [Fact]
    public void MachineBossWinsLevelButNotMatch()
    {
        StartMatch(new(Level: 41));
        var winner = GameMgr.ins!.characterAllList[1];
        (winner.info.king_ids_num_total, winner.info.score) = (1, 3);
        GameMgr.ins.SyncGameRoundOver();
        // The boss has won the level, but the fighter with a crown and 3 points wins the match.
        // The text names the boss first, and the fighter celebrates about two seconds later.
        Assert.True(GameMgr.ins.Rules.HasMachineBossWon);
        Assert.Equal([winner], MatchOutcome.Determine(GameMgr.ins).Winners);
        Assert.Equal("The boss wins", GameMgr.ins.kingShowText!.text);
        Game.Run(2.1f);
        Assert.True(winner.IsCelebrating);
        Assert.Empty(Errors);
    }

    /// <summary>If a machine boss has won, the fighters stay visible behind the results. They may still pick up a weapon.</summary>
    [Fact]
    public void FightingStopsBehindResults()
    {
        const int DuckGun = 8;
        // The weapon is handed out after the end of the match, so only the end itself can keep the
        // fighters from shooting.
        EndMatchIn(level: 41).ForEach(static fighter => fighter.aggress.AssignArmer(DuckGun));
        // Looks every 0.1 seconds for 5 seconds, because a bullet may be gone again soon.
        for (var i = 0; i < 50; i++)
        {
            Game.Run(0.1f);
            Assert.Empty(Object.FindObjectsOfType<BallisticBounce>());
        }
    }

    /// <summary>The level is a ship whose cannons would go on shooting, with weapons that are still falling from the sky.</summary>
    [Fact]
    public void NoDamageBehindResults()
    {
        const int Pistol = 2;
        var all = EndMatchIn(level: 7);
        all.ForEach(static fighter =>
        {
            // Spawned just above each fighter, so that it falls within reach.
            MultiPlayerMgr.ins!.RequestSpawnWeapon(Pistol, fighter.hipRig.position + Vector3.up * 2);
            // Would kill at any other time; the check at the end expects full health.
            fighter.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        });
        for (var i = 0; i < 80; i++)
        {
            Game.Run(0.1f);
            Assert.Empty(Object.FindObjectsOfType<ColliderPlayerDamageHolder>());
        }
        // The weapons are still lying around, so they did appear and the fighters' empty hands
        // below mean that nobody took one.
        Assert.NotEmpty(MultiPlayerMgr.ins!.LooseWeapons);
        Assert.All(all, static fighter => Assert.Equal((0, 100, false), (fighter.aggress.WeaponId, fighter.health.hp, fighter.info.isNotAlive)));
    }

    [Fact]
    public void MatchWinnerIsCelebratedAfterLevelWinner()
    {
        StartMatch(new(Level: 2, Bots: 2));
        Game.Run(1);
        var (match, own) = (GameMgr.ins!, PlayerRootScript.self!);
        // Enough points to win the match, even though the player is killed below and loses the
        // level.
        own.info.score = 9;
        var last = match.characterAllList.FindLast(fighter => fighter != own)!;
        match.characterAllList.FindAll(fighter => fighter != last).ForEach(static fighter => fighter.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage));
        Game.RunFrames(2);
        Assert.True(last.IsCelebrating);
        match.SyncGameRoundOver();
        // The celebration changes from the level's winner to that of the match 2 seconds after the
        // end; it is checked at 1.9 and at 2.1 seconds. Progress stays 1, so the camera doesn't
        // start its close-up again.
        Game.Run(1.9f);
        Assert.Equal((true, false, 1), (last.IsCelebrating, own.IsCelebrating, CloseUp.ins!.Progress));
        Assert.Contains(last.info.base_info_name, match.kingShowText!.text);
        Game.Run(0.2f);
        Assert.Equal((false, true, 1), (last.IsCelebrating, own.IsCelebrating, CloseUp.ins!.Progress));
        Assert.Contains($"{own.info.base_info_name}</color> is the king", match.kingShowText!.text);
        // The results appear at the usual time.
        RunUntil(static () => GameObject.Find("Stage/Window/Title/Text") is not null, 1.2f);
    }

    /// <summary>The match may end before a slow client has built the next level.</summary>
    /// <param name="isCrowned">Whether the host has already crowned the winner, since the other clients are playing the next level.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LastLevelWinnerGetsCrownWithoutNextLevel(bool isCrowned)
    {
        StartMatch(new(Level: 2, Bots: 2));
        Game.Run(1);
        var (match, own) = (GameMgr.ins!, PlayerRootScript.self!);
        match.characterAllList.FindAll(fighter => fighter != own).ForEach(static fighter => fighter.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage));
        // The level is decided at this point, but the next one has not begun.
        RunUntil(() => match.Levels.Stage == LevelStage.Ready);
        if (isCrowned)
        {
            match.Players.Crown(own.info.id_in_room);
        }
        match.SyncGameRoundOver();
        // The win is worth 3 points whether or not the crown was given before, so it must not be
        // counted twice.
        Assert.Equal((3, 3), (match.Standings[0].score, match.Standings[0].crownPoints));
        Game.Run(6);
        // Checked after 6 more seconds, so that a second crown given late would be noticed as
        // well.
        Assert.Equal(1, own.info.king_ids_num_total);
    }

    [Fact]
    public void UnfinishedRaceHasNoWinner()
    {
        // Nobody has moved when the race is ended, so there is no winner to celebrate and no line
        // marked as won.
        StartMatch(new(Level: 20) { Mode = Server.GameModes.Race });
        GameMgr.ins!.SyncGameRoundOver();
        Assert.Null(VictoryCelebration.ins);
        Assert.DoesNotContain(GameMgr.ins.Standings, static line => line.hasWon);
        Assert.Equal(Language.Translate("Nobody reached the finish"), GameMgr.ins.kingShowText!.text);
    }

    /// <summary>
    /// Digits are cut off, not rounded: 1500 becomes "1K".
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1500, "1K")]
    [InlineData(2_500_000, "2M")]
    public void LargeScoresAreAbbreviated(int points, string shown) => Assert.Equal(shown, ScoreBadge.FormatScore(points));

    private void StartMatch(MatchSetup setup)
    {
        // Has to be set before the lobby is loaded, which starts the match from it.
        MatchSetup.Next = setup;
        Game.Load("GameLobby");
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
    }

    /// <summary>Returns the fighters of the match.</summary>
    private List<PlayerRootScript> EndMatchIn(int level)
    {
        StartMatch(new(Level: level));
        Game.Run(1);
        GameMgr.ins!.SyncGameRoundOver();
        // The game's own list, returned after the match has ended.
        return GameMgr.ins.characterAllList;
    }

    private static string Value(string expression)
    {
        // The result goes through a global variable, from which it can be read as a string.
        // Because of tostring, a missing value arrives as "nil" instead of null.
        LuaMgr.ins!.Eval($"test_value = tostring({expression})");
        return LuaMgr.ins.luaState!.Get<string>("test_value")!;
    }
}
