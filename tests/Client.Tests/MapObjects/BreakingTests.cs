using Client.MapObjects;
using Client.Multiplayer;
using Client.Weapons;
using Wire.Battle;

namespace Client.Tests.MapObjects;

public sealed class BreakingTests : LevelThingTest
{
    /// <summary>Three pieces in a row, a unit apart, made known under the numbers 1 to 3.</summary>
    private PhysicalBrokenClip[] Wall()
    {
        var wall = new GameObject("wall", typeof(PhysicalBrokenClipParent)).transform;
        var pieces = Enumerable.Range(0, 3).Select(i => Make<PhysicalBrokenClip>(new Vector3(0, 0, i), body: made =>
        {
            made.transform.SetParent(wall);
            made.AddComponent<Rigidbody>().isKinematic = true;
            made.AddComponent<ShapeRenderer>().size = Vector3.one * 0.9f;
        })).ToArray();
        for (var i = 0; i < pieces.Length; i++)
        {
            pieces[i].SetLevelId(i + 1);
        }
        Host.Step();
        return pieces;
    }

    private static bool[] Loose(PhysicalBrokenClip[] wall) => [.. wall.Select(piece => !piece.GetComponent<Rigidbody>()!.isKinematic)];

    [Fact]
    public void AHitMustBeStrongAndBreaksWhatIsNear()
    {
        var connection = Connect(true);
        var wall = Wall();
        wall[0].CheckBrokenable(new Vector3(0, 0, 10), 1.5f, false);
        Assert.Equal([false, false, false], Loose(wall));

        wall[0].CheckBrokenable(new Vector3(0, 0, 10), 1.6f, false);
        wall[0].CheckBrokenable(new Vector3(0, 0, 10), 1.6f, false);
        Assert.Equal([true, true, false], Loose(wall));
        Assert.Equal([1], connection.Sent.OfType<DestroyPiece>().Select(static piece => piece.SpawnId));
    }

    [Fact]
    public void OtherMachinesBreakAWallOnlyAtTheHostsWord()
    {
        var registry = Make<MultiPlayerMgr>();
        Connect(false);
        var wall = Wall();
        wall[2].CheckBrokenable(new Vector3(0, 0, 100), 1, false);
        Assert.Equal([false, false, false], Loose(wall));
        registry.SyncGameDestroyPiece(3, new Vector3(0, 0, 1), 1);
        Assert.Equal([false, false, true], Loose(wall));
    }

    /// <summary>Including the parts that have broken together with the piece that the host names.</summary>
    [Fact]
    public void NothingOfABrokenWallStandsForWhoeverComesLate()
    {
        var registry = Make<MultiPlayerMgr>();
        Connect(false);
        var wall = Wall();
        registry.LateJoin.StartCatchUp();
        registry.LateJoin.RunWhenLoaded(_ => registry.SyncGameDestroyPiece(1, new Vector3(0, 0, 16), 1));
        registry.LateJoin.OnLevelLoaded();
        Assert.Equal([false, false, true], wall.Select(static piece => piece.gameObject.activeSelf));
    }

    /// <summary>Guests see the explosion first, and are told afterwards that it has broken the wall.</summary>
    [Fact]
    public void ABlastThrowsAWallApartOnOtherMachinesToo()
    {
        var registry = Make<MultiPlayerMgr>();
        Connect(false);
        var wall = Wall();
        wall[1].gameObject.AddComponent<BoxCollider>();
        Make<BlastObject>(new Vector3(0, 0, -1), static blast => blast.force = 260).Blast(false);
        Host.Run(0.2f);
        registry.SyncGameDestroyPiece(2, new Vector3(0, 0, 16), 1);
        Host.Run(0.3f);
        Assert.True(wall[1].transform.position.z > 3);
    }

