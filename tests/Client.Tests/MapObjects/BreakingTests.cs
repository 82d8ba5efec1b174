/*
 * Exercises how level objects break: wall pieces, bombs, destructibles, a hanging table and
 * blocks. Each test builds its objects with the inherited Create or from a template, hits them
 * directly or plays a message from the host into the registry, then runs frames or seconds before
 * it reads the result. Where the role of the client matters, Connect sets it before the first hit.
 * Walls come from CreateWall, and AreDetached reads their state from the bodies.
 */
using Client.MapObjects;
using Client.Multiplayer;
using Client.Weapons;
using Wire.Battle;

namespace Client.Tests.MapObjects;

public sealed class BreakingTests : LevelObjectTest
{
    /// <summary>A wall of three pieces in a row, a unit apart, with the ids 1 to 3.</summary>
    private PhysicalBrokenClip[] CreateWall()
    {
        // The parent stays at the origin, so the local and world positions of the pieces are the
        // same.
        var wall = new GameObject("wall", typeof(PhysicalBrokenClipParent)).transform;
        // The callback runs while the piece is still inactive and before its own component is
        // added. When the piece wakes up, it already has its parent, its body and its renderer.
        var pieces = Enumerable.Range(0, 3).Select(i => Create<PhysicalBrokenClip>(new Vector3(0, 0, i), addComponents: made =>
        {
            made.transform.SetParent(wall);
            made.AddComponent<Rigidbody>().isKinematic = true;
            made.AddComponent<ShapeRenderer>().size = Vector3.one * 0.9f;
        })).ToArray();
        // The ids are set before the first frame runs, so wall[0] has id 1 and wall[2] has id 3.
        for (var i = 0; i < pieces.Length; i++)
        {
            pieces[i].SetId(i + 1);
        }
        Game.RunFrames();
        return pieces;
    }

    /// <summary>
    /// CreateWall makes the bodies kinematic, which holds them in place. A piece therefore counts
    /// as detached as soon as its body is no longer kinematic.
    /// </summary>
    private static bool[] AreDetached(PhysicalBrokenClip[] wall) => [.. wall.Select(piece => !piece.GetComponent<Rigidbody>()!.isKinematic)];

    [Fact]
    public void StrongHitsBreakNearbyPieces()
    {
        var connection = Connect(isHost: true);
        var wall = CreateWall();
        // Length times factor is 10 * 1.5 = 15 here, which leaves the wall whole. The hits below
        // reach 10 * 1.6 = 16 and break it.
        wall[0].CheckBrokenable(new Vector3(0, 0, 10), 1.5f, netMsg: false);
        Assert.Equal([false, false, false], AreDetached(wall));

        wall[0].CheckBrokenable(new Vector3(0, 0, 10), 1.6f, netMsg: false);
        // The repeated hit checks that a piece that is already broken isn't announced a second
        // time.
        wall[0].CheckBrokenable(new Vector3(0, 0, 10), 1.6f, netMsg: false);
        Assert.Equal([true, true, false], AreDetached(wall));
        // Piece 2 breaks along with piece 1 but isn't announced, so receivers have to work out the
        // neighbors from the vector in the message.
        Assert.Equal([1], connection.Sent.OfType<BreakWallPiece>().Select(static piece => piece.SpawnId));
    }

    [Fact]
    public void GuestsBreakWallsOnlyOnHostMessage()
    {
        var registry = Create<MultiPlayerMgr>();
        Connect(isHost: false);
        var wall = CreateWall();
        // This is far above the 16 that suffices on the host, yet a guest must leave the wall
        // alone.
        wall[2].CheckBrokenable(new Vector3(0, 0, 100), 1, netMsg: false);
        Assert.Equal([false, false, false], AreDetached(wall));
        // The registry finds wall[2] by its id 3. The weak vector of length 1 still breaks the
        // named piece, as the host has decided that, but it doesn't reach the neighbor.
        registry.SyncGameDestroyPiece(3, new Vector3(0, 0, 1), 1);
        Assert.Equal([false, false, true], AreDetached(wall));
    }

