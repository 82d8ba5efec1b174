using Client.MapObjects;

namespace Client.Tests.MapObjects;

public sealed class SurfaceTests : LevelThingTest
{
    [Theory]
    [InlineData(0, 1)]
    [InlineData(180, -1)]
    public void ABeltCarriesThingsTheWayThatItLies(float yaw, int way)
    {
        var belt = Template.Load("Map/Templates/MapObject/common/belt.template").Instantiate();
        belt.transform.localScale = new Vector3(1, 1, 30);
        belt.transform.rotation = Quaternion.Euler(0, yaw, 0);
        var crate = Template.Load("Map/Templates/MapObject/common/crate.template").Instantiate();
        crate.transform.position = new Vector3(0, 1.1f, 0);
        Host.Run(3);
        Assert.InRange(crate.transform.position.z * way, 2, 10);
    }

    [Theory]
    [InlineData(270, -1)]
    [InlineData(90, 1)]
    public void ARoundSurfaceRunsTheOtherWayWhenItIsTurnedRound(float yaw, int way)
    {
        var drum = Make<TranslateMesh>(default, static drum => drum.force = 20, static made =>
            made.AddComponent<BoxCollider>().size = new Vector3(30, 1, 1));
        drum.transform.rotation = Quaternion.Euler(0, yaw, 0);
        var crate = Template.Load("Map/Templates/MapObject/common/crate.template").Instantiate();
        crate.transform.position = new Vector3(0, 1.1f, 0);
        Host.Run(1);
        Assert.InRange(crate.transform.position.z * way, 1, 30);
    }
}
