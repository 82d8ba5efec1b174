/*
 * Checks layout groups, size fitting and LayoutUtility on small scenes written as indented text. A
 * UITestScreen builds the scene, a test reads sizes or changes something, and Step lets a pending
 * rebuild run before the next assertion. GetLeftEdges turns child positions into distances that
 * can be read off the scene, and LayoutCounter joins a finished layout to count its rebuilds.
 */
using EngineApi.UI;

namespace EngineApi.Tests.UI;

public class LayoutTests
{
    /// <summary>
    /// localPosition counts from the parent's pivot and rect.xMin from the child's own, so their
    /// sum less the parent's xMin is the distance between the left edges. Children come in sibling
    /// order, including those that ignore the layout.
    /// </summary>
    private static float[] GetLeftEdges(UITestScreen screen, string path) =>
        [.. screen.Rect(path).Cast<RectTransform>().Select(child => child.localPosition.x + child.rect.xMin - screen.Rect(path).rect.xMin)];

    [Fact]
    public void RowFillsPreferredThenFlexibleWidths()
    {
        using var screen = new UITestScreen("""
            object Row
              size: 400 100
              + HorizontalLayoutGroup
                padding: 10
                spacing: 5
                childForceExpandWidth: no
              object A
                + LayoutElement
                  minWidth: 20
                  preferredWidth: 100
              object B
                + LayoutElement
                  minWidth: 20
                  preferredWidth: 50
                  flexibleWidth: 1
              object Ignored
                + LayoutElement
                  ignoreLayout: yes
            """);
        // Padding and spacing leave 400 - 20 - 5 = 375. The preferred widths take 150, and B, the
        // only flexible child, gets the other 225. The range drops the third child, which takes no
        // part in the layout.
        Assert.Equal(new float[] { 10, 115 }, GetLeftEdges(screen, "Row")[..2]);
        Assert.Equal(100, screen.Rect("Row/A").rect.width);
        Assert.Equal(275, screen.Rect("Row/B").rect.width);
        Assert.Equal(80, screen.Rect("Row/A").rect.height);

        // Too narrow for the preferred widths: both get half of what they want beyond their minimum.
        screen.Rect("Row").sizeDelta = new Vector2(120, 100);
        screen.Step();
        // 120 - 20 - 5 = 95 is 55 more than both minimums, and the preferred widths are 110 more,
        // hence 55 / 110 = 0.5.
        Assert.Equal(20 + 80 * 0.5f, screen.Rect("Row/A").rect.width, 0.01f);
        Assert.Equal(20 + 30 * 0.5f, screen.Rect("Row/B").rect.width, 0.01f);
    }

    [Fact]
    public void FittedColumnIsOnlyRebuiltWhenChildrenChange()
    {
        using var screen = new UITestScreen("""
            object Column
              size: 200 10
              + VerticalLayoutGroup
                spacing: 10
              + ContentSizeFitter
                verticalFit: preferredSize
              object A
                + LayoutElement
                  preferredHeight: 30
              object B
                + HorizontalLayoutGroup
                object Inner
                  + LayoutElement
                    preferredHeight: 40
            """);
        var column = screen.Rect("Column");
        Assert.Equal(80, column.rect.height);

        screen.Get<LayoutElement>("Column/B/Inner").preferredHeight = 60;
        screen.Step();
        // The change has to travel from Inner through B's group up to the fitter: 30 + 10 + 60.
        Assert.Equal(100, column.rect.height);

        screen.Rect("Column/A").gameObject.SetActive(false);
        screen.Step();
        Assert.Equal(60, column.rect.height);

        Object.Instantiate(screen.Rect("Column/A").gameObject, column).SetActive(true);
        screen.Step();
        Assert.Equal(100, column.rect.height);

        var counter = column.gameObject.AddComponent<LayoutCounter>();
        screen.Step(3);
        // Enabling the counter asks for one rebuild. A second run within the three steps would
        // mean that layout repeats without a change.
        Assert.Equal(1, counter.runs);
    }

    /// <summary>
    /// Three cells and two gaps take 170 of 180, so D wraps, and centering shifts the cells by half
    /// of the remaining 10. Filled vertically, only two cells fit into 110, so C starts the second
    /// column.
    /// </summary>
    [Theory]
    [InlineData("", new float[] { 0, 60, 120, 0 })]
    [InlineData("startCorner: upperRight", new float[] { 120, 60, 0, 120 })]
    [InlineData("startAxis: vertical", new float[] { 0, 0, 60, 60 })]
    [InlineData("constraint: fixedColumnCount", new float[] { 0, 60, 0, 60 })]
    [InlineData("childAlignment: upperCenter", new float[] { 5, 65, 125, 5 })]
    public void GridArrangesCells(string setting, float[] leftEdges)
    {
        using var screen = new UITestScreen($"""
            object Grid
              size: 180 110
              + GridLayoutGroup
                cellSize: 50 50
                spacing: 10 10
                {setting}
              object A
              object B
              object C
              object D
            """);

        Assert.Equal(leftEdges, GetLeftEdges(screen, "Grid"));
    }

    [Fact]
    public void LayoutUtilityIgnoresNegativeSizes()
    {
        using var screen = new UITestScreen("""
            object Thing
              + Image
                shape: circle
              + LayoutElement
                minHeight: 7
            """);
        var target = screen.Rect("Thing");

        Assert.Equal(64, LayoutUtility.GetPreferredWidth(target));
        Assert.Equal(7, LayoutUtility.GetMinSize(target, axis: -1));
        // Negative values from components are skipped, so the given default comes back, although
        // it is negative itself, and no component is its source.
        Assert.Equal(-5, LayoutUtility.GetLayoutProperty(target, _ => -1, -5, out var source));
        Assert.Null(source);
    }

    private sealed class LayoutCounter : EventSystems.UIBehaviour, ILayoutSelfController
    {
        public int runs { get; private set; }

        public void SetLayoutHorizontal() => runs++;

        public void SetLayoutVertical()
        {
        }

        protected override void OnEnable() => LayoutRebuilder.MarkLayoutForRebuild((RectTransform)transform);
    }
}
