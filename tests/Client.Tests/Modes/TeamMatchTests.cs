/*
 * Plays matches of two against two and checks souls, revivals, team scores and the hints and
 * sounds that go with them. The constructor starts such a match for each test and then takes the
 * bots' AI away and freezes all fighters, so that only the test's own actions change the match.
 * Seats 1 and 2 form the first team, seats 3 and 4 the second, and the local player begins in seat
 * 1. Tests mostly call Kill, look up the victim's soul in Match.Rules.Souls and run frames until
 * it is fetched or expires.
 */
using Client.Ai;
using Client.Core;
using Client.Data;
using Client.Hud;
using Client.Match;
using Client.Modes;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Client.Tests.Core;
using Server;
using Wire.Battle;

namespace Client.Tests.Modes;

public sealed class TeamMatchTests : GameTest
{
    private static GameMgr Match => GameMgr.ins!;

    /// <summary>
    /// Seats count from 1. The seat must be taken, as the result isn't checked for null.
    /// </summary>
    private static PlayerRootScript GetFighter(int seat) => Match.Players.GetBySeat(seat)!;

    public TeamMatchTests()
    {
        MatchSetup.Next = new(Level: 1) { Mode = GameModes.Teams };
        Game.Load("GameLobby");
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        foreach (var fighter in Match.characterAllList)
        {
            Object.Destroy(fighter.GetComponent<SimpleAI2>()!);
            fighter.SetFrozen(true);
        }
        // Destroyed components go away only at the end of a frame, so some time has to pass before
        // a test begins.
        Game.Run(1);
    }

    [Fact]
    public void FetchingSoulRevivesTeammate()
    {
        var (victim, teammate, enemy) = (GetFighter(1), GetFighter(2), GetFighter(3));
        // Keeps the teammate high above the ground, so that it doesn't fetch the soul before the
        // test wants it to.
        teammate.MoveHipTo(new Vector3(0, 15, 0));
        Kill(victim, null);
        var soul = Match.Rules.Souls!.GetSoul(victim)!;
        Game.Run(4.5f);
        var position = soul.position;
        Game.input.Press(KeyCode.D);
        Game.Run(0.5f);
        Game.input.Release(KeyCode.D);
        // The dead player steers the soul: holding D for half a second moves it towards negative
        // z.
        Assert.True(soul.position.z < position.z - 2);

        enemy.SetFrozen(false);
        enemy.MoveHipTo(soul.position);
        Game.Run(0.2f);
        // An enemy who touches the soul doesn't revive the victim.
        Assert.True(victim.info.isNotAlive);
        teammate.SetFrozen(false);
        teammate.MoveHipTo(soul.position);
        RunUntil(() => !victim.info.isNotAlive, 1);
        Game.RunFrames(2);
        Assert.Null(Match.Rules.Souls!.GetSoul(victim));
        Assert.True(Match.IsUndecided);
    }

    [Fact]
    public void NoSoulHintAfterMatchEnd()
    {
        GetFighter(2).MoveHipTo(new Vector3(0, 15, 0));
        Kill(GetFighter(1), null);
        var tip = Object.FindObjectOfType<UIEvilSpereTip>()!;
        RunUntil(() => tip.text.text == Language.Translate("Steer your soul to your teammate"));
        // The other team has to win: winners are revived for the celebration, and only dead players get hints.
        Match.team2Score = 1;
        // The score is now 0 to 1, so the second team wins and fighter 1 stays dead.
        Match.SyncGameRoundOver();
        Game.RunFrames();
        Assert.False(tip.m_Effect_tip.activeSelf);
    }

