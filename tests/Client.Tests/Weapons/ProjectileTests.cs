/*
 * Simulates shots in scenes built by code and checks what they hurt, push, pass, bounce off or end
 * at. A typical test places fighters along the z axis, runs the simulation, starts a shot with one
 * of the two Shoot overloads or the fighter's own weapon, runs on, and then reads health or
 * positions. Fighters begin with 100 health, so the expected damage is the difference from 100.
 * Different indexes given to CreatePlayer put fighters on different layers, and index 0 makes the
 * local player.
 */
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Client.Weapons;

namespace Client.Tests.Weapons;

public sealed class ProjectileTests : WeaponTest
{
    // These folders count from 0, but weapons in fighters' hands from 1: weapon 7 is the bomb in folder 6.
    private const string BulletTemplate = "Weapons/0/p0.template";
    private const string DuckTemplate = "Weapons/7/p7.template";
    private const string PhotonTemplate = "Weapons/11/p11.template";

    /// <summary>
    /// None leaves both fighters without a TeamKeeper, which must count as opponents; Same gives
    /// both the id 1, and Other gives them 1 and 2.
    /// </summary>
    public enum Team
    {
        None,
        Same,
        Other,
    }

    [Theory]
    [InlineData(Team.None, true)]
    [InlineData(Team.Other, true)]
    [InlineData(Team.Same, false)]
    public void ShotsPushEverybodyButHurtOnlyOpponents(Team team, bool isHurt)
    {
        var (shooter, target) = (CreatePlayer(Vector3.zero), CreatePlayer(new Vector3(0, 0, -5), 1));
        if (team != Team.None)
        {
            shooter.gameObject.AddComponent<TeamKeeper>().id = 1;
            target.gameObject.AddComponent<TeamKeeper>().id = team == Team.Same ? 1 : 2;
        }
        RunSeconds(1);
        Shoot(BulletTemplate, shooter, new Vector3(0, 1.3f, -1), Vector3.back);
        // Takes the highest speed of the run, since the push may have faded by its end. The shot
        // flies towards negative z, hence the minus sign, and starting at 0 ignores movement
        // towards the shooter.
        var fastest = 0f;
        RunSeconds(0.3f, () => fastest = MathF.Max(fastest, -target.rigTorso.velocity.z));

        Assert.Equal(isHurt, target.health.hp < 100);
        Assert.Equal(100, shooter.health.hp);
        Assert.True(fastest > 1.5f);
    }

    [Fact]
    public void ShieldsBlockProjectiles()
    {
        var target = CreatePlayer(new Vector3(0, 0, -5), 1);
        RunSeconds(1);
        target.playerDefence.DoBlockStart();
        var before = target.playerDefence.hp;
        Shoot(BulletTemplate, CreatePlayer(Vector3.zero), new Vector3(0, 1.3f, -1), Vector3.back);
        RunSeconds(0.2f);

        Assert.Equal(100, target.health.hp);
        Assert.True(target.playerDefence.hp < before);
    }

    /// <summary>
    /// When a guest's shot reaches the host, the target has fallen by a unit since the guest aimed, while the fighter behind it hasn't moved. The host's bots
    /// aim at the current positions.
    /// </summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void GuestShotsHitWhatTheGuestSaw(bool isBot, bool isHit)
    {
        var (target, shooter, behind) = (CreatePlayer(Vector3.zero), CreatePlayer(new Vector3(0, 0, 5), 1), CreatePlayer(new Vector3(0, 0, -5), 2));
        shooter.IsAI = isBot;
        new GameObject("Match").AddComponent<GameMgr>().characterAllList.AddRange([behind, target]);
        Connect(isHost: true);
        target.MoveHipTo(new Vector3(0, 25, 0));
        RunSteps(27, Fall);
        behind.MoveHipTo(target.hipRig.position + new Vector3(0, -0.9f, -4));
        RunSteps(3, Fall);
        // 0.6 above the present hips is, after a fall of one unit, 0.4 below the hips that the
        // guest saw. So a guest's shot must hit the earlier pose, while a bot's shot on the same
        // line misses the present one.
        var position = target.hipRig.position + new Vector3(0, 0.6f, 4);
        shooter.MoveHipTo(position + Vector3.forward);
        Shoot(BulletTemplate, shooter, position, Vector3.back);
        RunSteps(6, Fall);

        Assert.Equal(isHit, target.health.hp < 100);

        void Fall() => Array.ForEach(target.allRigidbodies, static body => body.velocity = new Vector3(0, -25, 0));
    }

    [Fact]
    public void WallsBetweenHandAndMuzzleStopShots()
    {
        var (shooter, target) = (CreatePlayer(Vector3.zero), CreatePlayer(new Vector3(0, 0, -4), 1));
        CreateBox(new Vector3(0, 2, -0.9f), new Vector3(4, 4, 0.1f));
        RunSeconds(1);
        // The muzzle at z = -1.4 is already past the wall at -0.9, with nothing between it and the
        // target. A check that began at the muzzle would miss the wall, so the way from the
        // shooter to the muzzle has to count.
        Shoot(BulletTemplate, shooter, new Vector3(0, 1.3f, -1.4f), Vector3.back);
        RunSeconds(0.3f);

        Assert.Equal(100, target.health.hp);
    }

