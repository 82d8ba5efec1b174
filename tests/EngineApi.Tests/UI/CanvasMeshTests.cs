/*
 * Checks what canvases draw: when their meshes are rebuilt, how vertices meet the pixel grid, how
 * elements are batched, masked, faded, filled and sliced, and in which order canvases follow each
 * other. Each test builds a UITestScreen from template text, changes something, usually steps some
 * frames so that the change takes effect, and then reads vertices, runs or counters. The window is
 * normally 1136 pixels wide, so horizontal positions are measured from a center at 568.
 */
using EngineApi.UI;

namespace EngineApi.Tests.UI;

public class CanvasMeshTests
{
    /// <summary>
    /// Collects the vertices of the root canvas together with those of canvases nested in it. The
    /// list is new for each call, so an earlier result can be compared with a later one.
    /// </summary>
    private static DrawList Draw(UITestScreen screen)
    {
        var list = new DrawList();
        ((ISortedDrawable)screen.root.GetComponent<Canvas>()!).Draw(list);
        return list;
    }

    [Fact]
    public void CanvasIsRebuiltOnlyAfterChanges()
    {
        using var screen = new UITestScreen("""
            object Box
              + Image
              object Label
                + Text
                  text: Hello
            object Inner
              + Canvas
              object Clock
                + Text
                  text: 10
            """);
        var outer = screen.root.GetComponent<Canvas>()!.canvasMesh;
        var inner = screen.Get<Canvas>("Inner").canvasMesh;
        // The first three frames let earlier changes settle, so that only rebuilds caused by the
        // given change are counted. Three more frames follow the change, which shows that it costs
        // one rebuild and not one per frame.
        int Rebuilds(Action change, CanvasMesh mesh)
        {
            screen.Step(3);
            var before = mesh.rebuildCount;
            change();
            screen.Step(3);
            return mesh.rebuildCount - before;
        }

        Assert.Equal(0, Rebuilds(() => { }, outer));
        Assert.Equal(1, Rebuilds(() => screen.Rect("Box").anchoredPosition = Vector2.one, outer));
        Assert.Equal(1, Rebuilds(() => screen.Get<Image>("Box").color = Color.red, outer));
        Assert.Equal(1, Rebuilds(() => screen.Get<Text>("Inner/Clock").text = "9", inner));
        // Inner has a mesh of its own, so a clock that ticks there must leave the outer mesh
        // alone.
        Assert.Equal(0, Rebuilds(() => screen.Get<Text>("Inner/Clock").text = "8", outer));
        Assert.Equal(1, Rebuilds(() => screen.Rect("Box/Label").SetAsFirstSibling(), outer));
        Assert.Equal(1, Rebuilds(() => screen.Rect("Box").gameObject.SetActive(false), outer));
    }

    [Fact]
    public void StaticTextSnapsToPixelsAndMovingTextDoesnt()
    {
        using var screen = new UITestScreen("""
            object Label
              at: 3 7.3
              size: 300 60
              + Text
                text: Sharp
            """);
        screen.root.GetComponent<Canvas>()!.scaleFactor = 1.6875f;
        // Advances by one frame before reading, so each AssertSharp also moves the time on.
        Vector2[] Corners()
        {
            screen.Step();
            return [.. Draw(screen).vertices.ToArray().Select(corner => (Vector2)corner.position)];
        }
        void AssertSharp() => Assert.All(Corners(), corner =>
        {
            Assert.Equal(MathF.Round(corner.x), corner.x, 0.01f);
            Assert.Equal(MathF.Round(corner.y), corner.y, 0.01f);
        });

        AssertSharp();
        // Moved by whole pixels, like a list that is dragged slowly.
        for (var i = 0; i < 6; i++)
        {
            screen.Rect("Label").anchoredPosition += new Vector2(0, 1 / 1.6875f);
            AssertSharp();
        }
        var before = Array.Empty<Vector2>();
        for (var i = 0; i < 6; i++)
        {
            // At this scale, 0.2 units are 0.3375 pixels. Snapping text would move by 0 or 1 pixel
            // per step, so equal distances show that it glides.
            screen.Rect("Label").anchoredPosition += new Vector2(0.2f, 0);
            var now = Corners();
            // The first step may still be a jump.
            Assert.All(i > 1 ? before.Zip(now) : [], pair => Assert.Equal(0.2f * 1.6875f, pair.Second.x - pair.First.x, 0.01f));
            before = now;
        }
        screen.Step(4);
        AssertSharp();
        // The letters are rasterized for a scale as soon as it stays the same.
        screen.Rect("Label").localScale = Vector3.one * 1.3f;
        screen.Step(4);
        AssertSharp();
        // Swinging text doesn't snap, even while it is upright for a moment.
        foreach (var angle in new[] { -2, -1, 0 })
        {
            screen.Rect("Label").localRotation = Quaternion.AngleAxis(angle, Vector3.forward);
            before = Corners();
        }
        // These are the corners at the last angle, 0, where the text is upright but was still
        // turning one frame before.
        Assert.All(before, corner => Assert.NotEqual(MathF.Round(corner.y), corner.y, 0.1f));
    }

