using Client.Core;

namespace Client.Tests.Core;

public sealed class FreePlaceTests
{
    [Theory]
    [InlineData(40, 40, 40, 40)]
    [InlineData(-30, 95, 0, 80)]
    // Half under the sheet at the top: down is the shortest way.
    [InlineData(45, 60, 45, 50)]
    // Under its left end, and beside it there is room.
    [InlineData(15, 75, 10, 75)]
    // Up would be shorter, but leads out.
    [InlineData(45, 79, 45, 50)]
    public void WhatCoversSomethingMovesTheShortestWayThatStaysInside(float x, float y, float freeX, float freeY)
    {
        Rect[] taken = [new(30, 70, 50, 30), new(0, 0, 10, 10)];
        var place = FreePlace.For(new Rect(x, y, 20, 20), new Rect(0, 0, 100, 100), taken);
        Assert.Equal((freeX, freeY), (place.x, place.y));
    }
}
