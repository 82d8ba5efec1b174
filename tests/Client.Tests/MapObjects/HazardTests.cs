/*
 * Tests the dangers of a level, such as bombs, mines, snakes, beams and damage zones, along with
 * vortices and checkpoints. Most tests load the template that the game uses, while the others
 * build a bare object with Create so that the numbers are known. Time is advanced in steps chosen
 * to fall just before and just after the expected event. Characters from CreateCharacter add up
 * their damage, and the connection records what would be sent to other clients.
 */
using Client.Data;
using Client.MapObjects;
using Client.Multiplayer;
using Client.Player;
using Wire.Battle;

namespace Client.Tests.MapObjects;

public sealed class HazardTests : LevelObjectTest
{
    /// <summary>
    /// Lets the beam measure its length against colliders of all layers, including the floor below.
    /// </summary>
    private static readonly LayerMask s_everything = Physics.AllLayers;

    /// <summary>Creates the bomb in the middle of a frame, like a player's map that is being loaded.</summary>
    private sealed class Builder : ScriptBehaviour
    {
        public BombTicker? Bomb { get; private set; }

        /// <summary>
        /// The bomb is created on the first update and kept, so later frames don't add more bombs.
        /// </summary>
        protected internal override void Update() =>
            Bomb ??= Template.Load("Map/Templates/MapObject/common/bomb.template").Instantiate().GetComponent<BombTicker>();
    }

    [Fact]
    public void BombsSparkOnlyWhenLit()
    {
        var builder = Create<Builder>();
        Game.Run(1.2f);
        var spark = builder.Bomb!.transform.Find("Body/Spark")!.gameObject;
        Assert.False(spark.activeSelf);

        // Using up the hit points is what lights the fuse. The time that has passed before
        // doesn't.
        builder.Bomb.CuttentHP = 0;
        Game.Run(0.2f);
        Assert.True(spark.activeSelf);
    }

    [Fact]
    public void TimeBombsWaitForTheirLevel()
    {
        var connection = Connect(isHost: true);
        var bomb = Template.Load("Map/Templates/MapObject/common/timebomb.template").Instantiate().GetComponent<BombTicker>()!;
        // Ten seconds are longer than the fuse, so a bomb that ticked without a running level
        // would have exploded and sent a message.
        Game.Run(10);
        Assert.Empty(connection.Sent);

        bomb.SetLevelRunning(true);
        Game.Run(1);
        // The match is over, and the results are shown.
        bomb.SetLevelRunning(false);
        // This pause would also outlast the fuse. The bomb survives because time counts only while
        // the level runs.
        Game.Run(10);
        Assert.True(bomb != null);

        bomb.SetLevelRunning(true);
        // Together with the second before the pause, the level has now run for 3.5 seconds.
        Game.Run(2.5f);
        Assert.True(bomb == null);
    }

    /// <summary>An object that falls on a mine on this client may be elsewhere on the host.</summary>
    [Fact]
    public void OnlyTheHostTriggersMines()
    {
        var connection = Connect(isHost: false);
        var mine = Template.Load("Map/Templates/MapObject/common/mine.template").Instantiate().GetComponent<TouchBombTicker>()!;
        mine.SetLevelRunning(true);
        var ball = Create<SphereCollider>(new Vector3(0, 2, 0), null, static ball => ball.AddComponent<Rigidbody>());
        Game.Run(1);
        Assert.True(mine != null);

        // The same mine and ball are used again, so the role of the client is all that differs.
        // The ball is lifted first because a new touch is needed.
        connection.IsHost = true;
        ball.transform.position = new Vector3(0, 2, 0);
        Game.Run(1);
        Assert.True(mine == null);
        Assert.Single(connection.Sent);
    }

    [Fact]
    public void StraySnakesMoveToTheHostsPosition()
    {
        Connect(isHost: false);
        var snake = Template.Load("oldres/Templates/Game/Snake.template").Instantiate().GetComponent<SnakeRobotController>()!;
        Game.RunFrames(2);
        // The direction is kept for comparison: the snake must be moved as a whole, not turned or
        // dragged toward its new place.
        var direction = snake.Direction;
        snake.ApplyHostState(0, new Vector3(0, 3, 20));
        Game.RunFrames();
        Assert.Equal(20, snake.head.position.z, 0.5f);
        Assert.Equal(direction.z, snake.Direction.z, 0.1f);
    }

