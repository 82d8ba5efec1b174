/*
 * Loads real levels with bots and checks what the main camera shows while fighters stand, run,
 * die, revive or are watched by a dead player. StartLevel begins a match and switches the bots
 * off, and then the tests place fighters with MoveHipTo, run frames and read the camera's position
 * and orthographicSize. The level's horizontal axis is z, with its left end at positive z, and
 * half the view's width is orthographicSize times aspect. Match setup and DevConfig are static, so
 * MatchSetup.Next has to be set before the scene loads, and Dispose restores the switch that
 * StartLevel changes.
 */
using Client.Ai;
using Client.Cameras;
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Player;
using Client.Presentation;
using Server;

namespace Client.Tests.Presentation;

public sealed class BattleCameraTests : GameTest
{
    private const int Ordinary = 1;
    private const int Wide = 9;
    private const int Race = 20;
    private const int Brawl = 25;

    private static GameMgr Match => GameMgr.ins!;

    private static Camera View => Camera.main!;

    [Theory]
    [InlineData(4f / 3)]
    [InlineData(21f / 9)]
    public void FightersAreVisibleAtAnyAspectRatio(float aspect)
    {
        StartLevel(Ordinary);
        View.aspect = aspect;
        Game.RunFrames();
        Assert.All(Match.characterAllList, fighter => AssertVisible(fighter, 0.05f));
    }

    [Fact]
    public void WideViewFollowsSmoothlyInsideTheLevel()
    {
        StartLevel(Wide);
        Game.Run(1);
        var self = PlayerRootScript.self!;
        AssertVisible(self, 0.05f);
        self.SetFrozen(true);
        self.MoveHipTo(new Vector3(0, 0, 24));
        // The view has to come to rest at this end, since the loop below starts with a speed of 0.
        Game.Run(5);
        var (last, lastSpeed) = (View.transform.position.z, 0f);
        // The fighter is carried from one end to the other, a little faster than fighters run.
        for (var z = 24f; z > -30; z -= 9 * Time.fixedDeltaTime)
        {
            self.MoveHipTo(new Vector3(0, 0, z));
            Game.RunFrames(1, Time.fixedDeltaTime);
            AssertFullyVisible(self);
            var speed = View.transform.position.z - last;
            // This limits the change of speed between two frames, not the speed itself, so a jerk
            // fails and a fast but even movement passes.
            Assert.InRange(speed - lastSpeed, -0.05f, 0.05f);
            (last, lastSpeed) = (View.transform.position.z, speed);
            // The centre's distance from 0 plus half the width is the view's outer border, which
            // must stay within 34. The 0.01 is for rounding.
            Assert.InRange(Math.Abs(last) + View.orthographicSize * View.aspect, 0, 34.01f);
        }
    }

    /// <summary>Each landing slows runners down for a moment, and some players only tap the key.</summary>
    [Theory]
    [InlineData(25)]
    [InlineData(6)]
    public void ViewFollowsRunnersSmoothly(int heldStepsOf25)
    {
        StartLevel(Race);
        var self = PlayerRootScript.self!;
        self.SetFrozen(true);
        var (z, last) = (30f, 0f);
        for (var step = 0; step < 250; step++)
        {
            // The key goes down at the start of every 25 steps. The remainder never reaches 25, so
            // that case holds the key throughout, while 6 releases it after 6 steps.
            if (step % 25 == 0)
            {
                Game.input.Press(KeyCode.D);
            }
            else if (step % 25 == heldStepsOf25)
            {
                Game.input.Release(KeyCode.D);
            }
            // The runner is slower in 8 of every 40 steps, which gives 0.112 a step on average.
            z -= step % 40 < 8 ? 0.08f : 0.12f;
            self.MoveHipTo(new Vector3(0, 3, z));
            Game.RunFrames(1, Time.fixedDeltaTime);
            // The first steps are left out because the view still has to catch up with the runner.
            if (step > 100)
            {
                // The lower limit is above the runner's slow pace of 0.08, so the view has to even
                // out the slow phases instead of copying them.
                Assert.InRange(last - View.transform.position.z, 0.09f, 0.14f);
            }
            last = View.transform.position.z;
        }
    }

