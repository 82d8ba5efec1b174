/*
 * Shakes the screen through the static ScreenShocker and reads the resulting Offset, which comes
 * from a component on a rigid body without gravity.
 */
using Client.Presentation;

namespace Client.Tests.Presentation;

public sealed class ScreenShockerTests : GameTest
{
    [Fact]
    public void ShakesMoveTheScreenInTheLevelPlane()
    {
        var body = new GameObject("Shaker", typeof(Rigidbody));
        body.transform.SetPositionAndRotation(new Vector3(0, 3, 2), Quaternion.LookRotation(Vector3.right));
        body.GetComponent<Rigidbody>()!.useGravity = false;
        body.AddComponent<ScreenShocker>();
        Game.RunFrames();
        // A push along x points out of the level plane and must not move the screen, while the one
        // along z below does.
        ScreenShocker.Shake(new Vector3(5, 0, 0));
        Game.Run(0.1f);
        Assert.Equal(Vector3.zero, ScreenShocker.Offset);

        ScreenShocker.Shake(new Vector3(0, 0, 4.3f));
        var farthest = 0f;
        for (var i = 0; i < 20; i++)
        {
            Game.RunFrames();
            // The offset swings, so its peak is collected over 20 frames.
            farthest = Math.Max(farthest, ScreenShocker.Offset.magnitude);
        }
        Assert.InRange(farthest, 0.15f, 0.6f);
        Game.Run(0.5f);
        Assert.InRange(ScreenShocker.Offset.magnitude, 0, 0.01f);
    }
}