    /// <summary>The neighbors that break together with the reported piece disappear, too.</summary>
    [Fact]
    public void LatecomersDontSeeDetachedPieces()
    {
        var registry = Create<MultiPlayerMgr>();
        Connect(isHost: false);
        var wall = CreateWall();
        // The level has to count as missing before the message arrives. RunWhenLoaded then holds
        // the message back until OnLevelStarted plays it, and the pieces are switched off rather
        // than seen flying away.
        registry.LateJoin.MarkLevelMissing();
        registry.LateJoin.RunWhenLoaded(_ => registry.SyncGameDestroyPiece(1, new Vector3(0, 0, 16), 1));
        registry.LateJoin.OnLevelStarted();
        Assert.Equal([false, false, true], wall.Select(static piece => piece.gameObject.activeSelf));
    }

    /// <summary>Guests see the explosion first; the host's message that it has broken the wall comes later.</summary>
    [Fact]
    public void BlastsScatterWallsOnGuestClients()
    {
        var registry = Create<MultiPlayerMgr>();
        Connect(isHost: false);
        var wall = CreateWall();
        wall[1].gameObject.AddComponent<BoxCollider>();
        // The blast comes from z = -1, behind the wall, so it pushes toward positive z.
        Create<BlastObject>(new Vector3(0, 0, -1), static blast => blast.force = 260).Blast(playEffect: false);
        Game.Run(0.2f);
        registry.SyncGameDestroyPiece(2, new Vector3(0, 0, 16), 1);
        Game.Run(0.3f);
        // The piece starts at z = 1, so it has to cover more than 2 units within half a second of
        // the blast.
        Assert.True(wall[1].transform.position.z > 3);
    }

    [Fact]
    public void BlastsHurtFightersPushCratesAndIgniteBombs()
    {
        // The wait of one second must not begin while the bomb has hit points left. That is why it
        // still exists after the first 1.5 seconds.
        var bomb = Create<BombTicker>(
            new Vector3(0, 0, 2), static bomb => (bomb.CuttentHP, bomb.startTime, bomb.waitForExpolsionTime) = (30, 0, 1), static made =>
        {
            made.AddComponent<Rigidbody>().useGravity = false;
            made.AddComponent<SphereCollider>();
            made.AddComponent<BlastObject>();
        });
        // The blast at the origin is 1 unit from the near character and 6 from the far one, which
        // is out of its range. Without gravity both keep these distances.
        var (near, far) = (CreateCharacter(new Vector3(0, 1, 0)), CreateCharacter(new Vector3(0, 6, 0)));
        (near.Body.useGravity, far.Body.useGravity) = (false, false);
        var crate = Create<Rigidbody>(new Vector3(0, 0, -2), static body => body.useGravity = false, static made => made.AddComponent<BoxCollider>());
        Game.Run(1.5f);
        Assert.True(bomb != null);

        Create<BlastObject>().Blast(playEffect: false);
        // Two frames are enough for the blast to act, and too few for the lit bomb to explode and
        // add its own damage.
        Game.RunFrames(2);
        Assert.Equal((200, 0), (near.DamageTaken, far.DamageTaken));
        Assert.True(crate.velocity.z < -5);
        Game.Run(1.2f);
        Assert.True(bomb == null);
    }

