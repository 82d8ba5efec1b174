/*
 * Checks a vertical list with a scroll bar: dragging, wheel, keyboard, and when the bar is shown.
 * All tests start from the same scene, a list of 200 x 100 with content 300 high, and read the
 * scroll position through offset. Input and property changes take effect in a step, and tests of
 * gliding or springing back run many steps until the movement has had time to settle.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace EngineApi.Tests.UI;

/// <summary>
/// The test framework creates a new instance for each test case, so no case sees the scroll
/// position of another.
/// </summary>
public sealed class ScrollTests : IDisposable
{
    private readonly UITestScreen _screen = new("""
        object List
          size: 200 100
          + ScrollRect
            horizontal: no
            viewport: @Viewport
            content: @Viewport/Content
            verticalScrollbar: @Bar
            verticalScrollbarVisibility: autoHideAndExpandViewport
          object Viewport
            anchor: stretch
            + Image
            object Content
              anchor: left|right|top
              size: 0 300
          object Bar
            anchor: right|top|bottom
            size: 20 0
            + Image
            + Scrollbar
              direction: bottomToTop
              handleRect: @Bar/Handle
            object Handle
              anchor: stretch
              + Image
        """);

    private ScrollRect list => _screen.Get<ScrollRect>("List");

    /// <summary>
    /// Grows as the content moves up. It is 0 at the top and 300 - 100 = 200 at the bottom, while
    /// verticalNormalizedPosition runs the other way, from 1 to 0.
    /// </summary>
    private float offset => list.content!.anchoredPosition.y;

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void ScrollbarAppearsWhenNeededAndFollows()
    {
        // The bar takes 20 of the 200, and its handle shows the visible third of the content.
        Assert.Equal(180, _screen.Rect("List/Viewport").rect.width);
        Assert.Equal(100f / 3, _screen.Rect("List/Bar/Handle").rect.height, 0.01f);
        Assert.Equal(1, list.verticalNormalizedPosition);

        list.verticalScrollbar!.value = 0;
        _screen.Step();
        Assert.Equal(200, offset);

        // A scroll bar that is added later shows the position, too.
        var bar = list.verticalScrollbar;
        // The bar is taken off before the list moves, so it can only learn the new position when
        // it is attached again.
        list.verticalScrollbar = null;
        list.verticalNormalizedPosition = 0.5f;
        _screen.Step();
        list.verticalScrollbar = bar;
        _screen.Step();
        Assert.Equal(0.5f, bar.value, 0.01f);
        // Ends with true, so that the bar is visible before the shorter content has to hide it.
        foreach (var scrolls in new[] { false, true })
        {
            list.vertical = scrolls;
            _screen.Step();
            Assert.Equal(scrolls, bar.gameObject.activeSelf);
        }

        list.content!.sizeDelta = new Vector2(0, 80);
        // The content is now shorter than the viewport, and the list needs time to spring back
        // from its old position to the top.
        _screen.Step(60);
        Assert.False(_screen.Rect("List/Bar").gameObject.activeSelf);
        Assert.Equal(200, _screen.Rect("List/Viewport").rect.width);
        Assert.Equal(0, offset, 0.5f);
    }

    [Fact]
    public void ContentLargerThanViewportNeedsScrollbar()
    {
        list.verticalScrollbarVisibility = ScrollRect.ScrollbarVisibility.AutoHide;
        // The stretched viewport is now 60 high. Content of 80 would fit into the list, but not
        // into the viewport, and that is what has to decide.
        list.viewport!.sizeDelta = new Vector2(0, -40);
        list.content!.sizeDelta = new Vector2(0, 80);
        _screen.Step(2);
        Assert.True(_screen.Rect("List/Bar").gameObject.activeSelf);
    }

    [Fact]
    public void DraggingStretchesGlidesAndSpringsBack()
    {
        var positions = new List<float>();
        list.onValueChanged!.AddListener(position => positions.Add(position.y));
        var middle = _screen.GetCenter("List/Viewport");

        _screen.Drag(middle, middle + Vector2.up * 60);
        Assert.InRange(offset, 50, 120);
        Assert.True(list.velocity.y > 0);
        _screen.Step(30);
        Assert.InRange(offset, 80, 200);
        // Ends the glide, which would otherwise carry on into the next drag.
        list.StopMovement();

        // Dragged down beyond the top: the list gives way, raises an event, and springs back.
        list.verticalNormalizedPosition = 1;
        // Removes the positions of the first drag, so that the maximum belongs to the second one.
        positions.Clear();
        _screen.Drag(middle, middle + Vector2.down * 80);
        // The scroll range is 200, so 1.05 is a stretch of 10 and 1.4 one of 80, the full way of
        // the pointer.
        Assert.InRange(positions.Max(), 1.05f, 1.4f);
        _screen.Step(90);
        Assert.Equal(0, offset, 0.5f);
        Assert.Equal(Vector2.zero, list.velocity);
    }

    [Fact]
    public void KeyboardSelectionScrollsList()
    {
        // Six rows of 50 fill the 300 of the content exactly; Row i covers i * 50 to i * 50 + 50.
        for (var i = 0; i < 6; i++)
        {
            var row = (RectTransform)new GameObject($"Row {i}", typeof(Image), typeof(Button)).transform;
            row.SetParent(list.content, false);
            row.SetInsetAndSizeFromParentEdge(RectTransform.Edge.Top, i * 50, 50);
        }
        _screen.Step();

        // With nothing selected yet, the first press selects Row 0, and the four in the loop lead
        // on to Row 4. That row ends at 250, so 250 + 12 - 100 = 162 shows it with a margin of 12.
        _screen.PressAndRelease(KeyCode.DownArrow);
        for (var i = 0; i < 4; i++)
        {
            _screen.PressAndRelease(KeyCode.DownArrow);
        }

        // The fifth row is at the bottom, with room for the frame around it.
        Assert.Equal(162, offset, 0.1f);

        // From other controls, arrow keys only lead to visible rows.
        var above = new GameObject("Above", typeof(Image), typeof(Button)).transform;
        above.SetParent(_screen.root.transform, false);
        above.localPosition = new Vector3(0, 120);
        _screen.Step();
        // At an offset of 162, Row 3 (150 to 200) is the first row that is still partly visible.
        Assert.Equal("Row 3", above.GetComponent<Button>()!.FindSelectableOnDown()!.name);
        Assert.Null(above.GetComponent<Button>()!.FindSelectableOnUp());

        // After scrolling away from a row, arrow keys continue with the visible ones.
        list.verticalNormalizedPosition = 1;
        _screen.Step();
        _screen.PressAndRelease(KeyCode.DownArrow);
        // Row 4 is still selected but out of sight. Row 1 ends at 100, and its margin needs
        // another 12.
        Assert.Equal(("Row 1", 12), (EventSystem.current!.currentSelectedGameObject!.name, offset));
    }

    [Theory]
    [InlineData(ScrollRect.MovementType.Clamped, 200)]
    [InlineData(ScrollRect.MovementType.Elastic, 200)]
    [InlineData(ScrollRect.MovementType.Unrestricted, 400)]
    public void WheelStopsAtEndUnlessUnrestricted(ScrollRect.MovementType movement, float expectedOffset)
    {
        list.movementType = movement;
        _screen.input.MoveMouse(_screen.GetCenter("List/Viewport"));
        for (var i = 0; i < 10; i++)
        {
            _screen.input.Scroll(Vector2.down);
            _screen.Step();
        }

        // Ten turns of 40 would reach 400. With limits, the fifth one already arrives at the end,
        // and even the elastic list must not go beyond it.
        Assert.Equal(expectedOffset, offset);
    }

    /// <summary>Two fingers on a touchpad, or a tilted wheel: the window system reports negative values for the right.</summary>
    [Fact]
    public void HorizontalWheelScrollsSideways()
    {
        (list.horizontal, list.vertical, list.content!.sizeDelta) = (true, false, new Vector2(300, 0));
        // The wheel only reaches the list while the pointer is over it.
        _screen.input.MoveMouse(_screen.GetCenter("List/Viewport"));
        _screen.input.Scroll(new Vector2(-1, 0));
        _screen.Step();

        // Content that moves to the left shows what is on its right. It is 300 wider than the
        // viewport, so the end is not what stops it.
        Assert.InRange(list.content.anchoredPosition.x, -150, -1);
    }
}
