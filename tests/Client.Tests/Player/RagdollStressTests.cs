/*
 * Runs fighters through long random brawls to check that the ragdoll physics neither tears apart
 * nor loses determinism. Both tests build the same stage and let the callback of RunSeconds press
 * keys and push bodies, with one seeded random stream shared by the fighters. The first test
 * checks the bodies while they fight and whether they stand afterwards; the second hashes the
 * motion of two equal fights. The order of the random draws is part of the scenario, so an added
 * or moved draw changes everything after it.
 */
using Client.Player;
using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace Client.Tests.Player;

public sealed class RagdollStressTests : FighterTest
{
    /// <summary>Four fighters for two and a half minutes, on a small stage with walls, a step, a roof and a ramp.</summary>
    [Fact]
    public void FightersStayWholeAndGetUpAgain()
    {
        BuildStage();
        var random = new RandomStream(7);
        PlayerRootScript[] fighters = [.. Enumerable.Range(0, 4).Select(i => CreateFighter(new Vector3(0, 0.1f, i * 2 - 3)))];
        for (var round = 0; round < 8; round++)
        {
            RunSeconds(16, () =>
            {
                foreach (var fighter in fighters)
                {
                    PressRandomKeys(fighter, random);
                    KnockOver(fighter, random);
                    AssertWhole(fighter);
                }
            });
            foreach (var fighter in fighters)
            {
                // Without this, the last random input would stay set during the recovery time and
                // the fighter might be jumping or crouching when measured.
                fighter.playerOpt.input = default;
            }
            RunSeconds(2.5f, () => Assert.All(fighters, AssertWhole));
            // 2.5 seconds without input or knocks must be enough to stand up, wherever on the
            // stage the fighter ended.
            Assert.All(fighters, fighter => Assert.True(GetHeadHeightAboveShins(fighter) > 1.1f, $"round {round}: {fighter.hipRig.position}"));
        }
    }

    [Fact]
    public void SameInputGivesTheSameFight()
    {
        Assert.Equal(Fight(), Fight());

        int Fight()
        {
            // Both fights run within one test, so the second needs a fresh world and a newly
            // seeded stream to start from the same state.
            Restart();
            BuildStage();
            var random = new RandomStream(3);
            PlayerRootScript[] fighters = [.. Enumerable.Range(0, 3).Select(i => CreateFighter(new Vector3(0, 0.1f, i)))];
            // HashCode uses a seed that differs between processes, so the result can be compared
            // with another fight of this run but not with a stored number.
            var state = new HashCode();
            RunSeconds(20, () =>
            {
                foreach (var fighter in fighters)
                {
                    PressRandomKeys(fighter, random);
                    KnockOver(fighter, random);
                    // Positions and rotations enter the hash exactly and in order, so even a tiny
                    // drift in one body makes the fights differ.
                    Array.ForEach(fighter.allRigidbodies, body => state.Add((body.position, body.rotation)));
                }
            });
            return state.ToHashCode();
        }
    }

    private static void BuildStage()
    {
        CreateBox(new Vector3(0, 5, -12), new Vector3(20, 10, 1));
        CreateBox(new Vector3(0, 5, 12), new Vector3(20, 10, 1));
        // Centre 0.25 and height 0.5 put the top of the step at 0.5. The roof is 0.3 thick around
        // 2.6, which leaves 2.45 below it.
        CreateBox(new Vector3(0, 0.25f, 4), new Vector3(20, 0.5f, 1));
        CreateBox(new Vector3(0, 2.6f, -5), new Vector3(20, 0.3f, 3));
        CreateBox(new Vector3(0, 0, -9), new Vector3(20, 1.5f, 5)).transform.rotation = Quaternion.AngleAxis(25, Vector3.right);
    }

    private static void PressRandomKeys(PlayerRootScript fighter, RandomStream random)
    {
        if (random.Range(0, 20) == 0)
        {
            fighter.playerOpt.input = new MoveInput(random.Range(-1, 2), random.Range(0, 6) == 0 ? -1 : 0, random.Range(0, 4) == 0);
        }
    }

    private static void KnockOver(PlayerRootScript fighter, RandomStream random)
    {
        if (random.Range(0, 60) == 0)
        {
            var direction = random.onUnitSphere;
            // VelocityChange ignores mass, so even a light limb gains a speed of 60, while the
            // Impulse on the torso is divided by its mass.
            fighter.allRigidbodies[random.Range(0, 14)].AddForce(direction * 60, ForceMode.VelocityChange);
            fighter.rigTorso.AddForce(direction * 1000, ForceMode.Impulse);
        }
    }

    private static void AssertWhole(PlayerRootScript fighter)
    {
        // Fights take place in the plane x = 0. The comparison is exact, although the knocks also
        // push along x.
        Assert.Equal(0, fighter.hipRig.position.x);
        foreach (var body in fighter.allRigidbodies)
        {
            Assert.True(body.velocity.magnitude < 100);
            if (body.GetComponent<Joint>() is { } joint)
            {
                Assert.True(GetGap(joint) < 0.05f, $"{body.name} is {GetGap(joint)} off");
            }
        }
    }

    /// <summary>
    /// Both anchors are the same point of the joint, seen from each body. In world space their
    /// distance is zero while the joint holds. The joint must have a connected body.
    /// </summary>
    private static float GetGap(Joint joint) =>
        (joint.transform.TransformPoint(joint.anchor) - joint.connectedBody!.transform.TransformPoint(joint.connectedAnchor)).magnitude;

    /// <summary>
    /// Measuring from the lower shin makes the result independent of the ground's height, and a
    /// raised leg doesn't shorten it.
    /// </summary>
    private static float GetHeadHeightAboveShins(PlayerRootScript fighter) =>
        GetHeadHeight(fighter) - Math.Min(fighter.GetRigidbody(Type.KL)!.position.y, fighter.GetRigidbody(Type.KR)!.position.y);
}