    [Theory]
    [InlineData(RenderMode.ScreenSpaceOverlay)]
    [InlineData(RenderMode.ScreenSpaceCamera)]
    public void PixelPerfectCanvasSnapsEdges(RenderMode mode)
    {
        using var screen = new UITestScreen("""
            object Inner
              + Canvas
              object Box
                + Image
            """);
        var (outer, inner) = (screen.root.GetComponent<Canvas>()!, screen.Get<Canvas>("Inner"));
        outer.renderMode = mode;
        inner.pixelPerfect = true;
        screen.Step();
        // Set after the first frame, so the change has to reach a canvas that has already been
        // updated without it.
        inner.overridePixelPerfect = true;
        for (var i = 0; i < 3; i++)
        {
            // The offsets are 0.3, 0.6 and 0.9, so edges that aren't snapped would have a fraction
            // in each round.
            screen.Rect("Inner").anchoredPosition += new Vector2(0.3f, 0.3f);
            screen.Step();
            Assert.All(Draw(screen).vertices.ToArray(), static corner => Assert.Equal((0, 0), (corner.position.x % 1, corner.position.y % 1)));
        }
    }

    [Fact]
    public void GrowingTextKeepsShapeOnPixelPerfectCanvas()
    {
        using var screen = new UITestScreen("""
            object Label
              + Text
                text: i
            """);
        screen.root.GetComponent<Canvas>()!.pixelPerfect = true;
        screen.Step(4);
        float Width() => Draw(screen).vertices.ToArray().Max(static corner => corner.position.x) - Draw(screen).vertices.ToArray().Min(static corner => corner.position.x);
        var width = Width();
        foreach (var size in new[] { 1.03f, 1.06f, 1.09f })
        {
            screen.Rect("Label").localScale = Vector3.one * size;
            screen.Step();
            // If each edge were snapped, the width would change in whole pixels, far outside this
            // tolerance.
            Assert.Equal(width * size, Width(), 0.01f);
        }
    }

    /// <summary>Letters that are rasterized for a small start size would be blurred until the text has its full size.</summary>
    [Theory]
    [InlineData(0, 0.6f)]
    [InlineData(1, 0.001f)]
    public void HiddenTextIsNotRasterizedForItsStartSize(float alpha, float size)
    {
        using var screen = new UITestScreen("""
            object Label
              + CanvasGroup
              + Text
                text: Pop
            """);
        // These texture coordinates belong to letters rasterized for the full scale. If the text
        // got other letters while it was hidden or tiny, the coordinates would differ when it
        // appears again.
        var uvBefore = Draw(screen).vertices[0].uv;
        screen.Get<CanvasGroup>("Label").alpha = alpha;
        screen.Rect("Label").localScale = Vector3.one * size;
        screen.Step(10);
        screen.Get<CanvasGroup>("Label").alpha = 1;
        screen.Rect("Label").localScale = Vector3.one * 0.7f;
        screen.Step();

        Assert.Equal(uvBefore, Draw(screen).vertices[0].uv);
    }

