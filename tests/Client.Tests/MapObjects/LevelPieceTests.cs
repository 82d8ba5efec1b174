/*
 * Puts the game's map pieces and full fighters into one scene and checks what players would
 * notice: dangers kill, lifts raise, and nothing crushes, throws or traps a fighter. PlacePiece
 * returns nothing, so tests that need the piece look it up by its component, which requires that
 * there is just one. RunSeconds can call back while it runs, and tests use this to steer fighters
 * or to record peaks that a look at the end would miss.
 */
using Client.Data;
using Client.MapObjects;
using Client.Player;
using Client.Tests.Player;

namespace Client.Tests.MapObjects;

/// <summary>The game's own map pieces, with real fighters.</summary>
public sealed class LevelPieceTests : FighterTest
{
    /// <summary>
    /// The piece is moved after its creation but before the next step of the game.
    /// </summary>
    private static void PlacePiece(string piece, Vector3 position) =>
        Template.Load($"Map/Templates/MapObject/common/{piece}.template").Instantiate().transform.position = position;

    /// <summary>
    /// Is called once per step for each fighter. All draw from the same random stream, so another
    /// order of calls or an extra draw changes the whole run.
    /// </summary>
    private static void MoveRandomly(PlayerRootScript fighter, RandomStream random)
    {
        // Fighters who fall off or leave the ground are dropped onto it again, or the rest of the
        // run would test nothing.
        if (fighter.hipRig.position.y < 4 || Math.Abs(fighter.hipRig.position.z) > 5)
        {
            fighter.MoveHipTo(new Vector3(0, 9, random.Range(-3f, 3f)));
        }
        // On average, the input changes every 30 calls and a shove follows every 100. The upper
        // limit of the integer range is excluded, so the direction is -1, 0 or 1.
        if (random.Range(0, 30) == 0)
        {
            fighter.playerOpt.input = new MoveInput(random.Range(-1, 2), 0, random.Range(0, 3) == 0);
        }
        if (random.Range(0, 100) == 0)
        {
            fighter.rigTorso.AddForce(random.onUnitSphere * 1000, ForceMode.Impulse);
        }
    }

    /// <summary>
    /// The height is that of the piece, and the distance is how far from it the fighter stands.
    /// </summary>
    [Theory]
    [InlineData("saw", 1.2f, 0)]
    [InlineData("laser", 6, 0)]
    [InlineData("lighthouse", 4, 0)]
    [InlineData("jaws", 0.2f, 0)]
    [InlineData("mine", 0, 0)]
    [InlineData("timebomb", 0.6f, 2)]
    public void StayingInDangerKills(string piece, float height, float distance)
    {
        var fighter = CreateFighter(new Vector3(0, 0.9f, distance));
        // Fighters are invulnerable for a moment after their start.
        RunSeconds(1);
        PlacePiece(piece, new Vector3(0, height, 0));
        RunSeconds(12);
        Assert.True(fighter.info.isNotAlive);
    }

    [Theory]
    [InlineData("lift", 0, 4.2f)]
    [InlineData("launcher", 0, 2)]
    [InlineData("flipper", 2.4f, 1)]
    public void LiftsLaunchersAndFlippersRaiseFighters(string piece, float aside, float rise)
    {
        PlacePiece(piece, new Vector3(0, 3, 0));
        var fighter = CreateFighter(new Vector3(0, 3.6f, aside));
        // The fighter first settles, so that the drop from its starting point doesn't distort the
        // height to compare with.
        RunSeconds(0.5f);
        var (start, top) = (fighter.hipRig.position.y, 0f);
        RunSeconds(4.5f, () => top = MathF.Max(top, fighter.hipRig.position.y));
        // For the lift, a rise of 4.2 allows 3.7 to 8.2. The wide upper side leaves room for jumps
        // and swinging bodies.
        Assert.InRange(top - start, rise - 0.5f, rise + 4);
    }

