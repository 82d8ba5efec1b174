/*
 * Checks that the surveyor's chart stops counting a platform as ground shortly before it
 * disappears. The template runs for three seconds and then one more, and the answers for its two
 * sides must swap.
 */
using Client.Ai;
using Client.Data;
using Client.Tests.MapObjects;

namespace Client.Tests.Ai;

public sealed class SurveyorTests : LevelThingTest
{
    [Fact]
    public void WhatIsAboutToGoIsNoGround()
    {
        ResourcesMgr.Ensure();
        var ghosts = Template.Load("Map/Templates/MapObject/common/ghosts.template").Instantiate(null);
        // One comes and goes on its left, the other on its right.
        var (left, right) = (ghosts.transform.Find("Left")!.position.z, ghosts.transform.Find("Right")!.position.z);
        Host.Run(3);
        Assert.Equal((true, false), (IsGround(left), IsGround(right)));
        Host.Run(1);
        Assert.Equal((false, true), (IsGround(left), IsGround(right)));
        // The left object is still active here, so the chart has looked ahead.
        Assert.True(ghosts.transform.Find("Left")!.gameObject.activeSelf);
    }

    private static bool IsGround(float z) => Surveyor.Present.Chart.GroundBelow(Surveyor.Present.Chart.ColumnAt(z), 5) is not null;
}
