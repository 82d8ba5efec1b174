/*
 * Runs the tutorial in a simulated game and checks its tasks, opponents, weapons and shield. Each
 * test starts with StartTutorial, which returns only when the match is running; GameMgr.ins,
 * GuideMgr.ins and Self are used after that. The tests then either play through the tasks, with Do
 * choosing the keys from the text on the card, or skip ahead by creating opponents and firing
 * triggers themselves. ShownTask and DistanceToOpponent search the scene at each use, so
 * conditions passed to RunUntil see the current state.
 */
using Client.Data;
using Client.Match;
using Client.Modes;
using Client.Player;
using Client.Script;
using Client.Ui;
using Client.Weapons;

namespace Client.Tests.Modes;

public sealed class TutorialTests : GameTest
{
    private static PlayerRootScript Self => PlayerRootScript.self!;

    /// <summary>How far the opponent is to the right of the player; below 0 if to the left, infinite if there is none.</summary>
    private static float DistanceToOpponent =>
        Array.Find(Object.FindObjectsOfType<PlayerRootScript>(), static fighter => fighter.isRobot && !fighter.info.isNotAlive) is { } other
        ? Self.hipRig.position.z - other.hipRig.position.z
        : float.PositiveInfinity;

    /// <summary>
    /// A hidden card and a missing one both give an empty text. The tutorial has such moments
    /// between tasks, and Do has to act in them too.
    /// </summary>
    private static string ShownTask => GameObject.Find("UIPanelTutorial/Card") is { activeInHierarchy: true } card
        ? card.transform.Find("Text")!.GetComponent<EngineApi.UI.Text>()!.text
        : "";

