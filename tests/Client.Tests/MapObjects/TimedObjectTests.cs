/*
 * Checks level pieces that act by the clock: step sequences, droppers, bombs, wheels and cannons.
 * The host decides when something happens and sends a command, while guests wait for it, so tests
 * feed commands in with SyncMapCustomCmd or change connection.IsHost midway. Tests that spawn
 * objects load the resources and create MultiPlayerMgr first, and those with a MapSceneRoot call
 * AutoLoadSyncable before the first command.
 */
using Client.Data;
using Client.MapObjects;
using Client.Multiplayer;
using Wire.Battle;

namespace Client.Tests.MapObjects;

public sealed class TimedObjectTests : LevelObjectTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void StepsRunInOrderAndDontHangWithoutDuration(bool isLoop)
    {
        var (first, second) = (new GameObject("first"), new GameObject("second"));
        Create<MapObjectActive>(default, steps =>
        {
            steps.isLoop = isLoop;
            // Either step shows one object and hides the other, so their states tell which step is
            // running. The null entry stands for an object that is gone and must not break the
            // step.
            steps.mObjectActiveData_1s =
            [
                new() { time = 1, mObjectActiveData_0s = [new() { mGameObjects = [first, null] }, new() { mGameObjects = [second], isActive = true }] },
                new() { time = 1, mObjectActiveData_0s = [new() { mGameObjects = [first], isActive = true }, new() { mGameObjects = [second] }] },
            ];
        });
        // Steps without a duration must not repeat endlessly within a frame.
        Create<MapObjectActive>(default, static steps => steps.mObjectActiveData_1s = [new(), new()]);
        Game.Run(0.5f);
        Assert.Equal((false, true), (first.activeSelf, second.activeSelf));
        Game.Run(1);
        Assert.Equal((true, false), (first.activeSelf, second.activeSelf));
        // 2.5 seconds have passed and both steps are over. A loop runs the first step again, which
        // shows the second object; without a loop the last step's state stays.
        Game.Run(1);
        Assert.Equal(isLoop, second.activeSelf);
    }

    [Fact]
    public void SpawnedPiecesHaveTheirOwnIdRange()
    {
        ResourcesMgr.EnsureLoaders();
        var registry = Create<MultiPlayerMgr>();
        var level = new GameObject("level").AddComponent<MapSceneRoot>();
        var dropper = Template.Load("Map/Templates/MapObject/common/dropper.template").Instantiate(level.transform);
        level.AutoLoadSyncable(null);
        // Clients that aren't the host only get the command. The dropper has no entry 7.
        Connect(isHost: false);
        dropper.GetComponentInChildren<MapObjectSpawn>()!.SyncMapCustomCmd(1);
        dropper.GetComponentInChildren<MapObjectSpawn>()!.SyncMapCustomCmd(7);

        var made = Assert.Single(level.GetComponentsInChildren<SyncableObject>());
        Assert.Same(made, registry.GetSyncObject(made.id));
        // Ids have to fit into a short, and spawned pieces start at 10,000.
        Assert.InRange(made.id, 10_000, short.MaxValue);
        // The left side is evaluated before the call, so the new id is compared with the level's
        // id as it was before another one is taken.
        Assert.Equal(level.id + 1, registry.AutoGenSpawnIdBaseOnThisMap());
    }

    [Fact]
    public void LatecomersUseHostSpawnIdsAndOldestPiecesVanish()
    {
        const int maxPieces = 100;
        ResourcesMgr.EnsureLoaders();
        var registry = Create<MultiPlayerMgr>();
        var level = new GameObject("level").AddComponent<MapSceneRoot>();
        var dropper = Template.Load("Map/Templates/MapObject/common/dropper.template").Instantiate(level.transform).GetComponentInChildren<MapObjectSpawn>()!;
        level.AutoLoadSyncable(null);
        Connect(isHost: false);
        // This client has joined late and has none of the earlier pieces.
        dropper.SyncMapCustomCmd(1 | 25_000 << 16);
        // The shift binds tighter than the or: the low 16 bits hold entry 1 and the high ones
        // 25,000, the host's last id. The new piece therefore gets 25,001, whatever this client
        // counted itself.
        var first = registry.GetSyncObject(25_001);
        Assert.True(first != null);
        // With the first piece this makes 101, one more than may exist, so the oldest has to go.
        for (var i = 0; i < maxPieces; i++)
        {
            dropper.SyncMapCustomCmd(1);
        }
        // Destroyed objects disappear only when the frame ends.
        Game.RunFrames();
        // The == operator reports a destroyed object as null although the variable still refers to
        // it. The registry is checked with is, so it must really have dropped its entry.
        Assert.True(first == null && registry.GetSyncObject(25_001) is null);
        Assert.Equal(maxPieces, level.GetComponentsInChildren<SyncableObject>().Length);
    }

    [Fact]
    public void TimedObjectsContinueAfterHostLeaves()
    {
        ResourcesMgr.EnsureLoaders();
        var connection = Connect(isHost: false);
        Create<MultiPlayerMgr>();
        var obj = new GameObject("object");
        // Step 0 hides the object and step 1 shows it, so its state tells whether the sequence has
        // moved on.
        var steps = Create<MapObjectActive>(default, steps => steps.mObjectActiveData_1s =
        [
            new() { time = 0.5f, mObjectActiveData_0s = [new() { mGameObjects = [obj] }] },
            new() { time = 0.5f, mObjectActiveData_0s = [new() { mGameObjects = [obj], isActive = true }] },
        ]);
        var bomb = Create<BombTicker>(default, static bomb => (bomb.CuttentHP, bomb.startTime, bomb.waitForExpolsionTime) = (50, 0.1f, 1));
        // After command 0 the next drop is due in 1 second, while the long third interval keeps a
        // further one out of the test.
        var dropper = Create<MapObjectSpawnByTime>(default, static dropper =>
            (dropper.startTime, dropper.mSpawnDatas) =
                (0, [new() { spawnIntervalTime = 1 }, new() { spawnIntervalTime = 1 }, new() { spawnIntervalTime = 9 }]));
        var wheel = Create<AddTransformRotation>(default, static wheel => (wheel.speed, wheel.NeedHost) = (10, true));
        // The id picks the dropper's command out of those the other pieces send.
        dropper.id = 9;
        foreach (var part in new SyncableMapObject[] { steps, bomb, dropper })
        {
            part.SetLevelRunning(true);
        }
        Game.Run(0.3f);
        steps.SyncMapCustomCmd(0);
        bomb.SyncMapCustomCmd(2);
        dropper.SyncMapCustomCmd(0);
        // By then, each of them is due for its next step.
        Game.Run(2);
        // As a guest, each piece stays where the last command left it, however late the next step
        // is, and sends nothing.
        Assert.True(!obj.activeSelf && bomb != null);
        Assert.Empty(connection.Sent);

        connection.IsHost = true;
        // The overdue steps must follow almost at once after the change of host, not after another
        // full interval.
        Game.Run(0.1f);
        Assert.True(obj.activeSelf && bomb == null);
        Assert.Equal(1, Assert.Single(connection.Sent.OfType<MapObjectCommand>(), sent => sent.Id == dropper.id).Command);
        // A new host starts the wheel after three seconds.
        Game.Run(3.9f);
        // 4 seconds after the change, the wheel has turned for 1 second at 10 degrees a second.
        Assert.Equal(10, Quaternion.Angle(wheel.transform.rotation, LevelPlane.GetRotation(0)), 1f);
    }

    [Fact]
    public void OnlyTheHostFiresCannons()
    {
        ResourcesMgr.EnsureLoaders();
        var connection = Connect(isHost: true);
        Create<MultiPlayerMgr>();
        var cannon = Create<MapObjectShooter>(default, static cannon => (cannon.start_time, cannon.per_time) = (1, 1));
        cannon.SetLevelRunning(true);
        Game.Run(3.5f);
        // Two shots in 3.5 seconds fit a first shot one interval after the start time, at 2
        // seconds, and another at 3.
        Assert.Equal(2, connection.Sent.OfType<SpawnObject>().Count());
        Assert.Equal(2, Object.FindObjectsOfType<ColliderPlayerDamageHolder>().Length);
        connection.IsHost = false;
        Game.Run(2);
        Assert.Equal(2, connection.Sent.OfType<SpawnObject>().Count());
    }

    [Fact]
    public void LatecomersSeeCannonsGlowBeforeShots()
    {
        Connect(isHost: false);
        var glow = new GameObject("Glow");
        glow.SetActive(false);
        var cannon = Create<MapObjectShooter>(default, cannon => (cannon.start_time, cannon.per_time, cannon.warning) = (5, 2, glow));
        cannon.SetLevelRunning(true);
        // The start time of 5 lies beyond this test, so the glow can only be timed from this
        // command: the next shot is due 2 seconds after it, and the glow comes on between 1 and
        // 1.5.
        cannon.SyncMapCustomCmd(1);
        Game.Run(1);
        Assert.False(glow.activeSelf);
        Game.Run(0.5f);
        Assert.True(glow.activeSelf);
        // Stopping the level during the warning must also put out the glow, as no shot follows.
        cannon.SetLevelRunning(false);
        Game.Run(0.1f);
        Assert.False(glow.activeSelf);
    }

    /// <summary>If too many appeared in one place, the physics engine would push them apart for seconds.</summary>
    [Fact]
    public void CannonballsAreLimitedPerPlace()
    {
        ResourcesMgr.EnsureLoaders();
        Connect(isHost: false);
        var registry = Create<MultiPlayerMgr>();
        for (var i = 0; i < 100; i++)
        {
            registry.SyncSpawnObject(1000 + i, 1, Vector3.zero, Vector3.forward);
        }
        // More than one ball may share a place, but of 100 at most 10 remain.
        Assert.InRange(Object.FindObjectsOfType<ColliderPlayerDamageHolder>().Length, 2, 10);
        registry.SyncSpawnObject(2000, 1, new Vector3(0, 5, 0), Vector3.forward);
        // No frame has run since the spawn, so the ball hasn't moved and its height can be
        // compared exactly.
        Assert.Contains(Object.FindObjectsOfType<ColliderPlayerDamageHolder>(), static ball => ball.transform.position.y == 5);
    }
}
