/*
 * Checks vector operations where rounding, zero length or parallel input could spoil the result,
 * next to plain cases worked out by hand.
 */
namespace EngineApi.Tests;

public class VectorTests
{
    [Fact]
    public void EqualityOperatorToleratesRoundingButEqualsDoesNot()
    {
        var (a, b) = (new Vector3(1, 2, 3), new Vector3(1.000001f, 2, 3));
        Assert.True(a == b);
        Assert.False(a.Equals(b));
        Assert.True(a != new Vector3(1.001f, 2, 3));
        // Infinity minus infinity is NaN, so a comparison by difference alone would call these
        // unequal.
        Assert.True(Vector3.positiveInfinity == Vector3.positiveInfinity);
    }

    [Fact]
    public void ZeroVectorsNeverGiveNaN()
    {
        // A zero vector has no direction, and dividing by its length would give NaN. Zero is
        // expected instead, or plain scaling in the case of Slerp.
        var zero = Vector3.zero;
        Assert.Equal(zero, zero.normalized);
        Assert.Equal(0, Vector3.Angle(zero, Vector3.up));
        Assert.Equal(zero, Vector3.Project(Vector3.one, zero));
        Assert.Equal(Vector3.up / 2, Vector3.Slerp(zero, Vector3.up, 0.5f));
        Assert.Equal(Vector3.up, Vector3.MoveTowards(Vector3.up, Vector3.up, 0));
    }

    [Fact]
    public void SlerpInterpolatesAngleAndLength()
    {
        // A third of the way covers 30 of 90 degrees, and the length goes from 1 towards 3 to
        // reach 1 + 2/3 = 5/3.
        var middle = Vector3.Slerp(Vector3.forward, Vector3.right * 3, 1 / 3f);
        Assert.Equal(30, Vector3.Angle(Vector3.forward, middle), 1e-3f);
        Assert.Equal(5 / 3f, middle.magnitude, 1e-5f);
        // Opposite vectors define no plane to turn in, so the angle is checked but not the side.
        Assert.Equal(90, Vector3.Angle(Vector3.forward, Vector3.Slerp(Vector3.forward, Vector3.back, 0.5f)), 1e-3f);
    }

    [Fact]
    public void RotateTowardsLimitsAngleAndLength()
    {
        // The limits are pi/6 radians, or 30 degrees, and 1 unit of length, so the length grows
        // from 1 to 2 on its way to 5.
        var turned = Vector3.RotateTowards(Vector3.forward, Vector3.right * 5, MathF.PI / 6, 1);
        Assert.Equal(30, Vector3.Angle(Vector3.forward, turned), 1e-3f);
        Assert.Equal(2, turned.magnitude, 1e-5f);
        Assert.True(Vector3.RotateTowards(Vector3.forward, Vector3.right * 5, 9, 9) == Vector3.right * 5);
    }

    [Fact]
    public void OrthoNormalizeKeepsFirstAndFixesParallelVectors()
    {
        var (a, b, c) = (new Vector3(0, 5, 0), new Vector3(1, 1, 0), new Vector3(1, 1, -1));
        // a is just scaled to length 1; b then loses its y part, and c its x and y parts.
        Vector3.OrthoNormalize(ref a, ref b, ref c);
        Assert.True(a == Vector3.up && b == Vector3.right && c == Vector3.back);

        b = a;
        Vector3.OrthoNormalize(ref a, ref b);
        Assert.Equal(0, Vector3.Dot(a, b), 1e-6f);
        Assert.Equal(1, b.magnitude, 1e-6f);
    }

    [Theory]
    [InlineData(0.01f)]
    [InlineData(0.1f)]
    public void SmoothDampLimitsSpeedAndNeverOvershoots(float step)
    {
        var (position, velocity) = (Vector3.zero, Vector3.zero);
        var target = new Vector3(10, 0, 0);
        var furthest = 0f;
        for (var time = 0f; time < 3; time += step)
        {
            var before = position;
            position = Vector3.SmoothDamp(position, target, ref velocity, 0.3f, 20, step);
            furthest = MathF.Max(furthest, position.x);
            // The factor 1.01 leaves room for rounding above the limit of 20 units a second.
            Assert.True(Vector3.Distance(before, position) <= 20 * step * 1.01f);
        }
        Assert.Equal(10, position.x, 0.01f);
        Assert.True(furthest <= 10);
        // A step of zero time must leave the position as it is, even with a new target.
        Assert.Equal(position, Vector3.SmoothDamp(position, Vector3.zero, ref velocity, 0.3f, 20, 0));
    }

    [Fact]
    public void IndexerSetsComponentOrThrowsOutOfRange()
    {
        Vector3 v = default;
        v[2] = 4;
        Assert.Equal(new Vector3(0, 0, 4), v);
        Assert.Throws<IndexOutOfRangeException>(() => v[3]);
        Assert.Throws<IndexOutOfRangeException>(() => v[-1] = 1);
    }

    [Fact]
    public void SignedAngleAndPerpendicularAreCounterclockwise()
    {
        Assert.Equal(Vector2.up, Vector2.Perpendicular(Vector2.right));
        Assert.Equal(90, Vector2.SignedAngle(Vector2.right, Vector2.up), 1e-4f);
        Assert.Equal(-90, Vector2.SignedAngle(Vector2.up, Vector2.right), 1e-4f);
    }
}
