using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Modes;
using Client.Player;
using Client.Tests.Core;
using Client.Weapons;
using Server;

namespace Client.Tests.Modes;

public sealed class BrawlTests : GameTest
{
    private static GameMgr Match => GameMgr.ins!;

    private static WildMeleeMgr Brawl => WildMeleeMgr.ins!;

    [Fact]
    public void PlayersWithHeartsRespawnAndLastOneWins()
    {
        StartMatch(BattleEntryMode.T1MeleePK, bots: 3);
        var (self, rival) = (PlayerRootScript.self!, Match.characterAllList.Find(static fighter => fighter.IsAI)!);
        // A duel has only one rival, whatever the number of bots.
        Assert.Equal(2, Match.characterAllList.Count);
        rival.gameObject.GetComponent<Client.Ai.SimpleAI2>()!.SetAIState(false);
        // Otherwise the rival would repeat its last input.
        rival.playerOpt.input = default;
        // A rival who is revived beside the player would push the player off the edge, and start slow motion again.
        self.SetFrozen(true);
        for (var hearts = 2; hearts >= 0; hearts--)
        {
            Assert.False(Match.has_run_game_round_over);
            rival.health.TakeDamage(self, PlayerHealth.MinDeadlyDamage);
            Assert.Equal(hearts > 0, Brawl.CanBeRevived(rival));
            Game.Run(4.8f);
            Assert.True(rival.info.isNotAlive);
            // The slow motion after a death lengthens the wait.
            Game.Run(0.9f);
            Assert.Equal(hearts == 0, rival.info.isNotAlive);
            // Fighters respawn only at the map's own start points: the points that are added beside these may be at an edge.
            Assert.True(hearts == 0 || Enumerable.Range(1, StartPositions.MapPointCount)
                .Any(position => Math.Abs(Match.topSceneLevelInfo!.FindStartPoint(position)!.Value.z - rival.hipRig.position.z) < 0.7f));
            Game.Run(1);
        }
        Assert.True(Match.has_run_game_round_over);
        Assert.Equal((1, 2), (Brawl.GetRank(self.info.uuid), Brawl.GetRank(rival.info.uuid)));
        Assert.Equal(3, rival.info.death_num);
        Assert.Empty(Errors);
    }

    [Fact]
    public void RespawnCountdownIsShownUntilRespawn()
    {
        StartMatch(BattleEntryMode.T1MeleePK, bots: 3);
        var self = PlayerRootScript.self!;
        self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.RunFrames(2);
        RunUntil(() =>
        {
            Assert.Equal(self.info.isNotAlive, GetText().StartsWith("Back in", StringComparison.Ordinal));
            return !self.info.isNotAlive;
        });

        static string GetText() => GameObject.Find("UIPanelHearts/Status")!.GetComponent<EngineApi.UI.Text>()!.text;
    }

    [Fact]
    public void BlackHoleTakesAllHeartsOnEveryClient()
    {
        StartMatch(BattleEntryMode.T1WildMelee, bots: 2);
        var (victim, other) = (Match.characterAllList[1], Match.characterAllList[2]);
        // The black hole is active for the last ten seconds, and appears in time for them.
        Match.SyncGameSyncTime(138, 150);
        RunUntil(static () => DarkCricleObject.ins is not null, 1);
        // At another position, something else in the level might kill the victim first.
        DarkCricleObject.ins!.transform.parent!.position = victim.rigTorso.position;
        RunUntil(() => !Brawl.CanBeRevived(victim), 2);

        // Messages report that the black hole has taken the other fighter, and one with an unknown id.
        Brawl.SyncBlackHoleKillSomeone(other.info.luuid);
        Brawl.SyncBlackHoleKillSomeone(4711);
        Assert.False(Brawl.CanBeRevived(other));
        RunUntil(static () => Match.has_run_game_round_over, 3);
        Assert.Equal((3, 2), (Brawl.GetRank(victim.info.uuid), Brawl.GetRank(other.info.uuid)));
        Assert.Equal((3, 2), (MatchOutcome.GetRank(Match, victim.info), MatchOutcome.GetRank(Match, other.info)));

        // The black hole takes a moment to close, but takes no more hearts, and is gone when the results are shown.
        var winner = Match.characterAllList[0];
        winner.MoveHipTo(DarkCricleObject.ins!.transform.position);
        Game.Run(1);
        Assert.True(Brawl.CanBeRevived(winner));
        RunUntil(static () => DarkCricleObject.ins is null, 2);
        Assert.Empty(Errors);
    }