    [Fact]
    public void RejoinedPlayerRecognizesTeammates()
    {
        // The local player's fighter is now number 3, in the second team.
        var account = GetFighter(1).info.luuid;
        // Once fighter 1 gives up control, no fighter is the local one, and teams must be
        // recognized by the account instead.
        GetFighter(1).SetHasControl(false);
        GetFighter(3).info.luuid = account;
        Assert.Null(PlayerRootScript.self);
        // Seats 2, 3 and 4 in turn: the former teammate is now an enemy, seat 3 is the player's
        // own fighter and seat 4 is the teammate.
        Assert.Equal([NameColors.Enemy, NameColors.GetFighterColor(GetFighter(3)), NameColors.Team],
            Enumerable.Range(2, 3).Select(static seat => NameColors.GetNameColor(GetFighter(seat))));

        GetFighter(3).MoveHipTo(new Vector3(0, 15, 0));
        Kill(GetFighter(4), null);
        Game.Run(4.5f);
        // The blue effect marks the soul of a teammate.
        Assert.True(Match.Rules.Souls!.GetSoul(GetFighter(4))!.GetComponent<EvilSphere>()!.m_EffectEvilBlue.activeSelf);
        (Match.team1Score, Match.team2Score) = (1, 2);
        Game.RunFrames();
        var scores = Object.FindObjectOfType<UITeam2V2Mode>()!;
        // The local team's score is shown first, so 1 to 2 appears as 2 to 1 for a member of the
        // second team.
        Assert.Equal(("2", "1"), (scores.txt_team1.text, scores.txt_team2.text));
        Client.Bridge.LuaCodeBridge.SetLocalPlayerSyncReward(16, 10, 1, 0);
        Assert.Contains(Match.Standings, static line => line is { isSelf: true, coins: 16 });
    }

    [Fact]
    public void AnnouncesLateLeadChange()
    {
        Lead(1, secondsLeft: 60, isAnnounced: false);
        Lead(2, secondsLeft: 31, isAnnounced: false);
        Lead(3, secondsLeft: 30, isAnnounced: true);
        // Fighter 3 was already leading, so a larger lead isn't announced again.
        Lead(3, secondsLeft: 20, isAnnounced: false);

        void Lead(int seat, int secondsLeft, bool isAnnounced)
        {
            // A sound that is still playing from the previous call would be mistaken for a new
            // announcement.
            RunUntil(static () => AudioEffectMgr.ins!.curAudioEvent == AudioEvents.none, 20);
            // The clock takes the time that has passed: 30 seconds left means 90 of 120.
            Match.Clock.Set(120 - secondsLeft, 120);
            // One point above the current best makes this fighter the sole leader.
            GetFighter(seat).info.score = Match.Players.ByScore[0].info.score + 1;
            Match.ScoreNotifier.NotifyAll();
            Game.RunFrames();
            Assert.Equal(isAnnounced, AudioEffectMgr.ins!.curAudioEvent == AudioEvents.exceed);
        }
    }

    [Fact]
    public void SoulsExpireAndAreLimitedToTwoPerLevel()
    {
        var victim = GetFighter(1);
        for (var i = 0; i < 3; i++)
        {
            Kill(victim, null);
            Assert.Equal(i < 2, Match.Rules.Souls!.GetSoul(victim) is not null);
            // The first death leaves 1 soul, the second 0, and the third stays at 0 and creates
            // none.
            Assert.Equal(Math.Max(1 - i, 0), Match.Rules.Souls!.GetRemainingSouls(victim));
            RunUntil(() => Match.Rules.Souls!.GetSoul(victim) is null, 20);
            // The expired soul didn't revive the victim, so this is done directly to let it die
            // again.
            LevelRespawn.Revive(Match, victim, new Vector3(0, 3, 8));
            Game.Run(1);
        }
    }

    [Fact]
    public void NewHostKnowsRemainingSouls()
    {
        var victim = GetFighter(1);
        for (var id = 20_001; id <= 20_002; id++)
        {
            var message = BattleMessage.Pack(new SoulSpawned(id, 1, victim.info.luuid, new(new(0, 5, 0)), new(new(0, 5, 1)), 0, -5, 5, 0, 10)).Bytes.ToArray();
            // The souls arrive as messages, as if another host had created them. They must count
            // towards the limit of two, so that the death below creates no third one.
            MultiPlayerMgr.ins!.Handle(MsgStream.Create(message, message.Length));
            Assert.NotNull(Match.Rules.Souls!.GetSoul(victim));
            RunUntil(() => Match.Rules.Souls!.GetSoul(victim) is null, 20);
        }
        Kill(victim, null);
        Assert.True(victim.info.isNotAlive);
        Assert.Null(Match.Rules.Souls!.GetSoul(victim));
    }