    /// <summary>The camera moves in physics steps with the player's own fighter, but in each frame when a dead player watches others.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ParallaxLayersFollowTheViewInEachFrame(bool isWatching)
    {
        StartLevel(Wide);
        Game.Run(1);
        if (isWatching)
        {
            // Killing the player's own fighter turns the player into a spectator, and the test
            // waits until the automatic view has taken over.
            PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
            RunUntil(static () => SpectatorView.ins!.NowCameraStatusIsAutomaticChange);
        }
        var layer = Match.topSceneLevelInfo!.GetComponentInChildren<EditorSerializeObjectsRoot>()!.Layers.GetLayerByIndex(3)!;
        var (parallax, firstOffset) = (0.21f, float.NaN);
        for (var z = 0f; z < 12; z += 0.3f)
        {
            Match.characterAllList.ForEach(fighter => fighter.MoveHipTo(new Vector3(0, 3, z)));
            // These frames are not tied to the length of a physics step, so that positions between
            // steps matter.
            Game.RunFrames(1, 1 / 30f);
            // Blend and Restore enclose the two reads, so both positions belong to the same drawn
            // moment and the next frame goes on from the unblended ones.
            Game.engine.interpolation.Blend(Time.blend);
            // If the view moves by 1, the layer has to move by 0.21, and this difference stays the
            // same.
            var offset = layer.position.z - parallax * View.transform.position.z;
            Game.engine.interpolation.Restore();
            // NaN marks that there is no offset yet, so the first frame sets the value that the
            // others are compared with.
            firstOffset = float.IsNaN(firstOffset) ? offset : firstOffset;
            Assert.Equal(firstOffset, offset, 0.002f);
        }
        // A view that stood still would pass the check above, so it must also have moved.
        Assert.InRange(View.transform.position.z, 4, 20);
    }

    [Fact]
    public void ViewZoomsSmoothlyWhilePlayersArrive()
    {
        // StartLevel would wait until the fight starts, but this test needs the frames before
        // that.
        MatchSetup.Next = new(Level: Wide, Bots: 3);
        Game.Load("GameLobby");
        RunUntil(static () => BattleCameras.ins is { FollowCameras.Count: > 0 });
        // The size is stored before each frame, so the ratio compares neighbouring frames: from 10
        // it may go to between 9.5 and 10.5.
        for (var last = View.orthographicSize; !Match.GameHasStartForMap; last = View.orthographicSize)
        {
            Game.RunFrames(1, Time.fixedDeltaTime);
            Assert.InRange(View.orthographicSize / last, 0.95f, 1.05f);
        }
    }

    /// <summary>From farther away the lower end of the level's scenery would be visible.</summary>
    [Fact]
    public void WaitingViewIsNoWiderThanFightView()
    {
        MatchSetup.Next = new(Ordinary, Bots: 3);
        Game.Load("GameLobby");
        var farthest = 0f;
        RunUntil(() =>
        {
            // The last call also counts the frame in which the fight starts. So farthest is at
            // least the final size, and being equal to it means that no earlier view was wider.
            farthest = Math.Max(farthest, View.orthographicSize);
            return Match.GameHasStartForMap;
        });
        Assert.Equal(View.orthographicSize, farthest, 0.1f);
    }

    /// <summary>There are twice as many frames as physics steps.</summary>
    [Fact]
    public void ViewUpdatesItsZoomInEachFrame()
    {
        StartLevel(Ordinary);
        Match.characterAllList.ForEach(static fighter => fighter.SetFrozen(true));
        // One distant fighter makes the view zoom out. Bringing all together afterwards starts a
        // long zoom in, which the loop measures while it is still under way.
        Match.characterAllList[^1].MoveHipTo(new Vector3(0, 3, 19));
        Game.Run(3);
        Match.characterAllList.ForEach(static fighter => fighter.MoveHipTo(new Vector3(0, 3, 0)));
        Game.Run(0.5f);
        for (var i = 0; i < 20; i++)
        {
            var last = View.orthographicSize;
            // With half steps, some frames contain no physics step. The size has to shrink in
            // those too.
            Game.RunFrames(1, Time.fixedDeltaTime / 2);
            Assert.InRange(View.orthographicSize, 0, last - 0.005f);
        }
    }

