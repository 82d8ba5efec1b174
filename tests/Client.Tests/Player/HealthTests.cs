using Client.Match;
using Client.Player;
using Wire.Battle;

namespace Client.Tests.Player;

public sealed class HealthTests : TwoFightersTest
{
    [Theory]
    [InlineData(30, false, 1, 70)]
    [InlineData(2000, false, 1, 0)]
    [InlineData(999, true, 1, 100)]
    [InlineData(1000, true, 1, 0)]
    [InlineData(2000, false, 0.4f, 100)]
    public void TakesDamageUnlessProtected(int damage, bool isProtected, float age, int remainingHealth)
    {
        if (isProtected)
        {
            Other.info.Invulnerability.Hold(Me);
        }
        Other.health.timeFromAwake = age;
        Other.health.TakeDamage(Me, damage);
        Assert.Equal(remainingHealth, Other.health.hp);
        Assert.Equal(remainingHealth == 0, Other.info.isNotAlive);
    }

    /// <summary>If several objects protect a fighter, none of them removes the protection of the others.</summary>
    [Fact]
    public void ProtectionLastsUntilAllHoldersReleaseIt()
    {
        var invulnerability = Other.info.Invulnerability;
        invulnerability.Hold(Me, blocksDeadlyDamage: true);
        invulnerability.Hold(Other);
        Other.health.TakeDamage(Me, 2000);
        invulnerability.Release(Me);
        Other.health.TakeDamage(Me, 30);
        Assert.Equal(100, Other.health.hp);
        invulnerability.Release(Other);
        Other.health.TakeDamage(Me, 30);
        Assert.Equal(70, Other.health.hp);
    }

    [Fact]
    public void OnlyTheHostAppliesAndSendsDamage()
    {
        var connection = Connect(isHost: false);
        Other.health.TakeDamage(Me, 30);
        Assert.Equal(100, Other.health.hp);
        Assert.Same(Me, Other.lastTakeDamager);
        Assert.Empty(connection.Sent.OfType<PlayerTakeDamage>());

        connection.IsHost = true;
        Other.health.TakeDamage(Me, 30);
        Assert.Equal(70, Other.health.hp);
        Assert.Equal([new PlayerTakeDamage(2, 1, 70, 30)], connection.Sent.OfType<PlayerTakeDamage>());
    }

    /// <summary>Other clients may have missed the push over the edge, or only seen an older one.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 2)]
    public void HostCreditsFallsToTheLastAttacker(bool wasPushed, int attacker)
    {
        var connection = Connect(isHost: true);
        Other.lastTakeDamager = wasPushed ? Me : null;
        Other.health.TakeDamage(null, 2000);
        Assert.Equal([new PlayerTakeDamage(2, attacker, 0, 2000)], connection.Sent.OfType<PlayerTakeDamage>());
    }

    /// <summary>The fighter may have been revived a moment later on this client than on the host.</summary>
    [Fact]
    public void DeathsOnTheHostCountEverywhere()
    {
        Connect(isHost: false);
        Other.health.timeFromAwake = 0.4f;
        Other.syncPlayer.SyncPlayerTakeDamage(0, 0, 2000);
        Assert.True(Other.info.isNotAlive);
    }

    /// <summary>The fighter's own client sends old positions until it learns of the revival: for seconds, if its connection was interrupted.</summary>
    [Fact]
    public void RevivedFightersStayAtTheirNewPosition()
    {
        Connect(isHost: true);
        var match = new GameObject("Match").AddComponent<GameMgr>();
        ReceiveStatus(-1);
        Other.health.TakeDamage(null, 2000);
        RunSeconds(1);
        LevelRespawn.Revive(match, Other, new Vector3(0, 2, -20));
        RunSteps(200, () =>
        {
            ReceiveStatus(-1);
            Assert.Equal(-20, Other.hipRig.position.z, 1f);
        });
        for (var z = -20f; z < -16; z += 0.2f)
        {
            ReceiveStatus(z);
            RunSteps(1);
        }
        Assert.Equal(-16, Other.hipRig.position.z, 1f);
    }

