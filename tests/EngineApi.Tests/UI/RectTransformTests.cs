/*
 * Checks how anchors, margins, pivots and sizes become positions, and how a canvas scales with the
 * screen. Most scenes nest a Thing in a frame of 400 x 200, so expected values follow from these
 * two numbers. Changes to a RectTransform are read back without a step, whereas the canvas scaler
 * needs one after a new resolution.
 */
using EngineApi.UI;

namespace EngineApi.Tests.UI;

public class RectTransformTests
{
    /// <summary>
    /// The expected corner is the lower left one, measured from that of the frame. Margins of 5 and
    /// 6 leave 400 - 11 = 389 whatever the given width, and a height of 30 at the top starts at
    /// 170. With the pivot at the upper left, 200 + 10 = 210 and 100 - 5 - 50 = 45.
    /// </summary>
    [Theory]
    [InlineData("anchor: stretch", 0, 0, 400, 200)]
    [InlineData("anchor: stretch; margin: 10", 10, 10, 380, 180)]
    [InlineData("anchor: left|right|top; size: 1 30; margin: 5 6 0 0", 5, 170, 389, 30)]
    [InlineData("anchor: right|bottom; at: -10 20; size: 50 40", 340, 20, 50, 40)]
    [InlineData("anchor: center; size: 100 50", 150, 75, 100, 50)]
    [InlineData("size: 100 50; pivot: 0 1; anchoredPosition: 10 -5", 210, 45, 100, 50)]
    public void AnchorsSetPositionAndSize(string settings, float x, float y, float width, float height)
    {
        // Each setting has to be on a line of its own, indented as a property of Thing.
        using var screen = new UITestScreen($"""
            object Frame
              size: 400 200
              object Thing
                {settings.Replace("; ", "\n    ")}
            """);
        var (frame, target) = (screen.Rect("Frame"), screen.Rect("Frame/Thing"));

        // The way through world space checks the transform matrices as well, not just the stored
        // offsets.
        Vector2 corner = frame.InverseTransformPoint(target.TransformPoint(target.rect.min)) - (Vector3)frame.rect.min;

        Assert.Equal(new Vector2(x, y), corner);
        Assert.Equal(new Vector2(width, height), target.rect.size);
    }

    [Fact]
    public void FollowsParentSizeAndCanKeepWorldPosition()
    {
        using var screen = new UITestScreen("""
            object A
              size: 400 200
              object Thing
                anchor: right
                size: 20 20
            object B
              at: 300 -100
              size: 10 10
            """);
        var target = screen.Rect("A/Thing");
        screen.Rect("A").sizeDelta = new Vector2(600, 200);
        // The right anchor is half of the new width away from the parent's center: 600 / 2.
        Assert.Equal(300, target.localPosition.x);

        var position = target.position;
        target.SetParent(screen.Rect("B"));
        Assert.Equal(position, target.position);

        target.SetParent(screen.Rect("A"), false);
        // Without keeping the world position, the anchored position stays and the place follows
        // from the new parent's anchor at 300.
        Assert.Equal(target.anchoredPosition.x + 300, target.localPosition.x);
    }

    [Fact]
    public void InsetsAndAxisSizesAreApplied()
    {
        using var screen = new UITestScreen("""
            object Frame
              size: 400 200
              object Thing
                anchor: stretch
            """);
        var target = screen.Rect("Frame/Thing");

        target.SetSizeWithCurrentAnchors(RectTransform.Axis.Horizontal, 100);
        // For stretched anchors, sizeDelta is the difference to the parent: 100 - 400.
        Assert.Equal(-300, target.sizeDelta.x);
        target.SetInsetAndSizeFromParentEdge(RectTransform.Edge.Top, 15, 30);
        Assert.Equal(new Rect(-50, -15, 100, 30), target.rect);
        // From the top edge at 100, the inset of 15 and half of the height of 30 lead down to the
        // pivot.
        Assert.Equal(100 - 15 - 15, target.localPosition.y);

        // Only the vertical anchors have been changed by the inset, so the width still stretches:
        // 400 - 10 - 20 = 370.
        target.offsetMin = new Vector2(10, target.offsetMin.y);
        target.offsetMax = new Vector2(-20, target.offsetMax.y);
        Assert.Equal(370, target.rect.width);
    }

    [Fact]
    public void ReplacingTransformKeepsPositionAndChildren()
    {
        using var host = new HeadlessHost();
        var parent = new GameObject("Parent").transform;
        var target = new GameObject("Thing");
        target.transform.SetParent(parent);
        target.transform.localPosition = new Vector3(3, 4, 5);
        new GameObject("Child").transform.SetParent(target.transform, false);

        target.AddComponent<Image>();

        // The transform is read from the object again, because adding the image has put a new one
        // in place of the old.
        Assert.IsType<RectTransform>(target.transform);
        Assert.Equal(new Vector3(3, 4, 5), target.transform.position);
        Assert.Equal(target.transform, target.transform.Find("Child")!.parent);
    }

    [Theory]
    [InlineData(1136, 640, 1136, 640, 1)]
    [InlineData(2272, 1280, 1136, 640, 2)]
    [InlineData(1920, 640, 1920, 640, 1)]
    [InlineData(568, 640, 1136, 1280, 0.5f)]
    public void ScaledCanvasFitsReferenceSize(int width, int height, float unitsWide, float unitsHigh, float scale)
    {
        using var screen = new UITestScreen("object Corner\n  anchor: left|bottom\n  at: 0 0");
        screen.root.AddComponent<CanvasScaler>();
        try
        {
            Screen.SetResolution(width, height, false);
            screen.Step();

            // The smaller of the ratios to 1136 x 640 sets the scale, and the other direction gets
            // more units. For 568 x 640 that is 0.5, so the height becomes 640 / 0.5 = 1280.
            Assert.Equal(new Vector2(unitsWide, unitsHigh), ((RectTransform)screen.root.transform).rect.size);
            Assert.Equal(scale, screen.root.GetComponent<Canvas>()!.scaleFactor);
            // World positions are pixels.
            Assert.Equal(Vector3.zero, screen.Rect("Corner").position);
        }
        finally
        {
            Screen.SetResolution(1136, 640, false);
        }
    }
}