    [Theory]
    [InlineData(0, 52.5f)]
    [InlineData(30, 20)]
    public void ProjectilesEndWithTheirRangeOrTime(float gravity, float farthest)
    {
        var shooter = new GameObject("Shooter");
        var projectile = Shoot(BulletTemplate, shooter, new Vector3(3, 300, 0), new Vector3(1, 0, 2), shot =>
        {
            shot._params.gravity = gravity;
            // In the first case, the lifetime of 3 outlasts the run of 1.5 seconds, so the range
            // must end the flight; in the second, the lifetime of 0.32 ends it earlier.
            shot.secondToDestroyAfter = gravity > 0 ? 0.32f : 3;
        });
        var reached = 0f;
        RunSeconds(1.5f, () =>
        {
            if (projectile != null)
            {
                // The shot starts at x = 3 with a sideways direction, but both must be dropped:
                // projectiles stay in the plane x = 0.
                Assert.Equal(0, projectile.transform.position.x);
                Assert.Equal(gravity > 0, projectile.transform.position.y < 300);
                reached = projectile.transform.position.z;
            }
        });

        Assert.True(projectile == null);
        Assert.InRange(reached, farthest * 0.75f, farthest);
    }

    [Fact]
    public void DucksBounceALimitedNumberOfTimes()
    {
        CreateBox(new Vector3(0, 50, 10), new Vector3(4, 40, 1));
        CreateBox(new Vector3(0, 50, -10), new Vector3(4, 40, 1));
        var projectile = Shoot(DuckTemplate, new GameObject("Shooter"), new Vector3(0, 45, 0), new Vector3(0, 0.15f, 1));
        // The duck starts towards positive z, so last is 1. A product below 0 means that the
        // direction has changed its sign since the last turn; flipping last then makes each turn
        // count once.
        var (turns, last) = (0, 1f);
        RunSeconds(6, () =>
        {
            if (projectile != null && projectile.transform.forward.z * last < 0)
            {
                turns++;
                last = -last;
            }
            Assert.True(projectile == null || MathF.Abs(projectile.transform.position.z) < 10);
        });

        Assert.Equal(6, turns);
        Assert.True(projectile == null);
    }

    [Theory]
    [InlineData("bomb", true)]
    [InlineData("bomb", false)]
    [InlineData("boss", false)]
    public void DucksEndAtDestructiblesOnAllClients(string piece, bool isHost)
    {
        Connect(isHost);
        Template.Load($"Map/Templates/MapObject/common/{piece}.template").Instantiate().transform.position = new Vector3(0, 50, 5);
        // The piece stands 5 units ahead at the same height. Unlike a plain box, it must end the
        // duck instead of turning it back, for guests as well as for the host.
        var projectile = Shoot(DuckTemplate, new GameObject("Shooter"), new Vector3(0, 50, 0), Vector3.forward);
        RunSeconds(0.5f);
        Assert.True(projectile == null);
    }

    /// <summary>The blast of the first bomb used to throw the second one back.</summary>
    [Fact]
    public void FastThrowersAreNotHitByTheirOwnBombs()
    {
        var thrower = CreatePlayer(Vector3.zero, 0, 7);
        Aim(thrower, 0);
        RunSeconds(1.5f);
        RunSeconds(3, thrower.aggress.Attack);
        Assert.Equal(100, thrower.health.hp);
    }

    /// <summary>Slow computers leave out most effects, but this one does damage, and the host decides for everybody.</summary>
    [Fact]
    public void RocketsExplodeOnLowEndHardwareToo()
    {
        var (shooter, target) = (CreatePlayer(Vector3.zero), CreatePlayer(new Vector3(0, 0, -8), 1));
        RunSeconds(1);
        DevConfig.MemoryUseageType = MemoryUseageType.Tie;
        Shoot("Weapons/10/p10.template", shooter, new Vector3(0, 1.4f, -1), Vector3.back);
        RunSeconds(2);
        Assert.Equal(63, target.health.hp);
    }

    [Fact]
    public void PhotonsHitEverybodyOnce()
    {
        var shooter = CreatePlayer(Vector3.zero);
        var targets = new[] { CreatePlayer(new Vector3(0, 0, -4), 1), CreatePlayer(new Vector3(0, 0, -7), 2) };
        CreateBox(new Vector3(0, 2, -5.5f), new Vector3(4, 4, 0.2f));
        RunSeconds(1);
        Shoot(PhotonTemplate, shooter, new Vector3(0, 1.2f, -1), Vector3.back);
        RunSeconds(0.4f);
        Assert.All(targets, target => Assert.Equal(100, target.health.hp));
        RunSeconds(0.3f);
        // 60 points each: the second target is hit through the first one and the box between them,
        // and a repeated hit would leave less than 40.
        Assert.All(targets, target => Assert.Equal(40, target.health.hp));
    }

