/*
 * Tests how cameras convert between world, viewport and screen, how they round their position to
 * subpixels, and what they see. AddMainCamera provides the common view along the x axis, with y up
 * and -z on the right. The constructor fixes the screen at 1600 x 900, so its center is (800,
 * 450), and the expected pixel values rely on that.
 */
namespace EngineApi.Tests.Graphics;

public sealed class CameraTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public CameraTests() => Screen.SetResolution(1600, 900, false);

    public void Dispose() => _host.Dispose();

    private static Camera AddMainCamera(bool orthographic)
    {
        var camera = new GameObject("Main Camera") { tag = "MainCamera" }.AddComponent<Camera>();
        (camera.orthographic, camera.orthographicSize, camera.farClipPlane) = (orthographic, 10, 30000);
        // The orthographic camera stands 10000 units back, which tests precision at large
        // distances; the far plane at 30000 keeps the origin in range.
        camera.transform.position = new Vector3(orthographic ? -10000 : -20, 5, 0);
        camera.transform.rotation = Quaternion.LookRotation(Vector3.right, Vector3.up);
        return camera;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ScreenAndWorldPointsRoundTrip(bool orthographic)
    {
        var camera = AddMainCamera(orthographic);
        var worldPoint = new Vector3(0, 7, -3);

        // In the orthographic case 900 pixels show 20 units, so 45 pixels are one unit. The point
        // lies 3 units right of and 2 above the camera's axis, which gives (935, 540). The z value
        // of the pixel carries the depth that the way back needs.
        var pixel = camera.WorldToScreenPoint(worldPoint);

        Assert.True(pixel.x > 800 && pixel.y > 450, "-z lies on the right, up is up");
        Assert.True(Vector3.Distance(worldPoint, camera.ScreenToWorldPoint(pixel)) < 0.002f);
        var ray = camera.ScreenPointToRay(pixel);
        // With a direction of length one, the cross product's length is the distance of the point
        // from the ray.
        Assert.True(Vector3.Cross(ray.direction, worldPoint - ray.origin).magnitude < 0.01f);
    }

    [Fact]
    public void MatricesMatchPointConversions()
    {
        var camera = AddMainCamera(orthographic: false);
        var worldPoint = new Vector3(3, 9, -4);
        var normalizedPoint = (camera.projectionMatrix * camera.worldToCameraMatrix).MultiplyPoint(worldPoint);
        var viewport = camera.WorldToViewportPoint(worldPoint);
        // Viewport coordinates run from 0 to 1, normalized ones from -1 to 1, so the center 0.5
        // becomes 0.
        Assert.Equal(viewport.x * 2 - 1, normalizedPoint.x, 0.001f);
        Assert.Equal(viewport.y * 2 - 1, normalizedPoint.y, 0.001f);
    }

    /// <summary>The view is 900 pixels and 20 units high, so a third of a pixel is 0.0074 units.</summary>
    [Fact]
    public void SubpixelMovesAddUpUntilVisible()
    {
        var camera = AddMainCamera(orthographic: true);
        var start = camera.exactPosition;
        for (var i = 0; i < 10; i++)
        {
            // The camera swings by 0.007 units, just less than the step of 0.0074, so the
            // transform must not move at all.
            camera.exactPosition = start + new Vector3(0, i % 2 * 0.007f, 0);
            Assert.Equal(start, camera.transform.position);
        }
        for (var i = 0; i < 100; i++)
        {
            // Single moves of 0.002 are too small to show, but their sum must not be lost: after
            // 100 of them the camera is 0.2 units, or 9 pixels, further. The transform only ever
            // lags by less than one step.
            camera.exactPosition += new Vector3(0, 0, 0.002f);
            Assert.InRange(camera.exactPosition.z - camera.transform.position.z, 0, 0.0075f);
        }
        Assert.Equal(start.z + 0.2f, camera.exactPosition.z, 0.001f);
        // A perspective camera has no fixed size of a pixel in the world, so its transform takes
        // the exact position unrounded.
        camera.orthographic = false;
        camera.exactPosition = start;
        Assert.Equal(start, camera.transform.position);
    }

    /// <summary>Antialiasing only smooths edges in marked tiles.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TilesUnderVisibleObjectsAreMarked(bool orthographic)
    {
        var camera = AddMainCamera(orthographic);
        var box = new Bounds(new Vector3(0, 9, -4), new Vector3(12, 3, 2));
        var view = new CameraView(camera);
        Assert.True(view.IsVisible(box, out var depth));
        var tiles = new MarkedTiles();
        tiles.Clear(Screen.width, Screen.height);
        tiles.Mark(view.GetScreenRect(box, depth));
        // This rectangle lies far right of the screen but spans its whole height, so it must be
        // clipped without marking tiles or leaving the array.
        tiles.Mark(new Rect(1e6f, -1e6f, 10, 2e6f));
        var rows = new List<Rect>();
        for (var next = 0; tiles.TryFindStrip(ref next, out var row);)
        {
            rows.Add(new Rect(row.X, row.Y, row.Width, MarkedTiles.TileSize));
        }
        for (var corner = 0; corner < 8; corner++)
        {
            // The three bits of the number choose the side on each axis; corner 5 is (0.5, -0.5,
            // 0.5).
            var side = new Vector3((corner & 1) - 0.5f, (corner >> 1 & 1) - 0.5f, (corner >> 2) - 0.5f);
            var pixel = camera.WorldToScreenPoint(box.center + Vector3.Scale(side, box.size));
            Assert.Contains(rows, row => row.Contains((Vector2)pixel));
        }
        // The box is above and to the right of the center, so no strip may reach into the left or
        // lower half.
        Assert.DoesNotContain(rows, static row => row.xMin < 800 || row.yMin < 450);
    }

    [Fact]
    public void OnlyObjectsInViewOnShownLayersAreVisible()
    {
        var camera = AddMainCamera(orthographic: true);
        var shape = GameObject.CreatePrimitive(PrimitiveType.Cube).GetComponent<ShapeRenderer>()!;
        Assert.True(shape.isVisible);

        // The camera looks along x, so this only moves the shape away, to a distance of 19000,
        // within the far plane.
        shape.transform.position = new Vector3(9000, 0, 0);
        Assert.True(shape.isVisible);
        // Half the view's width is 10 * 16 / 9, about 17.8 units, so a shape at z = 30 is beside
        // it.
        shape.transform.position = new Vector3(0, 0, 30);
        Assert.False(shape.isVisible);

        shape.transform.position = Vector3.zero;
        camera.cullingMask = ~(1 << 5);
        shape.gameObject.layer = 5;
        Assert.False(shape.isVisible);
    }

    [Fact]
    public void CamerasAreSortedByDepthAndMainFoundByTag()
    {
        var main = AddMainCamera(orthographic: true);
        var behind = new GameObject("Background").AddComponent<Camera>();
        // The background camera was created last, but its lower depth puts it first.
        behind.depth = -1;
        Assert.Equal([behind, main], Camera.allCameras);
        Assert.Equal(main, Camera.main);
        main.enabled = false;
        Assert.True(Camera.main == null);
    }
}
