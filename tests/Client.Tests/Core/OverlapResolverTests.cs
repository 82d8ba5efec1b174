using Client.Core;

namespace Client.Tests.Core;

public sealed class OverlapResolverTests
{
    [Theory]
    [InlineData(40, 40, 40, 40)]
    [InlineData(-30, 95, 0, 80)]
    // The upper half overlaps the taken rectangle at the top: down is the shortest move.
    [InlineData(45, 60, 45, 50)]
    // The right edge overlaps the same rectangle: left is the shortest move.
    [InlineData(15, 75, 10, 75)]
    // Up would be shorter, but leaves the bounds.
    [InlineData(45, 79, 45, 50)]
    public void OverlappingRectTakesShortestFreeMove(float x, float y, float freeX, float freeY)
    {
        Rect[] taken = [new(30, 70, 50, 30), new(0, 0, 10, 10)];
        var resolved = OverlapResolver.Resolve(new Rect(x, y, 20, 20), new Rect(0, 0, 100, 100), taken);
        Assert.Equal((freeX, freeY), (resolved.x, resolved.y));
    }

    [Theory]
    [InlineData(40, 0, 40f, 15f)]
    // Two taken rectangles are stacked at the bottom.
    [InlineData(5, 0, 14f, null)]
    // There is no room between the body and the taken rectangle at the top.
    [InlineData(55, 0, null, 30f)]
    // Just enough room, but none for a margin.
    [InlineData(50, 0, 50f, 25f)]
    [InlineData(50, 6, null, 25f)]
    public void FindsPositionsAboveAndBelowBody(float bodyTop, float margin, float? above, float? below)
    {
        List<Rect> taken = [new(30, 62, 50, 38), new(0, 0, 60, 8), new(0, 8, 60, 6)];
        var positions = OverlapResolver.FindAboveAndBelow(
            area: new Rect(45, bodyTop, 20, 10), new Rect(0, 0, 100, 100), body: new Rect(50, bodyTop - 15, 10, 15), taken, margin);
        Assert.Equal((above, below, 3), (positions.Above?.y, positions.Below?.y, taken.Count));
    }
}