    /// <summary>Fighters are visible from fingertips to feet, with a margin. Only in maps wider than any view may the farthest be outside it.</summary>
    [Theory]
    [InlineData(Ordinary, 0, new float[] { -19, 2, 19 }, 3)]
    [InlineData(Wide, 23, new float[] { -29, -29, -29 }, 3)]
    [InlineData(Wide, 0, new float[] { -29, 26, 29 }, 3)]
    [InlineData(Wide, -30, new float[] { 33, 34, 42 }, 2)]
    public void AllFightersAreFullyVisible(int level, float own, float[] rivals, int visibleRivals)
    {
        StartLevel(level);
        Assert.All(Match.characterAllList, AssertFullyVisible);
        Match.edgebox_gaming.SetLeft(Match.edgebox_gaming.Edges!.Value.Left + 10);
        // The cameras have to be told about the changed edge, which is now 10 farther out on the
        // left.
        BattleCameras.ins!.ResetCameraEdge();
        // Rivals take their places in the order of the fighter list, one for each of the three
        // bots.
        var positions = new Queue<float>(rivals);
        foreach (var fighter in Match.characterAllList)
        {
            fighter.SetFrozen(true);
            fighter.MoveHipTo(new Vector3(0, 3, PlayerRootScript.IsSelf(fighter) ? own : positions.Dequeue()));
        }
        Game.Run(4);
        // In the last case the own fighter is at -30 and the rivals are 63, 64 and 72 away, so the
        // one at 42 may be out of view.
        var nearest = Match.characterAllList.FindAll(fighter => !PlayerRootScript.IsSelf(fighter))
            .OrderBy(static fighter => Math.Abs(fighter.hipRig.position.z - PlayerRootScript.self!.hipRig.position.z)).Take(visibleRivals);
        Assert.All(nearest.Append(PlayerRootScript.self!), AssertFullyVisible);
    }

