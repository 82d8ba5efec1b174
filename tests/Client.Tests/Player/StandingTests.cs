/*
 * Creates fighters in a physics scene, lets simulated time pass and checks how their bodies stand,
 * run, jump, crouch and land. A test sets playerOpt.input, advances the simulation with RunSeconds
 * or RunSteps, and then reads the positions and velocities of the hip, the head or other bodies. A
 * callback given to RunSeconds checks or changes things during that time, not just at its end.
 * Fighters run along the z axis, and input to the right leads towards negative z. Tests let a new
 * fighter settle before they measure, because it starts slightly above its ground.
 */
using Client.Player;

namespace Client.Tests.Player;

public sealed class StandingTests : FighterTest
{
    private static readonly MoveInput s_right = new(1, 0, false);
    private static readonly MoveInput s_left = new(-1, 0, false);

    /// <summary>
    /// Pairs of tilt and roll in degrees. They cover lying on the front, the back and the sides,
    /// standing on the head (180, 0) and a slight lean (20, 90).
    /// </summary>
    public static TheoryData<float, float> LyingPoses => new()
    {
        { 90, 0 }, { -90, 0 }, { 90, 180 }, { -90, 90 }, { 180, 0 }, { 135, 45 }, { -120, 200 }, { 20, 90 },
    };

    [Theory]
    [MemberData(nameof(LyingPoses))]
    public void FightersGetUpFromAnyPose(float tilt, float roll)
    {
        // The right-hand factor acts first, so the body is rolled about its own long axis and then
        // tilted about x.
        var fighter = CreateFighter(new Vector3(0, 1.2f, 0), Quaternion.AngleAxis(tilt, Vector3.right) * Quaternion.AngleAxis(roll, Vector3.up));
        RunSeconds(2);
        // The head has to stay up for a whole second, so a fighter that gets up and falls again
        // fails.
        RunSeconds(1, () => Assert.InRange(GetHeadHeight(fighter), 1.6f, 2));
    }

    /// <summary>One jumps on the spot and one while running. They start upright or tilted, and hold the key, so they jump as soon as they land.</summary>
    [Theory]
    [InlineData(0, 0)]
    [MemberData(nameof(LyingPoses))]
    public void JumpingFightersStayUpright(float tilt, float roll)
    {
        var turn = Quaternion.AngleAxis(tilt, Vector3.right) * Quaternion.AngleAxis(roll, Vector3.up);
        // They stand 3 apart on the x axis, across the running direction, so the runner doesn't
        // bump into the jumper.
        PlayerRootScript[] fighters = [CreateFighter(new Vector3(0, 1.2f, 0), turn), CreateFighter(new Vector3(3, 1.2f, 0), turn)];
        fighters[0].playerOpt.input = new MoveInput(0, 0, true);
        fighters[1].playerOpt.input = new MoveInput(1, 0, true);
        RunSeconds(2);
        // The y part of the hip's up vector is the cosine of its lean, so 0.5 allows up to 60
        // degrees from upright.
        RunSeconds(1.2f, () => Assert.All(fighters, fighter => Assert.True(fighter.hipRig.transform.up.y > 0.5f)));
    }

    [Fact]
    public void DeadFightersAreNoObstacle()
    {
        var other = CreateFighter(new Vector3(0, 0.1f, 0));
        // Another player's fighter.
        other.info.luuid = -1;
        RunSeconds(0.6f);
        other.health.Death();
        RunSeconds(1.5f);
        // The start is measured from where the body came to rest, since it may have moved while
        // falling. Running left from 5 before it to 2 behind it takes 7 units, and at 5 units a
        // second 1.6 seconds are enough for 8.
        var fighter = CreateFighter(new Vector3(0, 0.1f, other.hipRig.position.z - 5));
        RunSeconds(0.6f);
        fighter.playerOpt.input = s_left;
        // The head's range during the whole run rules out both tripping over the body and climbing
        // high on it.
        RunSeconds(1.6f, () => Assert.InRange(GetHeadHeight(fighter), 1.4f, 2.6f));
        Assert.True(fighter.hipRig.position.z > other.hipRig.position.z + 2);
    }