    /// <summary>The victim may already be waiting for a revival when the host's message about the black hole arrives.</summary>
    [Fact]
    public void BlackHoleEliminatesPlayerWhoJustDied()
    {
        StartMatch(BattleEntryMode.T1WildMelee, bots: 3);
        var victim = Match.characterAllList[1];
        victim.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Brawl.SyncBlackHoleKillSomeone(victim.info.luuid);
        Game.Run(7);
        Assert.True(victim.info.isNotAlive);
    }

    /// <summary>While a host's connection is interrupted, the others go on with another host.</summary>
    [Fact]
    public void DeathSeenOnlyByIsolatedHostIsReverted()
    {
        StartMatch(BattleEntryMode.T1MeleePK, bots: 3);
        var self = PlayerRootScript.self!;
        var connection = Connect(isHost: true);
        var rival = Match.characterAllList[1];
        MatchSnapshot.Send(Match);
        rival.health.TakeDamage(null, 40);
        self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Assert.Equal((true, 2, 60), (self.info.isNotAlive, Match.Rules.GetScore(self.info).Points, rival.health.hp));

        ReconnectAsFormerHost(connection);
        Assert.Equal((false, 3, 100), (self.info.isNotAlive, Match.Rules.GetScore(self.info).Points, rival.health.hp));
        Assert.Single(Match.characterWhoIsNotDeath, self);
    }

    /// <summary>Another client is the host for a few seconds and hasn't seen the respawn, so it has to happen again.</summary>
    [Fact]
    public void RespawnByIsolatedHostIsRepeated()
    {
        StartMatch(BattleEntryMode.T1MeleePK, bots: 3);
        var rival = Match.characterAllList[1];
        var connection = Connect(isHost: true);
        rival.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        MatchSnapshot.Send(Match);
        RunUntil(() => !rival.info.isNotAlive, 7);

        ReconnectAsFormerHost(connection);
        Assert.True(rival.info.isNotAlive);
        connection.IsHost = true;
        RunUntil(() => !rival.info.isNotAlive, 7);
    }

    [Fact]
    public void RevertedEliminationRestoresControls()
    {
        Preferences.SetInt(UIMovementUI.PreferenceKey, 1);
        StartMatch(BattleEntryMode.T1MeleePK, bots: 3);
        var self = PlayerRootScript.self!;
        var connection = Connect(isHost: true);
        Brawl.OnDeath(self, hasLeft: false);
        Brawl.OnDeath(self, hasLeft: false);
        MatchSnapshot.Send(Match);
        Assert.True(UIMovementUI.ins!.gameObject.activeSelf);
        self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Assert.False(UIMovementUI.ins!.gameObject.activeSelf);

        ReconnectAsFormerHost(connection);
        Assert.Equal((false, 1), (self.info.isNotAlive, Match.Rules.GetScore(self.info).Points));
        Assert.True(UIMovementUI.ins!.gameObject.activeSelf);
        Preferences.DeleteKey(UIMovementUI.PreferenceKey);
    }

    [Fact]
    public void ScriptsGetLocalPlayerFirst()
    {
        MatchSetup.Next = new(Bots: 2) { Mode = GameModes.Find(BattleEntryMode.T1WildMelee)! };
        Game.Load("GameLobby");
        using var scripts = new FakeScriptHost();
        RunUntil(static () => Match.GameHasStartForMap);
        var calls = scripts.Calls.FindAll(static call => call.StartsWith("uib.WildMelleMode_RefreshData"));
        Assert.Contains($"\"uuid\":\"{StaticData.uuid}\"", calls[0]);
        Assert.Equal(3, calls.Distinct().Count());
    }

    private void StartMatch(BattleEntryMode mode, int bots)
    {
        MatchSetup.Next = new(Bots: bots) { Mode = GameModes.Find(mode)! };
        Game.Load("GameLobby");
        RunUntil(static () => Match.GameHasStartForMap);
        Game.Run(1);
    }
}
