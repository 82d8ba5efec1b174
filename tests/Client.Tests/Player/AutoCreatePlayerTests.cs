/*
 * Checks that AutoCreatePlayer puts a fighter near its own position and replaces it after death,
 * once slow motion has ended.
 */
using Client.Player;

namespace Client.Tests.Player;

public sealed class AutoCreatePlayerTests : FighterTest
{
    [Fact]
    public void DeadCharacterIsReplacedAfterSlowMotion()
    {
        var maker = new GameObject("Maker").AddComponent<AutoCreatePlayer>();
        maker.pos = new Vector3(0, 1, 2);
        RunSeconds(2);
        var first = PlayerRootScript.self!;
        Assert.InRange(first.hipRig.position.z, 1, 3);

        first.health.TakeDamage(null, 20000);
        RunSeconds(1);
        Assert.Equal(0.3f, Time.timeScale);
        RunSeconds(1);

        // Comparing with null also holds for a destroyed object, so the first fighter is gone.
        Assert.True(first == null);
        Assert.Equal(1, Time.timeScale);
        Assert.False(PlayerRootScript.self!.info.isNotAlive);
    }
}
