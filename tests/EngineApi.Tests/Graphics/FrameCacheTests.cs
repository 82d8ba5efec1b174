/*
 * Tests how much of the last frame FrameCache lets the renderer reuse. Two cameras are used, one
 * for the world with a cube and one for a panel in front of it. CompareNextFrame prepares both
 * draw lists and compares them with those of earlier frames; the result is the index of the first
 * camera that has to be drawn again, so 2 means that nothing has to and 0 that everything has to.
 */
namespace EngineApi.Tests.Graphics;

public sealed class FrameCacheTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly FrameCache _cache = new();
    private readonly CameraDrawList[] _drawLists = [new(), new()];
    private readonly Camera[] _cameras;
    /// <summary>
    /// Field initializers run in order, so the host above exists before these objects are created.
    /// </summary>
    private readonly ShapeRenderer _shape = GameObject.CreatePrimitive(PrimitiveType.Cube).GetComponent<ShapeRenderer>()!;
    private readonly SpriteRenderer _panel = new GameObject("Panel") { layer = 5 }.AddComponent<SpriteRenderer>();

    public FrameCacheTests()
    {
        // The masks select layer 0 for the world and layer 5 for the panel. The second camera
        // clears only depth, which keeps the world's picture beneath its own.
        _cameras = [.. new[] { 1, 1 << 5 }.Select(static layers =>
        {
            var camera = new GameObject("Camera").AddComponent<Camera>();
            (camera.orthographic, camera.cullingMask) = (true, layers);
            camera.clearFlags = layers == 1 ? CameraClearFlags.SolidColor : CameraClearFlags.Depth;
            camera.transform.position = new Vector3(0, 0, -50);
            return camera;
        })];
        _panel.sprite = Sprite.Create(Texture2D.whiteTexture, new Rect(0, 0, 1, 1), new Vector2(0.5f, 0.5f));
        _panel.transform.localScale = Vector3.one * 10000;
    }

    public void Dispose() => _host.Dispose();

    /// <summary>How many of the two cameras needn't be drawn when nothing has changed for two frames, and how many after a change.</summary>
    private (int Still, int Changed) CountCachedCameras(Action change)
    {
        // The first two frames only give the cache something to compare with; the third is the one
        // that counts as unchanged.
        _ = (CompareNextFrame(), CompareNextFrame());
        var unchanged = CompareNextFrame();
        change();
        return (unchanged, CompareNextFrame());
    }

    private int CompareNextFrame()
    {
        for (var i = 0; i < 2; i++)
        {
            _drawLists[i].Prepare(_cameras[i], _host.engine.Get<RenderModule>());
        }
        _cache.Compare(_drawLists);
        return _cache.ReuseEnd.CameraIndex;
    }

    public static TheoryData<string, Action<ShapeRenderer>> Changes { get; } = new()
    {
        { "place", static shape => shape.transform.position += new Vector3(0.01f, 0, 0) },
        { "color", static shape => shape.color = Color.red },
        { "material's value", static shape => shape.material.SetFloat("speed", 2) },
        { "pixels", static shape => ((Texture2D)shape.material.mainTexture!).Apply() },
        { "removal", static shape => Object.DestroyImmediate(shape.gameObject) },
    };

    [Theory]
    [MemberData(nameof(Changes))]
    public void EveryVisibleChangeIsDrawn(string name, Action<ShapeRenderer> change)
    {
        // A visible panel could cover the world and so hide the change from the cache, therefore
        // it is made transparent.
        _panel.color = Color.clear;
        _shape.material.mainTexture = new Texture2D(1, 1);
        Assert.Equal((2, 0), CountCachedCameras(() => change(_shape)));
        Assert.NotEmpty(name);
    }

    [Fact]
    public void TimeDependentShaderIsRedrawn()
    {
        _panel.color = Color.clear;
        _shape.material.shader = new Shader("vec4 paint(vec2 uv, vec4 color) { return color * sin(time); }");
        // Nothing but the time moves on here, and that alone must cause a redraw.
        Assert.Equal((2, 0), CountCachedCameras(() => _host.RunFrames()));
    }

    /// <summary>Cameras move in physics steps, and are drawn between their last two poses.</summary>
    [Fact]
    public void CameraAtRestStaysCachedBetweenPhysicsSteps()
    {
        _panel.color = Color.clear;
        // Floats near 10000 are about 0.001 apart, so blending between two equal poses could show
        // rounding errors as movement.
        _cameras[0].transform.SetPositionAndRotation(new Vector3(-10000, 0, 0), Quaternion.LookRotation(Vector3.right, Vector3.up));
        (_cameras[0].farClipPlane, _cameras[0].transform.isSmoothed) = (20000, true);
        _ = (CompareNextFrame(), CompareNextFrame());
        for (var i = 0; i < 10; i++)
        {
            _host.engine.interpolation.Blend(i / 10f);
            Assert.Equal(2, CompareNextFrame());
            // Undoes the blended pose before the next one is applied, so that blends don't build
            // on each other.
            _host.engine.interpolation.Restore();
        }
    }

    [Fact]
    public void ComparingFramesAllocatesNothing()
    {
        _shape.material.SetFloat("speed", 1);
        _shape.material.SetTexture("other", new Texture2D(1, 1));
        // Lets the lists and the cache grow to their size before the measurement.
        CompareNextFrame();
        Assert.Equal(0, Allocations.Measure(() =>
        {
            for (var i = 0; i < 100; i++)
            {
                CompareNextFrame();
            }
        }));
    }

    [Fact]
    public void PanelIsCachedUpToItsFirstMovingObject()
    {
        var movingSprite = new GameObject("Figure") { layer = 5 }.AddComponent<SpriteRenderer>();
        (movingSprite.sprite, movingSprite.sortingOrder) = (Sprite.Create(new Texture2D(1, 1), new Rect(0, 0, 1, 1), Vector2.zero), 1);
        _panel.color = new Color(0, 0, 0, 0.5f);
        for (var i = 0; i < 40; i++)
        {
            // The sprite moves in each frame and is sorted above the panel, so everything up to
            // the panel stays the same.
            movingSprite.transform.position += new Vector3(0.001f, 0, 0);
            CompareNextFrame();
        }
        // Camera 0 is reused entirely, and of camera 1 the first run of triangles, which is the
        // panel.
        Assert.Equal((1, 1), (_cache.ReuseEnd.CameraIndex, _cache.ReuseEnd.TriangleRunIndex));
        _panel.color = Color.red;
        // The reused picture contains the panel, so when the panel changes, the world has to be
        // drawn again as well.
        Assert.Equal(0, CompareNextFrame());
    }

    /// <summary>A panel covers the world if it is nearly opaque and large enough. How large depends on the quality level.</summary>
    [Theory]
    [InlineData(0.95f, 10000, 1, 1)]
    [InlineData(0.6f, 10000, 1, 0)]
    [InlineData(0.95f, 850, 0, 1)]
    [InlineData(0.95f, 850, 1, 0)]
    public void OnlyCoveringPanelKeepsWorldCached(float opacity, float size, int quality, int cachedCameras)
    {
        // The quality level is static, so it is reset at the end for the sake of other tests.
        QualitySettings.SetQualityLevel(quality);
        _panel.transform.localScale = new Vector3(10000, size, 1);
        _panel.color = new Color(0, 0, 0, opacity);
        // World and panel change together first. After that only the shape moves, and the world's
        // camera stays cached just if the panel covers it: a height of 850 is enough at level 0
        // but not at level 1.
        CountCachedCameras(() => (_shape.transform.position, _panel.color) = (Vector3.up, new Color(0.1f, 0, 0, opacity)));
        _shape.transform.position = Vector3.down;
        Assert.Equal(cachedCameras, CompareNextFrame());
        QualitySettings.ResetQualityLevel();
    }
}