    [Fact]
    public void LiftsDoNotCrushFighters()
    {
        PlacePiece("lift", new Vector3(0, 0.4f, 0));
        var lift = Object.FindObjectsOfType<MapObjectMoveWaypointByTrigger>().Single();
        // Raises the lift from 0.4 to 4.4, so that the fighter fits under it.
        lift.transform.position += 4 * Vector3.up;
        var fighter = CreateFighter(new Vector3(0, 0.9f, 0));
        RunSeconds(1);
        // Back down to its first stop.
        lift.SyncMapCustomCmd(0);
        RunSeconds(4);
        Assert.True(fighter.hipRig.position.y > 0.4f);
        // Once nobody is in the way, the lift has to finish its way down. It must not stay where
        // it was blocked.
        fighter.MoveHipTo(new Vector3(0, 0.9f, 6));
        RunSeconds(2);
        Assert.Equal(0.4f, lift.transform.position.y, 0.01f);
    }

    /// <summary>Creators of maps don't place pieces to the millimeter.</summary>
    [Theory]
    [InlineData("seesaw", 0.25f)]
    [InlineData("deck", 0.45f)]
    [InlineData("bridge", 0.15f)]
    public void BoardsInTheGroundDoNotThrowFighters(string piece, float halfThickness)
    {
        // The ground ends at a height of 3, and the underside of the board is at 2.8. The two thus
        // overlap by 0.2.
        CreateBox(new Vector3(0, 1.5f, 0), new Vector3(2, 3, 1));
        PlacePiece(piece, new Vector3(0, 2.8f + halfThickness, 0));
        var fighter = CreateFighter(new Vector3(0, 4.5f, 0));
        var (step, fastest) = (0, 0f);
        RunSeconds(12, () =>
        {
            // The fighter turns around every 60 steps and jumps every 40, so it meets the board in
            // many ways.
            fighter.Move(step / 60 % 2 == 0 ? 1 : -1);
            if (++step % 40 == 0)
            {
                fighter.Jump(false, false);
            }
            fastest = MathF.Max(fastest, fighter.hipRig.velocity.magnitude);
        });
        // The lower limit makes sure that the fighter has really moved. The upper one is exceeded
        // if the overlap flings it away.
        Assert.InRange(fastest, 5, 35);
    }

    /// <summary>Three fighters run about and are knocked over. A leg may sink in for a moment, but must not get stuck.</summary>
    [Fact]
    public void LegsDoNotGetStuckBetweenGroundPieces()
    {
        var level = new GameObject("level").transform;
        for (var z = -4; z <= 4; z++)
        {
            Template.Load("Map/Templates/MapObject/meadow/ground.template").Instantiate(level).transform.position = new Vector3(0, 5, z);
        }
        // The ground pieces must be in place before this call, as it works on what the level
        // contains.
        SeamColliders.AddTo(level);
        PlayerRootScript[] fighters = [.. Enumerable.Range(0, 3).Select(static i => CreateFighter(new Vector3(0, 6, i * 2 - 2)))];
        PlayerRigidbodiesRoot.Type[] shins = [PlayerRigidbodiesRoot.Type.KL, PlayerRigidbodiesRoot.Type.KR];
        Rigidbody[] legs = [.. fighters.SelectMany(fighter => shins.Select(shin => fighter.GetRigidbody(shin)!))];
        // The fixed seed makes the run repeatable. Each of the six legs has its own counter.
        var (random, inside, longest) = (new RandomStream(5), new int[legs.Length], 0);
        RunSeconds(90, () =>
        {
            foreach (var fighter in fighters)
            {
                MoveRandomly(fighter, random);
            }
            for (var i = 0; i < legs.Length; i++)
            {
                // The tiny sphere finds just legs whose center is inside the ground, not those
                // that touch it. A free leg resets its counter, so the longest stay in one go is
                // measured, not the sum.
                inside[i] = Physics.CheckSphere(legs[i].worldCenterOfMass, 0.02f, 1 << ConstLayers.FixedTerrain) ? inside[i] + 1 : 0;
                longest = Math.Max(longest, inside[i]);
            }
        });
        Assert.InRange(longest, 0, 25);
    }