    [Fact]
    public void ABlastHurtsPushesAndLightsBombs()
    {
        var bomb = Make<BombTicker>(new Vector3(0, 0, 2), static bomb => (bomb.CuttentHP, bomb.startTime, bomb.waitForExpolsionTime) = (30, 0, 1), static made =>
        {
            made.AddComponent<Rigidbody>().useGravity = false;
            made.AddComponent<SphereCollider>();
            made.AddComponent<BlastObject>();
        });
        var (near, far) = (Character(new Vector3(0, 1, 0)), Character(new Vector3(0, 6, 0)));
        (near.Body.useGravity, far.Body.useGravity) = (false, false);
        var crate = Make<Rigidbody>(new Vector3(0, 0, -2), static body => body.useGravity = false, static made => made.AddComponent<BoxCollider>());
        Host.Run(1.5f);
        Assert.True(bomb != null);

        Make<BlastObject>().Blast(false);
        Host.Step(2);
        Assert.Equal((200, 0), (near.Wounds, far.Wounds));
        Assert.True(crate.velocity.z < -5);
        Host.Run(1.2f);
        Assert.True(bomb == null);
    }

    [Theory]
    [InlineData(MapObjectDestructible.DestroyWay.HP, 3, 2)]
    [InlineData(MapObjectDestructible.DestroyWay.Times, 2, 2)]
    [InlineData(MapObjectDestructible.DestroyWay.Time, 2, 0)]
    [InlineData(MapObjectDestructible.DestroyWay.Time, 4, 1)]
    public void AThingBreaksOnceInItsWayAndGoesLater(MapObjectDestructible.DestroyWay way, int value, int hits)
    {
        var thing = Make<MapObjectDestructible>(default, thing => (thing.eDestroyWay, thing.value, thing.delayDestroyThisGameObjectTime) = (way, value, 3));
        var broken = 0;
        thing.AddDestroyEvent(_ => broken++);
        Host.Step();
        for (var i = 0; i < hits; i++)
        {
            Assert.Equal(0, broken);
            thing.Calculate(2, null, default, Vector3.zero);
        }
        Host.Run(2.5f);
        Assert.Equal(1, broken);
        Assert.True(thing != null);
        Host.Run(3);
        Assert.True(thing == null);
    }

    [Fact]
    public void AHangingTableFallsWithItsLastChain()
    {
        var made = Template.Load("Map/Templates/MapObject/common/chandelier.template").Instantiate();
        made.transform.position = new Vector3(0, 20, 0);
        var table = made.transform.Find("Table")!;
        Host.Run(1);
        Assert.Equal(20.75f, table.position.y, 0.3f);

        Hit("Link01");
        Host.Run(1);
        Assert.InRange(table.position.y, 16, 20.5f);
        Hit("Link12");
        Host.Run(1.5f);
        Assert.True(table.position.y < 10);

        void Hit(string link) => made.transform.Find(link)!.GetComponent<HittableMapObject>()!.Calculate(50, null, default, Vector3.forward);
    }

    [Theory]
    [InlineData(false, 10, true)]
    [InlineData(true, 10, false)]
    public void CriteriaCountOneByOneOrTogether(bool needsAll, int damage, bool breaks)
    {
        var thing = Make<MapObjectOfDestructible>(default, thing =>
        {
            thing.isPerfectMatch = needsAll;
            thing.mCalculateDatas = [new() { value = 10 }, new() { eCalculateWay = MapObjectOfDestructible.CalculateWay.Times, value = 3 }];
        }, static made =>
        {
            made.AddComponent<Rigidbody>().isKinematic = true;
            made.AddComponent<MapObjectOfDestructibleOfSetRigidbody>();
        });
        thing.Calculate(damage, null, default, Vector3.zero);
        Assert.Equal(breaks, thing.hasBeenDestroyed);
        Assert.Equal(breaks, !thing.GetComponent<Rigidbody>()!.isKinematic);
    }

    [Fact]
    public void WhoeverHasMissedTheFirstHitsSeesABlockFallAsItsHostDoes()
    {
        Connect(false);
        var block = Make<MapObjectOfDestructible>(default, static block => block.mCalculateDatas = [new() { value = 10 }], static made =>
        {
            made.AddComponent<Rigidbody>().isKinematic = true;
            made.AddComponent<MapObjectOfDestructibleOfSetSyncMapObjectType>();
        });
        block.SyncMapCustomCmd(4);
        Assert.False(block.hasBeenDestroyed);
        block.SyncNewTransform(Vector3.down, Vector3.up);
        Assert.True(block.hasBeenDestroyed && block.SendsPoseContinuously);
    }
}