    [Fact]
    public void FightersStandStill()
    {
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        RunSeconds(3);
        var position = fighter.hipRig.position;
        RunSeconds(30, () => Assert.All(fighter.allRigidbodies, body => Assert.InRange(body.velocity.magnitude, 0, 0.3f)));
        // The speed limit alone would miss slow creeping: 0.3 units a second for 30 seconds could
        // add up to 9 units.
        Assert.InRange((fighter.hipRig.position - position).magnitude, 0, 0.1f);
    }

    [Fact]
    public void FightersWalkBothWaysOnSwingingLegs()
    {
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        // The direction is the sign of the expected movement along z. The second round starts from
        // a full run the other way, so it also covers turning round.
        foreach (var (input, direction) in new[] { (s_right, -1), (s_left, 1) })
        {
            fighter.playerOpt.input = input;
            RunSeconds(1);
            var (start, steps) = (fighter.hipRig.position.z, 0);
            // The handler of the first round stays subscribed, but steps is a new variable in each
            // round, so the old handler can't disturb the second count.
            fighter.physics.step.FootSetDown += () => steps++;
            RunSeconds(3, () => Assert.InRange(GetHeadHeight(fighter), 1.4f, 2.2f));
            // Multiplying by the direction makes the distance positive both ways, and dividing by
            // the 3 seconds gives a speed. It passes for 15 to 22.5 units.
            Assert.InRange((fighter.hipRig.position.z - start) * direction / 3, 5, 7.5f);
            Assert.InRange(steps, 12, 30);
            // The hip has to face where it runs, to within about 26 degrees.
            Assert.True(fighter.hipRig.transform.forward.z * direction > 0.9f);
        }
    }

    [Fact]
    public void FightersJumpAtOnceAndLandOnTheirFeet()
    {
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        RunSeconds(2);
        var (position, highest, landed) = (fighter.hipRig.position, 0f, false);
        fighter.info.Landed += _ => landed = true;

        // A tap between two physics steps.
        fighter.playerOpt.input = new MoveInput(0, 0, true);
        // No physics step sees the key held, so the jump has to be remembered when the input is
        // set. Reading just the latest input in the step would lose the tap.
        fighter.playerOpt.input = default;
        RunSteps(1);

        Assert.True(fighter.hipRig.velocity.y > 15);
        RunSeconds(1.2f, () => highest = Math.Max(highest, fighter.hipRig.position.y));
        // The rise is measured from the hip's height while standing, so the fighter's own size
        // doesn't matter.
        Assert.InRange(highest - position.y, 2.3f, 3);
        Assert.True(landed);
        Assert.True(GetHeadHeight(fighter) > 1.6f);
        Assert.InRange(fighter.hipRig.position.z - position.z, -0.25f, 0.25f);
    }

    /// <summary>One of the fighter's legs hangs down beside the edge.</summary>
    [Fact]
    public void FightersStayOnEdgesTheyJumpOnto()
    {
        // The two tops are both at height 10. This one ends at z = -4 and the wall spans -7 to -8,
        // which leaves a gap of 3 units and a landing place just 1 unit deep.
        CreateBox(new Vector3(0, 5, 6), new Vector3(20, 10, 20));
        CreateBox(new Vector3(0, 5, -7.5f), new Vector3(20, 10, 1));
        var fighter = CreateFighter(new Vector3(0, 10.1f, 0));
        RunSeconds(1.5f);
        fighter.playerOpt.input = s_right;
        // Single steps make the fighter jump at nearly the same place each time, about 0.6 before
        // the edge.
        while (fighter.hipRig.position.z > -3.4f)
        {
            RunSteps(1);
        }
        fighter.playerOpt.input = s_right with { Jump = true };
        fighter.playerOpt.input = s_right;
        RunSeconds(0.45f);
        // Letting go in the air ends the run, so that the fighter doesn't simply run on over the
        // narrow wall.
        fighter.playerOpt.input = default;
        RunSeconds(2);
        // The head has to be more than 1.6 above the top at 10, which a fighter hanging at the
        // edge or lying on it doesn't reach.
        Assert.True(GetHeadHeight(fighter) > 11.6f);
    }

