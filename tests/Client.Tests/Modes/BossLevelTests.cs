/*
 * Tests the two kinds of boss fight: in Throne, whoever gets the hat becomes a flying boss against
 * all others; in Foundry, all fight a machine together. StartMatch freezes the fighters and
 * switches off the bots' own AI, so nobody acts unless a test unfreezes a fighter and moves him,
 * sets his input or runs an AISystem by hand. Tests wait for the fight to be set up before they
 * act: for IsHatAvailable in Throne, and mostly for a full health of 300 in Foundry. Singletons
 * such as ChangeToBossTicker.ins and MapObjectBoss3.ins give access to the bosses.
 */
using Client.Ai;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Match;
using Client.Modes;
using Client.Multiplayer;
using Client.Player;
using Client.Weapons;
using Wire.Battle;

namespace Client.Tests.Modes;

public sealed class BossLevelTests : GameTest
{
    private const int Throne = 40;
    private const int Foundry = 41;

    private static GameMgr Match => GameMgr.ins!;

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void HatOwnerFightsEverybody(bool bossWins)
    {
        StartMatch(Throne);
        var (boss, hero) = (Match.Players.GetBySeat(3)!, Match.Players.GetBySeat(1)!);
        RunUntil(() => ChangeToBossTicker.ins!.IsHatAvailable);
        // After it was knocked out of the level, the hat drops in again.
        ChangeToBossTicker.ins!.GetComponent<Rigidbody>()!.position = new Vector3(0, -11, 20);
        // A height above 5 near the middle shows that the hat has come in from above, and has not
        // just been put back on the ground.
        RunUntil(() => ChangeToBossTicker.ins!.transform.position is { y: > 5, z: > -1 and < 1 });
        boss.SetFrozen(false);
        // Moving the unfrozen fighter onto the hat is enough to make him the boss; no call is
        // needed.
        boss.MoveHipTo(ChangeToBossTicker.ins!.transform.position);
        RunUntil(() => Match.kingShowText!.text == $"{boss.info.base_info_name} is the boss", 1);
        Assert.False(ChangeToBossTicker.ins!.IsHatAvailable);
        Assert.Equal((1000, 300), (boss.health.hp, hero.health.hp));

        // Either the boss kills the three others, or the hero kills the boss. Each outcome ends
        // the match.
        foreach (var victim in bossWins ? Match.characterAllList.Where(fighter => fighter != boss).ToArray() : [boss])
        {
            victim.health.TakeDamage(bossWins ? boss : hero, PlayerHealth.MinDeadlyDamage);
        }
        RunUntil(() => Match.has_run_game_round_over);
        // A winning boss gets 3 for his three victims and 3 for the win. The hero gets 1 for the
        // kill, 10 for bringing the boss down and 3 for the win, 14 in all.
        Assert.Equal(bossWins ? [3 + 3, 0] : [0, 1 + 10 + 3], new[] { boss.info.score, hero.info.score });
        Assert.Equal(1, (bossWins ? boss : hero).info.king_ids_num_total);
        Game.Run(1);
        Assert.EndsWith(bossWins ? " wins" : " has brought the boss down", Match.kingShowText!.text);
        Assert.Empty(Errors);
    }

    /// <summary>The level's edges are deadly, and players who have just got wings try to fly far.</summary>
    [Theory]
    [InlineData(-1, 1)]
    [InlineData(1, -1)]
    public void FlyingBossStaysInLevel(int right, int up)
    {
        const float BesideTheGround = 8.7f;
        StartMatch(Throne);
        var boss = Match.Players.GetBySeat(3)!;
        boss.SetFrozen(false);
        // The others are frozen at their start positions, in the boss's way.
        Match.characterAllList.ForEach(static fighter => fighter.MoveHipTo(new Vector3(0, 9, 0)));
        // Input to the right moves a fighter towards negative z. With right = -1 the boss starts
        // at z = 8.7 and flies on towards greater z, away from the middle.
        boss.MoveHipTo(new Vector3(0, 0, -right * BesideTheGround));
        ChangeToBossTicker.MakeBoss(boss);
        // 50 steps of 0.1 seconds make 5 seconds of steady flight, with the input renewed before
        // each step.
        for (var i = 0; i < 50; i++)
        {
            boss.playerOpt.input = new MoveInput(right, up, Jump: false);
            Game.Run(0.1f);
        }
        Assert.False(boss.info.isNotAlive);
        // The sign turns both directions into a positive distance. The boss must get at least 15
        // from the middle, so he isn't held back too early, but no further than 21.
        Assert.InRange(-right * boss.hipRig.position.z, 15, 21);
    }

