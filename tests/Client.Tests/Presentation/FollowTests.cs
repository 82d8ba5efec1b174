/*
 * Checks components that tie one transform to another: a camera or object following a target, a
 * hit effect with a fixed offset, and a name above a moving body. Each test places both objects,
 * runs frames and compares positions. Create supplies the follower and target for the Follow
 * tests.
 */
using Client.Maps;
using Client.Presentation;

namespace Client.Tests.Presentation;

public sealed class FollowTests : GameTest
{
    [Fact]
    public void EnabledFollowSnapsToTargetButKeepsDepth()
    {
        var (follow, target) = Create(new Vector3(5, 20, 30));
        follow.y = 1;
        // The first offset goes to z and the second to y, on top of the y field: z = 30 + 2 = 32
        // and y = 20 + 1 + 3 = 24, while x stays at -100.
        follow.SetOffset(2, 3);
        Game.RunFrames();
        Assert.Equal(new Vector3(-100, 24, 32), follow.transform.position);

        follow.SetEnable(false);
        target.position = Vector3.zero;
        Game.RunFrames();
        Assert.Equal(new Vector3(-100, 24, 32), follow.transform.position);
    }

    [Fact]
    public void SpectatorCamerasGlideInsideTheLevel()
    {
        var (follow, _) = Create(new Vector3(0, 0, 500));
        follow.gameObject.AddComponent<Camera>().orthographic = true;
        LevelEdges? edges = null;
        // The lambda captures the variable and not its value, so the edges assigned below reach
        // the follower. As long as they are null the camera stays where it is.
        follow.Edges = () => edges;
        Game.RunFrames();
        Assert.Equal(new Vector3(-100, 0, 0), follow.transform.position);

        edges = new LevelEdges(-100, 100, -5, 5);
        Game.RunFrames();
        // One frame covers only a small part of the way to z = 500, and even after five seconds
        // the view stops short of the edge at 100.
        Assert.InRange(follow.transform.position.z, 1, 10);
        Game.Run(5);
        Assert.InRange(follow.transform.position.z, 70, 97);
        Assert.Equal(0, follow.transform.position.y);
    }

    [Fact]
    public void HitEffectsStickToTheirTarget()
    {
        var target = new GameObject().transform;
        var effect = new GameObject().AddComponent<FollowTransformOffset>();
        effect.Init(target, new Vector3(0, 1, 2));
        target.position = new Vector3(0, 10, 0);
        Game.RunFrames();
        Assert.Equal(new Vector3(0, 11, 2), effect.transform.position);
    }

    /// <summary>Bodies move 50 times a second.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void NamesFollowHeadsInEachFrame(int framesPerSecond)
    {
        var head = new GameObject().AddComponent<Rigidbody>();
        (head.useGravity, head.velocity) = (false, new Vector3(0, 0, 10));
        var name = new GameObject().AddComponent<FollowHead>();
        name.target = head.transform;
        for (var i = 0; i < 20; i++)
        {
            Game.RunFrames(1, 1f / framesPerSecond);
            // At 30 or 144 frames a second, frames fall between physics steps. Blend moves the
            // transforms to where they are drawn, and the name must match the head there; Restore
            // undoes this before the next frame.
            Game.engine.interpolation.Blend(Time.blend);
            Assert.Equal(head.transform.position.z, name.transform.position.z, 0.001f);
            Game.engine.interpolation.Restore();
        }
    }

    private static (Follow Follow, Transform Target) Create(Vector3 position)
    {
        var target = new GameObject("target").transform;
        target.position = position;
        var follow = new GameObject("follower") { transform = { position = new Vector3(-100, 0, 0) } }.AddComponent<Follow>();
        follow.target = target;
        return (follow, target);
    }
}
