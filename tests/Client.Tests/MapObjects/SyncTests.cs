/*
 * Checks how host and guests keep level objects alike: commands, damage, poses, ids and the spawns
 * sent to latecomers. Connect sets the role and records sent messages, while calls such as
 * SyncMapCustomCmd, SyncNewTransform and registry.Handle stand for what arrives from the network.
 * TestObject writes down the callbacks it gets, so tests can compare their order and number.
 * Objects are found through MultiPlayerMgr by id, and its LateJoin state decides which messages
 * count.
 */
using Client.MapObjects;
using Client.Multiplayer;
using Wire.Battle;

namespace Client.Tests.MapObjects;

public sealed class SyncTests : LevelObjectTest
{
    /// <summary>
    /// Logs each callback as text in one list, so that a test sees the order across commands, hits
    /// and death.
    /// </summary>
    private sealed class TestObject : SyncableMapObject
    {
        public const int FailingCommand = 1000;

        public List<string> ReceivedCommands { get; } = [];

        protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;

        /// <summary>
        /// The exception is thrown while the argument is evaluated, before Add runs, so a failing
        /// command leaves no entry in the list.
        /// </summary>
        protected override void OnSyncMapCustomCmd(int cmd) =>
            ReceivedCommands.Add(cmd == FailingCommand ? throw new InvalidOperationException() : $"cmd {cmd}");

        protected override void TakeDamaged(long uuid) => ReceivedCommands.Add($"hit {uuid}");

        protected internal override void Die(long uuid) => ReceivedCommands.Add($"die {uuid}");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyTheHostSendsCommands(bool isHost)
    {
        var connection = Connect(isHost);
        var obj = Create<TestObject>();
        obj.SetId(7);
        obj.SendMapCustomCmd(-1);

        // On the host, sending also carries the command out locally. On a guest the same call does
        // neither.
        Assert.Equal(isHost ? ["cmd -1"] : [], obj.ReceivedCommands);
        Assert.Equal(isHost ? [new MapObjectCommand(7, -1)] : [], connection.Sent);

        // A received command is carried out whatever the role.
        obj.SyncMapCustomCmd(-2);
        Assert.Equal("cmd -2", obj.ReceivedCommands[^1]);
    }

    [Fact]
    public void ObjectsDieOnceWhenOutOfHitPoints()
    {
        var connection = Connect(isHost: true);
        var obj = Create<TestObject>(addComponents: static made => made.AddComponent<CommonHealthHandler>().hp = 30);
        var taker = obj.gameObject.AddComponent<DamageTaker>();
        var attacker = CreateCharacter(new Vector3(0, 50, 0)).Root;
        attacker.info.luuid = 9;
        // With 30 hit points, hits of 20 leave 10, then 0 instead of -10, then 0 again.
        for (var i = 0; i < 3; i++)
        {
            taker.TakeDamage(new(DamageTaker.DamageType.Player, 20, attacker));
        }

        // The second hit kills, and the death is reported before that hit. The third still counts
        // as a hit but must not cause another death.
        Assert.Equal(["hit 9", "die 9", "hit 9", "hit 9"], obj.ReceivedCommands);
        Assert.Equal([(9, 10), (9, 0), (9, 0)], connection.Sent.OfType<MapObjectTakeDamage>().Select(static hit => (hit.AttackerUuid, hit.NewHp)));
    }

    [Fact]
    public void GuestsFollowTheHostsPoses()
    {
        Connect(isHost: false);
        var obj = Create<TestObject>(addComponents: static made => made.AddComponent<Rigidbody>());
        obj.SetLevelRunning(true);
        var crate = Create<SyncableObject>(addComponents: static made => made.AddComponent<Rigidbody>());
        crate.SetEnable(true);
        Game.RunFrames();
        // A kinematic body leaves the movement to the received poses; otherwise gravity would pull
        // the object away from them.
        Assert.True(obj.GetComponent<Rigidbody>()!.isKinematic);

        // The host moves both by 2 units a second, and turns one of them by 90 degrees in 3 seconds.
        for (var tick = 1; tick <= 30; tick++)
        {
            Game.RunFrames(6);
            // Only the up vector is sent, so the turn has to show in it: 3 degrees a tick make 90
            // at tick 30.
            var turn = Quaternion.Euler(tick * 3, 0, 0);
            obj.SyncNewTransform(new Vector3(0, 0, tick * 0.2f), turn * Vector3.up);
            // A second pose within one frame must not make the object jump far away.
            obj.SyncNewTransform(new Vector3(0, 0, tick * 0.2f), turn * Vector3.up);
            crate.SyncNewTransform(new Vector3(0, 0, tick * 0.2f), Vector3.up);
        }
        // Guests show the poses an eighth of a second later.
        Assert.Equal(5.75f, obj.transform.position.z, 0.1f);
        // The last pose is at z = 6, and an eighth of a second at 2 units a second is 0.25, which
        // gives 5.75.
        Assert.Equal(5.75f, crate.transform.position.z, 0.1f);
        // At 30 degrees a second the delay costs nearly 4 degrees, which the tolerance of 8
        // covers.
        Assert.Equal(90, Vector3.SignedAngle(Vector3.up, obj.transform.up, Vector3.right), 8f);
    }

    /// <summary>A fallen lamp's beam still kills, so guests have to see the lamp where it lies on the host.</summary>
    [Fact]
    public void FallenLampsLieAsOnTheHost()
    {
        Connect(isHost: false);
        var lamp = Template.Load("Map/Templates/MapObject/common/lamp.template").Instantiate().GetComponentInChildren<RayMapObject>()!;
        lamp.SetLevelRunning(true);
        lamp.SyncMapCustomCmd(1);
        for (var tick = 0; tick < 30; tick++)
        {
            Game.RunFrames(6);
            // An up vector that points back means the lamp lies on its side. The same pose is
            // repeated for 3 seconds so that smoothing has settled before the check.
            lamp.SyncNewTransform(new Vector3(0, 3, 2), Vector3.back);
        }
        Assert.InRange(Vector3.Distance(new Vector3(0, 3, 2), lamp.transform.position), 0, 0.1f);
        Assert.InRange(Vector3.Angle(Vector3.back, lamp.transform.up), 0, 10);
    }