    /// <summary>Each hit has a damage of 2. If an object breaks after some time, a hit shortens that time by two seconds.</summary>
    [Theory]
    [InlineData(MapObjectDestructible.DestroyWay.HP, 3, 2)]
    [InlineData(MapObjectDestructible.DestroyWay.Times, 2, 2)]
    [InlineData(MapObjectDestructible.DestroyWay.Time, 2, 0)]
    [InlineData(MapObjectDestructible.DestroyWay.Time, 4, 1)]
    public void DestructiblesBreakOnceAndVanishLater(MapObjectDestructible.DestroyWay destroyWay, int value, int hits)
    {
        // With HP, 3 hit points go to 1 and then -1, so the second hit breaks the object. With
        // Time, 4 seconds less 2 for the hit leave 2, the same as for the untouched object with 2.
        var obj = Create<MapObjectDestructible>(default, obj => (obj.eDestroyWay, obj.value, obj.delayDestroyThisGameObjectTime) = (destroyWay, value, 3));
        var broken = 0;
        obj.AddDestroyEvent(_ => broken++);
        Game.RunFrames();
        for (var i = 0; i < hits; i++)
        {
            Assert.Equal(0, broken);
            obj.Calculate(2, null, default, Vector3.zero);
        }
        // 2.5 seconds lie after the latest break, at about 2, and before the earliest removal, at
        // about 3. The 3 seconds that follow lead to 5.5, past the latest removal at about 5.
        Game.Run(2.5f);
        Assert.Equal(1, broken);
        Assert.True(obj != null);
        Game.Run(3);
        Assert.True(obj == null);
    }

    [Fact]
    public void HangingTableFallsWithItsLastChain()
    {
        var made = Template.Load("Map/Templates/MapObject/common/hangingtable.template").Instantiate();
        made.transform.position = new Vector3(0, 20, 0);
        var table = made.transform.Find("Table")!;
        Game.Run(1);
        Assert.Equal(20.75f, table.position.y, 0.3f);

        Hit("Link01");
        Game.Run(1);
        // One chain is gone: the table must sag, but the other chain still has to carry it.
        Assert.InRange(table.position.y, 16, 20.5f);
        Hit("Link12");
        Game.Run(1.5f);
        Assert.True(table.position.y < 10);

        void Hit(string linkName) => made.transform.Find(linkName)!.GetComponent<HittableMapObject>()!.Calculate(50, null, default, Vector3.forward);
    }

    [Theory]
    [InlineData(false, 10, true)]
    [InlineData(true, 10, false)]
    public void BlocksBreakWhenAnyOrAllCriteriaAreMet(bool needsAll, int damage, bool breaks)
    {
        // One hit with a damage of 10 meets the first criterion, but is just one of the three hits
        // that the second asks for. So the block breaks if any criterion is enough, and holds if
        // all are needed.
        var obj = Create<MapObjectOfDestructible>(default, obj =>
        {
            obj.isPerfectMatch = needsAll;
            obj.mCalculateDatas = [new() { value = 10 }, new() { eCalculateWay = MapObjectOfDestructible.CalculateWay.Times, value = 3 }];
        }, static made =>
        {
            made.AddComponent<Rigidbody>().isKinematic = true;
            made.AddComponent<MapObjectOfDestructibleOfSetRigidbody>();
        });
        obj.Calculate(damage, null, default, Vector3.zero);
        Assert.Equal(breaks, obj.hasBeenDestroyed);
        // The second component reacts to the break by releasing the body.
        Assert.Equal(breaks, !obj.GetComponent<Rigidbody>()!.isKinematic);
    }

    [Fact]
    public void ReceivedPoseBreaksBlockForLatecomers()
    {
        Connect(isHost: false);
        var block = Create<MapObjectOfDestructible>(default, static block => block.mCalculateDatas = [new() { value = 10 }], static made =>
        {
            made.AddComponent<Rigidbody>().isKinematic = true;
            made.AddComponent<MapObjectOfDestructibleOfSetSyncMapObjectType>();
        });
        // A hit with a damage of 4 isn't enough.
        block.SyncMapCustomCmd(4);
        Assert.False(block.hasBeenDestroyed);
        // A pose from the host means that the block already moves there. It therefore breaks at
        // once, although the damage so far is only 4 of 10.
        block.SyncNewTransform(Vector3.down, Vector3.up);
        Assert.True(block.hasBeenDestroyed && block.SendsPoseContinuously);
    }
}