    [Theory]
    [InlineData(10, true)]
    [InlineData(25, false)]
    public void BossDoesNotFollowTargetsOutside(float target, bool follows)
    {
        StartMatch(Throne);
        var boss = Match.Players.GetBySeat(3)!;
        // In the second case the boss is already at 14.5, and following a target at 25 would take
        // him out of the level.
        boss.MoveHipTo(new Vector3(0, 0, follows ? 0 : 14.5f));
        var movement = new BotMovement(boss, new BotPerception(boss), ConfigAI.ConfigAIMainfest.Create());
        movement.BeginFrame();
        movement.Fly(new Vector3(0, 0, target));
        // The input is read only after the frame has been ended. Towards positive z it is
        // negative, so following means X below -0.5.
        movement.EndFrame();
        Assert.Equal(follows, boss.playerOpt.input.X < -0.5f);
    }

    /// <summary>The host sends a snapshot whenever a player joins, or another client becomes the host.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyReconnectedHostRestoresBossFromSnapshot(bool wasDisconnected)
    {
        StartMatch(Throne);
        RunUntil(() => ChangeToBossTicker.ins!.IsHatAvailable);
        var boss = Match.Players.GetBySeat(3)!;
        ChangeToBossTicker.MakeBoss(boss);
        var connection = Connect(isHost: true);
        // Sent while the boss is alive, so the snapshot contradicts the death that follows.
        MatchSnapshot.Send(Match);
        boss.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        if (wasDisconnected)
        {
            ReconnectAsFormerHost(connection);
        }
        else
        {
            connection.IsHost = false;
            MatchSnapshot.Apply(Match, connection.Sent.OfType<HostSnapshot>().First());
        }
        // Drops what was sent before, so that a MatchOverRequest found below must come from the
        // time after the snapshot.
        connection.Sent.Clear();
        Game.Run(1.5f);
        // After a reconnection the boss lives and no end is requested. Without one he stays dead,
        // and the match is reported as over.
        Assert.Equal((!wasDisconnected, !wasDisconnected), (boss.info.isNotAlive, connection.Sent.OfType<MatchOverRequest>().Any()));
    }

    /// <summary>
    /// No black hole ends the fight in this level: when the time is up, the player with the hat wins. While people who are out wait, the time is cut to a
    /// few seconds if only bots still fight, and to a little more if one player is left against the boss. If only bots are out, the full time is played.
    /// </summary>
    [Theory]
    [InlineData(true, false, 8)]
    [InlineData(false, true, 18)]
    [InlineData(false, false, 40)]
    public void BossLevelIsShortenedForWaitingPlayers(bool killsPlayer, bool othersAreHuman, float seconds)
    {
        StartMatch(Throne);
        RunUntil(() => ChangeToBossTicker.ins!.IsHatAvailable);
        ChangeToBossTicker.MakeBoss(Match.Players.GetBySeat(3)!);
        // Only the boss can fly, so he is left out. With killsPlayer the local player dies;
        // otherwise all bots except the boss do.
        foreach (var victim in Match.characterAllList.FindAll(fighter => !fighter.flyAble && PlayerRootScript.IsSelf(fighter) == killsPlayer))
        {
            // Turns the victims into human players where the case asks for it, and leaves IsAI as
            // it is otherwise.
            victim.IsAI &= !othersAreHuman;
            victim.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        }
        Game.Run(seconds);
        Assert.False(Match.has_run_game_round_over);
        if (!killsPlayer && !othersAreHuman)
        {
            return;
        }
        // Together with the wait above this sets both limits: the match ends 8 to 13 seconds after
        // the deaths in the first case, and 18 to 23 in the second.
        RunUntil(() => Match.has_run_game_round_over, 5);
        Assert.Empty(Object.FindObjectsOfType<DarkCricleObject>());
        Assert.Equal(1, Match.Players.GetBySeat(3)!.info.king_ids_num_total);
        Assert.Empty(Errors);
    }

