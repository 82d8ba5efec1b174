/*
 * Puts a crate on moving surfaces and checks how far it is carried along z. Multiplying by the
 * expected direction makes one positive range serve both turns of the surface.
 */
using Client.MapObjects;

namespace Client.Tests.MapObjects;

public sealed class SurfaceTests : LevelObjectTest
{
    [Theory]
    [InlineData(0, 1)]
    [InlineData(180, -1)]
    public void BeltsCarryObjectsInTheirDirection(float yaw, int direction)
    {
        var belt = Template.Load("Map/Templates/MapObject/common/belt.template").Instantiate();
        // Stretched along z so that the crate doesn't run off the end within the 3 seconds.
        belt.transform.localScale = new Vector3(1, 1, 30);
        belt.transform.rotation = Quaternion.Euler(0, yaw, 0);
        var crate = Template.Load("Map/Templates/MapObject/common/crate.template").Instantiate();
        crate.transform.position = new Vector3(0, 1.1f, 0);
        Game.Run(3);
        Assert.InRange(crate.transform.position.z * direction, 2, 10);
    }

    [Theory]
    [InlineData(270, -1)]
    [InlineData(90, 1)]
    public void TranslateMeshDirectionDependsOnRotation(float yaw, int direction)
    {
        var conveyor = Create<TranslateMesh>(default, static conveyor => conveyor.force = 20, static obj =>
            obj.AddComponent<BoxCollider>().size = new Vector3(30, 1, 1));
        // The box is long in x, and a quarter turn lays it along z. A yaw of 90 turns local -x to
        // world +z, where the crate is expected, so the push goes towards local -x.
        conveyor.transform.rotation = Quaternion.Euler(0, yaw, 0);
        var crate = Template.Load("Map/Templates/MapObject/common/crate.template").Instantiate();
        crate.transform.position = new Vector3(0, 1.1f, 0);
        Game.Run(1);
        Assert.InRange(crate.transform.position.z * direction, 1, 30);
    }
}
