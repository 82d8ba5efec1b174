/*
 * Lets moving level pieces run in a simulated game and checks where they are after a set time. A
 * test builds a piece with Create or from a template, sets its fields in callbacks, then advances
 * time with Game.Run in seconds or Game.RunFrames in frames, 60 to the second. Where the host
 * matters, Connect comes first, and the connection it returns records what was sent. Extremes such
 * as the highest point are gathered frame by frame, because a check at the end alone would miss
 * them.
 */
using Client.MapObjects;
using Wire.Battle;

namespace Client.Tests.MapObjects;

public sealed class MoverTests : LevelObjectTest
{
    /// <summary>
    /// Makes a new object per position and returns the transforms in argument order, which matters
    /// because the tests pair stops with times or speeds by index.
    /// </summary>
    private static Transform[] CreateStops(params Vector3[] positions) =>
        [.. positions.Select(place => new GameObject("stop") { transform = { position = place } }.transform)];

    [Fact]
    public void PlatformsCarryPassengersFromStopToStop()
    {
        // The stops lead away to z = 6 and back to the start, so the platform must be at 6 after 3
        // seconds and at 0 again after 6.2.
        var platform = Create<MoveCmdWithPosNoForce>(new Vector3(0, 0, 0), static mover =>
        {
            mover.positions = CreateStops(new Vector3(0, 0, 6), new Vector3(0, 0, 0));
            (mover.times, mover.speed, mover.startTime) = ([3, 3], 0.01f, 0.5f);
        }, static made =>
        {
            // A kinematic body isn't moved by gravity or by the rider's weight, so only the mover
            // changes its position.
            made.AddComponent<Rigidbody>().isKinematic = true;
            made.AddComponent<BoxCollider>().size = new Vector3(2, 1, 4);
        });
        // The platform's top is at y = 0.5, and a default box of size 1 centred at y = 1 ends
        // there too, so the rider starts in contact. It isn't a child of the platform; only that
        // contact can carry it.
        var rider = Create<Rigidbody>(new Vector3(0, 1, 0), addComponents: static made => made.AddComponent<BoxCollider>());

        Game.Run(3);
        Assert.Equal(6, platform.transform.position.z, 0.1f);
        // The rider may slip a little, hence the wider tolerance than for the platform.
        Assert.Equal(6, rider.transform.position.z, 0.6f);
        Game.Run(3.2f);
        Assert.Equal(0, platform.transform.position.z, 0.1f);
    }

    /// <summary>Other clients would miss an earlier command, and show the object at its old position.</summary>
    [Fact]
    public void HostSendsMoverCommandsOnlyAfterLevelStart()
    {
        var connection = Connect(isHost: true);
        SyncableMapObject[] objects =
        [
            Create<MoveCmdWithPosNoForce>(
                set: static mover => (mover.positions, mover.times, mover.startTime) = (CreateStops(new(0, 0, 6), default), [3, 3], 0)),
            Create<MapObjectActive>(set: static sequence => (sequence.mObjectActiveData_1s, sequence.startTime) = ([new() { time = 9 }], 0)),
        ];
        // Both start times are 0, so one second is ample for a command to go out if the pieces
        // didn't wait for the level.
        Game.Run(1);
        Assert.Empty(connection.Sent);
        foreach (var obj in objects)
        {
            obj.SetLevelRunning(true);
        }
        Game.Run(0.1f);
        // The first steps last 3 and 9 seconds, so a tenth of a second allows one command per
        // object and no second one.
        Assert.Equal(objects.Length, connection.Sent.OfType<MapObjectCommand>().Count());
    }