    /// <summary>Aims at the chest, and at the legs.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-7)]
    public void LasersHurtOnlyTheFirstTarget(int degrees)
    {
        var bystander = CreatePlayer(Vector3.zero, 1);
        var shooter = CreatePlayer(new Vector3(0, 0, -4), 0, 10);
        var targets = new[] { CreatePlayer(new Vector3(0, 0, -12), 2), CreatePlayer(new Vector3(0, 0, -15), 3) };
        // The first target is 8 units away, so 7 degrees lower the beam by about 1 unit there (8 *
        // tan 7° = 0.98), from the chest to the legs.
        Aim(shooter, degrees);
        RunSeconds(1.5f);
        Assert.Equal(100, bystander.health.hp);
        // No step runs between this call and the check, so the damage must be done within the
        // call. The first target loses 4; the one behind it, the bystander at the shooter's back
        // and the shooter lose nothing.
        shooter.aggress.attachedArmed!.WillAttackThisArmerInterface(isReportedShot: false, default, default);
        Assert.Equal([100f, 96, 100, 100], new[] { bystander, targets[0], targets[1], shooter }.Select(fighter => fighter.health.hp));
    }

    [Fact]
    public void NestedProximitySearchesDoNotInterfere()
    {
        CreateBox(new Vector3(0, 50, 0), Vector3.one);
        CreateBox(new Vector3(0, 50, 20), Vector3.one);
        using var outer = PhysicsCommon.FindNearby(new Vector3(0, 50, 0), 2, Physics.AllLayers);
        // Runs while the outer result is still in use. If both searches shared one buffer,
        // outer.Hits would now show the box at z = 20.
        using var inner = PhysicsCommon.FindNearby(new Vector3(0, 50, 20), 2, Physics.AllLayers);
        Assert.Equal((0, 20), (outer.Hits[0].transform!.position.z, inner.Hits[0].transform!.position.z));
    }

    [Fact]
    public void OnlyTheHostAppliesProjectileDamage()
    {
        var target = CreatePlayer(new Vector3(0, 0, -5), 1);
        RunSeconds(1);
        // The connection is static, so the finally block has to put it back even if the shot or
        // the run throws; otherwise later tests could run as a guest.
        IBattleConnection.Live = new FakeConnection { IsHost = false };
        try
        {
            Shoot(BulletTemplate, CreatePlayer(Vector3.zero), new Vector3(0, 1.3f, -1), Vector3.back);
            RunSeconds(0.3f);
        }
        finally
        {
            IBattleConnection.Live = new OfflineConnection();
        }
        Assert.Equal(100, target.health.hp);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void GrenadesRemovedWithTheLevelDoNotExplode(bool isRemovedWithLevel)
    {
        // The grenade's time is up after 0.2 seconds. The run of 0.3 goes a little further, so
        // that an explosion has happened but its blast is still there to be found.
        var projectile = Shoot("Weapons/5/p5.template", new GameObject("Shooter"), new Vector3(0, 20, 0), Vector3.up,
            static shot => shot.secondToDestroyAfter = 0.2f);
        if (isRemovedWithLevel)
        {
            // As the game does with leftovers of a level.
            projectile.gameObject.AddComponent<ShrinkWithTime>();
        }
        RunSeconds(0.3f);
        Assert.Equal(isRemovedWithLevel, Object.FindObjectsOfType<BlastObject>().Length == 0);
    }

    [Theory]
    [InlineData(false, 68)]
    [InlineData(true, 100)]
    public void RocketsRemovedWithTheLevelDoNotExplode(bool isRemovedWithLevel, int remainingHealth)
    {
        var victim = CreatePlayer(Vector3.zero);
        var rocket = Template.Load("Weapons/10/stuck.template").Instantiate();
        rocket.GetComponent<TakeDamageWhenDestroy>()!.Init(victim, null, victim.rigTorso.GetComponent<RigidbodiesBodyUnit>());
        if (isRemovedWithLevel)
        {
            rocket.AddComponent<ShrinkWithTime>();
        }
        RunSeconds(1.4f);
        Assert.True(rocket == null);
        Assert.Equal(remainingHealth, victim.health.hp);
    }

    private static void Shoot(string template, PlayerRootScript shooter, Vector3 from, Vector3 direction) =>
        Template.Load(template).Instantiate().GetComponent<Shot>()!.Init(shooter.gameObject, from, direction);

    /// <summary>
    /// Chosen when the shooter is a bare GameObject. Returns the projectile so that a test can
    /// follow it; comparing it with null later tells whether it was destroyed.
    /// </summary>
    private static BallisticSimulater Shoot(string template, GameObject shooter, Vector3 from, Vector3 direction, Action<BallisticSimulater>? change = null)
    {
        var projectile = Template.Load(template).Instantiate().GetComponent<BallisticSimulater>()!;
        // Must come before Init, so that the flight starts with the changed values.
        change?.Invoke(projectile);
        projectile.Init(shooter, from, direction);
        return projectile;
    }
}
