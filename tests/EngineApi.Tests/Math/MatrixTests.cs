/*
 * Checks matrices by moving points through them and comparing with the same steps done by
 * quaternions and vectors, or by hand. The shared s_sample combines a translation, a rotation and
 * an uneven scale, so a wrong order or a lost part shows up in the result.
 */
namespace EngineApi.Tests;

public class MatrixTests
{
    private static readonly Matrix4x4 s_sample = Matrix4x4.TRS(new(1, 2, 3), Quaternion.Euler(10, 200, 30), new(2, 0.5f, 3));

    [Fact]
    public void TrsScalesThenRotatesThenTranslates()
    {
        var point = new Vector3(4, 5, 6);
        var expected = new Vector3(1, 2, 3) + Quaternion.Euler(10, 200, 30) * Vector3.Scale(point, new(2, 0.5f, 3));
        Assert.Equal(0, Vector3.Distance(expected, s_sample.MultiplyPoint3x4(point)), 1e-4f);
        // A direction ignores the translation, so (1, 2, 3) is taken off again.
        Assert.Equal(0, Vector3.Distance(expected - new Vector3(1, 2, 3), s_sample.MultiplyVector(point)), 1e-4f);
    }

    [Fact]
    public void ProductAppliesRightFactorFirst()
    {
        // (1, 1, 1) is scaled to (2, 2, 2) and then moved to (3, 2, 2); the other order would give
        // (4, 2, 2).
        var both = Matrix4x4.Translate(Vector3.right) * Matrix4x4.Scale(Vector3.one * 2);
        Assert.Equal(new Vector3(3, 2, 2), both.MultiplyPoint(Vector3.one));
        Assert.Equal(both.MultiplyPoint(Vector3.one), (Vector3)(both * new Vector4(1, 1, 1, 1)));
    }

    [Fact]
    public void InverseRestoresPoints()
    {
        var point = new Vector3(4, 5, 6);
        Assert.Equal(0, Vector3.Distance(point, s_sample.inverse.MultiplyPoint3x4(s_sample.MultiplyPoint3x4(point))), 1e-4f);

        var projection = Matrix4x4.Perspective(60, 16 / 9f, 0.3f, 100) * s_sample;
        Assert.Equal(0, Vector3.Distance(point, projection.inverse.MultiplyPoint(projection.MultiplyPoint(point))), 1e-2f);
        // A scale of 0 can't be undone, and the zero matrix is expected rather than NaN.
        Assert.Equal(Matrix4x4.zero, Matrix4x4.Scale(new(1, 0, 1)).inverse);
    }

    [Fact]
    public void RotationAndScaleAreExtracted()
    {
        var rotation = Quaternion.Euler(10, 200, 30);
        Assert.True(s_sample.rotation == rotation);
        Assert.True(s_sample.lossyScale == new Vector3(2, 0.5f, 3));

        var mirrored = Matrix4x4.TRS(Vector3.zero, rotation, new(-2, 1, 1));
        Assert.True(mirrored.rotation == rotation);
        Assert.True(mirrored.lossyScale == new Vector3(-2, 1, 1));
        // The z axis is flattened to nothing, so its direction has to be found from the other two.
        Assert.True(Matrix4x4.TRS(Vector3.zero, rotation, new(1, 1, 0)).rotation == rotation);
    }

    [Fact]
    public void ProjectionsMapNearAndFarToDepthRange()
    {
        // With 90 degrees at distance 1, the view reaches 1 up and 2 sideways, so (2, 1, -1) is a
        // corner of the near plane. The view looks along -z, and depth runs from -1 to 1.
        var perspective = Matrix4x4.Perspective(90, 2, 1, 10);
        Assert.True(perspective.MultiplyPoint(new(2, 1, -1)) == new Vector3(1, 1, -1));
        Assert.Equal(1, perspective.MultiplyPoint(new(0, 0, -10)).z, 1e-5f);
        Assert.True(Matrix4x4.Ortho(0, 8, 0, 4, 1, 10).MultiplyPoint(new(8, 0, -10)) == new Vector3(1, -1, 1));
    }
}