    [Fact]
    public void NonLoopingMoversEndAtSecondToLastStop()
    {
        // With three stops and no loop, the mover should get to z = 4, the second stop, and come
        // to rest.
        var mover = Create<MoveCmdWithPosition>(default, static mover =>
        {
            mover.positions = CreateStops(new Vector3(0, 0, 2), new Vector3(0, 0, 4), Vector3.zero);
            mover.times = [1, 1, 1];
            mover.forceMultiplier = [20, 20, 20];
            mover.loop = false;
            mover.startTime = 0;
        }, static made =>
        {
            // Forces move this body. Without gravity it doesn't sink, and drag uses up its speed
            // so that it can stop.
            var body = made.AddComponent<Rigidbody>();
            (body.useGravity, body.drag) = (false, 4);
        });
        var farthest = 0f;
        for (var i = 0; i < 600; i++)
        {
            Game.RunFrames();
            farthest = MathF.Max(farthest, mover.transform.position.z);
        }
        // The upper limit leaves room to overshoot the stop at 4 before the drag brakes the body.
        Assert.InRange(farthest, 3.7f, 5.5f);
        Assert.Equal(0, mover.GetComponent<Rigidbody>()!.velocity.magnitude, 0.1f);
    }

    [Fact]
    public void FlippersSwingToBothEndsAndPause()
    {
        var flipper = Create<RotateCmdWithAngle>(default, static arm => (arm.minAngel, arm.maxAngel) = (-30, 30));
        var angles = new List<float>();
        for (var i = 0; i < 60 * 12; i++)
        {
            Game.RunFrames();
            // Euler angles come back as 0 to 360; DeltaAngle turns 330 into -30, so that Min and
            // Max find the two ends.
            angles.Add(Mathf.DeltaAngle(0, flipper.transform.eulerAngles.z));
        }
        Assert.Equal(-30, angles.Min(), 0.01f);
        Assert.Equal(30, angles.Max(), 0.01f);
        // Of 720 frames, about 3 to 6 seconds must be spent at the lower end. A flipper that
        // turned round at once would have only a few frames there.
        Assert.InRange(angles.Count(angle => angle < -29.9f), 170, 370);
    }

    [Theory]
    [InlineData(45)]
    [InlineData(-45)]
    public void JawsSnapShutAndRestOpen(float startAngle)
    {
        var jaw = Create<ClincherCmd>(default, jaw =>
        {
            (jaw.minAngel, jaw.maxAngel, jaw.upStopTime) = (10, 60, 1);
            // Both jaws get the same positive limits; the sign of the starting angle decides to
            // which side the jaw opens.
            jaw.transform.rotation = LevelPlane.GetRotation(startAngle);
        });
        var gaps = new List<float>();
        for (var i = 0; i < 60 * 8; i++)
        {
            Game.RunFrames();
            // Multiplying by the sign folds the mirrored jaw onto the other: -60 * -1 = 60, so one
            // set of limits serves both cases.
            gaps.Add(Mathf.DeltaAngle(0, jaw.transform.eulerAngles.z) * MathF.Sign(startAngle));
        }
        Assert.Equal(10, gaps.Min(), 0.01f);
        Assert.Equal(60, gaps.Max(), 0.01f);
        // Resting open must take 2 to 5 of the 8 seconds.
        Assert.InRange(gaps.Count(gap => gap > 59.9f), 120, 300);
    }

    [Fact]
    public void RaftsIgnoreBumpsUnseenByTheHost()
    {
        Connect(isHost: false);
        var raft = Template.Load("Map/Templates/MapObject/common/raft.template").Instantiate().GetComponentInChildren<MoveCmdWithPosition>()!;
        var position = raft.transform.position;
        // A push that only this guest sees. At 5 units a second the raft would soon be far away if
        // nothing brought it back.
        raft.GetComponent<Rigidbody>()!.velocity = new Vector3(0, 0, 5);
        for (var tick = 0; tick < 25; tick++)
        {
            // The host keeps reporting the old position, ten times a second for 2.5 seconds.
            raft.SyncNewTransform(position, Vector3.up);
            Game.RunFrames(6);
        }
        Assert.InRange(Vector3.Distance(position, raft.transform.position), 0, 0.2f);
    }

