/*
 * Checks how a paged scroll view settles after a drag and how it follows the selection.
 * CreatePages builds a real canvas with five pages. The tests move the scroll position themselves
 * between the drag events and then run frames until the view has come to rest.
 */
using Client.Community;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Tests.Community;

public sealed class PageTests : GameTest
{
    /// <summary>Five pages with a width of 500, so there is no page 9. Positions are fractions of the scroll range.</summary>
    [Theory]
    [InlineData(0, 0.01f, 0)]
    [InlineData(0, 0.1f, 1)]
    [InlineData(1, 0.7f, 2)]
    [InlineData(2, -0.3f, 1)]
    [InlineData(4, 0.2f, 4)]
    public void DragMovesAtMostOnePage(int from, float moved, int to)
    {
        var (pages, scroll) = CreatePages();
        var turned = new List<int>();
        pages.pageTo(from);
        Game.RunFrames(2);
        pages.OnPageChanged = turned.Add;
        // Comes after the callback is attached: if the page that doesn't exist were accepted, it
        // would appear in the list of turned pages.
        pages.pageTo(9);

        pages.OnBeginDrag(null);
        // Page n rests at n / 4. From page 1, a move of 0.7 leads to 0.95, which is closest to
        // page 4, yet only page 2 may follow. From page 4, the position 1.2 lies beyond the end.
        scroll.horizontalNormalizedPosition = from / 4f + moved;
        Game.RunFrames();
        pages.OnEndDrag(null);
        Game.RunFrames(30);

        Assert.Equal(to / 4f, scroll.horizontalNormalizedPosition, 0.001f);
        // A turn is reported exactly once, and a drag that falls back to its page isn't reported.
        Assert.Equal(from == to ? [] : [to], turned);
    }

    [Fact]
    public void SelectionScrollsToItsPage()
    {
        var (pages, scroll) = CreatePages();
        pages.pageTo(0);
        Game.RunFrames(2);
        EventSystem.current!.SetSelectedGameObject(scroll.content!.GetChild(3).gameObject);
        Game.RunFrames(2);
        Assert.Equal((3, 0.75f), (pages.currentPageIndex, scroll.horizontalNormalizedPosition));
    }

    private static (PageView, ScrollRect) CreatePages()
    {
        var canvas = new GameObject("Canvas", typeof(Canvas), typeof(EventSystem));
        // The content is 5 × 500 = 2500 wide and the view 500, so the scroll range is 2000 and one
        // page is 0.25 of it. Unrestricted movement permits positions beyond the ends.
        var view = Template.Parse("test", """
            object View
              size: 500 300
              + ScrollRect
                vertical: no
                movementType: unrestricted
                content: @Content
              + PageView
              object Content
                anchor: left
                size: 2500 300
                object A
                object B
                object C
                object D
                object E
            """).Instantiate(canvas.transform);
        return (view.GetComponent<PageView>()!, view.GetComponent<ScrollRect>()!);
    }
}
