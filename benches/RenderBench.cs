/// <summary>
/// Measures how the render module prepares a frame, in time and in allocated bytes, without drawing
/// it. MeasureWithShapes sets up an orthographic camera and 640 shapes, and hands the benchmarks an
/// action that calls CountBatches for this camera. One call is made before measuring, so that
/// first-time work isn't in the figure.
/// </summary>
internal static class RenderBench
{
    [Bench("render queue: sort and batch 500 objects + 10 fighters", 0.5, "ms")]
    private static double PrepareFrame() => MeasureWithShapes(render => Measure.Milliseconds(200, render));

    [Bench("render queue: allocation", 0, "bytes")]
    private static double PrepareFrameBytes() => MeasureWithShapes(render => Measure.Bytes(200, render));

    private static double MeasureWithShapes(Func<Action, double> measure)
    {
        using var host = new HeadlessHost();
        var camera = new GameObject("Main Camera").AddComponent<Camera>();
        (camera.orthographic, camera.orthographicSize, camera.farClipPlane) = (true, 10, 30000);
        // The camera looks along x, so the shapes spread over the screen by y and z. Its far plane
        // at 30,000 lies well beyond them, at a distance of 10,000.
        camera.transform.SetPositionAndRotation(new Vector3(-10000, 0, 0), Quaternion.LookRotation(Vector3.right, Vector3.up));
        // The first 140 have an outline, like the body parts of ten fighters.
        for (var i = 0; i < 640; i++)
        {
            // Mixes two kinds of shapes, one cube for every two capsules, so that not all are
            // alike.
            var shape = GameObject.CreatePrimitive(i % 3 == 0 ? PrimitiveType.Cube : PrimitiveType.Capsule);
            // Columns of 20: y runs from -10 to 9, z from -16 to 15.
            shape.transform.position = new Vector3(0, i % 20 - 10, i / 20 - 16);
            shape.GetComponent<ShapeRenderer>()!.outlineWidth = i < 140 ? 2.5f : 0;
        }
        var render = host.engine.Get<RenderModule>();
        // This also sorts and batches the visible objects, as for a frame.
        render.CountBatches(camera);
        return measure(() => render.CountBatches(camera));
    }
}