    /// <summary>Limbs below the edge must neither hold fighters there nor make them jump back off it.</summary>
    [Fact]
    public void TwoJumpsUsuallyClimbEdges()
    {
        // A floating slab from height 2.3 to 3.1 whose edge is at z = -1. The space below it is
        // open, so limbs can get under it.
        CreateBox(new Vector3(0, 2.7f, -6), new Vector3(20, 0.8f, 10));
        var fighter = CreateFighter(new Vector3(0, 0.1f, 3));
        var climbedCount = 0;
        for (var i = 0; i < 40; i++)
        {
            fighter.MoveHipTo(new Vector3(0, 1.1f, 1.5f));
            RunSeconds(0.6f);
            fighter.playerOpt.input = s_right;
            // Each round jumps 0.01 earlier than the one before, from z = -0.4 down to -0.01 in
            // the last, which is 0.6 to 0.99 before the edge. The spread shows that climbing
            // doesn't depend on one lucky distance.
            while (fighter.hipRig.position.z > -0.4f + 0.01f * i)
            {
                RunSteps(1);
            }
            Jump();
            RunSeconds(0.5f);
            Jump();
            RunSeconds(0.8f);
            fighter.playerOpt.input = default;
            // Climbing counts if the head is 1.4 above the slab's top and the hip is 2 units
            // beyond its edge.
            climbedCount += GetHeadHeight(fighter) > 4.5f && fighter.hipRig.position.z < -3 ? 1 : 0;
        }
        // At least 31 of the 40 rounds must succeed. A few distances may fail.
        Assert.True(climbedCount > 30);

        void Jump()
        {
            // Both inputs keep running to the right, and just the jump key is tapped.
            fighter.playerOpt.input = s_right with { Jump = true };
            fighter.playerOpt.input = s_right;
        }
    }

