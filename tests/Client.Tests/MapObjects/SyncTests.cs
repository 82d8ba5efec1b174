using Client.MapObjects;
using Client.Multiplayer;
using Wire.Battle;

namespace Client.Tests.MapObjects;

public sealed class SyncTests : LevelThingTest
{
    private sealed class Thing : SyncableMapObject
    {
        public const int Fails = 1000;

        public List<string> Heard { get; } = [];

        protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;

        protected override void OnSyncMapCustomCmd(int cmd) => Heard.Add(cmd == Fails ? throw new InvalidOperationException() : $"cmd {cmd}");

        protected override void TakeDamaged(long uuid) => Heard.Add($"hit {uuid}");

        protected internal override void Die(long uuid) => Heard.Add($"die {uuid}");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyTheHostCommands(bool isHost)
    {
        var connection = Connect(isHost);
        var thing = Make<Thing>();
        thing.SetLevelId(7);
        thing.SendMapCustomCmd(-1);

        Assert.Equal(isHost ? ["cmd -1"] : [], thing.Heard);
        Assert.Equal(isHost ? [new MapCommand(7, -1)] : [], connection.Sent);

        thing.SyncMapCustomCmd(-2);
        Assert.Equal("cmd -2", thing.Heard[^1]);
    }

    [Fact]
    public void WhatLosesItsLastHitPointsDiesOnce()
    {
        var connection = Connect(true);
        var thing = Make<Thing>(body: static made => made.AddComponent<CommonHealthHandler>().hp = 30);
        var taker = thing.gameObject.AddComponent<DamageTaker>();
        var attacker = Character(new Vector3(0, 50, 0)).Root;
        attacker.info.luuid = 9;
        for (var i = 0; i < 3; i++)
        {
            taker.TakeDamage(new(DamageTaker.DamageType.Player, 20, attacker));
        }

        Assert.Equal(["hit 9", "die 9", "hit 9", "hit 9"], thing.Heard);
        Assert.Equal([(9, 10), (9, 0), (9, 0)], connection.Sent.OfType<MapTakeDamage>().Select(static hit => (hit.Uuid, hit.NewHp)));
    }

    [Fact]
    public void OtherMachinesFollowTheHostsPoses()
    {
        Connect(false);
        var thing = Make<Thing>(body: static made => made.AddComponent<Rigidbody>());
        thing.SetLevelRunning(true);
        var crate = Make<SyncableObject>(body: static made => made.AddComponent<Rigidbody>());
        crate.SetEnable(true);
        Host.Step();
        Assert.True(thing.GetComponent<Rigidbody>()!.isKinematic);

        // The host moves them by 2 a second and turns one by 90 degrees in 3 seconds.
        for (var tick = 1; tick <= 30; tick++)
        {
            Host.Step(6);
            var turn = Quaternion.Euler(tick * 3, 0, 0);
            thing.SyncNewTransform(new Vector3(0, 0, tick * 0.2f), turn * Vector3.up);
            // A second pose within one frame must not throw it out of the world.
            thing.SyncNewTransform(new Vector3(0, 0, tick * 0.2f), turn * Vector3.up);
            crate.SyncNewTransform(new Vector3(0, 0, tick * 0.2f), Vector3.up);
        }
        // An eighth of a second behind.
        Assert.Equal(5.75f, thing.transform.position.z, 0.1f);
        Assert.Equal(5.75f, crate.transform.position.z, 0.1f);
        Assert.Equal(90, Vector3.SignedAngle(Vector3.up, thing.transform.up, Vector3.right), 8f);
    }

    /// <summary>Its beam still kills, where the host sees it.</summary>
    [Fact]
    public void ALampThatHasFallenLiesAsOnTheHostsMachine()
    {
        Connect(false);
        var lamp = Template.Load("Map/Templates/MapObject/common/lamp.template").Instantiate().GetComponentInChildren<RayMapObject>()!;
        lamp.SetLevelRunning(true);
        lamp.SyncMapCustomCmd(1);
        for (var tick = 0; tick < 30; tick++)
        {
            Host.Step(6);
            lamp.SyncNewTransform(new Vector3(0, 3, 2), Vector3.back);
        }
        Assert.InRange(Vector3.Distance(new Vector3(0, 3, 2), lamp.transform.position), 0, 0.1f);
        Assert.InRange(Vector3.Angle(Vector3.back, lamp.transform.up), 0, 10);
    }

