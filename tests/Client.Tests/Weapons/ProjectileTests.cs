using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Client.Weapons;

namespace Client.Tests.Weapons;

public sealed class ProjectileTests : WeaponTest
{
    private const string Bullet = "Weapons/0/p0.template";
    private const string Duck = "Weapons/7/p7.template";
    private const string Photons = "Weapons/11/p11.template";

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
    public void AHitPushesEverybodyButHurtsNoFriends(Team team, bool isHurt)
    {
        var (shooter, target) = (Player(Vector3.zero), Player(new Vector3(0, 0, -5), 1));
        if (team != Team.None)
        {
            shooter.gameObject.AddComponent<TeamKeeper>().id = 1;
            target.gameObject.AddComponent<TeamKeeper>().id = team == Team.Same ? 1 : 2;
        }
        Seconds(1);
        Shoot(Bullet, shooter, new Vector3(0, 1.3f, -1), Vector3.back);
        var fastest = 0f;
        Seconds(0.3f, () => fastest = MathF.Max(fastest, -target.rigTorso.velocity.z));

        Assert.Equal(isHurt, target.health.hp < 100);
        Assert.Equal(100, shooter.health.hp);
        Assert.True(fastest > 1.5f);
    }

    [Fact]
    public void TheShieldTakesTheHit()
    {
        var target = Player(new Vector3(0, 0, -5), 1);
        Seconds(1);
        target.playerDefence.DoBlockStart();
        var before = target.playerDefence.hp;
        Shoot(Bullet, Player(Vector3.zero), new Vector3(0, 1.3f, -1), Vector3.back);
        Seconds(0.2f);

        Assert.Equal(100, target.health.hp);
        Assert.True(target.playerDefence.hp < before);
    }

    /// <summary>
    /// When the host receives a shot, the target has fallen by a unit since the guest saw it, while a fighter behind it hasn't moved. The host's bots aim at
    /// the present positions.
    /// </summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void AGuestHitsWhomTheyHitOnTheirOwnScreen(bool isBot, bool isHit)
    {
        var (host, shooter, behind) = (Player(Vector3.zero), Player(new Vector3(0, 0, 5), 1), Player(new Vector3(0, 0, -5), 2));
        shooter.IsAI = isBot;
        new GameObject("Match").AddComponent<GameMgr>().characterAllList.AddRange([behind, host]);
        Connect(isHost: true);
        host.MoveHipTo(new Vector3(0, 25, 0));
        Steps(27, Fall);
        behind.MoveHipTo(host.hipRig.position + new Vector3(0, -0.9f, -4));
        Steps(3, Fall);
        var place = host.hipRig.position + new Vector3(0, 0.6f, 4);
        shooter.MoveHipTo(place + Vector3.forward);
        Shoot(Bullet, shooter, place, Vector3.back);
        Steps(6, Fall);

        Assert.Equal(isHit, host.health.hp < 100);

        void Fall() => Array.ForEach(host.allRigidbodies, static body => body.velocity = new Vector3(0, -25, 0));
    }

    [Fact]
    public void AWallBetweenHandAndMuzzleStopsIt()
    {
        var (shooter, target) = (Player(Vector3.zero), Player(new Vector3(0, 0, -4), 1));
        Box(new Vector3(0, 2, -0.9f), new Vector3(4, 4, 0.1f));
        Seconds(1);
        Shoot(Bullet, shooter, new Vector3(0, 1.3f, -1.4f), Vector3.back);
        Seconds(0.3f);

        Assert.Equal(100, target.health.hp);
    }

    [Theory]
    [InlineData(0, 52.5f)]
    [InlineData(30, 20)]
    public void ItEndsWithItsRangeOrItsTime(float gravity, float farthest)
    {
        var shooter = new GameObject("Shooter");
        var flight = Shoot(Bullet, shooter, new Vector3(3, 300, 0), new Vector3(1, 0, 2), made =>
        {
            made._params.gravity = gravity;
            made.secondToDestroyAfter = gravity > 0 ? 0.32f : 3;
        });
        var reached = 0f;
        Seconds(1.5f, () =>
        {
            if (flight != null)
            {
                Assert.Equal(0, flight.transform.position.x);
                Assert.Equal(gravity > 0, flight.transform.position.y < 300);
                reached = flight.transform.position.z;
            }
        });

        Assert.True(flight == null);
        Assert.InRange(reached, farthest * 0.75f, farthest);
    }

    [Fact]
    public void ADuckFliesOffWallsUntilItHasHitTooMany()
    {
        Box(new Vector3(0, 50, 10), new Vector3(4, 40, 1));
        Box(new Vector3(0, 50, -10), new Vector3(4, 40, 1));
        var flight = Shoot(Duck, new GameObject("Shooter"), new Vector3(0, 45, 0), new Vector3(0, 0.15f, 1));
        var (turns, last) = (0, 1f);
        Seconds(6, () =>
        {
            if (flight != null && flight.transform.forward.z * last < 0)
            {
                turns++;
                last = -last;
            }
            Assert.True(flight == null || MathF.Abs(flight.transform.position.z) < 10);
        });

        Assert.Equal(6, turns);
        Assert.True(flight == null);
    }

    [Theory]
    [InlineData("bomb", true)]
    [InlineData("bomb", false)]
    [InlineData("boss", false)]
    public void WhatCanBeHurtEndsADuckOnAllMachines(string piece, bool isHost)
    {
        Connect(isHost);
        Template.Load($"Map/Templates/MapObject/common/{piece}.template").Instantiate().transform.position = new Vector3(0, 50, 5);
        var flight = Shoot(Duck, new GameObject("Shooter"), new Vector3(0, 50, 0), Vector3.forward);
        Seconds(0.5f);
        Assert.True(flight == null);
    }

