/*
 * Runs one fighter across a strip of ice and checks three phases in turn: momentum builds while a
 * direction is held, the fighter slides on upright after letting go, and normal control returns
 * behind the ice. Each phase starts from the state the previous one left, so order and durations
 * matter.
 */
using Client.Player;

namespace Client.Tests.Player;

public sealed class IceTests : FighterTest
{
    [Fact]
    public void FightersSlideUntilTheIceEnds()
    {
        // The ice begins a little ahead of the fighter, to the right, and is 20 long. Its farthest zone is created first.
        for (var z = -21; z < -2; z += 2)
        {
            // Centres run from -21 to -3 in steps of 2, the length of a zone, so ten zones join
            // without gaps from -22 to -2.
            var zone = new GameObject("Ice") { transform = { position = new Vector3(0, 0.3f, z) } };
            var area = zone.AddComponent<BoxCollider>();
            (area.isTrigger, area.size) = (true, new Vector3(20, 0.6f, 2));
            zone.AddComponent<Skating>().forceFactor = 1400;
        }
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        RunSeconds(1);

        fighter.playerOpt.input = new MoveInput(1, 0, false);
        var lastMomentum = 0f;
        RunSeconds(1.5f, () =>
        {
            // Momentum to the right is below 0.
            Assert.True(fighter.mSkatingWidget.displacementFactor <= lastMomentum);
            // Becomes the limit for the next step, so momentum may stall but not shrink.
            lastMomentum = fighter.mSkatingWidget.displacementFactor;
        });
        Assert.True(fighter.mSkatingWidget.isOnIce);
        Assert.Equal(0, fighter.physics.move.rateForAdded);
        fighter.playerOpt.input = default;
        RunSeconds(1);
        Assert.True(fighter.hipRig.velocity.z < -3);
        Assert.True(GetHeadHeight(fighter) > 1.5f);

        RunSeconds(4);
        Assert.False(fighter.mSkatingWidget.isOnIce);
        Assert.Equal(3000, fighter.physics.move.rateForAdded);
        Assert.InRange(fighter.hipRig.velocity.z, -0.5f, 0.5f);
    }
}