    /// <summary>A snake that a guest left out would still bite its player.</summary>
    [Fact]
    public void OnlyTheHostLimitsTheNumberOfSnakes()
    {
        Create<OldResLoader>();
        var (connection, match) = (Connect(isHost: true), Create<MultiPlayerMgr>());
        // Fifteen snakes are requested, but the host stops at 12 and announces just those.
        for (var i = 0; i < 15; i++)
        {
            Snakes.Spawn(SnakeSpawnType.Small, new Vector3(0, 3, 3 * i), Vector3.forward);
        }
        var announced = connection.Sent.OfType<SpawnSnake>().ToList();
        Assert.Equal(12, announced.Count);
        connection.IsHost = false;
        // The copy gets the id 99 so that it isn't taken for one of the snakes that exist already.
        var another = BattleMessage.Pack(announced[0] with { Id = 99 }).Bytes.ToArray();
        match.Handle(MsgStream.Create(another, another.Length));
        // 12 from the host plus 1 from the message. The guest accepts it although the limit is
        // reached, and the count also shows that the three refused snakes were not created
        // silently.
        Assert.Equal(13, Object.FindObjectsOfType<SnakeRobotController>().Length);
    }

    /// <summary>A snake on the box below the level would catch fighters who fall out of it, and save them from death.</summary>
    [Fact]
    public void SnakesFallThroughTheBoxBelowTheLevel()
    {
        // The top of the box is at -14 + 4 / 2 = -12, 3 units below the snake. If the box stopped
        // the snake, it would still be there after four seconds.
        Create<EdgeBox>(new Vector3(0, -14, 0), null, static edge => edge.AddComponent<BoxCollider>().size = new Vector3(10, 4, 100));
        var snake = Template.Load("oldres/Templates/Game/Snake.template").Instantiate();
        snake.transform.position = new Vector3(0, -9, 0);
        Game.Run(4);
        Assert.True(snake == null);
    }

    [Fact]
    public void VortexRangeMatchesItsVisibleWhirl()
    {
        var vortex = Template.Load("Map/Templates/MapObject/common/vortex.template").Instantiate();
        // At this scale the range has to lie between 4 and 6 units: the near body is drawn in, the
        // far one doesn't move. Gravity is off, so any movement comes from the vortex.
        vortex.transform.localScale = new Vector3(1, 2, 2);
        var (near, far) = (CreateCharacter(new Vector3(0, 0, 4)).Body, CreateCharacter(new Vector3(0, 0, -6)).Body);
        near.useGravity = far.useGravity = false;
        Game.Run(0.6f);
        Assert.True(near.position.z < 3.9f);
        Assert.Equal(-6, far.position.z, 0.01f);
        // The scale of the vortex must not be applied to the whirl a second time, so its world
        // scale stays at one.
        Assert.Equal(Vector3.one, vortex.transform.Find("Swirl")!.lossyScale);
    }

    [Fact]
    public void BlinkingBeamsKillWhileOn()
    {
        var floor = Create<BoxCollider>(new Vector3(0, -5, 0), static box => box.gameObject.layer = 14);
        // The beam is off for the first second and on for the next. The checks at 0.9, 1.2 and 1.4
        // seconds thus see it off, on and on.
        var beam = Create<ConfigMapRayObject>(default, static beam =>
        {
            beam.RayLineMaskForDistance = s_everything;
            (beam.ShowModeBlinkTimeShow, beam.ShowModeBlinkTimeHide, beam.ShowModeShowFirst) = (1, 1, false);
        }, static obj =>
        {
            // The doubled scale checks that the length of the line is corrected for the scale of
            // its parent.
            obj.transform.localScale = 2 * Vector3.one;
            new GameObject("line", typeof(MapRayLine)).transform.SetParent(obj.transform, false);
            new GameObject("sparks", typeof(MapRayLineParticle), typeof(ParticleSystem)).transform.SetParent(obj.transform, false);
        });
        // The search includes inactive objects, as the line is hidden at first.
        var line = beam.GetComponentInChildren<MapRayLine>(true)!.transform;
        var victim = CreateCharacter(new Vector3(0, -2, 0));
        // A kinematic body stays in the beam instead of falling or being pushed away.
        victim.Body.isKinematic = true;
        Game.Run(0.9f);
        Assert.Equal(0, victim.DamageTaken);
        Game.Run(0.3f);
        Assert.True(victim.DamageTaken >= 2000);

        // With the victim out of the way, the beam reaches the floor. Its top is at -5 + 0.5 =
        // -4.5, so the line is 4.5 long and its middle is at -2.25.
        victim.Body.position = new Vector3(0, 0, 9);
        Game.Run(0.2f);
        Assert.Equal(4.5f, line.lossyScale.y, 0.01f);
        Assert.Equal(-2.25f, line.position.y, 0.01f);
        Assert.True(floor != null);
    }

