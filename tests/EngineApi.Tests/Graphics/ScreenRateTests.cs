/*
 * Simulates 5000 frames on a screen and checks which rate ScreenRate settles on. Each frame's
 * length depends on the rate chosen so far, and is then recorded, which may change that rate.
 */
namespace EngineApi.Tests.Graphics;

public sealed class ScreenRateTests
{
    [Theory]
    [InlineData(60, 4, 60)]
    [InlineData(75, 4, 75)]
    [InlineData(144, 4, 144)]
    [InlineData(144, 9, 72)]
    [InlineData(144, 15, 60)]
    [InlineData(165, 9, 82.5f)]
    [InlineData(30, 4, 60)]
    public void FollowsFastScreensAsFarAsTheComputerKeepsUp(int refreshRate, int drawingMilliseconds, float expectedRate)
    {
        var screen = new ScreenRate(refreshRate);
        for (var frame = 0; frame < 5000; frame++)
        {
            // Now and then, even a fast computer is late.
            var refreshes = Math.Ceiling(drawingMilliseconds * 0.001 * refreshRate) + (frame % 50 == 0 ? 2 : 0);
            // At 144 Hz, 9 ms are 1.3 refreshes, rounded up to 2, which gives 72. With 15 ms it
            // takes 3 refreshes, or 48 per second, yet the rate stays at 60.
            screen.RecordFrame((float)Math.Max(refreshes / refreshRate, 1.0 / screen.rate));
        }
        Assert.Equal(expectedRate, screen.rate);
    }
}
