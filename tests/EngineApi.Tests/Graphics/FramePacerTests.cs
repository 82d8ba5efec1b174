/*
 * Feeds FramePacer with frame times and checks that its time steps stay even where vertical sync
 * is recognizable by the time spent waiting to present.
 */
namespace EngineApi.Tests.Graphics;

public sealed class FramePacerTests
{
    private const float FrameTime = 1 / 59.94f;

    [Theory]
    [InlineData(FrameTime)]
    [InlineData(1 / 48f)]
    public void SingleLongFrameCausesNoJumpWithVerticalSync(float frameTime)
    {
        Assert.All(GetStepsAroundLongFrame(frameTime, presentWait: 0.01), step => Assert.Equal(frameTime, step, 0.0005f));
        // Without any wait there is no sign of vertical sync, so the measured times come back
        // unchanged.
        Assert.Equal(
            [0.027f, 0.006f, frameTime], GetStepsAroundLongFrame(frameTime, presentWait: 0), (expectedStep, step) => Math.Abs(expectedStep - step) < 0.00001f);
    }

    [Fact]
    public void HalvedFrameRateCausesNoJump()
    {
        var pacer = new FramePacer();
        for (var i = 0; i < 600; i++)
        {
            var length = i < 300 ? FrameTime : 2 * FrameTime;
            // After frame 300 the steps may take time to adapt, but must not overshoot the new
            // length by more than 2 ms.
            Assert.InRange(pacer.GetTimeStep(length, 0.01), 0, length + 0.002f);
        }
    }

    private static float[] GetStepsAroundLongFrame(float frameTime, double presentWait)
    {
        var pacer = new FramePacer();
        for (var i = 0; i < 1000; i++)
        {
            pacer.GetTimeStep(frameTime, presentWait);
        }
        // The long and the short frame together last 33 ms, about two frames at 59.94 Hz.
        return [pacer.GetTimeStep(0.027f, presentWait), pacer.GetTimeStep(0.006f, 0), pacer.GetTimeStep(frameTime, presentWait)];
    }
}
