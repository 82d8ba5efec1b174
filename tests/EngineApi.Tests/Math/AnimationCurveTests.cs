/*
 * Checks that curves honour their keys, slopes, jumps and wrap modes, by comparing sampled values
 * with ones worked out by hand.
 */
namespace EngineApi.Tests;

public class AnimationCurveTests
{
    [Fact]
    public void KeysDefineValueAndSlope()
    {
        // The keys are given out of time order, so the curve has to sort them. At time 1, halfway,
        // the cubic gets 3 from the two values, 1 from slope 4 and 0.25 from slope -1, together
        // 4.25.
        var curve = new AnimationCurve(new Keyframe(2, 5, -1, 0), new Keyframe(0, 1, 0, 4));
        const float step = 0.001f;
        Assert.Equal(1, curve.Evaluate(-1));
        Assert.Equal(5, curve.Evaluate(3));
        Assert.Equal(4, (curve.Evaluate(step) - curve.Evaluate(0)) / step, 0.02f);
        Assert.Equal(-1, (curve.Evaluate(2) - curve.Evaluate(2 - step)) / step, 0.02f);
        Assert.Equal(4.25f, curve.Evaluate(1), 1e-5f);
    }

    [Theory]
    [InlineData(0.5f, 5)]
    [InlineData(2, 10)]
    [InlineData(3, 20)]
    [InlineData(3.5f, 10)]
    public void PolylineIsLinearAndMayJump(float time, float expected)
    {
        // Of the two keys at time 3, the later one decides the value there: 20.
        var curve = AnimationCurve.Polyline((0, 0), (1, 10), (3, 10), (3, 20), (4, 0));
        Assert.Equal(expected, curve.Evaluate(time), 1e-4f);
    }

    /// <summary>
    /// The line rises from 0 at time 1 to 2 at time 3. Time 3.5 loops to 1.5 (value 0.5) or bounces
    /// back to 2.5 (value 1.5).
    /// </summary>
    [Theory]
    [InlineData(CurveWrap.Clamp, 2, 0)]
    [InlineData(CurveWrap.Loop, 0.5f, 1.5f)]
    [InlineData(CurveWrap.PingPong, 1.5f, 0.5f)]
    public void WrapContinuesTheCurve(CurveWrap wrap, float after, float before)
    {
        var curve = AnimationCurve.Linear(1, 0, 3, 2).WithWrap(wrap, wrap);
        Assert.Equal(after, curve.Evaluate(3.5f), 1e-5f);
        Assert.Equal(before, curve.Evaluate(0.5f), 1e-5f);
    }

    [Fact]
    public void InfiniteSlopeHoldsTheValue()
    {
        var curve = new AnimationCurve(new Keyframe(0, 1, 0, Mathf.Infinity), new Keyframe(1, 2));
        Assert.Equal(1, curve.Evaluate(0.99f));
        Assert.Equal(2, curve.Evaluate(1));
    }
}