    [Fact]
    public void LastHitOnMachineWinsMatch()
    {
        StartMatch(Foundry);
        var boss = MapObjectBoss3.ins!;
        var hero = Match.Players.GetBySeat(2)!;
        // The machine's fight gives each fighter 300 health, so this value shows that it has
        // begun.
        RunUntil(() => hero.health.fullHp == 300);
        Assert.All(Match.characterAllList, static fighter => Assert.Equal(fighter.info.specialSkinid == 1, fighter.Skin!.IsHiddenByCostume));
        // The check above would also hold if nobody wore a costume that hides the skin, so at
        // least one has to.
        Assert.Contains(Match.characterAllList, static fighter => fighter.Skin!.IsHiddenByCostume);
        // The fighters are frozen and their AI is off, so the machine has to attack without being
        // provoked.
        RunUntil(() => Match.characterAllList.Exists(fighter => fighter.health.hp < 300), 30);
        // One hit of 999 must not be enough; the second, which makes 1998, destroys the machine.
        boss.GetComponent<DamageTaker>()!.TakeDamage(new(DamageTaker.DamageType.Player, 999, hero));
        Assert.False(boss.IsDead);
        boss.GetComponent<DamageTaker>()!.TakeDamage(new(DamageTaker.DamageType.Player, 999, hero));
        RunUntil(() => Match.has_run_game_round_over);
        // 10 for the last hit and 3 for the win. The damage itself earns nothing.
        Assert.Equal(10 + 3, hero.info.score);
        Assert.Empty(Errors);
    }

    /// <summary>Below the machine all fighters stand close together.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(3, true)]
    public void BotsDontShootMachineThroughTeammates(float teammateDistance, bool shoots)
    {
        StartMatch(Foundry);
        var (bot, teammate) = (Match.Players.GetBySeat(2)!, Match.Players.GetBySeat(3)!);
        bot.SetFrozen(false);
        bot.aggress.AssignArmer(1);
        var (ai, shots) = (AISystem.Create(bot), bot.aggress.bulletNumLeft);
        // Later there are loose weapons, which could push the two apart.
        for (var i = 0; i < 140; i++)
        {
            // Both are put back in each frame. At distance 0 the teammate is straight above the
            // bot, in the line of fire to the machine; at 3 he is beside it.
            bot.MoveHipTo(new Vector3(0, -4, 0));
            teammate.MoveHipTo(new Vector3(0, -1.5f, teammateDistance));
            // 140 frames of 0.02 seconds give the bot 2.8 seconds to decide.
            Game.RunFrames(1, 0.02f);
            ai.Run();
        }
        Assert.Equal(shoots, bot.aggress.bulletNumLeft < shots);
    }

    /// <summary>Bots find shelter from the machine's beams without passing others or jumping into a beam.</summary>
    [Fact]
    public void BotsReachShelterBelowMachine()
    {
        StartMatch(Foundry);
        var bots = Match.characterAllList.FindAll(static fighter => fighter.IsAI);
        RunUntil(() => MapObjectBoss3.ins!.IsUsingBeams && bots[0].health.fullHp == 300, 60);
        // A frozen fighter would block the way.
        PlayerRootScript.self!.MoveHipTo(new Vector3(0, -4, 10));
        // One position for each of the three bots. A match with more bots would run past the end
        // of the array.
        float[] positions = [-3, 6, -6];
        for (var i = 0; i < bots.Count; i++)
        {
            bots[i].SetFrozen(false);
            bots[i].MoveHipTo(new Vector3(0, -4, positions[i]));
            // Makes up for earlier hits, so that at the end any value other than 300 means that a
            // beam has struck since.
            bots[i].health.hp = 300;
        }
        var ais = bots.ConvertAll(static bot => AISystem.Create(bot));
        while (MapObjectBoss3.ins!.IsUsingBeams)
        {
            Game.RunFrames(1, 0.02f);
            // The bots' own AI components are disabled, so the decisions have to be run here after
            // each frame.
            ais.ForEach(static ai => ai.Run());
        }
        Assert.All(bots, static bot => Assert.Equal(300, bot.health.hp));
    }

