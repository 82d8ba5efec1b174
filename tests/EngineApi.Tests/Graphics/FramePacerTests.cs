namespace EngineApi.Tests.Graphics;

public sealed class FramePacerTests
{
    private const float Picture = 1 / 59.94f;

    [Theory]
    [InlineData(Picture)]
    [InlineData(1 / 48f)]
    public void ALongPictureIsNoJerkWhereOthersWaitForTheScreen(float picture)
    {
        Assert.All(StepsAroundALongPicture(picture, heldUp: 0.01), step => Assert.Equal(picture, step, 0.0005f));
        Assert.Equal([0.027f, 0.006f, picture], StepsAroundALongPicture(picture, heldUp: 0), (wanted, step) => Math.Abs(wanted - step) < 0.00001f);
    }

    [Fact]
    public void WherePicturesBeginToTakeTwiceAsLongNothingLeaps()
    {
        var pacer = new FramePacer();
        for (var i = 0; i < 600; i++)
        {
            var length = i < 300 ? Picture : 2 * Picture;
            Assert.InRange(pacer.GetTimeStep(length, 0.01), 0, length + 0.002f);
        }
    }

    private static float[] StepsAroundALongPicture(float picture, double heldUp)
    {
        var pacer = new FramePacer();
        for (var i = 0; i < 1000; i++)
        {
            pacer.GetTimeStep(picture, heldUp);
        }
        return [pacer.GetTimeStep(0.027f, heldUp), pacer.GetTimeStep(0.006f, 0), pacer.GetTimeStep(picture, heldUp)];
    }
}
