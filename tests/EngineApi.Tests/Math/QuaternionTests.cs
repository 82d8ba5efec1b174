/*
 * Fixes the rotation conventions: left-handed turns, Euler angles applied in the order z, x, y,
 * and the shorter arc for interpolation. Known turns are compared with axis vectors, and seeded
 * random rotations go through other representations and back. Vector results are compared through
 * Near, which allows for rounding.
 */
namespace EngineApi.Tests;

public class QuaternionTests
{
    [Fact]
    public void PositiveRotationsAreLeftHanded()
    {
        Assert.Equal(Vector3.right, Quaternion.AngleAxis(90, Vector3.up) * Vector3.forward, Near);
        Assert.Equal(Vector3.down, Quaternion.Euler(90, 0, 0) * Vector3.forward, Near);
        Assert.Equal(Vector3.up, Quaternion.Euler(0, 0, 90) * Vector3.right, Near);
        Assert.Equal(90, Vector3.SignedAngle(Vector3.forward, Vector3.right, Vector3.up), 1e-4f);
        Assert.Equal(Vector3.right, Vector3.Cross(Vector3.up, Vector3.forward));
    }

    /// <summary>
    /// The inputs keep x within 90 degrees of level, since a steeper pitch has a second set of
    /// angles for the same rotation. At x = 90 or 270 the turns around y and z coincide, and the
    /// whole turn is expected in y, with z = 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0, 270, 0)]
    [InlineData(10, 20, 30)]
    [InlineData(300, 200, 100)]
    [InlineData(89.9f, 45, 300)]
    [InlineData(90, 30, 0)]
    [InlineData(270, 30, 0)]
    public void EulerAnglesApplyInOrderZXY(float x, float y, float z)
    {
        var rotation = Quaternion.AngleAxis(y, Vector3.up) * Quaternion.AngleAxis(x, Vector3.right) * Quaternion.AngleAxis(z, Vector3.forward);
        Assert.True(rotation == Quaternion.Euler(x, y, z));

        var angles = rotation.eulerAngles;
        Assert.Equal(x, angles.x, 0.01f);
        Assert.Equal(y, angles.y, 0.01f);
        Assert.Equal(z, angles.z, 0.01f);
    }

    [Fact]
    public void RotationsSurviveConversions()
    {
        // The fixed seed makes a failure repeatable.
        var random = new RandomStream(7);
        for (var i = 0; i < 500; i++)
        {
            var rotation = random.rotation;
            rotation.ToAngleAxis(out var angle, out var axis);
            Assert.Equal(0, Quaternion.Angle(rotation, Quaternion.Euler(rotation.eulerAngles)), 0.001f);
            Assert.Equal(0, Quaternion.Angle(rotation, Quaternion.AngleAxis(angle, axis)), 0.001f);
            Assert.Equal(0, Quaternion.Angle(rotation, Matrix4x4.Rotate(rotation).rotation), 0.001f);
        }
    }

    /// <summary>
    /// Straight up and down are parallel to the up vector, which then can't settle the roll;
    /// straight back is opposite to forward, which leaves the turning axis open.
    /// </summary>
    [Theory]
    [InlineData(1, 2, 3)]
    [InlineData(0, 1, 0)]
    [InlineData(0, -1, 0)]
    [InlineData(0, 0, -1)]
    public void LookRotationAndFromToRotationReachDirection(float x, float y, float z)
    {
        var direction = new Vector3(x, y, z);
        var look = Quaternion.LookRotation(direction);
        Assert.Equal(direction.normalized, look * Vector3.forward, Near);
        Assert.True((look * Vector3.up).y > -1e-6f);
        Assert.Equal(direction.normalized, Quaternion.FromToRotation(Vector3.forward, direction) * Vector3.forward, Near);
    }

    [Fact]
    public void SlerpTakesShorterArcAtConstantSpeed()
    {
        // The short way from 350 to 110 is 120 degrees, so a quarter of it gives 350 + 30 = 380,
        // that is 20. Factors above 1 are clamped, while a negative step in RotateTowards turns
        // away from the target.
        var (from, to) = (Quaternion.Euler(0, 350, 0), Quaternion.Euler(0, 110, 0));
        Assert.Equal(20, Quaternion.Slerp(from, to, 0.25f).eulerAngles.y, 0.001f);
        Assert.Equal(110, Quaternion.Slerp(from, to, 7).eulerAngles.y, 0.001f);
        Assert.Equal(10, Quaternion.RotateTowards(from, to, 20).eulerAngles.y, 0.001f);
        Assert.Equal(330, Quaternion.RotateTowards(from, to, -20).eulerAngles.y, 0.001f);
        Assert.Equal(to, Quaternion.RotateTowards(from, to, 500));
    }

    [Fact]
    public void ZeroDirectionGivesIdentity()
    {
        // The default quaternion is all zeros, which is no rotation and has no length to divide
        // by.
        Assert.Equal(Quaternion.identity, default(Quaternion).normalized);
        Assert.Equal(Quaternion.identity, Quaternion.LookRotation(Vector3.zero));
        Assert.Equal(Quaternion.identity, Quaternion.AngleAxis(90, Vector3.zero));
        Assert.Equal(Quaternion.identity, Quaternion.FromToRotation(Vector3.zero, Vector3.up));
    }

    /// <summary>
    /// Uses the tolerant == of Vector3, as Assert.Equal without it would compare exactly.
    /// </summary>
    private static bool Near(Vector3 a, Vector3 b) => a == b;
}
