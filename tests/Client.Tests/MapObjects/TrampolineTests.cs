/*
 * Drops fighters and a crate onto a trampoline and checks how high they are thrown and that a
 * fighter is turned upright. FighterTest supplies CreateFighter and RunSeconds, whose callback
 * samples heights during the run.
 */
using Client.Player;
using Client.Tests.Player;

namespace Client.Tests.MapObjects;

public sealed class TrampolineTests : FighterTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TrampolinesThrowHigherThanJumps(bool holdsJump)
    {
        Template.Load("Map/Templates/MapObject/common/trampoline.template").Instantiate().transform.position = new Vector3(0, 1, 0);
        var fighter = CreateFighter(new Vector3(0, 3, 0.7f));
        // Fighter and crate fall side by side, at z = 0.7 and -0.9, so one run measures both.
        var crate = new GameObject("crate", typeof(BoxCollider)) { transform = { position = new Vector3(0, 3, -0.9f) } }.AddComponent<Rigidbody>();
        fighter.playerOpt.input = new MoveInput(0, 0, holdsJump);
        var (highestHip, highestCrate) = (0f, 0f);
        RunSeconds(2, () =>
        {
            // Skips the fall from y = 3, so that only heights after the bounce count.
            if (Time.time > 0.8f)
            {
                highestHip = Math.Max(highestHip, fighter.hipRig.position.y);
                highestCrate = Math.Max(highestCrate, crate.position.y);
            }
        });
        Assert.InRange(highestHip, 5.5f, 9);
        Assert.InRange(highestCrate, 4, 9);
    }

    [Fact]
    public void FightersLandingHeadFirstAreTurnedUpright()
    {
        Template.Load("Map/Templates/MapObject/common/trampoline.template").Instantiate().transform.position = new Vector3(0, 1, 0);
        var fighter = CreateFighter(new Vector3(0, 3, 0), Quaternion.AngleAxis(170, Vector3.right));
        RunSeconds(0.8f);
        Assert.True(fighter.hipRig.velocity.y < 0);
        // An up.y above 0.9 means less than about 26 degrees from upright, after starting 170
        // degrees over.
        Assert.True(fighter.hipRig.transform.up.y > 0.9f);
    }
}