    [Fact]
    public void HeadsDoNotGetStuckAboveLowRoofs()
    {
        // This roof spans heights 2.1 to 2.6 and the next one 3.6 to 4, so there is a slot 1 unit
        // high between them. The upper one sticks out 0.2 farther, above the fighter's way up.
        CreateBox(new Vector3(0, 2.35f, -5), new Vector3(20, 0.5f, 10));
        CreateBox(new Vector3(0, 3.8f, -4.8f), new Vector3(20, 0.4f, 10));
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0.7f));
        RunSeconds(0.6f);
        fighter.playerOpt.input = s_right with { Jump = true };
        var stuckSteps = 0;
        RunSeconds(4, () =>
        {
            // A hit on layer 13 between the two bodies means that a roof separates them. The count
            // restarts as soon as the line is clear, so brief contact is allowed but 10 steps in a
            // row are not.
            stuckSteps = Physics.Linecast(fighter.hipRig.position, fighter.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.position, out _, 1 << 13)
                ? stuckSteps + 1 : 0;
            Assert.True(stuckSteps < 10);
        });
    }

    [Fact]
    public void RunnersJumpOntoNarrowWalls()
    {
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        RunSeconds(1);
        fighter.playerOpt.input = s_right;
        RunSeconds(0.4f);
        var jumps = 0;
        fighter.Jumped += () => jumps++;
        fighter.playerOpt.input = s_right with { Jump = true };
        // The second jump is the first one after a landing at a run, so the test waits for it with
        // the key held.
        while (jumps < 2)
        {
            RunSteps(1);
        }
        // The wall appears at the moment of the jump, which fixes its distance: it reaches from
        // 2.2 to 3.2 ahead of the hip, with its top at height 1.
        CreateBox(new Vector3(0, 0, fighter.hipRig.position.z - 2.7f), new Vector3(20, 2, 1));
        fighter.playerOpt.input = s_right;
        RunSeconds(0.26f);
        fighter.playerOpt.input = default;
        RunSeconds(2);
        Assert.True(GetHeadHeight(fighter) > 2.6f);
    }

    /// <summary>Fighters who have just missed an edge fall down beside it.</summary>
    [Theory]
    [InlineData(-0.2f)]
    [InlineData(-0.1f)]
    [InlineData(0)]
    public void FightersDoNotHopBesideMissedEdges(float z)
    {
        CreateBox(new Vector3(0, 5, -10), new Vector3(20, 10, 20));
        var fighter = CreateFighter(new Vector3(0, 10.1f, -5));
        RunSeconds(1);
        fighter.playerOpt.input = new MoveInput(0, 0, true);
        fighter.playerOpt.input = default;
        RunSeconds(0.4f);
        // The hip is put into the air beside the edge at z = 0, with its height kept.
        fighter.MoveHipTo(fighter.hipRig.position with { z = z });
        RunSeconds(1.7f);
        // Below 9 the head is under the box's top at 10, so the fighter has fallen and neither
        // stands nor hops there.
        Assert.True(GetHeadHeight(fighter) < 9);
    }

    [Fact]
    public void FightersJumpOffWalls()
    {
        CreateBox(new Vector3(0, 5, -3), new Vector3(20, 10, 1));
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        RunSeconds(1);
        fighter.playerOpt.input = new MoveInput(1, 0, true);
        var (highest, away, dustAway) = (0f, 0f, 0f);
        // The argument also finds the dust while its object is inactive.
        var dust = fighter.GetComponentInChildren<TagPlayerJumpAshPartAni>(true)!.transform;
        fighter.Jumped += () => dustAway = Math.Max(dustAway, (dust.position - fighter.hipRig.position).magnitude);
        RunSeconds(1, () =>
        {
            highest = Math.Max(highest, fighter.hipRig.position.y);
            away = Math.Max(away, fighter.hipRig.velocity.z);
        });
        // A jump from the ground lifts the hip by 3 at most, so this height takes another jump off
        // the wall.
        Assert.True(highest > 5);
        Assert.True(away > 5);
        // About the length of a leg.
        Assert.InRange(dustAway, 0.3f, 1.2f);
    }

    [Fact]
    public void StandingFightersJumpUpBesideWalls()
    {
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        RunSeconds(1);
        // The state is set by hand instead of building a wall: off the ground, with a wall whose
        // normal points along positive z and a smaller time for the wall than for the ground. Even
        // so the jump has to go up, not away from the wall.
        var info = fighter.info;
        (info.areOnTheTerrained, info.timeForPlayerTouchTerrained) = (false, 0.06f);
        (info.verticalTerrainDirNormal, info.timeVertialTerrain) = (Vector3.forward, 0.02f);

        fighter.Jump(false, false);

        Assert.InRange(fighter.hipRig.velocity.z, -1, 1);
        Assert.True(fighter.hipRig.velocity.y > 15);
    }

    [Fact]
    public void FightersCrouchAndStandUp()
    {
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        RunSeconds(2);
        fighter.playerOpt.input = new MoveInput(0, -1, false);
        RunSeconds(0.6f);
        RunSeconds(3, () => Assert.InRange(GetHeadHeight(fighter), 1, 1.5f));
        fighter.playerOpt.input = default;
        RunSeconds(0.8f);
        Assert.True(GetHeadHeight(fighter) > 1.7f);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0)]
    [InlineData(0, -1)]
    public void ShoesStayAboveTheGround(float x, float y)
    {
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        RunSeconds(1);
        fighter.playerOpt.input = new MoveInput(x, y, false);
        // The first four renderers are skipped because the cast to HoseRenderer has to succeed for
        // the rest, which are the legs.
        RunSeconds(2, () => Assert.All(fighter.jointRenderers.Skip(4).Cast<HoseRenderer>(), static leg =>
        {
            var (shoe, radius) = (leg.controlPoints[^1].at!, leg.tipSize.y / 2);
            // This is the centre of the shoe's round front end. The radius below it is the lowest
            // point, however the foot is turned.
            var toes = shoe.TransformPoint(leg.tipOffset + new Vector3(0, 0, leg.tipSize.z / 2 - radius));
            Assert.InRange(toes.y - radius, -0.02f, 9);
        }));
    }

    [Fact]
    public void BotsDoNotInheritTheCrouchOfPlayers()
    {
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        // Another player's fighter, whose stick follows network messages.
        fighter.info.luuid = -1;
        // The stick is set directly, and nothing resets it before the fighter becomes a bot.
        fighter.physics.stand.JoyStickY = -1;
        RunSeconds(1);
        Assert.True(GetHeadHeight(fighter) < 1.5f);
        fighter.IsAI = true;
        RunSeconds(1);
        Assert.True(GetHeadHeight(fighter) > 1.7f);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(-30)]
    public void FightersWalkUpAndDownSlopes(float degrees)
    {
        // A positive angle raises the end at negative z, so running right leads uphill at 30
        // degrees and downhill at -30.
        CreateBox(new Vector3(0, -2, 0), new Vector3(20, 2, 40)).transform.rotation = Quaternion.AngleAxis(degrees, Vector3.right);
        var start = new Vector3(0, 3, 0);
        var fighter = CreateFighter(start);
        RunSeconds(1);
        fighter.playerOpt.input = s_right;
        var from = fighter.hipRig.position;
        RunSeconds(1);
        Assert.True(from.z - fighter.hipRig.position.z > 2);
        Assert.True(fighter.hipRig.transform.up.y > 0.6f);
    }

    /// <summary>Facing uphill, and facing downhill.</summary>
    [Theory]
    [InlineData(15)]
    [InlineData(-15)]
    public void FightersDoNotSlideOnSlopes(float degrees)
    {
        // At the middle the tilted surface is at 10 + 1 / cos 15°, about 11.04, so the fighter
        // starts just above it.
        CreateBox(new Vector3(0, 10, 0), new Vector3(20, 2, 40)).transform.rotation = Quaternion.AngleAxis(degrees, Vector3.right);
        var fighter = CreateFighter(new Vector3(0, 11.2f, 0));
        fighter.isLookRightNow = true;
        RunSeconds(2);
        var position = fighter.hipRig.position.z;
        RunSeconds(8);
        Assert.InRange(fighter.hipRig.position.z - position, -0.6f, 0.6f);
    }

    [Fact]
    public void FightersStandUpOnLifts()
    {
        var lift = CreateBox(new Vector3(0, 2, 0), new Vector3(20, 0.5f, 6)).gameObject.AddComponent<Rigidbody>();
        lift.isKinematic = true;
        var fighter = CreateFighter(new Vector3(0, 2.3f, 0));
        foreach (var stickY in new[] { -1, 0 })
        {
            fighter.playerOpt.input = new MoveInput(0, stickY, false);
            // The lift rises 3 units a second, first under a crouching fighter and then while it
            // stands up against that movement.
            RunSeconds(1, () => lift.position += new Vector3(0, 3 * Time.fixedDeltaTime, 0));
        }
        // The lift's top is 0.25 above its position, so the head is at least 1.65 above the
        // surface.
        Assert.True(GetHeadHeight(fighter) - lift.position.y > 1.9f);
    }

    [Fact]
    public void FightersRideMovingPlatforms()
    {
        var platform = CreateBox(new Vector3(0, 2, 0), new Vector3(20, 0.5f, 6)).gameObject.AddComponent<Rigidbody>();
        platform.isKinematic = true;
        var fighter = CreateFighter(new Vector3(0, 2.3f, 0));
        RunSeconds(1);
        var offset = fighter.hipRig.position.z - platform.position.z;
        // The platform travels 12 units but is just 6 deep, so a fighter who isn't carried along
        // drops off. The range below allows more lagging behind than running ahead.
        RunSeconds(4, () => platform.position += new Vector3(0, 0, 3 * Time.fixedDeltaTime));
        Assert.InRange(fighter.hipRig.position.z - platform.position.z - offset, -1.5f, 0.5f);
        Assert.True(GetHeadHeight(fighter) > 3.8f);
    }
}