    /// <summary>If the width is odd, the center of the window is in the middle of a pixel.</summary>
    [Fact]
    public void NestedCanvasTextSnapsInOddWindowWidth()
    {
        using var screen = new UITestScreen("""
            object Inner
              + Canvas
              object Clock
                + Text
                  text: 10
            """);
        var camera = new GameObject("Eye", typeof(Camera)).GetComponent<Camera>()!;
        camera.orthographic = true;
        var canvas = screen.root.GetComponent<Canvas>()!;
        (canvas.worldCamera, canvas.renderMode) = (camera, RenderMode.ScreenSpaceCamera);
        screen.Step(4);
        try
        {
            Screen.SetResolution(1137, 640, false);
            screen.Step(4);
            // With a camera, the vertices are in world space, so the position is turned back into
            // pixels before it is compared with the grid.
            var x = camera.WorldToScreenPoint(Draw(screen).vertices[0].position).x;

            Assert.Equal(MathF.Round(x), x, 0.01f);
        }
        finally
        {
            // The resolution is static, and other tests here count on a center at 568.
            Screen.SetResolution(1136, 640, false);
        }
    }

    [Fact]
    public void NonOverlappingElementsShareBatch()
    {
        // Rows are 30 high and 40 apart, so the ten images can share one run and the ten labels
        // another. Drawing strictly in tree order would alternate between them and need 20 runs.
        const string Row = "object Row{0}\n  at: 0 {1}\n  size: 200 30\n  + Image\n  object Label\n    anchor: stretch\n    + Text\n      text: Row\n";
        using var screen = new UITestScreen(string.Concat(Enumerable.Range(0, 10).Select(i => string.Format(Row, i, i * 40))));

        Assert.Equal(2, Draw(screen).runs.Length);
    }

    [Fact]
    public void UnknownRenderModeIsTolerated()
    {
        using var screen = new UITestScreen("object Box\n  + Image");
        // An enum can hold a number that has no name, and the canvas has to keep it unchanged.
        screen.Get<Canvas>("").renderMode = (RenderMode)7;
        screen.Step();
        Assert.Equal(7, (int)screen.Get<Canvas>("").renderMode);
    }

    [Fact]
    public void MasksClipAndCullImagesAndGroupsFadeThem()
    {
        using var screen = new UITestScreen("""
            object Window
              size: 100 100
              + RectMask
              + CanvasGroup
                alpha: 0.5
              object Half
                at: 50 0
                size: 60 60
                + Image
              object Gone
                at: 200 0
                + Image
            """);
        var hidden = new List<bool>();
        var gone = screen.Get<Image>("Window/Gone");
        // Gone has already been culled at this point, so the list starts with the next change.
        gone.onCullStateChanged!.AddListener(hidden.Add);
        Assert.True(gone.canvasRenderer.cull);

        var list = Draw(screen);
        // The window spans 518 to 618 and Half 588 to 648, so the mask cuts Half at 618 and leaves
        // 30 pixels of it.
        var right = 568 + 50;
        Assert.Equal(right, list.vertices.ToArray().Max(vertex => vertex.position.x));
        Assert.Equal(right - 30, list.vertices.ToArray().Min(vertex => vertex.position.x));
        // The group's alpha gives 0.5 * 255 = 127.5, and the fraction is dropped.
        Assert.Equal(127, list.vertices[0].color.a);

        gone.rectTransform.anchoredPosition = Vector2.zero;
        screen.Step();
        Assert.Equal([false], hidden);
        gone.maskable = false;
        gone.rectTransform.anchoredPosition = new Vector2(200, 0);
        screen.Step();
        Assert.Equal([false], hidden);
        // Gone is now centered at x = 768 and Half at 618, so just the second point hits Gone.
        Assert.False(gone.Raycast(screen.GetCenter("Window/Half"), null));
        Assert.True(gone.Raycast(screen.GetCenter("Window/Gone"), null));

        // Culling by a direct call works although the image ignores masks, and the next frames
        // don't undo it.
        gone.Cull(new Rect(9000, 0, 1, 1), true);
        screen.Step(2);
        Assert.Equal([false, true], hidden);
    }