    [Fact]
    public void OnlyTheHostSimulatesLooseObjects()
    {
        var connection = Connect(isHost: false);
        var crate = Create<SyncableObject>(addComponents: static made => made.AddComponent<Rigidbody>());
        crate.SetEnable(true);
        crate.SyncNewTransform(new Vector3(0, 3, 1), Vector3.up);
        // No more poses arrive during these 2 seconds, so a crate simulated on the guest would
        // fall well below 3.
        Game.Run(2);
        Assert.Equal(3, crate.transform.position.y, 0.05f);

        connection.IsHost = true;
        Game.Run(0.5f);
        // Half a second of free fall at 9.81 is about 1.2 units, from 3 to roughly 1.8, so the new
        // host must start simulating almost at once.
        Assert.True(crate.transform.position.y < 2);
    }

    /// <summary>In the next level the same ids belong to other objects.</summary>
    [Fact]
    public void LateMessagesDoNotAffectTheNextLevel()
    {
        Connect(isHost: false);
        var registry = Create<MultiPlayerMgr>();
        MultiPlayerMgr.ClearWhenLoadScene();
        var obj = Create<TestObject>();
        obj.SetId(7);
        // The object already has id 7, so this command could find it. It must be dropped because
        // the level hasn't started yet.
        Send(1);
        registry.LateJoin.OnLevelStarted();
        Send(2);
        Assert.Equal(["cmd 2"], obj.ReceivedCommands);

        void Send(int command)
        {
            // Packs the command to bytes and passes it to Handle, so it goes through the decoding
            // and the check for outdated messages instead of straight to the object.
            var message = BattleMessage.Pack(new MapObjectCommand(7, command)).Bytes.ToArray();
            registry.Handle(MsgStream.Create(message, message.Length));
        }
    }

    /// <summary>An object that can't be created on the latecomer's client must not affect the other objects.</summary>
    [Fact]
    public void LatecomersReceiveAllSpawnedObjects()
    {
        const int SpawnCount = 100;
        const int FailingNumber = 3;
        var connection = Connect(isHost: true);
        var registry = Create<MultiPlayerMgr>();
        var obj = Create<TestObject>();
        obj.SetId(7);
        for (var i = 0; i < SpawnCount; i++)
        {
            // The lambda needs its own copy, since all of them would share the loop variable and
            // read 100 once the loop is over.
            var number = i;
            registry.Spawns.Record(obj.gameObject, () => new MapObjectCommand(7, number == FailingNumber ? TestObject.FailingCommand : number));
        }
        using var snapshot = new MMStream();
        ((ISnapshotPart)registry.Spawns).WriteTo(snapshot);
        // Sends what didn't fit into the snapshot.
        registry.Spawns.SendAdditional();
        // Cast also fails if anything other than additional spawns was sent.
        Assert.All(connection.Sent.Cast<AdditionalSpawns>(), static more => Assert.InRange(more.Records.Length, 1, HostSnapshot.MaxLength));

        // The same registry now plays the latecomer. Its records are cleared, so whatever is
        // carried out below comes from the snapshot and the messages.
        connection.IsHost = false;
        registry.Spawns.Clear();
        registry.LateJoin.MarkLevelMissing();
        registry.LateJoin.AwaitsSnapshot = false;
        using var message = new MMStream(snapshot.Written.ToArray(), snapshot.Written.Length);
        ((ISnapshotPart)registry.Spawns).ReadFrom(message);
        // The first pass delivers the additional spawns to a client that waits for them. The
        // second delivers them again to one that doesn't, which must ignore them or commands would
        // appear twice.
        foreach (var isLatecomer in new[] { true, false })
        {
            registry.LateJoin.AwaitsAdditionalSpawns = isLatecomer;
            // The copy keeps the loop valid even if handling a message adds to Sent.
            foreach (var more in connection.Sent.OfType<AdditionalSpawns>().ToArray())
            {
                registry.Handle(BattleMessage.Pack(more));
            }
        }
        registry.LateJoin.OnLevelStarted();
        // Expects 99 commands, each once and in recording order; only number 3, which throws, is
        // missing.
        Assert.Equal(
            Enumerable.Range(0, SpawnCount).Where(static number => number != FailingNumber).Select(static number => $"cmd {number}"), obj.ReceivedCommands);
        Assert.False(registry.LateJoin.IsMessageOutdated || registry.LateJoin.AwaitsLevel);
    }

    [Fact]
    public void IdsFindTheObjectsOfTheLevel()
    {
        var registry = Create<MultiPlayerMgr>();
        var (first, second) = (Create<TestObject>(), Create<TestObject>());
        first.SetId(3);
        second.SetId(3);
        // When an id is given twice, the later object takes it over.
        Assert.Same(second, registry.GetSyncMapObject(3));

        var crate = Create<SyncableObject>(addComponents: static made => made.AddComponent<Rigidbody>());
        registry.SetLastLevelObjectId(57);
        registry.AddSyncObject(crate, AutoGenId: true);
        // Automatic ids go on from the last one of the level: 57 + 1 = 58.
        Assert.Same(crate, registry.GetSyncObject(58));

        MultiPlayerMgr.ClearWhenLoadScene();
        Assert.Null(registry.GetSyncMapObject(3));
        Assert.Null(registry.GetSyncObject(58));
    }
}
