/*
 * Checks through the render module and a camera's draw list that many different shapes need few
 * batches, that effects don't influence the depth range used for shadows, and that hoses don't
 * allocate much when they come and go. Each test gets a fresh HeadlessHost, which has to exist
 * before game objects are created.
 */
namespace EngineApi.Tests.Graphics;

public sealed class BatchingTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ShapesOfAnySizeAndColorShareFewBatches()
    {
        var camera = new GameObject("Main Camera").AddComponent<Camera>();
        (camera.orthographic, camera.orthographicSize) = (true, 10);
        camera.transform.position = new Vector3(0, 0, -50);
        for (var i = 0; i < 200; i++)
        {
            var shape = GameObject.CreatePrimitive(i % 2 == 0 ? PrimitiveType.Cube : PrimitiveType.Capsule).GetComponent<ShapeRenderer>()!;
            // The shapes form a grid, x from -10 to 9 and y from -5 to 4; shape 47 lies at (-3,
            // -3). Sizes cycle through 1, 2 and 3, and each color differs, so neither may split a
            // batch.
            shape.transform.position = new Vector3(i % 20 - 10, i / 20 - 5, 0);
            shape.transform.localScale = Vector3.one * (1 + i % 3);
            shape.material.color = Color.Lerp(Color.red, Color.blue, i / 200f);
        }
        Assert.InRange(_host.engine.Get<RenderModule>().CountBatches(camera), 1, 4);
    }

    [Fact]
    public void EffectsInFrontLeaveShadowAreaUnchanged()
    {
        var camera = new GameObject("Main Camera").AddComponent<Camera>();
        camera.orthographic = true;
        camera.transform.position = new Vector3(0, 0, -500);
        GameObject.CreatePrimitive(PrimitiveType.Cube);
        var drawList = new CameraDrawList();
        drawList.Prepare(camera, _host.engine.Get<RenderModule>());
        var alone = drawList.MainDepthSlice.GetBoundingSphere(drawList.View);
        // The line is 300 wide and lies 200 in front of the cube, so counting it would enlarge the
        // bounding sphere.
        var halo = new GameObject("Halo").AddComponent<LineRenderer>();
        (halo.endWidth, halo.positions) = (300, [new Vector3(0, 0, -200), new Vector3(0, 10, -200)]);
        drawList.Prepare(camera, _host.engine.Get<RenderModule>());
        Assert.True(drawList.Slices is [{ IsMain: true }]);
        Assert.Equal(alone, drawList.MainDepthSlice.GetBoundingSphere(drawList.View));
    }

    [Fact]
    public void DestroyedHosesReturnTheirMeshes()
    {
        var camera = new GameObject("Main Camera").AddComponent<Camera>();
        void ShowOne()
        {
            var hose = new GameObject("Hose").AddComponent<HoseRenderer>();
            hose.controlPoints = [new(), new() { offset = Vector3.up }, new() { offset = new Vector3(0, 1, 1) }];
            // A count of exactly one also shows that the hose of the previous run is gone.
            Assert.Equal(1, _host.engine.Get<RenderModule>().CountBatches(camera));
            Object.DestroyImmediate(hose.gameObject);
        }
        Assert.InRange(Allocations.Measure(ShowOne), 0, 8000);
    }
}
