/*
 * Checks weapons that nobody holds: how they appear, turn, fall, get picked up, hurt when thrown,
 * explode, expire and follow the host. Spawn creates most of them through MultiPlayerMgr, which
 * keeps the list of loose weapons, and puts them in place before time runs on. The test then marks
 * a weapon as dropped or thrown, or sets its velocity, and lets the physics decide what it
 * touches. Whether this client is the host is set with Connect beforehand, because damage, expiry
 * and position messages depend on the connection.
 */
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Client.Weapons;

namespace Client.Tests.Weapons;

public sealed class LooseWeaponTests : WeaponTest
{
    [Fact]
    public void TouchPicksUpWeaponAndUnknownWeaponChangesNothing()
    {
        var fighter = CreatePlayer(Vector3.zero);
        Spawn(1, new Vector3(0, 1.5f, -0.6f));
        RunSeconds(1);

        Assert.Equal(1, fighter.aggress.WeaponId);
        // The picked-up weapon must not stay behind as a loose one. After that, the unknown ID 99
        // has to leave the weapon in hand untouched.
        Assert.Empty(Object.FindObjectsOfType<WeaponArmer>());
        fighter.aggress.SyncWeaponPickUp(99, 1);
        Assert.Equal(1, fighter.aggress.WeaponId);
    }

    /// <summary>Some weapons used to whirl and dance off the edges of their level, others glided away while they turned.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(6)]
    [InlineData(10)]
    public void LooseWeaponsTurnSlowlyInPlace(int weaponId)
    {
        var weapon = Spawn(weaponId, new Vector3(0, 2, 0)).GetComponent<Rigidbody>()!;
        // The first two seconds are for falling and settling. From then on, standing still is as
        // wrong as whirling, and the weapon must stay within one unit of its place.
        RunSeconds(2);
        RunSeconds(8, () => Assert.True(weapon.angularVelocity.magnitude is > 1 and < 4 && Math.Abs(weapon.position.z) < 1));
    }

    [Fact]
    public void WeaponsGrowWhenTheyAppearButNotWhenThrown()
    {
        // Reads the first child, since growing scales the parts of a weapon and not its root.
        static float Size(GameObject? weapon) => weapon!.transform.GetChild(0).localScale.x;
        var objects = MultiPlayerMgr.ins!;
        // The two methods take their numbers in opposite order: 50 and 51 are the spawn IDs, and 1
        // is the weapon in both calls.
        var (appeared, thrown) = (objects.SyncSpawnWeapon(50, 1, new Vector3(0, 2, 5)), objects.OnSpawnWeapon(1, 51));
        Assert.True(Size(appeared) < 0.1f);
        Assert.Equal(1, Size(thrown));
        RunSeconds(1);
        Assert.Equal(1, Size(appeared));
    }

    /// <summary>Updates bring weapons that are put together in other ways than ours.</summary>
    [Fact]
    public void WeaponPartsGrowToTheirOwnSize()
    {
        var weapon = new GameObject("weapon");
        var part = new GameObject("part") { transform = { parent = weapon.transform, localScale = Vector3.one * 2 } }.transform;
        // The part has a scale of 2 before growth starts, so it must start small and return to 2,
        // not to 1. The first check comes before any time has passed.
        weapon.AddComponent<WeaponGrowth>().StartGrowing();
        Assert.True(part.localScale.x < 0.2f);
        RunSeconds(1);
        Assert.Equal(2, part.localScale.x);
    }

    /// <summary>The falling weapon gets caught between the fighter and the weapon in their hands.</summary>
    [Theory]
    [InlineData(2, 0, 0.3f)]
    [InlineData(13, 210, 0.3f)]
    public void FallingWeaponsDoNotLiftFighters(int weaponId, int degrees, float side)
    {
        var fighter = CreatePlayer(Vector3.zero, 0, weaponId);
        Aim(fighter, degrees);
        RunSeconds(1);
        Spawn(weaponId, new Vector3(0, 3, side));
        // Checked all the time, because a fighter could be lifted and be back on the ground when
        // the six seconds are over.
        RunSeconds(6, () => Assert.True(fighter.hipRig.position.y < 2));
    }

    [Fact]
    public void FightersStandOnHeapsOfWeapons()
    {
        // Waits 6 units away while the heap forms and settles, and is only then put on top of it.
        var fighter = CreatePlayer(new Vector3(0, 0, 6), 0, 1);
        Aim(fighter, 0);
        RunSeconds(1);
        Spawn(11, new Vector3(0, 0.6f, 0.1f));
        Spawn(11, new Vector3(0, 1.1f, -0.1f));
        RunSeconds(1.5f);
        fighter.MoveHipTo(new Vector3(0, 2.2f, 0));
        // Time to land on the heap. Falling and finding a footing isn't judged, only the two
        // seconds of standing after it.
        RunSeconds(0.8f);
        RunSeconds(2, () => Assert.True(GetHeadHeight(fighter) > 1.3f));
    }

