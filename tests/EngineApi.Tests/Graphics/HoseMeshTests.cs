/*
 * Checks that shaping a rented hose twice from equal points and widths gives equal vertices, so
 * nothing left by the first call may show in the second.
 */
namespace EngineApi.Tests.Graphics;

public sealed class HoseMeshTests
{
    [Fact]
    public void SamePointsGiveSameMesh()
    {
        using var host = new HeadlessHost();
        var hose = HoseMesh.Rent(3);
        Vector3[] line = [Vector3.zero, new(0.3f, -1, 0.2f), new(0.1f, -1.5f, 1)];
        hose.UpdateShape(line, [0.2f, 0.3f, 0.2f]);
        // Copied to an array of its own, so that the second UpdateShape can't change the expected
        // values.
        Vector3[] firstVertices = [.. hose.Mesh.vertices];
        hose.UpdateShape(line, [0.2f, 0.3f, 0.2f]);
        Assert.Equal(firstVertices, hose.Mesh.vertices);
    }
}