    /// <summary>Creators of maps rotate pieces freely.</summary>
    [Theory]
    [InlineData("flipper", "Arm/Paddle/Blade", 90)]
    [InlineData("jaws", "Left/Jaw/Tooth2", 180)]
    [InlineData("raft", "Body", 30)]
    public void RotatedPiecesMoveLikeStraightOnes(string piece, string part, float degrees)
    {
        var template = Template.Load($"Map/Templates/MapObject/common/{piece}.template");
        var (straight, turned, turn) = (template.Instantiate().transform, template.Instantiate().transform, Quaternion.AngleAxis(degrees, Vector3.right));
        // The distance of 50 units keeps the two copies from touching each other.
        turned.SetPositionAndRotation(new Vector3(0, 0, 50), turn);
        for (var i = 0; i < 20; i++)
        {
            Game.Run(0.5f);
            // The straight part's world position is turned about the origin, while the turned part
            // is measured from its own root. The two agree only if the straight copy's root stays
            // at the origin.
            var (expected, position) = (turn * straight.Find(part)!.position, turned.Find(part)!.position - turned.position);
            Assert.Equal(0, Vector3.Distance(expected, position), 0.1f);
        }
    }

    /// <summary>The bridge used to throw fighters into the air when the fight began.</summary>
    [Fact]
    public void LargeRopeBridgesHangStill()
    {
        var bridge = Template.Load("Map/Templates/MapObject/common/bridge.template").Instantiate().transform;
        bridge.localScale = 3 * Vector3.one;
        // Heights here are below zero, so a starting value of 0 would hide them; negative infinity
        // lets the first frame count.
        var (middle, highest) = (bridge.Find("Plank4")!, float.NegativeInfinity);
        for (var i = 0; i < 120; i++)
        {
            Game.RunFrames();
            highest = MathF.Max(highest, middle.position.y);
        }
        Assert.InRange(highest, -2.9f, -2.8f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LiftsMoveWhenFightersStandInThem(bool changesHost)
    {
        var connection = Connect(isHost: !changesHost);
        var lift = Create<MapObjectMoveWaypointByTrigger>(default, static lift =>
        {
            lift.waypointTransforms = CreateStops(Vector3.zero, new Vector3(0, 4, 0));
            lift.speeds = [4, 4];
        }, static made =>
        {
            // The box is 12 high and moves with the lift. With the lift at y = 4 it spans -2 to
            // 10, so a passenger floating at 0 is still inside and the lift doesn't turn back.
            var box = made.AddComponent<BoxCollider>();
            (box.isTrigger, box.size) = (true, new Vector3(2, 12, 3));
        });
        lift.SetLevelRunning(true);
        var passenger = CreateCharacter(new Vector3(0, 0, 0));
        passenger.Body.useGravity = false;
        Game.Run(0.5f);
        Assert.Equal(connection.IsHost, lift.transform.isSmoothed);
        // Changes something only in the second case, where a guest takes over while the passenger
        // is already inside. The lift must then move without a new entry.
        connection.IsHost = true;
        Game.Run(2);
        Assert.Equal(4, lift.transform.position.y, 0.01f);

        // At y = 20 the passenger is outside the box, so the lift has to return to its first stop.
        passenger.Body.position = new Vector3(0, 20, 0);
        Game.Run(2);
        Assert.Equal(0, lift.transform.position.y, 0.01f);
    }

    [Fact]
    public void StraightMoversFollowWorldAxes()
    {
        var mover = Create<MapObjectMove>(default, static mover =>
        {
            mover.worldDirectionVector3 = Vector3.forward;
            (mover.startTime, mover.duration, mover.speed) = (1, 3, 2);
            // Turned by 90 degrees, the object's own forward axis points along world x, so a mover
            // that used local axes would stay at z = 0.
            mover.transform.rotation = Quaternion.Euler(0, 90, 30);
        });
        Game.Run(6);
        // 4 units at speed 2 are 2 seconds of movement, which fits a duration of 3 that includes
        // the start time of 1.
        Assert.Equal(4, mover.transform.position.z, 0.1f);
        Assert.Equal(0, mover.transform.position.y, 0.01f);
    }
}