    [Fact]
    public void WeaponsPressedAgainstWallsAreNotLying()
    {
        CreateBox(new Vector3(0, 5, 3), new Vector3(4, 10, 1));
        var weapon = Spawn(11, new Vector3(0, 8, 1));
        RunSteps(40, () =>
        {
            // Set again and again, with no downward part, so the weapon keeps pressing against the
            // wall high above the ground. Being stopped by the wall must not count as lying.
            weapon.GetComponent<Rigidbody>()!.velocity = new Vector3(0, 0, 5);
            Assert.False(weapon.IsLying);
        });
    }

    [Fact]
    public void DeadFightersDropWeaponsFromDelayedPickUps()
    {
        var fighter = CreatePlayer(new Vector3(0, 0, 8));
        RunSeconds(1);
        fighter.health.TakeDamage(null, 2000);
        // The message comes after the death, and the weapon is spawned at the origin. Finding it
        // near z = 8 shows that it was dropped where the fighter is, not just left where it was.
        fighter.syncPlayer.SyncPlayerWeaponPickUp(1, Spawn(1, Vector3.zero).SpawnId);
        RunSteps(1);
        Assert.Null(fighter.aggress.attachedArmed);
        Assert.Equal(8, Assert.Single(MultiPlayerMgr.ins!.LooseWeapons).transform.position.z, 1f);
    }

    [Theory]
    [InlineData(true, 30, 45, true)]
    [InlineData(true, 30, 100, false)]
    [InlineData(true, 19, 100, true)]
    [InlineData(false, 30, 100, true)]
    public void OnlyFastThrownWeaponsHurtAndOnlyOnHost(bool isThrown, float speed, int remainingHealth, bool isHost)
    {
        Connect(isHost);
        new GameObject("Settings").AddComponent<Settings>().SetEffectVolume(1);
        var (thrower, target) = (CreatePlayer(new Vector3(0, 0, 5)), CreatePlayer(Vector3.zero, 1));
        RunSeconds(1);
        var weapon = Spawn(1, new Vector3(0, 1.3f, 1.6f));
        if (isThrown)
        {
            weapon.SetThrowThisArmer(thrower, thrower.gameObject.layer);
        }
        else
        {
            weapon.SetDropThisArmer(thrower);
        }
        // Replaces whatever speed the throw or drop has given, so that each case has exactly its
        // own. The weapon flies from z = 1.6 to the target at 0, away from the thrower at 5.
        weapon.GetComponent<Rigidbody>()!.velocity = Vector3.back * speed;
        RunSeconds(0.3f);

        Assert.Equal(remainingHealth, target.health.hp);
        // The flag only matters for fast throws, as the first part is true for the slow throw and
        // the drop. A fast throw must be used up by its hit, on a client as well as on the host.
        Assert.True(isThrown == (speed < 20) || !weapon.canTakeDamage);
        // Sound and sparks are expected for both fast throws, even on a client, where the target's
        // health stays at 100 because only the host deals damage.
        Assert.Equal(isThrown && speed > 20 ? 1 : 0, thrower.audioSource!.voiceCount);
        Assert.Equal(isThrown && speed > 20, target.GetComponentInChildren<TagPlayerGotDamPart>(true)!.GetComponent<ParticleSystem>()!.particleCount > 0);
    }

    [Fact]
    public void ThrowsHitFightersInTheirPath()
    {
        var (thrower, target) = (CreatePlayer(Vector3.zero, 0, 1), CreatePlayer(new Vector3(0, 0, -6), 1));
        Aim(thrower, 0);
        RunSeconds(1);
        thrower.aggress.ThrowWeapon();
        RunSeconds(0.5f);

        Assert.Equal(45, target.health.hp);
        Assert.Equal(100, thrower.health.hp);
        Assert.Equal(0, thrower.aggress.WeaponId);
    }

    [Fact]
    public void ThrownWeaponsHurtArmedFightersWithoutKnockback()
    {
        var (thrower, target) = (CreatePlayer(Vector3.zero, 0, 1), CreatePlayer(new Vector3(0, 0, -6), 1, 1));
        Aim(thrower, 0);
        // Target and thrower face each other, so the target's own gun is on the side from which
        // the weapon comes.
        Aim(target, 180);
        RunSeconds(1);
        thrower.aggress.ThrowWeapon();
        RunSeconds(1.5f);

        Assert.Equal(45, target.health.hp);
        Assert.Equal(-6, target.hipRig.position.z, 1.5f);
    }

