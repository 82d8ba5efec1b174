/*
 * Tests how Stride turns measured picture lengths into the steps by which things move. It keeps
 * state between calls of Next, so the tests first feed it many even pictures and then disturb the
 * rhythm.
 */
namespace EngineApi.Tests.Graphics;

public sealed class StrideTests
{
    private const float Picture = 1 / 59.94f;

    [Theory]
    [InlineData(Picture)]
    [InlineData(1 / 48f)]
    public void ALongPictureIsNoJerkWhereOthersWaitForTheScreen(float picture)
    {
        // Where pictures were held up, the long and the short one are both stepped as normal ones.
        // Without that, the measured lengths come back unchanged.
        Assert.All(StepsAroundALongPicture(picture, heldUp: 0.01), step => Assert.Equal(picture, step, 0.0005f));
        Assert.Equal([0.027f, 0.006f, picture], StepsAroundALongPicture(picture, heldUp: 0), (wanted, step) => Math.Abs(wanted - step) < 0.00001f);
    }

    [Fact]
    public void WherePicturesBeginToTakeTwiceAsLongNothingLeaps()
    {
        var stride = new Stride();
        for (var i = 0; i < 600; i++)
        {
            var length = i < 300 ? Picture : 2 * Picture;
            // Also holds for picture 300, where the length doubles: the step may be shorter than
            // the picture, but at most 2 ms longer.
            Assert.InRange(stride.Next(length, 0.01), 0, length + 0.002f);
        }
    }

    private static float[] StepsAroundALongPicture(float picture, double heldUp)
    {
        var stride = new Stride();
        for (var i = 0; i < 1000; i++)
        {
            stride.Next(picture, heldUp);
        }
        // The order matters, as each call changes the state. At 59.94 Hz, 27 ms and 6 ms together
        // are about as long as two pictures.
        return [stride.Next(0.027f, heldUp), stride.Next(0.006f, 0), stride.Next(picture, heldUp)];
    }
}