    [Fact]
    public void FadesCanIgnoreTimeScale()
    {
        using var screen = new UITestScreen("object Box\n  + Image");
        var box = screen.Get<Image>("Box");
        Time.timeScale = 0;
        box.CrossFadeAlpha(0, 0.1f, true);
        screen.Step(3);
        // Game time stands still, yet this fade is about halfway after three frames, because it
        // was told to ignore the time scale.
        Assert.InRange(box.canvasRenderer.GetAlpha(), 0.3f, 0.7f);
        box.CrossFadeColor(Color.red, 0.1f, false, false);
        screen.Step(10);
        // This fade replaces the first one and also takes over its alpha, but waits for game time.
        Assert.NotEqual(Color.red.g, box.canvasRenderer.GetColor().g);
        Time.timeScale = 1;
        screen.Step(10);
        // Red comes from the second fade and alpha 0 from the first, since the second was told to
        // leave alpha alone.
        Assert.Equal(new Color(1, 0, 0, 0), box.canvasRenderer.GetColor());
    }

    /// <summary>
    /// The amounts are chosen so that the covered area equals the amount. For radial fills this
    /// isn't so everywhere: an angle of 22.5 out of 90 degrees covers about 0.21 of a square, not
    /// 0.25.
    /// </summary>
    [Theory]
    [InlineData(Image.FillMethod.Horizontal, 1, 0.25f, 0.25f)]
    [InlineData(Image.FillMethod.Vertical, 0, 0.5f, 0.5f)]
    [InlineData(Image.FillMethod.Radial90, 2, 0.5f, 0.5f)]
    [InlineData(Image.FillMethod.Radial180, 1, 0.25f, 0.25f)]
    [InlineData(Image.FillMethod.Radial360, 0, 0.75f, 0.75f)]
    public void FilledImageCoversItsFraction(Image.FillMethod method, int origin, float amount, float part)
    {
        using var screen = new UITestScreen("object Bar\n  + Image\n    type: filled");
        var image = screen.Get<Image>("Bar");
        (image.fillMethod, image.fillOrigin, image.fillAmount) = (method, origin, amount);
        screen.Step();

        var list = Draw(screen);
        var area = 0f;
        for (var i = 0; i < list.triangles.Length; i += 3)
        {
            var (a, b, c) =
                (list.vertices[list.triangles[i]].position, list.vertices[list.triangles[i + 1]].position, list.vertices[list.triangles[i + 2]].position);
            // Half the length of the cross product is the area of a triangle. Overlapping
            // triangles would be counted twice and show up as too large a sum.
            area += Vector3.Cross(b - a, c - a).magnitude / 2;
        }
        Assert.Equal(part, area / (100 * 100), 0.001f);
    }

    [Fact]
    public void SlicedImageKeepsCornersAndShadowIsBehind()
    {
        using var screen = new UITestScreen("""
            object Panel
              size: 300 200
              + Image
                shape: round24
              + Shadow
                effectDistance: 5 -5
                effectColor: #000000
            """);
        var vertices = Draw(screen).vertices.ToArray();
        // The shadow is black, so a red component of 255 picks the vertices of the image itself.
        IEnumerable<float> GetXPositions() =>
            Draw(screen).vertices.ToArray().Where(vertex => vertex.color.r == 255).Select(vertex => vertex.position.x - 568).Distinct().Order();

        // Image and shadow each consist of nine patches with four corners, which makes 72
        // vertices.
        Assert.Equal(2 * 9 * 4, vertices.Length);
        Assert.Equal([-150, -125, 125, 150], GetXPositions());
        Assert.Equal(0, vertices[Draw(screen).triangles[0]].color.r);

        screen.root.GetComponent<Canvas>()!.referencePixelsPerUnit = 200;
        screen.Step();
        // The corners have grown from 25 to 50 units, while the outer edges stay where they were.
        Assert.Equal([-150, -100, 100, 150], GetXPositions());
    }

    [Fact]
    public void CanvasesOfSameOrderKeepCreationOrder()
    {
        using var screen = new UITestScreen("");
        var first = screen.root.GetComponent<Canvas>()!;
        var second = new GameObject("Second", typeof(Canvas)).GetComponent<Canvas>()!;
        Assert.Equal((0, 1), (first.renderOrder, second.renderOrder));
        second.sortingOrder = -1;
        // The lower sortingOrder comes first, and renderOrder is up to date without a frame in
        // between.
        Assert.Equal((1, 0), (first.renderOrder, second.renderOrder));
    }
}
