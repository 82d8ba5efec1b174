/*
 * Checks angle helpers across the seam at 360 degrees and two ways of folding a number into a
 * range, here 0 to 3.
 */
namespace EngineApi.Tests;

public class MathfTests
{
    [Fact]
    public void AnglesTakeTheShorterDirection()
    {
        Assert.Equal(20, Mathf.DeltaAngle(350, 10));
        Assert.Equal(-20, Mathf.DeltaAngle(10, -730));
        // The result isn't wrapped: halfway from 350 to 10 is 360, not 0.
        Assert.Equal(360, Mathf.LerpAngle(350, 10, 0.5f));
        Assert.Equal(355, Mathf.MoveTowardsAngle(350, 10, 5));
        Assert.Equal(10, Mathf.MoveTowardsAngle(350, 10, 50));
    }

    [Theory]
    [InlineData(-0.5f, 2.5f, 0.5f)]
    [InlineData(3, 0, 3)]
    [InlineData(4, 1, 2)]
    [InlineData(6.5f, 0.5f, 0.5f)]
    public void RepeatWrapsAndPingPongBounces(float t, float repeated, float bounced)
    {
        Assert.Equal(repeated, Mathf.Repeat(t, 3));
        Assert.Equal(bounced, Mathf.PingPong(t, 3));
    }
}
