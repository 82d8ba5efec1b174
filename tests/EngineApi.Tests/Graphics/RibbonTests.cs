/*
 * Draws a horizontal beam through an orthographic camera and compares the corners of the resulting
 * triangles with the expected edges. For each corner, the distance from the beam's axis and the
 * opacity count, which shows where the edge starts to fade and where it has vanished.
 */
namespace EngineApi.Tests.Graphics;

public sealed class RibbonTests
{
    /// <summary>Ten pixels are a unit. A beam that widens from a point is opaque from its start; one thinner than a pixel is drawn as a faint pixel.</summary>
    [Theory]
    [InlineData(0, 0.4f, 0, 0.1f, 255, 0.15f, 0.25f, 255)]
    [InlineData(0.05f, 0.05f, 0, 0.1f, 127, 0, 0.1f, 127)]
    [InlineData(0, 0, 0, 0.1f, 0, 0, 0.1f, 0)]
    public void RibbonEdgesFadeWithinOnePixel(
        float startWidth, float endWidth, float startInner, float startOuter, int startOpacity, float endInner, float endOuter, int endOpacity)
    {
        using var host = new HeadlessHost();
        // The orthographic size of 10 is half the height, so 20 units fill 200 pixels and a pixel
        // is 0.1 units.
        Screen.SetResolution(200, 200, false);
        var camera = new GameObject("Main Camera").AddComponent<Camera>();
        (camera.orthographic, camera.orthographicSize) = (true, 10);
        camera.transform.position = new Vector3(0, 0, -50);
        var beam = new GameObject("Beam").AddComponent<LineRenderer>();
        beam.positions = [Vector3.zero, new(8, 0, 0)];
        beam.startWidth = startWidth;
        beam.endWidth = endWidth;
        beam.roundEnds = false;
        var list = new DrawList();

        beam.Draw(list, new CameraView(camera));

        (float Height, int Opacity)[] drawn = [.. list.vertices.ToArray().Select(static corner => (MathF.Round(MathF.Abs(corner.position.y), 3), (int)corner.color.a))];
        // Four corners lie across the beam at each end. A width of 0.4 has its edge at 0.2 and
        // fades from 0.15 to 0.25, half a pixel to both sides. A width of 0.05 is half a pixel, so
        // it is drawn from 0 to 0.1 with half the opacity, 127.
        Assert.Equal([(startOuter, 0), (startInner, startOpacity), (startInner, startOpacity), (startOuter, 0),
            (endOuter, 0), (endInner, endOpacity), (endInner, endOpacity), (endOuter, 0)], drawn);
    }
}