    /// <summary>Other clients get the revival and the last death at different times, but must reach the same result.</summary>
    [Fact]
    public void FetchedSoulKeepsTeamInPlay()
    {
        var (victim, teammate) = (GetFighter(1), GetFighter(2));
        Kill(victim, null);
        Match.Rules.Souls!.GetSoul(victim)!.GetComponent<EvilSphere>()!.ExecRelive();
        Game.RunFrames(4);
        // The revival has been started but isn't complete, which is the moment when the teammate
        // dies.
        Assert.True(victim.info.isNotAlive);
        Kill(teammate, null);
        // Both fighters are down, yet the pending revival keeps the team from losing.
        Assert.True(Match.IsUndecided);
        RunUntil(() => !victim.info.isNotAlive, 1);
        RunUntil(() => Match.Rules.Souls!.GetSoul(teammate) is null && teammate.info.isNotAlive, 20);
        Assert.True(Match.IsUndecided);
    }

    [Fact]
    public void SurvivingTeamWins()
    {
        var (killer, teammate) = (GetFighter(3), GetFighter(4));
        Kill(teammate, killer);
        // Killing a teammate gives no point.
        Assert.Equal(0, killer.info.score);
        Kill(GetFighter(1), killer);
        Assert.True(Match.IsUndecided);
        using (var scripts = new FakeScriptHost())
        {
            Kill(GetFighter(2), killer);
            Assert.Contains($"uib.PlayeWin2V2({killer.info.uuid},{killer.info.base_info_name},False,3)", scripts.Calls);
        }
        Assert.False(Match.IsUndecided);
        // Two enemies give one point each and the victory gives three.
        Assert.Equal((0, 1 + 1 + 3), (Match.team1Score, Match.team2Score));
        RunUntil(() => Match.GameHasStartForMap && Match.IsUndecided, 20);
        // The crown goes to the fighter with the kills, not to the whole team.
        Assert.Equal((1, 0), (killer.info.king_ids_num, teammate.info.king_ids_num));
        Assert.Empty(Errors);
    }

    [Fact]
    public void SimultaneousTeamDeathsHaveNoWinner()
    {
        // No frame runs between these deaths, so neither team is the last one left when the match
        // checks.
        Match.characterAllList.ForEach(static fighter => fighter.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage));
        Game.RunFrames(2);
        Assert.Equal((false, 0, 0, null), (Match.IsUndecided, Match.team1Score, Match.team2Score, VictoryCelebration.ins));
    }

    /// <summary>
    /// Fighter 4 is on the bot's team and must block the shot. Fighter 2 is an enemy, so the bot
    /// may fire.
    /// </summary>
    [Theory]
    [InlineData(4, false)]
    [InlineData(2, true)]
    public void BotsDontShootThroughTeammates(int seatBetween, bool shoots)
    {
        var bot = GetFighter(3);
        bot.SetFrozen(false);
        bot.aggress.AssignArmer(1);
        // The constructor removed the bot's own AI, so a new one is created here and run by hand.
        var (ai, bulletsBefore) = (AISystem.Create(bot), bot.aggress.bulletNumLeft);
        // The 200 steps of 0.02 seconds give the bot 4 seconds to decide. The positions are set
        // again in each step, which keeps the three in line at z = 0, 3 and 6.
        for (var i = 0; i < 200; i++)
        {
            bot.MoveHipTo(new Vector3(0, 12, 0));
            GetFighter(seatBetween).MoveHipTo(new Vector3(0, 12, 3));
            GetFighter(1).MoveHipTo(new Vector3(0, 12, 6));
            Game.RunFrames(1, 0.02f);
            ai.Run();
        }
        Assert.Equal(shoots, bot.aggress.bulletNumLeft < bulletsBefore);
    }

    /// <summary>
    /// The two frames let the match react to the death, for example by creating a soul. Without a
    /// killer, nobody is credited.
    /// </summary>
    private void Kill(PlayerRootScript fighter, PlayerRootScript? killer)
    {
        fighter.health.TakeDamage(killer, PlayerHealth.MinDeadlyDamage);
        Game.RunFrames(2);
    }
}