    [Fact]
    public void FollowingInstructionsCompletesTutorial()
    {
        StartTutorial();
        var shownTasks = new List<string>();
        // The condition also plays: each time it is evaluated, it notes the task and sets the keys
        // for it.
        RunUntil(() =>
        {
            // "is var" matches whatever the text is, so task is set for Do below even when the
            // card is hidden.
            if (ShownTask is var task && task != "" && !shownTasks.Contains(task))
            {
                shownTasks.Add(task);
            }
            Do(task);
            return UIMgr.ins!.activePanelLst.Exists(static panel => panel.name == "UIPanelDialog");
        }, 120);
        Assert.Equal(
            ["Run to the star", "Jump up to the star", "Point at him and punch", "Aim at him and shoot", "Now throw it at him", "Raise your shield"],
            shownTasks);
        Game.Run(1);
        Hold(KeyCode.Return, true);
        RunUntil(() => SceneGameLogin.isInGameLogin);
        // The mode is static and could outlast the match, so leaving the tutorial has to reset it.
        Assert.False(MatchSetup.CurrentMode.IsTutorial);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(1, -1)]
    [InlineData(2, 0)]
    public void OpponentIsGentleAndDeadPlayerIsRevived(int ai, int weapon)
    {
        StartTutorial();
        // Restarts it while it is running.
        LuaMgr.ins!.Eval("Tutorial.start()");
        var before = GameMgr.ins;
        // The first match has already started and would end this wait at once, hence the
        // comparison with it.
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true } match && match != before);
        GuideMgr.ins!.npcMgr.CreateOneNpc(new NpcData { posId = 1, weaponId = weapon, ai = ai });
        RunUntil(() => Self.health.hp < 100, 20);
        // The opponent gives a beginner time.
        Game.Run(1);
        Assert.True(Self.health.hp > 50);
        // Kills the player at once, whatever health is left after the opponent's hits.
        Self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Assert.True(Self.info.isNotAlive);
        RunUntil(() => !Self.info.isNotAlive, 3);
        // Neither the extra opponent nor the death has moved the tutorial on from its first task.
        Assert.Equal("Run to the star", ShownTask);
        Assert.Empty(Errors);
    }

    /// <summary>In the second case the opponent starts at the foot of the step on which the player stands.</summary>
    [Theory]
    [InlineData(-25, 27)]
    [InlineData(10.9f, 12.8f)]
    public void OpponentReachesPlayerAnywhere(float playerZ, float opponentZ)
    {
        StartTutorial();
        GuideMgr.ins!.npcMgr.CreateOneNpc(new NpcData { posId = 1, weaponId = -1, ai = 1 });
        var other = Array.Find(Object.FindObjectsOfType<PlayerRootScript>(), static fighter => fighter.isRobot)!;
        GuideMgr.ins!.ProcessAction(new GuideAction { actionType = GuideActionType.ResetEdge, targetId = 1 });
        // Both positions are read before either fighter moves, as each is placed relative to the
        // other's start.
        var (playerStart, opponentStart) = (Self.hipRig.position, other.hipRig.position);
        Game.Run(0.5f);
        // Only z comes from the test case. In the first case the distance is -25 - 27 = -52: the
        // opponent is 52 to the left.
        Self.MoveHipTo(opponentStart with { z = playerZ });
        other.MoveHipTo(playerStart with { z = opponentZ });
        // The opponent is unarmed, so lost health shows that it got to the player.
        RunUntil(() => Self.health.hp < 100, 20);
    }

    [Fact]
    public void WeaponsDisappearWhenUnarmedOpponentAppears()
    {
        StartTutorial();
        GuideSpawnPoint.GetSpawnPoint(1)!.OnSpawnWeapon(1);
        // Without this check the test would also pass if no weapon had ever appeared.
        Assert.NotEmpty(Object.FindObjectsOfType<WeaponArmer>());
        GuideMgr.ins!.npcMgr.CreateOneNpc(new NpcData { posId = 1, weaponId = -1, ai = 1 });
        Game.RunFrames();
        Assert.Empty(Object.FindObjectsOfType<WeaponArmer>());
    }

    /// <summary>Players who have tried the shield just before may still have it up, or be waiting for it.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void ShieldIsReadyWhenTutorialNeedsIt(float secondsSinceUse)
    {
        StartTutorial();
        RunUntil(static () => Self.playerOpt.RaiseShield() || Self.playerDefence.isDefence);
        Game.Run(secondsSinceUse);
        // Leads through the earlier steps: both stars, the first opponent, picking up a weapon (no
        // card is shown for it), the second opponent, and the throw. The order matters, because a
        // trigger only counts for the current step.
        Trigger(GuideTriggerType.PosTrigger, "1");
        Trigger(GuideTriggerType.PosTrigger, "2");
        Trigger(GuideTriggerType.NpcAllDead);
        Trigger(GuideTriggerType.PickWeapon);
        Trigger(GuideTriggerType.NpcAllDead);
        Trigger(GuideTriggerType.ThrowWeapon);
        RunUntil(static () => ShownTask == "Raise your shield");
        Assert.True(Self.playerOpt.RaiseShield());
        // Raising the shield completes the task, so the card is gone at once.
        Assert.Equal((true, ""), (Self.playerDefence.isDefence, ShownTask));
        RunUntil(static () => DistanceToOpponent < float.PositiveInfinity);
        // If the key is pressed too early, the shield isn't used up.
        Self.playerOpt.RaiseShield();
        RunUntil(static () => !Self.playerDefence.isDefence);
        // Succeeds immediately after the shield has gone down, so the early press didn't start a
        // wait.
        Assert.True(Self.playerOpt.RaiseShield());
        Assert.True(Self.playerDefence.isDefence);

        static void Trigger(GuideTriggerType type, string posId = "") =>
            GuideMgr.ins!.TriggerDrama(type, new Dictionary<string, string> { ["posId"] = posId });
    }

    [Fact]
    public void PatrolWalksBackAndForth()
    {
        StartTutorial();
        GuideMgr.ins!.npcMgr.CreateOneNpc(new NpcData { posId = 1, weaponId = -1, ai = 3 });
        // Slow computers take steps as long as these.
        Game.RunFrames(5, 0.1f);
        var other = Array.Find(Object.FindObjectsOfType<PlayerRootScript>(), static fighter => fighter.isRobot)!;
        Assert.NotEqual(((LitRenderer)Self.jointRenderers[1]).color, ((LitRenderer)other.jointRenderers[1]).color);
        // The player stands still, so changes in the distance come from the opponent: first it
        // moves to the right, then back.
        var start = DistanceToOpponent;
        Game.Run(2);
        var far = DistanceToOpponent;
        Assert.True(far - start > 2);
        Game.Run(3.5f);
        Assert.True(far - DistanceToOpponent > 2);
    }

    /// <summary>A drama is a list of steps. Only its current step reacts to events, and its conditions must match exactly.</summary>
    [Fact]
    public void StepsIgnoreOtherEvents()
    {
        StartTutorial();
        var guide = GuideMgr.ins!;
        // "01" would pass for "1" if ids were compared as numbers.
        foreach (var posId in new[] { "2", "01", "" })
        {
            guide.TriggerDrama(GuideTriggerType.PosTrigger, new Dictionary<string, string> { ["posId"] = posId });
        }
        guide.TriggerDrama(GuideTriggerType.PosTrigger);
        guide.TriggerDrama(GuideTriggerType.NpcAllDead);
        Assert.Equal("Run to the star", ShownTask);
        guide.TriggerDrama(GuideTriggerType.PosTrigger, new Dictionary<string, string> { ["posId"] = "1" });
        // The empty text shows that the matching event has completed the step.
        Assert.Equal("", ShownTask);
        // Loading a running drama, or one that doesn't exist, is reported as an error.
        guide.LoadDrama(1);
        guide.LoadDrama(77);
        Assert.Contains("drama 1 is already running", Errors);
        Assert.Contains("can not find guide drama 77", Errors);
    }

    private void StartTutorial()
    {
        Game.Load("GameLogin");
        Game.RunFrames();
        LuaMgr.ins!.Eval("Tutorial.start()");
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
    }

    private void Do(string task)
    {
        // True in one frame out of 20, so that a key is released between two presses.
        var taps = Time.frameCount % 20 == 0;
        var distance = DistanceToOpponent;
        var isInReach = Math.Abs(distance) < 1.4f;
        // The card is hidden while the player should pick up a weapon, so an empty task counts
        // here as well.
        var needsWeapon = (task is "" or "Now throw it at him") && Self.aggress.attachedArmed is null;
        // There is a weapon along the path. A player who has run past it goes back.
        var weapon = needsWeapon ? Object.FindObjectOfType<WeaponArmer>() : null;
        // Positive means to the right, where z gets smaller. With neither a weapon nor an opponent
        // it is infinite, which makes the player run right, toward the stars.
        var distanceToGoal = weapon == null ? distance : Self.hipRig.position.z - weapon.transform.position.z;
        // While no weapon is there to fetch, the player walks on only as far as z = -9 and waits
        // there.
        var mustWalk = task switch
        {
            "Run to the star" or "Jump up to the star" => true,
            "Point at him and punch" => !isInReach,
            "" or "Now throw it at him" when needsWeapon => weapon != null || Self.hipRig.position.z > -9,
            // Taps only turn the player toward the opponent.
            _ => taps,
        };
        Hold(KeyCode.D, mustWalk && distanceToGoal > 0);
        Hold(KeyCode.A, mustWalk && distanceToGoal < 0);
        Hold(KeyCode.W, taps && task.StartsWith("Jump", StringComparison.Ordinal));
        // In reach of an opponent J is tapped during any task; when shooting, the distance doesn't
        // matter.
        Hold(KeyCode.J, taps && (isInReach || task.EndsWith("shoot", StringComparison.Ordinal)));
        Hold(KeyCode.K, taps && task.StartsWith("Now throw", StringComparison.Ordinal));
        Hold(KeyCode.F, taps && task.StartsWith("Raise", StringComparison.Ordinal));
    }

    /// <summary>
    /// Do calls this for six keys each time, so a key that is no longer needed is released without
    /// further bookkeeping.
    /// </summary>
    private void Hold(KeyCode key, bool isHeld)
    {
        if (isHeld)
        {
            Game.input.Press(key);
        }
        else
        {
            Game.input.Release(key);
        }
    }
}
