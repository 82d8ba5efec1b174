using EngineApi.UI;

namespace EngineApi.Tests.UI;

public class RectTransformTests
{
    [Theory]
    [InlineData("anchor: stretch", 0, 0, 400, 200)]
    [InlineData("anchor: stretch; margin: 10", 10, 10, 380, 180)]
    [InlineData("anchor: left|right|top; size: 1 30; margin: 5 6 0 0", 5, 170, 389, 30)]
    [InlineData("anchor: right|bottom; at: -10 20; size: 50 40", 340, 20, 50, 40)]
    [InlineData("anchor: center; size: 100 50", 150, 75, 100, 50)]
    [InlineData("size: 100 50; pivot: 0 1; anchoredPosition: 10 -5", 210, 45, 100, 50)]
    public void StandsWhereItsAnchorsSay(string settings, float x, float y, float width, float height)
    {
        using var screen = new Screenful($"""
            object Frame
              size: 400 200
              object Thing
                {settings.Replace("; ", "\n    ")}
            """);
        var (frame, thing) = (screen.Rect("Frame"), screen.Rect("Frame/Thing"));

        Vector2 corner = frame.InverseTransformPoint(thing.TransformPoint(thing.rect.min)) - (Vector3)frame.rect.min;

        Assert.Equal(new Vector2(x, y), corner);
        Assert.Equal(new Vector2(width, height), thing.rect.size);
    }

    [Fact]
    public void FollowsItsParentsSizeAndKeepsItsPlaceInTheWorldWhenAsked()
    {
        using var screen = new Screenful("""
            object A
              size: 400 200
              object Thing
                anchor: right
                size: 20 20
            object B
              at: 300 -100
              size: 10 10
            """);
        var thing = screen.Rect("A/Thing");
        screen.Rect("A").sizeDelta = new Vector2(600, 200);
        Assert.Equal(300, thing.localPosition.x);

        var place = thing.position;
        thing.SetParent(screen.Rect("B"));
        Assert.Equal(place, thing.position);

        thing.SetParent(screen.Rect("A"), false);
        Assert.Equal(thing.anchoredPosition.x + 300, thing.localPosition.x);
    }

    [Fact]
    public void EdgesAndAxesSetSizes()
    {
        using var screen = new Screenful("""
            object Frame
              size: 400 200
              object Thing
                anchor: stretch
            """);
        var thing = screen.Rect("Frame/Thing");

        thing.SetSizeWithCurrentAnchors(RectTransform.Axis.Horizontal, 100);
        Assert.Equal(-300, thing.sizeDelta.x);
        thing.SetInsetAndSizeFromParentEdge(RectTransform.Edge.Top, 15, 30);
        Assert.Equal(new Rect(-50, -15, 100, 30), thing.rect);
        Assert.Equal(100 - 15 - 15, thing.localPosition.y);

        thing.offsetMin = new Vector2(10, thing.offsetMin.y);
        thing.offsetMax = new Vector2(-20, thing.offsetMax.y);
        Assert.Equal(370, thing.rect.width);
    }

    [Fact]
    public void ReplacesAPlainTransformWithoutMovingAnything()
    {
        using var host = new HeadlessHost();
        var parent = new GameObject("Parent").transform;
        var thing = new GameObject("Thing");
        thing.transform.SetParent(parent);
        thing.transform.localPosition = new Vector3(3, 4, 5);
        new GameObject("Child").transform.SetParent(thing.transform, false);

        thing.AddComponent<Image>();

        Assert.IsType<RectTransform>(thing.transform);
        Assert.Equal(new Vector3(3, 4, 5), thing.transform.position);
        Assert.Equal(thing.transform, thing.transform.Find("Child")!.parent);
    }

    [Theory]
    [InlineData(1136, 640, 1136, 640, 1)]
    [InlineData(2272, 1280, 1136, 640, 2)]
    [InlineData(1920, 640, 1920, 640, 1)]
    [InlineData(568, 640, 1136, 1280, 0.5f)]
    public void AScaledCanvasHoldsAtLeastItsReferenceSize(int width, int height, float unitsWide, float unitsHigh, float scale)
    {
        using var screen = new Screenful("object Corner\n  anchor: left|bottom\n  at: 0 0");
        screen.root.AddComponent<CanvasScaler>();
        try
        {
            Screen.SetResolution(width, height, false);
            screen.Step();

            Assert.Equal(new Vector2(unitsWide, unitsHigh), ((RectTransform)screen.root.transform).rect.size);
            Assert.Equal(scale, screen.root.GetComponent<Canvas>()!.scaleFactor);
            // Places in the world are pixels.
            Assert.Equal(Vector3.zero, screen.Rect("Corner").position);
        }
        finally
        {
            Screen.SetResolution(1136, 640, false);
        }
    }
}