    /// <summary>The blast of the first threw the second back.</summary>
    [Fact]
    public void NobodyIsHitByTheBombsThatTheyThrowAsFastAsTheyCan()
    {
        var thrower = Player(Vector3.zero, 0, 7);
        Aim(thrower, 0);
        Seconds(1.5f);
        Seconds(3, thrower.aggress.Attack);
        Assert.Equal(100, thrower.health.hp);
    }

    /// <summary>Small machines spare themselves most effects, but this one hurts, and the host decides for everybody.</summary>
    [Fact]
    public void ARocketBurstsInItsVictimOnTheSmallestMachinesToo()
    {
        var (shooter, target) = (Player(Vector3.zero), Player(new Vector3(0, 0, -8), 1));
        Seconds(1);
        DevConfig.MemoryUseageType = MemoryUseageType.Tie;
        Shoot("Weapons/10/p10.template", shooter, new Vector3(0, 1.4f, -1), Vector3.back);
        Seconds(2);
        Assert.Equal(63, target.health.hp);
    }

    [Fact]
    public void PhotonsGoThroughEverybodyOnce()
    {
        var shooter = Player(Vector3.zero);
        var targets = new[] { Player(new Vector3(0, 0, -4), 1), Player(new Vector3(0, 0, -7), 2) };
        Box(new Vector3(0, 2, -5.5f), new Vector3(4, 4, 0.2f));
        Seconds(1);
        Shoot(Photons, shooter, new Vector3(0, 1.2f, -1), Vector3.back);
        Seconds(0.4f);
        Assert.All(targets, target => Assert.Equal(100, target.health.hp));
        Seconds(0.3f);
        Assert.All(targets, target => Assert.Equal(40, target.health.hp));
    }

    /// <summary>At the chest, and at the legs.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-7)]
    public void ALaserHurtsTheFirstInItsWayAndNobodyElse(int degrees)
    {
        var bystander = Player(Vector3.zero, 1);
        var shooter = Player(new Vector3(0, 0, -4), 0, 10);
        var targets = new[] { Player(new Vector3(0, 0, -12), 2), Player(new Vector3(0, 0, -15), 3) };
        Aim(shooter, degrees);
        Seconds(1.5f);
        Assert.Equal(100, bystander.health.hp);
        shooter.aggress.attachedArmed!.WillAttackThisArmerInterface(false, default, default);
        Assert.Equal([100f, 96, 100, 100], new[] { bystander, targets[0], targets[1], shooter }.Select(fighter => fighter.health.hp));
    }

    [Fact]
    public void ASearchForWhatIsNearLeavesTheOneAroundItAlone()
    {
        Box(new Vector3(0, 50, 0), Vector3.one);
        Box(new Vector3(0, 50, 20), Vector3.one);
        using var outer = PhysicsCommon.FindNearby(new Vector3(0, 50, 0), 2, Physics.AllLayers);
        using var inner = PhysicsCommon.FindNearby(new Vector3(0, 50, 20), 2, Physics.AllLayers);
        Assert.Equal((0, 20), (outer.Hits[0].transform!.position.z, inner.Hits[0].transform!.position.z));
    }

    [Fact]
    public void OtherMachinesLeaveTheHitPointsToTheHost()
    {
        var target = Player(new Vector3(0, 0, -5), 1);
        Seconds(1);
        IBattleConnection.Live = new FakeConnection { IsHost = false };
        try
        {
            Shoot(Bullet, Player(Vector3.zero), new Vector3(0, 1.3f, -1), Vector3.back);
            Seconds(0.3f);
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
    public void AGrenadeThatGoesWithItsLevelLeavesNoBlast(bool levelGoes)
    {
        var flight = Shoot("Weapons/5/p5.template", new GameObject("Shooter"), new Vector3(0, 20, 0), Vector3.up,
            static shot => shot.secondToDestroyAfter = 0.2f);
        if (levelGoes)
        {
            flight.gameObject.AddComponent<ShrinkWithTime>();
        }
        Seconds(0.3f);
        Assert.Equal(levelGoes, Object.FindObjectsOfType<BlastObject>().Length == 0);
    }

    [Theory]
    [InlineData(false, 68)]
    [InlineData(true, 100)]
    public void ARocketThatGoesWithItsLevelDoesntBurstInItsVictim(bool levelGoes, int left)
    {
        var victim = Player(Vector3.zero);
        var rocket = Template.Load("Weapons/10/stuck.template").Instantiate();
        rocket.GetComponent<TakeDamageWhenDestroy>()!.Init(victim, null, victim.rigTorso.GetComponent<RigidbodiesBodyUnit>());
        if (levelGoes)
        {
            rocket.AddComponent<ShrinkWithTime>();
        }
        Seconds(1.4f);
        Assert.True(rocket == null);
        Assert.Equal(left, victim.health.hp);
    }

    private static void Shoot(string template, PlayerRootScript shooter, Vector3 from, Vector3 way) =>
        Template.Load(template).Instantiate().GetComponent<Shot>()!.Init(shooter.gameObject, from, way);

    private static BallisticSimulater Shoot(string template, GameObject shooter, Vector3 from, Vector3 way, Action<BallisticSimulater>? change = null)
    {
        var flight = Template.Load(template).Instantiate().GetComponent<BallisticSimulater>()!;
        change?.Invoke(flight);
        flight.Init(shooter, from, way);
        return flight;
    }
}