    /// <summary>Runners may stumble, but must not get stuck between two planks.</summary>
    [Fact]
    public void RunnersCrossBridges()
    {
        // Counts the steps of all twelve runs together, for the average at the end.
        var steps = 0;
        for (var i = 0; i < 12; i++)
        {
            Restart();
            // The banks end at z = -5.3 and 5.3, and the bridge spans the gap between them.
            CreateBox(new Vector3(0, 5.66f, -9.3f), new Vector3(2, 1, 8));
            CreateBox(new Vector3(0, 5.66f, 9.3f), new Vector3(2, 1, 8));
            PlacePiece("bridge", new Vector3(0, 6, 0));
            // Each run starts 0.17 further back, so the feet meet the gaps between the planks at
            // different moments.
            var fighter = CreateFighter(new Vector3(0, 7.2f, -9 - i * 0.17f));
            RunSeconds(2);
            fighter.playerOpt.input = new MoveInput(-1, 0, false);
            // A runner who gets stuck costs 500 steps. Of the 12 * 170 = 2040 allowed, that leaves
            // 140 for each of the others.
            for (var end = steps + 500; steps < end && fighter.hipRig.position.z < 6; steps++)
            {
                RunSteps(1);
            }
        }
        Assert.InRange(steps / 12f, 0, 170);
    }

    [Fact]
    public void ShipsTiltEvenIfCrowsNestIsInsideGround()
    {
        // This block floats above the deck and encloses part of the mast. If the two collided, the
        // ship couldn't tilt under the fighter at z = 6.
        CreateBox(new Vector3(0, 13.6f, 3.65f), new Vector3(2, 1, 4));
        PlacePiece("deck", new Vector3(0, 6, 0));
        CreateFighter(new Vector3(0, 7.6f, 6));
        RunSeconds(3);
        Assert.InRange(Vector3.Angle(Vector3.up, Object.FindObjectsOfType<IgnoresOverlappedColliders>().Single().transform.up), 3, 9);
    }

    [Fact]
    public void LaunchersWorkInsideTheGround()
    {
        // The block reaches up to 3.2 and so covers part of the launcher at 3.
        CreateBox(new Vector3(0, 2.7f, 3.15f), new Vector3(2, 1, 4));
        PlacePiece("launcher", new Vector3(0, 3, 0));
        var (fighter, top) = (CreateFighter(new Vector3(0, 4.2f, 0)), 0f);
        RunSeconds(3, () => top = MathF.Max(top, fighter.hipRig.position.y));
        Assert.True(top > 6);
    }

    [Fact]
    public void BirdsReturnToWhereTheyCanLand()
    {
        // The top of this block is at 3 and spans z = 1 to 3, the one place where a bird can land.
        CreateBox(new Vector3(0, 2.5f, 2), new Vector3(2, 1, 2));
        PlacePiece("bird", new Vector3(0, 3, 2));
        CreateFighter(new Vector3(0, 5, 2));
        var bird = Object.FindObjectsOfType<BirdFoolish>().Single().transform;
        // The height starts at 0, so the first step can't be mistaken for a landing.
        var (landings, previousHeight) = (new List<Vector3>(), 0f);
        RunSeconds(9, () =>
        {
            // After flying off, a bird is put at its landing place at once.
            if (previousHeight - bird.position.y > 5)
            {
                landings.Add(bird.position);
            }
            previousHeight = bird.position.y;
        });
        Assert.True(landings.Count > 1);
        Assert.All(landings, static position => Assert.Equal((0, 3, true), (position.x, position.y, position.z is >= 1 and <= 3)));
    }

    [Fact]
    public void DumplingsKeepWalkingInSlowMotion()
    {
        PlacePiece("dumpling", new Vector3(0, 0.7f, 0));
        var dumpling = Object.FindObjectsOfType<MapObjectTangyuan>().Single();
        RunSeconds(1);
        var start = dumpling.transform.position.z;
        Time.timeScale = 0.25f;
        RunSeconds(2);
        // The distance is taken without its sign, as the dumpling may walk either way.
        Assert.InRange(Math.Abs(dumpling.transform.position.z - start), 0.5f, 0.7f);
    }
}