    [Fact]
    public void LasersWarnBeforeTurningOnAgain()
    {
        var beam = Template.Load("Map/Templates/MapObject/common/laser.template").Instantiate().transform.Find("Beam")!;
        var (light, warning) = (beam.GetComponentInChildren<MapRayLine>(true)!, beam.Find("Warning")!.GetComponent<ParticleSystem>()!);
        // Each item runs the game for another 0.9 seconds before it looks, so the samples are
        // taken at 0.9, 1.8 and 2.7 seconds: all off, warning alone, then warning and light.
        Assert.Equal([(false, false), (true, false), (true, true)], Enumerable.Range(0, 3).Select(_ =>
        {
            Game.Run(0.9f);
            return (warning.particleCount > 0, light.gameObject.activeInHierarchy);
        }));
    }

    [Theory]
    [InlineData(false, 10)]
    [InlineData(true, 0)]
    public void DamageZonesHitOnlyOnFirstTouch(bool touchesWithWeaponFirst, int damage)
    {
        Create<ConfigDamageHolder>(addComponents: static obj => obj.AddComponent<BoxCollider>().size = new Vector3(4, 1, 4));
        var victim = CreateCharacter(new Vector3(0, 1.4f, 0), touchesWithWeaponFirst);
        // Lifting the victim makes it fall onto the zone again, but the damage must not grow. If a
        // weapon touches first, that uses up the first touch, and the later ones do no harm even
        // though the body is no longer a weapon.
        for (var i = 0; i < 3; i++)
        {
            Game.Run(0.7f);
            victim.Body.position = new Vector3(0, 2, 0);
            victim.Body.GetComponent<RigidbodiesBodyUnit>()!.thisIsWeapon = false;
        }
        Assert.Equal(damage, victim.DamageTaken);
    }

    [Fact]
    public void FlyingHazardsHitOnceAndVanish()
    {
        // At 10 units per second the ball covers the 3 units to the victim in less than 0.3
        // seconds. The rest of the second would reveal a second hit.
        var ball = Create<ColliderPlayerDamageHolder>(new Vector3(0, 0, -3), static ball => ball.damage = 25, static obj =>
        {
            var body = obj.AddComponent<Rigidbody>();
            (body.useGravity, body.velocity) = (false, new Vector3(0, 0, 10));
            obj.AddComponent<SphereCollider>().radius = 0.3f;
        });
        var victim = CreateCharacter(Vector3.zero);
        victim.Body.useGravity = false;
        Game.Run(1);
        Assert.Equal(25, victim.DamageTaken);
        Assert.True(ball == null);
    }

    [Fact]
    public void CheckpointsCountOnlyForTouchingRunners()
    {
        // The runner stands inside the trigger, the other character 9 units above it. The latter
        // keeps -1, which stands for no checkpoint reached.
        var point = Create<SyncMapObjectParkourRevivePoint>(addComponents: static obj => obj.AddComponent<BoxCollider>().isTrigger = true);
        point.SetId(12);
        var (runner, other) = (CreateCharacter(Vector3.zero), CreateCharacter(new Vector3(0, 9, 0)));
        (runner.Root.info.id_in_room, other.Root.info.id_in_room) = (1, 2);
        Game.RunFrames(4);
        Assert.Equal((12, -1), (runner.Root.info.parkour_revive_point_id, other.Root.info.parkour_revive_point_id));
    }
}