    /// <summary>The rivals are revived at that moment, and the camera mustn't have to find them while the fight begins.</summary>
    [Fact]
    public void WinnersSeeAllRivalsAtTheNextLevelsStart()
    {
        StartLevel(Wide);
        Game.Run(1);
        Match.characterAllList.FindAll(static fighter => !PlayerRootScript.IsSelf(fighter))
            .ForEach(static rival => rival.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage));
        // The flag is still set right after the deaths. Without this wait the next one would end
        // at once, in the old level.
        RunUntil(static () => !Match.GameHasStartForMap);
        RunUntil(static () => Match.GameHasStartForMap, 20);
        Assert.All(Match.characterAllList, AssertFullyVisible);
    }

    [Fact]
    public void ViewIgnoresFightersBelowTheLevel()
    {
        StartLevel(Ordinary);
        Game.Run(1);
        foreach (var rival in Match.characterAllList.FindAll(static fighter => !PlayerRootScript.IsSelf(fighter)))
        {
            // The rivals die far below and to the side, where a view that included them would have
            // to zoom out.
            rival.MoveHipTo(new Vector3(0, -12, 18));
            rival.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        }
        var size = View.orthographicSize;
        RunUntil(static () => !Match.GameHasStartForMap);
        RunUntil(() =>
        {
            // The check sits inside the wait's condition, so it covers the time up to the next
            // start and not just the end.
            Assert.Equal(size, View.orthographicSize, 0.2f);
            return Match.GameHasStartForMap;
        }, 20);
    }

    /// <summary>The view has room for only one of them.</summary>
    [Fact]
    public void ViewDoesNotSwingBetweenEquallyFarRivals()
    {
        StartLevel(Wide, bots: 2);
        // These edges make room for rivals at 40 and -40, too far apart for one view.
        Match.edgebox_gaming.SetLeft(90);
        Match.edgebox_gaming.SetRight(-90);
        BattleCameras.ins!.ResetCameraEdge();
        var positions = new Queue<float>([-40, 40]);
        foreach (var fighter in Match.characterAllList)
        {
            fighter.SetFrozen(true);
            fighter.MoveHipTo(new Vector3(0, 3, PlayerRootScript.IsSelf(fighter) ? -1 : positions.Dequeue()));
        }
        Game.Run(4);
        var before = View.transform.position.z;
        // At -1 the rival at -40 is nearer, by 39 to 41, and at 1 it is the other one. The view
        // must not change sides for that.
        PlayerRootScript.self!.MoveHipTo(new Vector3(0, 3, 1));
        Game.Run(4);
        Assert.InRange(View.transform.position.z - before, -3, 3);
    }

    /// <summary>Even if they return at the other end of the level.</summary>
    [Fact]
    public void RevivedPlayersAreVisibleAtOnce()
    {
        MatchSetup.Next = new(Level: Brawl, Bots: 1) { Mode = GameModes.Brawl };
        Game.Load("GameLobby");
        RunUntil(static () => Match.GameHasStartForMap);
        // StartLevel can't choose the game mode, so the bots are switched off here in the same
        // way.
        Object.FindObjectsOfType<SimpleAI2>().ToList().ForEach(static bot => (bot.enabled, bot.GetComponent<PlayerOpt>()!.input) = (false, default));
        var self = PlayerRootScript.self!;
        // The ends alternate, so a fighter who returns elsewhere is far from where the view was
        // when he died.
        foreach (var end in new[] { 29, -29, 29 })
        {
            Match.characterAllList.ForEach(fighter => fighter.MoveHipTo(new Vector3(0, 0, end)));
            Game.Run(1);
            self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
            RunUntil(() => !self.info.isNotAlive, 8);
            // One frame is all the time the view gets to reach the revived fighter.
            Game.RunFrames(1, Time.fixedDeltaTime);
            AssertVisible(self, 0.05f);
        }
    }

    [Fact]
    public void SpectatorsDragTheViewInsideTheLevel()
    {
        StartLevel(Wide);
        Match.topSceneLevelInfo!.CurrentSerializeMap!.map_parkour = new() { edgebox_left = 60, edgebox_right = -60, edgebox_up = 60, edgebox_down = -60 };
        BattleCameras.ins!.EnableParkourCameraSlider();
        Game.RunFrames(2);
        var before = View.transform.position;
        Drag(new Vector2(150, -50));
        // A drag of 50 pixels moves the view by 1 unit against the finger's direction: 150 to the
        // right gives 3 towards positive z, and 50 down gives 1 up.
        Assert.Equal(0, Vector3.Distance(new Vector3(0, 1, 3), View.transform.position - before), 0.001f);
        // Thirty drags would add up to 90 units, so the level's edge has to stop the view.
        for (var i = 0; i < 30; i++)
        {
            Drag(new Vector2(150, 0));
        }
        Assert.InRange(View.transform.position.z, 30, 60 + 13 - 2 * View.orthographicSize * View.aspect);

        // The camera glides on for a while, but a touch stops it.
        var draggable = View.GetComponent<ParkourCameraSlider>()!;
        draggable.SetPosX(-10);
        // SetPosX places the right border of the view, not its centre, at the given z.
        Assert.Equal(0, View.ViewportToWorldPoint(new Vector3(1, 0.5f, 1)).z + 10, 0.001f);
        draggable.StartAutoSlide(Vector2.zero, new Vector2(100, 0));
        var from = View.transform.position.z;
        Game.Run(1);
        // A swipe of 100 pixels glides on by about 2 units, the same scale as for dragging.
        Assert.InRange(View.transform.position.z - from, 1.8f, 2.1f);
        // A touch that doesn't move is enough to end the glide. Afterwards the position must not
        // change at all.
        Drag(Vector2.zero);
        from = View.transform.position.z;
        Game.Run(0.5f);
        Assert.Equal(from, View.transform.position.z);
    }

    /// <summary>While a level loads, the boxes at its edges are off: at their old places they would push the crates of this wide level away.</summary>
    [Fact]
    public void EdgesDontPushObjectsWhileLevelLoads()
    {
        StartLevel(Wide);
        Game.Run(1);
        var crates = Object.FindObjectsOfType<Rigidbody>().Where(body => body.name == "11001").ToArray();
        Assert.Equal(4, crates.Length);
        // Crates that had been pushed off their places would have left this range of heights.
        Assert.All(crates, crate => Assert.InRange(crate.position.y, -2, 0));
    }

    [Fact]
    public void ViewStandsStillAfterWideLevels()
    {
        StartLevel(Wide);
        Game.Run(1);
        // Makes sure that there were cameras to remove, or the check for none below would prove
        // nothing.
        Assert.NotEmpty(BattleCameras.ins!.FollowCameras);
        var next = new LoadMapInfo(Ordinary);
        Match.StartMatch(next);
        Game.Run(4);
        Match.SyncStartGame(next);
        Assert.Empty(BattleCameras.ins!.FollowCameras);
        // The view has to return to its fixed place instead of staying where the wide level left
        // it.
        Assert.Equal(0, Vector3.Distance(new Vector3(-10000, 0, 0), View.transform.position), 0.001f);
    }

    [Fact]
    public void RaceSpectatorsSeeWhoeverRuns()
    {
        StartLevel(Ordinary);
        Match.characterAllList.ForEach(static fighter => fighter.SetFrozen(true));
        var spectated = new SpectatedRunner();
        foreach (var runner in Match.characterAllList.Take(2))
        {
            // The second runner starts at 0 while the first still stands near 15, so the test
            // tells who is running from who is ahead.
            for (var z = 0f; z < 15; z += 0.1f)
            {
                runner.MoveHipTo(new Vector3(0, 3, z));
                Game.RunFrames();
                spectated.Refresh();
            }
            Assert.Same(runner, spectated.Runner);
        }
    }

    /// <summary>Clicks don't count, nor does "Settings/Button".</summary>
    [Theory]
    [InlineData(false, 150, true)]
    [InlineData(false, 10, false)]
    [InlineData(true, 150, false)]
    public void RaceSpectatorsFollowRunnersUntilTheyDragTheView(bool isOnButton, float distance, bool isDragged)
    {
        StartLevel(Race);
        BattleCameras.ins!.WatchRace();
        Drag(new Vector2(-distance, 0), isOnButton ? GameObject.Find("Settings/Button")!.transform.position : null);
        // No follow cameras are left once a drag has taken over. A movement of 10 pixels still
        // counts as a click.
        Assert.Equal(isDragged, BattleCameras.ins.FollowCameras.Count == 0);
    }

    [Fact]
    public void DeadPlayersSeeTheOthersInTurn()
    {
        StartLevel(Wide);
        Game.Run(1);
        PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.Run(4);
        AssertWatched(GetFighter(2));
        Game.Run(5);
        AssertWatched(GetFighter(3));
        // The fighter being watched dies, so the view has to move on sooner than its usual turn.
        GetFighter(3).health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.Run(2);
        AssertWatched(GetFighter(4));

        // With two fighters left, the button selects one of them, and then the automatic view again.
        SpectatorView.ins!.BtnChangeCameraFollowPlayer();
        Assert.False(SpectatorView.ins!.NowCameraStatusIsAutomaticChange);
        Game.Run(3);
        AssertWatched(GetFighter(2));
        SpectatorView.ins!.BtnChangeCameraFollowPlayer();
        Assert.True(SpectatorView.ins!.NowCameraStatusIsAutomaticChange);

        GetFighter(4).health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        // One fighter is left, so the level is decided and the ordinary camera takes over again.
        Game.RunFrames();
        Assert.True(View.GetComponent<WildMileeCamera>()!.enabled);
    }

    [Fact]
    public void DeadPlayersHearFromTheMiddleOfTheView()
    {
        StartLevel(Ordinary);
        Game.Run(1);
        var self = PlayerRootScript.self!;
        AssertHearsFrom(self.hipRig.position.z);
        self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.Run(1.5f);
        AssertHearsFrom(View.transform.position.z);
        self.health.Revive();
        // The hip's position is read after the revival, so the listener has to follow the fighter
        // and no longer the view.
        AssertHearsFrom(self.hipRig.position.z);

        void AssertHearsFrom(float z)
        {
            Game.RunFrames();
            Assert.Equal(z, AudioListener.current!.transform.position.z, 0.5f);
        }
    }

    /// <summary>All fighters are in view already.</summary>
    [Fact]
    public void ViewStaysWhenTheNextFighterIsVisible()
    {
        StartLevel(Wide);
        Game.Run(1);
        // All places are within 20 of the middle, so changing the watched fighter gives no reason
        // to move.
        var positions = new Queue<float>([0, -20, 20, 0]);
        foreach (var fighter in Match.characterAllList)
        {
            fighter.SetFrozen(true);
            fighter.MoveHipTo(new Vector3(0, 3, positions.Dequeue()));
        }
        PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.Run(6);
        AssertWatched(GetFighter(2));
        for (var i = 0; i < 120; i++)
        {
            var last = View.transform.position.z;
            Game.RunFrames();
            Assert.Equal(last, View.transform.position.z, 0.05f);
        }
        // The turn did pass to the next fighter during these frames, so the view stood still in
        // spite of it.
        AssertWatched(GetFighter(3));
    }

    /// <summary>Even a click on the view stops it from following fighters, so there has to be a way back.</summary>
    [Fact]
    public void DeadPlayersCanReturnFromADraggedView()
    {
        StartLevel(Wide);
        Game.Run(1);
        // So far away that the camera has to zoom out.
        GetFighter(4).SetFrozen(true);
        GetFighter(4).MoveHipTo(new Vector3(0, 3, -30));
        PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.Run(4);
        AssertWatched(GetFighter(2));
        var before = View.transform.position.z;
        Drag(new Vector2(50, 0));
        // The scale is 50 pixels a unit here too, although the view had to zoom out.
        Assert.InRange(View.transform.position.z - before, 0.9f, 1.1f);
        Assert.False(SpectatorView.ins!.NowCameraStatusIsAutomaticChange);
        // The button ends the dragged view and selects the next fighter.
        GameObject.Find("UIPanelWatch")!.GetComponentInChildren<EngineApi.UI.Button>()!.onClick!.Invoke();
        Game.Run(3);
        AssertWatched(GetFighter(3));
        GetFighter(3).health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.Run(3);
        AssertWatched(GetFighter(4));

        // Only one fighter is still alive, so the level is decided, and there is nothing more to watch.
        GetFighter(4).health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.Run(0.5f);
        Assert.Null(GameObject.Find("UIPanelWatch"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void DeadPlayersDragTheViewToTheLevelEdges()
    {
        StartLevel(Wide);
        Game.Run(1);
        DieAndWatch();
        PlayerRootScript.self!.health.Revive();
        // As if the next level were wider.
        Match.topSceneLevelInfo!.CurrentSerializeMap!.map_expansion!.SetEdgeBox(200, -200, 60, -60);
        Game.Run(1);
        // The second death has to use the new edges, not those from the first time.
        DieAndWatch();
        for (var i = 0; i < 20; i++)
        {
            Drag(new Vector2(150, 0));
        }
        // Twenty drags add up to about 60 units, which the wider edges leave room for.
        Assert.InRange(View.transform.position.z, 40, 80);

        void DieAndWatch()
        {
            PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
            RunUntil(static () => SpectatorView.ins!.NowCameraStatusIsAutomaticChange);
            Game.RunFrames();
        }
    }

    /// <summary>
    /// Plays a whole touch in screen pixels. Frames run after each phase, since a press, move and
    /// release within one frame wouldn't be seen as separate events.
    /// </summary>
    private void Drag(Vector2 direction, Vector2? from = null)
    {
        var start = from ?? new Vector2(400, 300);
        Game.input.AddFinger(1, start);
        Game.RunFrames();
        Game.input.MoveFinger(1, start + direction);
        Game.RunFrames();
        Game.input.LiftFinger(1);
        Game.RunFrames(2);
    }

    private static PlayerRootScript GetFighter(int seat) => Match.characterAllList.Find(fighter => fighter.info.id_in_room == seat)!;

    private static void AssertVisible(PlayerRootScript fighter, float margin)
    {
        // Viewport coordinates run from 0 to 1 across the screen, so a margin of 0.05 keeps the
        // hip out of the outer 5 percent.
        var seen = View.WorldToViewportPoint(fighter.hipRig.position);
        Assert.InRange(seen.x, margin, 1 - margin);
        Assert.InRange(seen.y, margin, 1 - margin);
    }

    private static void AssertFullyVisible(PlayerRootScript fighter) => Assert.All(fighter.GetComponentsInChildren<Rigidbody>(), static part =>
    {
        // The view is twice orthographicSize high, so this margin is 1 world unit as a share of
        // the height: 0.05 for a size of 10. Dividing by aspect gives the same unit across the
        // width.
        var (seen, margin) = (View.WorldToViewportPoint(part.position), 1 / (2 * View.orthographicSize));
        Assert.InRange(seen.x, margin / View.aspect, 1 - margin / View.aspect);
        Assert.InRange(seen.y, margin, 1 - margin);
    });

    private static void AssertWatched(PlayerRootScript fighter) =>
        Assert.Same(fighter.hip.transform, View.GetComponent<Follow>()!.target);

    private void StartLevel(int level, int bots = 3)
    {
        MatchSetup.Next = new(Level: level, Bots: bots);
        Game.Load("GameLobby");
        RunUntil(() => Match.GameHasStartForMap);
        // Only the test moves fighters, and no black hole appears while all stand still.
        DevConfig.GameMgrBlackHoleGenerateEnabled = false;
        // Besides being disabled, the bots need their input cleared, or they would go on with the
        // last one.
        Object.FindObjectsOfType<SimpleAI2>().ToList().ForEach(static bot =>
            (bot.enabled, bot.GetComponent<PlayerOpt>()!.input) = (false, default));
    }

    public override void Dispose()
    {
        // The switch is static and would otherwise stay off for tests that run later.
        DevConfig.GameMgrBlackHoleGenerateEnabled = true;
        base.Dispose();
    }
}
