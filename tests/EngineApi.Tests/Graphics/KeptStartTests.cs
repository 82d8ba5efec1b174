/*
 * Tests how KeptStart counts the leading entries that stay equal from picture to picture, where a
 * picture is a list of numbers. Show repeats pictures until the count in Ready has settled, and
 * the tests then change the start and expect 0.
 */
namespace EngineApi.Tests.Graphics;

public sealed class KeptStartTests
{
    private readonly KeptStart _start = new();

    /// <summary>How much is ready after many pictures of which the last runs changed each time.</summary>
    private int Show(int still, int moving)
    {
        for (var picture = 0; picture < 40; picture++)
        {
            // For Show(5, 3), the pictures are 1 to 5 followed by 1000 to 1002, then 1 to 5
            // followed by 2000 to 2002, and so on, so 5 entries stay.
            _start.Compare([.. Enumerable.Range(1, still), .. Enumerable.Range(1000 * (picture + 1), moving)]);
        }
        return _start.Ready;
    }

    [Fact]
    public void WhatStandsBeforeTheFirstMoveIsKept()
    {
        Assert.Equal(5, Show(5, 3));
        Assert.Equal(8, Show(8, 0));
        Assert.Equal(0, Show(0, 8));
    }

    [Fact]
    public void AChangeIsDrawnAtOnce()
    {
        Show(5, 3);
        _start.Compare([1, 2, 30, 40, 50]);
        Assert.Equal(0, _start.Ready);
        Show(5, 3);
        _start.Compare([1, 2]);
        Assert.Equal(0, _start.Ready);
        Show(5, 3);
        _start.Forget();
        // The start is the same as before, but after Forget a single picture isn't enough to make
        // it ready.
        _start.Compare([1, 2, 3, 4, 5]);
        Assert.Equal(0, _start.Ready);
    }
}