    [Fact]
    public void ALooseThingIsMovedByPhysicsOnTheHostOnly()
    {
        var connection = Connect(false);
        var crate = Make<SyncableObject>(body: static made => made.AddComponent<Rigidbody>());
        crate.SetEnable(true);
        crate.SyncNewTransform(new Vector3(0, 3, 1), Vector3.up);
        Host.Run(2);
        Assert.Equal(3, crate.transform.position.y, 0.05f);

        connection.IsHost = true;
        Host.Run(0.5f);
        Assert.True(crate.transform.position.y < 2);
    }

    /// <summary>In the next level the same ids belong to other objects.</summary>
    [Fact]
    public void WhatASlowHostStillSaysOfTheLastLevelTouchesNothingInTheNext()
    {
        Connect(false);
        var registry = Make<MultiPlayerMgr>();
        MultiPlayerMgr.ClearWhenLoadScene();
        var thing = Make<Thing>();
        thing.SetLevelId(7);
        Tell(1);
        registry.LateJoin.OnLevelLoaded();
        Tell(2);
        Assert.Equal(["cmd 2"], thing.Heard);

        void Tell(int command)
        {
            var told = BattleMessage.Pack(new MapCommand(7, command)).Bytes.ToArray();
            registry.Handle(MsgStream.Create(told, told.Length));
        }
    }

    /// <summary>Some objects can't be created on the latecomer's client, which must not affect the others.</summary>
    [Fact]
    public void WhoComesLateHearsOfAllThatWasMadeHoweverMuchItIs()
    {
        const int Made = 100;
        const int Failing = 3;
        var connection = Connect(true);
        var registry = Make<MultiPlayerMgr>();
        var thing = Make<Thing>();
        thing.SetLevelId(7);
        for (var i = 0; i < Made; i++)
        {
            var number = i;
            registry.Spawns.Record(thing.gameObject, () => new MapCommand(7, number == Failing ? Thing.Fails : number));
        }
        using var picture = new MMStream();
        ((ISnapshotPart)registry.Spawns).ToJson(picture);
        registry.Spawns.SendRemaining();
        Assert.All(connection.Sent.Cast<AdditionalSpawns>(), static more => Assert.InRange(more.Records.Length, 1, Statistics.MaxLength));

        connection.IsHost = false;
        registry.Spawns.Clear();
        registry.LateJoin.StartCatchUp();
        registry.LateJoin.AwaitsSnapshot = false;
        using var told = new MMStream(picture.Written.ToArray(), picture.Written.Length);
        ((ISnapshotPart)registry.Spawns).ReadFrom(told);
        foreach (var isNewcomer in new[] { true, false })
        {
            registry.LateJoin.AwaitsSnapshotRest = isNewcomer;
            foreach (var more in connection.Sent.OfType<AdditionalSpawns>().ToArray())
            {
                registry.Handle(BattleMessage.Pack(more));
            }
        }
        registry.LateJoin.OnLevelLoaded();
        Assert.Equal(Enumerable.Range(0, Made).Where(static number => number != Failing).Select(static number => $"cmd {number}"), thing.Heard);
        Assert.False(registry.LateJoin.IsOutdated || registry.LateJoin.IsLevelMissing);
    }

    [Fact]
    public void NumbersLeadToTheThingsOfTheLevel()
    {
        var registry = Make<MultiPlayerMgr>();
        var (first, second) = (Make<Thing>(), Make<Thing>());
        first.SetLevelId(3);
        second.SetLevelId(3);
        Assert.Same(second, registry.GetSyncMapObject(3));

        var crate = Make<SyncableObject>(body: static made => made.AddComponent<Rigidbody>());
        registry.SetLastSpawnId(57);
        registry.AddSyncObject(crate, true);
        Assert.Same(crate, registry.GetSyncObject(58));

        MultiPlayerMgr.ClearWhenLoadScene();
        Assert.Null(registry.GetSyncMapObject(3));
        Assert.Null(registry.GetSyncObject(58));
    }
}