    /// <summary>Some players' maps have no weapons. Bots throw bombs at the machine: if they shot them, the bombs would fall on teammates.</summary>
    [Theory]
    [InlineData(0, -1)]
    [InlineData(7, 3.4f)]
    public void BotsAttackMachineWithFistsAndBombs(int weapon, float height)
    {
        StartMatch(Foundry);
        MapObjectBoss3.ins!.transform.position = new Vector3(0, height, 0);
        var bot = Match.Players.GetBySeat(2)!;
        bot.SetFrozen(false);
        bot.MoveHipTo(new Vector3(0, -4, 3));
        if (weapon > 0)
        {
            // The weapon appears where the bot stands, so the bot can pick it up at once. Weapon 0
            // means that there is none, and only fists are left.
            MultiPlayerMgr.ins!.RequestSpawnWeapon(weapon, bot.hipRig.position);
        }
        var ai = AISystem.Create(bot);
        RunUntil(() =>
        {
            // The AI runs inside the condition, because RunUntil evaluates this again and again
            // while time passes.
            ai.Run();
            return MapObjectBoss3.ins.HpRate < 1;
        }, 2.5f);
    }

    /// <summary>In maps with both bosses, latecomers may learn who has the hat before the machine starts.</summary>
    [Fact]
    public void MachineDoesNotWeakenHatOwner()
    {
        StartMatch(Foundry);
        var boss = Match.Players.GetBySeat(2)!;
        ChangeToBossTicker.MakeBoss(boss);
        boss.health.hp = 600;
        // Watches another player to learn when the machine's fight begins, since the hat owner's
        // own health must not be reset to 300.
        RunUntil(() => Match.Players.GetBySeat(1)!.health.fullHp == 300);
        // The hat owner still has 600 of 1000, which is 0.6. A maximum lowered to 300 would change
        // this rate.
        Assert.Equal(0.6f, boss.health.BossHpRate);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void MachineWinsWhenAllAreDeadOrTimeIsUp(bool isTimeUp)
    {
        StartMatch(Foundry);
        RunUntil(() => Match.characterAllList[0].health.fullHp == 300);
        if (isTimeUp)
        {
            Match.SyncGameRoundOver();
        }
        else
        {
            Match.characterAllList.ToList().ForEach(static fighter => fighter.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage));
        }
        RunUntil(() => Match.kingShowText!.text == "The boss wins", 1);
        RunUntil(() => Match.has_run_game_round_over);
        // When the machine wins, no fighter may be credited with a win.
        Assert.All(Match.characterAllList, static fighter => Assert.Equal(0, fighter.info.king_ids_num_total));
        Assert.Empty(Errors);
    }

    [Fact]
    public void DeathsWhileCatchingUpDontLetMachineWin()
    {
        StartMatch(Foundry);
        var connection = Connect(isHost: true);
        MatchSnapshot.Send(Match);
        connection.IsHost = false;
        // Loads the same level again, as a client does that has fallen behind; the snapshot from
        // before then brings it up to date.
        Match.Levels.Load(Match.Levels.Current);
        RunUntil(() => Match.Levels.Stage == LevelStage.Ready);
        Match.Levels.CatchUpWithOthers();
        MatchSnapshot.Apply(Match, connection.Sent.OfType<HostSnapshot>().First());
        Match.characterAllList[0].health.TakeDamageNet(0, 0);
        // One of four fighters has died, so three must be left. If the others were not counted as
        // alive yet, this single death would look like the machine's victory.
        Assert.Equal((3, false), (Match.Players.Alive.Count, Match.Rules.HasMachineBossWon));
    }

    /// <summary>Players may copy the machine into their own maps.</summary>
    [Fact]
    public void BossInPlayerMapDoesNotAddBossRules()
    {
        const int SceneForUserMaps = 14;
        StartMatch(2);
        var map = ContentFiles.ReadText("levels/foundry.json")!;
        var revisionId = MapIds.GetRevisionId(7, map);
        // The copy is stored under its revision id, which is also the customsId that the level is
        // loaded with below.
        Serializable.SaveToFile($"{revisionId}.json", map);
        Match.Levels.Load(new LoadMapInfo(SceneForUserMaps, customsId: revisionId));
        // Waits for the machine as well as for the stage, so the rules are not checked while level
        // 2 is still in place.
        RunUntil(static () => MapObjectBoss3.ins is not null && Match.Levels.Stage == LevelStage.Ready);
        // Rejects BossRules and also any class derived from it.
        Assert.IsNotAssignableFrom<BossRules>(Match.Rules);
    }

    private void StartMatch(int level)
    {
        MatchSetup.Next = new(level);
        Game.Load("GameLobby");
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        foreach (var fighter in Match.characterAllList)
        {
            // Fighters without this component, such as the local player, are only frozen.
            if (fighter.GetComponent<SimpleAI2>() is { } ai)
            {
                ai.enabled = false;
            }
            fighter.SetFrozen(true);
        }
    }
}
