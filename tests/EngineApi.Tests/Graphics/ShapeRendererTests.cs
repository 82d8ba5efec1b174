/*
 * Checks when ShapeRenderer omits the far side of a cutout. A shape is turned, mirrored or
 * outlined, added to batches with a fixed view direction, and the vertices of the one resulting
 * mesh tell which sides were kept.
 */
namespace EngineApi.Tests.Graphics;

public sealed class ShapeRendererTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData(0, 1, 0, true)]
    [InlineData(0, 1, 2.5f, false)]
    [InlineData(30, 1, 0, false)]
    [InlineData(180, 1, 0, false)]
    // Mirrored outlines, like ramps that lead to the other side, are drawn inside out.
    [InlineData(0, -1, 0, false)]
    public void BackIsLeftOutOnlyWhereNobodySeesIt(float turn, float scale, float outlineWidth, bool isLeftOut)
    {
        var shape = new GameObject("Ramp").AddComponent<ShapeRenderer>();
        (shape.kind, shape.outlineWidth, shape.points) = (ShapeKind.Cutout, outlineWidth, [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0.5f, 0.5f)]);
        // The tilt of 20 degrees is applied first and about the x axis, so it doesn't move that
        // axis. The turn alone decides how the far side lies to the view.
        shape.transform.rotation = Quaternion.Euler(0, turn, 0) * Quaternion.Euler(20, 0, 0);
        shape.transform.localScale = new Vector3(1, 1, scale);
        var batches = new MeshBatches { pixelsPerUnit = 50, viewDirection = Vector3.right };
        shape.AddMeshes(batches);
        var mesh = Assert.Single(batches.batches).Mesh;
        // The view runs towards positive x, so the near side at about -0.5 must be there in each
        // case, while vertices at about 0.5 belong to the back.
        Assert.Contains(mesh.vertices, vertex => vertex.x < -0.4f);
        Assert.Equal(isLeftOut, mesh.vertices.All(vertex => vertex.x < 0.4f));
    }
}