    /// <summary>The fighter's connection was interrupted before the fall, so the last known position is where they walked.</summary>
    [Fact]
    public void LateFallReportsDoNotUndoRevivals()
    {
        const float Abyss = -12;
        Connect(isHost: true);
        var match = new GameObject("Match").AddComponent<GameMgr>();
        ReceiveStatus(-1);
        Other.MoveHipTo(new Vector3(0, Abyss, -1));
        Other.health.TakeDamage(null, 2000);
        LevelRespawn.Revive(match, Other, new Vector3(0, 2, -5));
        RunSteps(50, () => ReceiveStatus(-1, Abyss));
        Assert.Equal(1, Other.hipRig.position.y, 1f);
    }

    /// <summary>In races each client revives fallen runners by itself, and other clients may learn late that one had fallen.</summary>
    [Fact]
    public void LateDeathReportsDoNotHoldRunnersBack()
    {
        Connect(isHost: true);
        var match = new GameObject("Match").AddComponent<GameMgr>();
        ReceiveStatus(-1);
        Other.health.TakeDamage(null, 2000);
        RunSeconds(1);
        ReceiveStatus(-25);
        LevelRespawn.Revive(match, Other, new Vector3(0, 2, -20));
        RunSteps(15, () => ReceiveStatus(-25));
        Assert.Equal(-25, Other.hipRig.position.z, 1f);
    }

    /// <summary>If a player leaves while a level is loading, the order of the start positions changes, on each client at another moment.</summary>
    [Fact]
    public void OwnClientDecidesTheStartPosition()
    {
        Connect(isHost: true);
        Other.SetFrozen(true);
        ReceiveStatus(-20);
        Other.SetFrozen(false);
        RunSteps(50, () => ReceiveStatus(-20));
        Assert.Equal(-20, Other.hipRig.position.z, 1f);
    }

    [Fact]
    public void FightersDieOnceAndReturnWithFullHealth()
    {
        var deaths = 0;
        Other.health.AddDieEvent(_ => deaths++);
        Other.health.TakeDamage(Me, 100);
        Other.health.TakeDamage(Me, 100);
        RunSeconds(1.5f);
        Assert.Equal(1, deaths);
        Assert.True(GetHeadHeight(Other) < 1);

        Other.health.Revive();
        RunSeconds(2);
        Assert.Equal(100, Other.health.hp);
        Assert.True(GetHeadHeight(Other) > 1.6f);
    }

    /// <summary>Everybody sees who is nearly out.</summary>
    [Theory]
    [InlineData(60, 1)]
    [InlineData(70, 4)]
    [InlineData(100, 1)]
    public void FightersKeepFlashingWithFewHitPointsLeft(int damage, int flashes)
    {
        var trunk = Other.jointRenderers[1].GetComponent<LitRenderer>()!;
        var (count, normalColor, wasNormal) = (0, trunk.color, true);
        Other.health.TakeDamage(Me, damage);
        RunSeconds(3, () =>
        {
            var isNormal = trunk.color == normalColor;
            count += wasNormal && !isNormal ? 1 : 0;
            wasNormal = isNormal;
        });
        Assert.Equal(flashes, count);
    }

    [Fact]
    public void RevivedFightersIgnoreEarlierInput()
    {
        Me.SetHasControl();
        Me.health.TakeDamage(null, 100);
        Array.ForEach([KeyCode.J, KeyCode.Space], Game.input.Press);
        RunSeconds(0.1f);
        Array.ForEach([KeyCode.J, KeyCode.Space], Game.input.Release);
        RunSeconds(1);
        Me.health.Revive();
        Me.Jumped += static () => Assert.Fail("The fighter jumps after its revival.");
        RunSeconds(0.5f);
        Assert.False(Me.aggress.GetAggressStatus());
    }

    private void ReceiveStatus(float z, float y = 1.2f) => Other.syncPlayer.SyncNewPlayerStstus(
        new PlayerStatus(new(new Vector3(0, y, z)), 0, 0, new(Vector3.forward), AttackState.None, default, default));
}