    [Fact]
    public void ThrowsImmediatelyAfterTurningUseNewAim()
    {
        var thrower = CreatePlayer(Vector3.zero, 0, 1);
        thrower.SetHasControl();
        // Right is towards negative z. A turns the fighter round and Q throws, both pressed before
        // a step runs, so a weapon beyond z = 1 proves that the throw didn't use the old
        // direction.
        thrower.isLookRightNow = true;
        RunSeconds(1);
        Game.input.Press(KeyCode.A);
        Game.input.Press(KeyCode.Q);
        RunSteps(5);
        Assert.True(Assert.Single(MultiPlayerMgr.ins!.LooseWeapons).transform.position.z > 1);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WeaponsExpireDuringLongFramesOnlyInMultiplayer(bool isAlone)
    {
        if (!isAlone)
        {
            Connect(isHost: false);
        }
        Spawn(1, new Vector3(0, 1, 3));
        RunSeconds(1);
        // Time passes in one long frame instead of many short ones, so expiry must work without
        // regular updates. Without a connection, the weapon has to stay.
        Game.RunFrames(1, 60);
        RunSeconds(1);
        Assert.Equal(isAlone ? 1 : 0, MultiPlayerMgr.ins!.LooseWeapons.Count);
    }

    [Fact]
    public void OnlyThrownBombsExplode()
    {
        var thrower = CreatePlayer(new Vector3(0, 0, 30));
        // The bombs lie ten units apart and differ only in how they were let go.
        var (dropped, thrown) = (Spawn(7, new Vector3(0, 2, 0)), Spawn(7, new Vector3(0, 2, 10)));
        dropped.SetDropThisArmer(thrower);
        thrown.SetThrowThisArmer(thrower, thrower.gameObject.layer);
        RunSeconds(0.1f);
        // Only the thrown bomb shows its burning fuse.
        Assert.NotNull(thrown.GetComponentInChildren<ParticleSystem>());
        Assert.Null(dropped.GetComponentInChildren<ParticleSystem>());
        RunSeconds(1);

        // Compared with == because a destroyed object still has a reference; the operator is what
        // tells that it is gone.
        Assert.True(thrown == null);
        Assert.False(dropped == null);
    }

    [Theory]
    [InlineData(7, false)]
    [InlineData(-4, false)]
    [InlineData(7, true)]
    public void LooseWeaponsMoveToTheirPositionOnHost(float position, bool wasThrown)
    {
        var connection = Connect(isHost: true);
        var weapon = Spawn(1, new Vector3(0, 1, 3));
        RunSeconds(1);
        var positionOnHost = weapon.transform.position;
        // The host's last message is kept as a copy. The same client then gives up being host, has
        // its weapon moved, and receives its own message as if it came from someone else.
        var poses = connection.Sent.OfType<MsgStream>().Last().Bytes.ToArray();

        connection.IsHost = false;
        weapon.transform.position = new Vector3(0, 1, position);
        if (wasThrown)
        {
            // The weapon hits nobody, and has already landed when the host's message arrives.
            var thrower = CreatePlayer(new Vector3(0, 0, 30));
            weapon.SetThrowThisArmer(thrower, thrower.gameObject.layer);
            weapon.GetComponent<Rigidbody>()!.velocity = Vector3.up * 25;
            RunSeconds(4);
        }
        MultiPlayerMgr.ins!.Handle(MsgStream.Create(poses, poses.Length));
        RunSeconds(1);
        // The weapon starts about 4 or 7 units from the host's position and has one second to get
        // within 0.2 of it.
        Assert.True((weapon.transform.position - positionOnHost).magnitude < 0.2f);
    }

    /// <summary>
    /// Creates a weapon with a fresh spawn ID, so that several in one test don't clash. The
    /// position is set afterwards, since OnSpawnWeapon takes none. The weapon ID must be a known
    /// one, because the result is used without a null check.
    /// </summary>
    private static WeaponArmer Spawn(int weaponId, Vector3 position)
    {
        var objects = MultiPlayerMgr.ins!;
        var weapon = objects.OnSpawnWeapon(weaponId, objects.AutoGenSpawnIdBaseOnThisMap())!;
        weapon.transform.position = position;
        return weapon.GetComponent<WeaponArmer>()!;
    }
}
